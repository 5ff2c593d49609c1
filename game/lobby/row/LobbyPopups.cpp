#include "game/lobby/row/LobbyPopups.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/ui/text/TimeTool.h"
#include "game/ui/windows/GenericPopup.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(MachinePopup, Component)
REGISTER_COMPONENT(DownloadInProgressWindow, MachinePopup)
REGISTER_COMPONENT(MachineComingSoonWindow, MachinePopup)
REGISTER_COMPONENT(VipLockedMachine, MachinePopup)

static std::string Ok() { return Localization::Localize("ok", "OK"); }

std::string MachinePopup::Title() const {
  const LevelDefinition* level = LevelManager::getLevelDefinition(machineName);
  return level ? level->Title() : machineName;
}

void DownloadInProgressWindow::OnEnabled() {
  std::string text = Localization::Localize("game_being_downloaded",
                                            "[FFFFFF]{0}[-] is being downloaded.\nPlease enjoy "
                                            "your other games while you wait.");
  Get<GenericPopup>()->Show(ToUpper(Title()), Format(text, {Title()}), {{Ok()}});
}

void MachineComingSoonWindow::OnEnabled() {
  const LevelDefinition* level = LevelManager::getLevelDefinition(machineName);
  if (!level) return;
  TimeSpan left = level->releaseDateTime - DateTimeCheat::UtcNow();
  std::string text = Localization::Localize("machine_coming_soon", "Opens in {0}");
  Get<GenericPopup>()->Show(ToUpper(Title()),
                            Format(text, {TimeTool::FormatTimeRemainingFlexible(left)}), {{Ok()}});
}

void VipLockedMachine::OnEnabled() {
  const LevelDefinition* level = LevelManager::getLevelDefinition(machineName);
  if (!level) return;
  std::vector<GenericPopup::Choice> choices{{Ok()}};
  if (LobbySlots::OfferVipMachine.IsFilled()) {
    choices.push_back({Localization::Localize("unlock_now", "UNLOCK NOW"),
                       [machine = machineName] { LobbySlots::OfferVipMachine(machine); }});
  }
  std::string text = Localization::Localize("machine_vip_locked", "Opens at VIP level {0}.");
  Get<GenericPopup>()->Show(ToUpper(Title()), Format(text, {level->vipReqLevel}),
                            std::move(choices));
}

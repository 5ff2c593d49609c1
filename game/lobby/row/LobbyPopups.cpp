/*
 * Fills the popups that tell a player why a machine can't be opened yet: it is downloading, not
 * released, or needs a higher VIP level. Each builds its own text and hands it to Explain, which
 * puts title, choices and picture into the popup's WindowFrame. The caller names the machine
 * before the popup is enabled, because the VIP popup writes its text only in OnEnabled, from the
 * name it was given.
 */
#include "game/lobby/row/LobbyPopups.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/time/FrameSkipper.h"
#include "game/app/time/GameClock.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/layout/WorldToScreenSpaceAnchor.h"
#include "game/ui/text/TimeTool.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(DownloadInProgressWindow, Component)
REGISTER_COMPONENT(MachineComingSoonWindow, Component)
REGISTER_COMPONENT(VipLockedMachine, Component)

static std::string TitleOf(const std::string& machine) {
  const LevelDefinition* level = LevelManager::getLevelDefinition(machine);
  return level ? level->Title() : machine;
}

// OK is added last, so a caller's own choices stand before it. The picture is set only when the
// machine's art is already here; otherwise the popup goes without one.
static void Explain(Component* popup, const std::string& machine, const std::string& text,
                    std::vector<WindowFrame::Choice> choices = {}) {
  auto* frame = popup->Get<WindowFrame>();
  if (!frame) return;
  choices.push_back({Localization::Localize("ok")});
  frame->Show(ToUpper(TitleOf(machine)), text, std::move(choices));
  const LevelDefinition* level = LevelManager::getLevelDefinition(machine);
  if (level && LevelManager::IsArtHere(*level)) frame->SetPicture(level->Picture("hero"));
}

void DownloadInProgressWindow::Init(const std::string& machine) {
  machineName = TitleOf(machine);
  std::string text = Localization::Localize("game_being_downloaded");
  Explain(this, machine, Format(text, {machineName}));
}

// --- MachineComingSoonWindow

void MachineComingSoonWindow::Describe(ClassTable<MachineComingSoonWindow>& t) {
  t.Field("timerLabel", &MachineComingSoonWindow::timerLabel);
}

void MachineComingSoonWindow::OnCreated() {
  Owner()->GetOrAdd<FrameSkipper>()->updateLogic.Add(this, [this] { UpdateTimer(); });
}

void MachineComingSoonWindow::SetMachine(const std::string& machine) {
  Explain(this, machine, Localization::Localize("machine_coming_soon"));
}

void MachineComingSoonWindow::InitTimer(DateTime releaseUtc) {
  time = releaseUtc;
  // Fills the label now, so that it doesn't show an old time until the FrameSkipper next calls.
  UpdateTimer();
}

void MachineComingSoonWindow::UpdateTimer() {
  TimeSpan left = time - GameClock::UtcNow();
  // Thirty seconds before the release the label shows the time left; from the very moment of
  // release, with nothing left, it shows the word for ready.
  timerLabel->SetText(left > TimeSpan() ? TimeTool::FormatTimer(left)
                                        : ToLower(Localization::Localize("READY")));
}

// --- VipLockedMachine

void VipLockedMachine::Init(const std::string& machine, Object* anchor, Camera* worldCamera) {
  machineName = machine;
  auto* over = Owner()->GetOrAdd<WorldToScreenSpaceAnchor>();
  over->anchorTo = anchor;
  over->worldCamera = worldCamera;
  // The component is off, so it doesn't follow the machine; the direct call to Anchor places the
  // popup one time.
  over->SetEnabled(false);  // once, and now
  over->Anchor();
}

void VipLockedMachine::OnEnabled() {
  const LevelDefinition* level = LevelManager::getLevelDefinition(machineName);
  if (!level) return;
  std::vector<WindowFrame::Choice> choices;
  // Buying is offered only while something fills the slot that handles it; otherwise OK is the
  // only choice.
  if (LobbySlots::OfferVipMachine.IsFilled()) {
    choices.push_back({Localization::Localize("unlock_now"), [this] { ShowBuyLimitedOffer(); }});
  }
  std::string text = Localization::Localize("machine_vip_locked");
  Explain(this, machineName, Format(text, {level->vipReqLevel}), std::move(choices));
}

void VipLockedMachine::ShowBuyLimitedOffer() {
  LobbySlots::OfferVipMachine(machineName, VIP_MACHINE_PRICE);
  SetActive(false);
}

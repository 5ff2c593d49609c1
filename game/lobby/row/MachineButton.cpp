#include "game/lobby/row/MachineButton.h"

#include "core/Text.h"
#include "game/app/logs/D.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/lobby/row/LobbyPopups.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/draw/Art.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(MachineButton, MachineDisplay)
void MachineButton::Describe(ClassTable<MachineButton>& t) {
  t.Call("FireAction", &MachineButton::FireAction)
      .Call("OnPress", &MachineButton::OnPress)
      .Call("ShowMachineInfo", &MachineButton::ShowMachineInfo);
}

template <class T>
static void ShowPopup(const std::string& machine) {
  T* popup = ConnectionlessPopupManager::GetWindow<T>();
  if (!popup) return;
  popup->machineName = machine;
  ConnectionlessPopupManager::EnableWindow<T>(OtherWindowsManager::DefaultPriorityIndex, true);
}

void MachineButton::OnPress(bool pressed) {
  // The way in begins with this picture.
  if (pressed) Art::PrepareLater({TransitionUI::SceneryOf(Root()->machineName)});
}

void MachineButton::FireAction() {
  MachineDisplayRoot_03* root = Root();
  if (root->downloading) return ShowPopup<DownloadInProgressWindow>(root->machineName);
  switch (lastState) {
    using enum MachineButtonState;
    case limitedTimeEventAvailable:
    case leagueEventActive:
    case newmachine:
    case vipAvailable:
    case vipLevelAvailable:
    case available:
    case adventureUnlocked:
      return LaunchOrDownload();
    case leagueExclusiveHighlighted:
    case leagueExclusiveNormal:
      if (!LobbySlots::ExplainLeagueMachine(root->machineName)) LaunchOrDownload();
      return;
    case comingSoon:
      return ShowComingSoonWindow();
    case lockedVipLevel:
      return ShowPopup<VipLockedMachine>(root->machineName);
    case adventureLocked:
      LobbySlots::ExplainAdventureLock(root->machineName);
      return;
    default:
      break;
  }
  if (!root->Level()) {
    D::LogClientError(Str("Somehow ", root->machineName,
                          " (MachineName) was clicked and LevelManager couldn't find a "
                          "LevelDefinition. Ignoring click."));
    return;
  }
  root->Owner()->SendToAllBelow("OnLockedClicked");
}

void MachineButton::LaunchOrDownload() {
  auto* manager = MachineStateManager_03::Instance();
  const MachineDisplayRoot_03* root = Root();
  if (!manager) return;
  if (root->awaitingDownload) {
    manager->DownloadMachineByName(root->machineName);
  } else {
    manager->ClickAMachine(root->machineName);
  }
}

void MachineButton::ShowComingSoonWindow() {
  const LevelDefinition* level = Level();
  if (!level || DateTimeCheat::UtcNow() >= level->releaseDateTime) return LaunchOrDownload();
  ShowPopup<MachineComingSoonWindow>(level->levelName);
}

void MachineButton::ShowMachineInfo() { TransitionUI::ShowTransitionInfo(Root()->machineName); }

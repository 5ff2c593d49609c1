/*
 * Turns a tap on a machine into what its state allows: launch, download, or a popup with the
 * reason why not. FireAction is the centre: it checks the view, then the root's download flag,
 * then lastState, which onUpdate keeps current. The popups are filled through their Instance
 * before QueuePopup enables them. The small download button on the poster leads back into
 * FireAction, so it obeys the same checks.
 */
#include "game/lobby/row/MachineButton.h"

#include "core/Text.h"
#include "game/app/logs/D.h"
#include "game/app/time/GameClock.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/lobby/row/LobbyPopups.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/draw/Art.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Widget.h"

REGISTER_COMPONENT(MachineButton, MachineDisplay)
void MachineButton::Describe(ClassTable<MachineButton>& t) {
  t.Field("disallowClickIfPartiallyInView", &MachineButton::disallowClickIfPartiallyInView)
      .Field("useCorners", &MachineButton::useCorners)
      .Call("FireAction", &MachineButton::FireAction)
      .Call("ShowAdventureMap", &MachineButton::ShowAdventureMap)
      .Call("OnPress", &MachineButton::OnPress);
}

template <class T>
static void QueuePopup() {
  ConnectionlessPopupManager::EnableWindow<T>(OtherWindowsManager::DefaultPriorityIndex, true);
}

// Looks only at the root's two download flags; whether the state lets the machine be played is for
// FireAction to decide.
bool MachineButton::AvailableAndDownloaded() const {
  return !machineRoot()->downloading && !machineRoot()->awaitingDownload;
}

// True when the button counts as out of view. Say the window spans -500 to 500 and the button, 100
// wide to each side, has its middle at 450: the middle is seen, but the right corner at 550 isn't,
// so only useCorners makes it true. Two opposite corners are enough for an upright rectangle.
// Without a Widget there is no area to test, and the middle alone decides.
bool MachineButton::checkOutOfView() const {
  Rect seen = SceneView::Visible();
  if (!seen.Contains(Owner()->WorldPosition().XY())) return true;
  Widget* button = Get<Widget>();
  if (!useCorners || !button) return false;
  Rect area = button->Area();
  return !seen.Contains(Owner()->ToWorld(Vec2{area.x, area.y}).XY()) ||
         !seen.Contains(Owner()->ToWorld(Vec2{area.Right(), area.Top()}).XY());
}

void MachineButton::OnPress(bool pressed) {
  // The way in begins with this picture; the others follow.
  if (pressed) {
    Art::PrepareLater({TransitionUI::SceneryOf(machineName()), MachineFolder(machineName())});
  }
}

void MachineButton::FireAction() {
  MachineDisplayRoot_03* root = machineRoot();
  if (disallowClickIfPartiallyInView && checkOutOfView()) return;
  // Comes before the switch because a download doesn't change the state: a machine can be
  // available and downloading at once, and must not be launched then.
  if (root->downloading) return ShowDownloadingWindow();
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
      // The slot answers whether it has dealt with the tap; if not, the machine opens like a
      // playable one.
      if (!LobbySlots::ExplainLeagueMachine(root->machineName)) LaunchOrDownload();
      return;
    case comingSoon:
      return ShowComingSoonWindow();
    case lockedVipLevel:
      return ShowVipUnlockWindow();
    case adventureLocked:
      LobbySlots::ExplainAdventureLock(root->machineName);
      return;
    // States without a case, such as lockedLevel, go on below, where the machine's own objects are
    // told of the tap and can react.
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
  const MachineDisplayRoot_03* root = machineRoot();
  if (!manager) return;
  if (AvailableAndDownloaded()) {
    // FireAction has already turned away a running download, so the other branch means the machine
    // still waits for the player to ask for it.
    manager->ClickAMachine(root->machineName);
  } else {
    manager->DownloadMachineByName(root->machineName);
  }
}

void MachineButton::ShowComingSoonWindow() {
  const LevelDefinition* level = Level();
  // The state can lag behind the clock. Once the release time is reached, to the moment, the tap
  // opens the machine instead of counting down from nothing.
  if (!level || GameClock::UtcNow() >= level->releaseDateTime) return LaunchOrDownload();
  if (auto* popup = MachineComingSoonWindow::Instance()) {
    popup->SetMachine(machineName());
    popup->InitTimer(level->releaseDateTime);
  }
  QueuePopup<MachineComingSoonWindow>();
}

void MachineButton::ShowAdventureMap() { LobbySlots::OpenAdventureMap(); }

void MachineButton::ShowDownloadingWindow() {
  if (auto* popup = DownloadInProgressWindow::Instance()) popup->Init(machineName());
  QueuePopup<DownloadInProgressWindow>();
}

void MachineButton::ShowVipUnlockWindow() {
  if (auto* popup = VipLockedMachine::Instance())
    popup->Init(machineName(), machineRoot()->Owner());
  QueuePopup<VipLockedMachine>();
}

// --- the small buttons on the poster

namespace {

class MachineDownloadButton : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachineDownloadButton>& t) {
    t.Call("OnClick", &MachineDownloadButton::OnClick);
  }
  void OnClick() {
    // Goes through the button above instead of starting the download itself, so the view check and
    // the state still apply.
    if (auto* button = Owner()->GetAbove<MachineButton>()) button->FireAction();
  }
};

// Looking at a machine doesn't make it the one that is played.
class MachineInfoButton : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachineInfoButton>& t) {
    t.Call("OnClick", &MachineInfoButton::OnClick);
  }
  void OnClick() { TransitionUI::ShowTransitionInfo(machineName()); }
};

}  // namespace

REGISTER_COMPONENT(MachineDownloadButton, MachineDisplay)
REGISTER_COMPONENT(MachineInfoButton, MachineDisplay)

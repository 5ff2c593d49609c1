// The lobby's way to the inbox. It comes into the menu with the first unread message.
#include "game/app/bus/NotificationCenter.h"
#include "game/lobby/bars/TopMenu.h"
#include "game/player/Player.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/social/window/PlayerProfileWindow.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Badge.h"

// Keeps the menu button in step with the number of unread conversations. OnStart sets the first
// state, and each headlines notice runs UpdateDisplay again.
class UIProfileInboxMenuButton : public UILobbyTopMenuButton {
 public:
  static void Describe(ClassTable<UIProfileInboxMenuButton>& t) {
    t.Field("notification", &UIProfileInboxMenuButton::notification);
    t.Call(ProfileServerController::HEADLINES_UPDATE_NOTIFICATION,
           &UIProfileInboxMenuButton::UpdateDisplay);
    t.Call("Click", &UIProfileInboxMenuButton::Click);
  }
  Ref<Badge> notification;

  void OnCreated() override {
    // Without the observer no later notice can bring the button in for a player who may not use
    // the profile window; UpdateDisplay in OnStart then hides it.
    if (Player::Instance().isTroll || !PlayerProfileWindow::CanShowProfileWindow()) return;
    NotificationCenter::AddObserver(this, ProfileServerController::HEADLINES_UPDATE_NOTIFICATION);
  }
  void OnStart() override { UpdateDisplay(); }

 private:
  void UpdateDisplay() {
    auto* profiles = ProfilesManager::PROFILES();
    if (!profiles || Player::Instance().isTroll || !PlayerProfileWindow::CanShowProfileWindow()) {
      return SetActiveStateAndHanldeGrid(false);
    }
    const int unread = profiles->GetUnreadConversationCount();
    notification->SetCount(unread);
    // A count of zero only changes the badge. The button is not hidden again, so it stays in the
    // menu once the messages are read.
    if (unread > 0) SetActiveStateAndHanldeGrid(true);
  }

  void Click() {
    if (!PlayerProfileWindow::CanShowProfileWindow()) return;
    auto* windows = CanvasWindowManager::Instance();
    auto* window = windows->GetWindow<PlayerProfileWindow>();
    if (!window) return;
    // The inbox tab is chosen before the window is shown, so that it opens there.
    window->RestoreProfileAndTab(nullptr, PlayerProfileWindow::TAB_INBOX);
    windows->ShowCanvasMonolith<PlayerProfileWindow>(128);
  }
};
REGISTER_COMPONENT(UIProfileInboxMenuButton, UILobbyTopMenuButton)

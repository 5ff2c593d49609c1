#include "game/start/LoginManager.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/lobby/LobbySlots.h"
#include "game/player/Player.h"
#include "game/ui/toasts/ToastNotificationManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LoginManager, Component)
void LoginManager::Describe(ClassTable<LoginManager>& t) {
  t.Call("OnLobbyLoadingComplete", &LoginManager::OnLobbyLoadingComplete);
}

void LoginManager::InitSceneSingleton() {
  NotificationCenter::AddObserver(this, "OnLobbyLoadingComplete");
}

void LoginManager::TryShowLogin() {
  if (Instance()) Instance()->ShowLogin();
}

void LoginManager::ShowLogin() {
  // Somebody new first gets to know the lobby.
  if (GameLevelLoadLogic::InLobby() && !Player::Instance().firstSession) {
    LobbySlots::ShowBonusWheel();
  }
}

void LoginManager::OnLobbyLoadingComplete() {
  ToastNotificationManager::SetCanShowToasts(true);
  LobbySlots::LobbyIsOpen();
}

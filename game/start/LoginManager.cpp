#include "game/start/LoginManager.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/lobby/LobbySlots.h"
#include "game/phone/device/LoadingDialogPlugin.h"
#include "game/phone/outside/GDPRHelper.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/services/phone/NativeCallbacks.h"
#include "game/ui/toasts/ToastNotificationManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LoginManager, Component)
void LoginManager::Describe(ClassTable<LoginManager>& t) {
  t.Call("OnLobbyLoadingComplete", &LoginManager::OnLobbyLoadingComplete);
}

void LoginManager::InitSceneSingleton() {
  NotificationCenter::AddObserver(this, "OnLobbyLoadingComplete");
}

void LoginManager::OnStart() {
  LoadingDialogPlugin::ShowOnlyLoadAnim();
  ShowLogin();
}

void LoginManager::TryShowLogin() {
  if (Instance()) Instance()->ShowLogin();
}

void LoginManager::ShowLogin() {
  // Somebody new first gets to know the lobby.
  if (!GameLevelLoadLogic::InLobby() || Player::Instance().firstSession) return;
  GDPRHelper::AddRequestListener(this, [this](bool mustAskForConsent) {
    GDPRHelper::RemoveRequestListener(this);
    if (!mustAskForConsent && LobbySlots::ShowBonusWheel()) LoadingDialogPlugin::HideView();
  });
}

void LoginManager::OnLobbyLoadingComplete() {
  LoadingDialogPlugin::RemoveView();
  ToastNotificationManager::SetCanShowToasts(true);
  LobbySlots::LobbyIsOpen();
  PayForTaps();
}

void LoginManager::PayForTaps() {
  NativeCallbacks::RequestLoadingDialogTaps();
  if (int taps = NativeCallbacks::getTaps(); taps > 0) {
    PlayerScore::AddCredits(taps, 0, false, true, "TapTapMinigame");
    NativeCallbacks::tapsCollected = true;
  }
}

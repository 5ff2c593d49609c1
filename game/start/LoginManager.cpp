#include "game/start/LoginManager.h"

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/app/time/AsyncExecution.h"
#include "game/bonuses/BonusResets.h"
#include "game/lobby/LobbySlots.h"
#include "game/phone/device/LoadingDialogPlugin.h"
#include "game/phone/outside/GDPRHelper.h"
#include "game/player/Player.h"
#include "game/player/UnpaidPrize.h"
#include "game/services/phone/NativeCallbacks.h"
#include "game/ui/hud/CurrencyStatView.h"
#include "game/ui/slide_ins/CreditsGainedFrictionless.h"
#include "game/ui/toasts/ToastNotificationManager.h"
#include "game/ui/windows/QConsts.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LoginManager, Component)
void LoginManager::Describe(ClassTable<LoginManager>& t) {
  t.Call(kLobbyLoadingComplete, &LoginManager::OnLobbyLoadingComplete);
}

FILL_SLOTS { BonusResets::All.Add(LoginManager::TryShowLogin); }

void LoginManager::InitSceneSingleton() {
  NotificationCenter::AddObserver(this, kLobbyLoadingComplete);
}

void LoginManager::OnStart() {
  LoadingDialogPlugin::ShowOnlyLoadAnim();
  ShowLogin();
}

void LoginManager::TryShowLogin() {
  if (Instance()) Instance()->ShowLogin();
}

void LoginManager::SimulateStart(bool forceShow) {
  simulateForceShow = forceShow;
  if (!Instance()) return Log::Warning("CS:::null");
  AsyncExecution::Async(Instance(), &TryShowLogin, QConsts::Init_LoginManager);
}

void LoginManager::ShowLogin() {
  // Somebody new first gets to know the lobby.
  if (!GameLevelLoadLogic::InLobby() || (Player::Instance().firstSession && !simulateForceShow))
    return;
  GDPRHelper::AddRequestListener(this, [this](bool mustAskForConsent) {
    GDPRHelper::RemoveRequestListener(this);
    if (!mustAskForConsent) LobbySlots::ShowBonusWheel();
  });
}

void LoginManager::OnLobbyLoadingComplete() {
  LoadingDialogPlugin::RemoveView();
  ToastNotificationManager::SetCanShowToasts(true);
  UnpaidPrize::PayAll();
  CurrencyStatView::FinishCounting();  // or what greets the player would cover it
  LobbySlots::LobbyIsOpen();
  PayForTaps();
}

void LoginManager::PayForTaps() {
  constexpr int kSimulatedTaps = 65;
  if (PlayerProperties::ShouldShowGdprConsent()) return;
  NativeCallbacks::RequestLoadingDialogTaps();
  int taps = simulateForceShow ? kSimulatedTaps : NativeCallbacks::getTaps();
  auto* slideIn = taps > 0 ? CreditsGainedFrictionless::Instance() : nullptr;
  if (!slideIn) return;
  slideIn->Show(Localization::Localize("tap_for_chips"), taps, QConsts::Taps_Animation);
  NativeCallbacks::tapsCollected = true;
}

/*
 * Asks for an interstitial on two grounds, the count of spins and the time since the last
 * activity. Spin notices drive the count, while a FrameSkipper polls the clock through
 * UpdateLogic. Both ways pass the AdsManager switches and Blocked before they reach
 * ApplovinMaxPlugin, and the spin count returns to zero only when ShowInterstitial reports
 * success. The network's events hold and release the spins and restart the idle time.
 */
#include "game/ads/InterstitialAdsManager.h"

#include <utility>

#include "core/Text.h"
#include "game/ads/AdsSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/logs/TMRLogger.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/FrameSkipper.h"
#include "game/app/time/GameClock.h"
#include "game/phone/outside/HelpshiftPlugin.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(InterstitialAdsManager, Component)
void InterstitialAdsManager::Describe(ClassTable<InterstitialAdsManager>& t) {
  t.Call(kSpinStarted, &InterstitialAdsManager::OnSpinStarted);
  t.Call(kSpinEnded, &InterstitialAdsManager::OnSpinEnded);
}

void InterstitialAdsManager::InitSceneSingleton() {
  using Name = const std::string&;
  NotificationCenter::AddObserver(this, kSpinStarted);
  NotificationCenter::AddObserver(this, kSpinEnded);
  Scenes::OnLoaded().Add(this, [this](Name) { ResetTimer(); });
  HelpshiftPlugin::SessionStateChanged.Add(this, [this](bool open) {
    if (!open) ResetTimer();
  });
  for (AdFormat format : {AdFormat::Interstitial, AdFormat::Rewarded}) {
    AdNetwork::Events& on = ApplovinMaxPlugin::Instance()->Network().On(format);
    // A phone would stop the game meanwhile; here at least no spin starts unseen.
    on.displayed.Add(this, [](Name) { AdsSlots::HoldSpins(true); });
    on.hidden.Add(this, [this](Name) { OnAdHidden(); });
    // The hold on spins comes with displayed, so a failed display has only the flag to lower, and
    // the idle time runs on.
    on.displayFailed.Add(this, [](Name) { ShowingVideoOrInterstitial = false; });
  }
  auto* frameSkipper = Owner()->Add<FrameSkipper>();
  // At 60 frames a second the idle time is looked at about every five seconds.
  frameSkipper->framesToSkip = 300;
  frameSkipper->updateLogic.Add(this, [this] { UpdateLogic(); });
  ResetTimer();
}

void InterstitialAdsManager::OnAdHidden() {
  ShowingVideoOrInterstitial = false;
  AdsSlots::HoldSpins(false);
  ResetTimer();
}

// In case the network never reports the end. The advert may also still be on at this moment.
void InterstitialAdsManager::OnAppPause(bool paused) {
  if (paused || !ShowingVideoOrInterstitial) return;
  if (!ApplovinMaxPlugin::Instance()->Network().IsShowing()) OnAdHidden();
}

void InterstitialAdsManager::Trace(std::string_view line) const {
  if (ExtraDebugLogs) TMRLogger::Log(Str("InterstitialAdsManager: ", line));
}

bool InterstitialAdsManager::Blocked() {
  // WindowActive comes last and has a side effect: while an advert or the help session is on it
  // isn't asked, and a window's closing is noticed only afterwards.
  return ShowingVideoOrInterstitial || HelpshiftPlugin::IsActive() || WindowActive();
}

bool InterstitialAdsManager::WindowActive() {
  bool windowNowActive = AdsSlots::IsBlockingWindowOpen();
  // The exchange stores the new state and yields the old, so only the step from open to closed
  // restarts the time. A window that opens and closes between two calls leaves no trace.
  if (std::exchange(windowWasActive, windowNowActive) && !windowNowActive) ResetTimer();
  return windowNowActive;
}

// --- by spins

bool InterstitialAdsManager::CanShowAdOnSpins() {
  return AdsManager::Instance()->InterstitialEnabled(InterstitialContext::OnSpinComplete);
}

int InterstitialAdsManager::SpinsToShowInterstitial() {
  return AdsManager::Instance()->SpinsToShowInterstitial();
}

MaxInterstitialTag InterstitialAdsManager::GetSpinsInterstitialTag() {
  return MaxInterstitialTag::Interstitial_Game_Scene;
}

void InterstitialAdsManager::OnSpinStarted() {
  ResetTimer();
  if (!CanShowAdOnSpins() || AdsSlots::IsSpecialSpin()) return;
  // The count goes up inside the argument, which is evaluated even when ExtraDebugLogs is off;
  // without this line no spin would be counted.
  Trace(Str("spin count: ", ++spinsCount));
  // Before a feature, rather than in the middle of it.
  if (AdsSlots::IsSpecialSpinNext() && spinsCount >= SpinsToShowInterstitial()) {
    ShowSpinsInterstitial();
  }
}

void InterstitialAdsManager::OnSpinEnded() {
  const bool isDue = GameLevelLoadLogic::InGame() && !AdsSlots::IsSpecialSpin() &&
                     spinsCount >= SpinsToShowInterstitial() && CanShowAdOnSpins();
  // Nobody waits for one that isn't there.
  if (isDue && ApplovinMaxPlugin::Instance()->CheckInterstitialAvailable()) {
    // The callback may run later than this check, hence the renewed tests in
    // ShowSpinsInterstitial.
    AdsSlots::ShowBetweenSpins([] { Instance()->ShowSpinsInterstitial(); });
  }
}

void InterstitialAdsManager::ShowSpinsInterstitial() {
  if (!CanShowAdOnSpins() || Blocked()) return;
  Trace(Str("Attempting to show interstitial every ", SpinsToShowInterstitial(), " spins."));
  if (ApplovinMaxPlugin::Instance()->ShowInterstitial(InterstitialContext::OnSpinComplete,
                                                      GetSpinsInterstitialTag())) {
    spinsCount = 0;
    AdsSlots::CancelAutoSpin();
  }
}

// --- by idle time

bool InterstitialAdsManager::CanShowAdOnIdle() {
  return AdsManager::Instance()->InterstitialEnabled(InterstitialContext::OnIdle);
}

int InterstitialAdsManager::IdleMinutesToShowInterstitial() {
  return AdsManager::Instance()->IdleMinutesToShowInterstitial();
}

MaxInterstitialTag InterstitialAdsManager::GetIdleInterstitialTag() {
  using enum MaxInterstitialTag;
  switch (GameLevelLoadLogic::GetCurrentLoadedScene()) {
    case GameScenes::mainMenu:
      return Interstitial_Lobby_Inactivity;
    case GameScenes::game:
      return AdsSlots::IsAdventureMachineRunning() ? Interstitial_Adventure_Gameplay_Inactivity
                                                   : Interstitial_Game_Scene_Inactivity;
    case GameScenes::clubs:
      return Interstitial_Leagues_Inactivity;
    case GameScenes::adventure:
      return Interstitial_Adventure_Map_Inactivity;
    default:
      return None;
  }
}

void InterstitialAdsManager::ResetTimer() {
  idleTimerStart = GameClock::UtcNow();
  Trace("Restarting inactivity timer.");
}

void InterstitialAdsManager::UpdateLogic() {
  // Blocked goes before the clock is read, as it may restart the timer for a window that has just
  // closed.
  if (!CanShowAdOnIdle() || Blocked()) return;
  TimeSpan idle = GameClock::UtcNow() - idleTimerStart;
  Trace(Str("time inactive: ", idle.TotalSeconds()));
  // Strictly more: with 5 minutes set, exactly 5:00 is not enough.
  if (idle > TimeSpan::Minutes(IdleMinutesToShowInterstitial())) ShowIdleInterstitial();
}

void InterstitialAdsManager::ShowIdleInterstitial() {
  if (!CanShowAdOnIdle() || Blocked()) return;
  Trace(Str("Attempting to show interstitial after ", IdleMinutesToShowInterstitial(),
            " minutes of inactivity."));
  // After a refusal the timer isn't reset, so the next poll that gets this far tries again.
  if (ApplovinMaxPlugin::Instance()->ShowInterstitial(InterstitialContext::OnIdle,
                                                      GetIdleInterstitialTag())) {
    ResetTimer();
    AdsSlots::CancelAutoSpin();
  }
}

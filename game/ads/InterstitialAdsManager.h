#pragma once
// Tries an interstitial after so many paid spins, or after so many minutes without one.
#include <string_view>

#include "core/ClassTableFwd.h"
#include "game/ads/ApplovinMaxPlugin.h"

class InterstitialAdsManager : public SceneSingleton<InterstitialAdsManager> {
 public:
  static void Describe(ClassTable<InterstitialAdsManager>& t);
  // An advert fills the screen. The pause that it brings isn't the player's: do nothing about it.
  static inline bool ShowingVideoOrInterstitial = false;
  bool ExtraDebugLogs = false;

  static bool CanShowAdOnSpins();
  static bool CanShowAdOnIdle();
  static int SpinsToShowInterstitial();
  static int IdleMinutesToShowInterstitial();
  static MaxInterstitialTag GetSpinsInterstitialTag();
  static MaxInterstitialTag GetIdleInterstitialTag();

  bool Blocked();
  bool WindowActive();  // the idle time starts anew when it finds that one has closed
  void ResetTimer();
  void ShowSpinsInterstitial();
  void ShowIdleInterstitial();
  void UpdateLogic();

  void InitSceneSingleton() override;
  void OnAppPause(bool paused) override;
  void OnDestroyed() override { ShowingVideoOrInterstitial = false; }

 private:
  void OnSpinStarted();
  void OnSpinEnded();
  void OnAdHidden();
  void Trace(std::string_view line) const;

  int spinsCount = 0;
  DateTime idleTimerStart;
  bool windowWasActive = false;
};

#pragma once
// A daily bonus for each of the maker's other games that is installed.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/DateTime.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "runtime/scene/Signal.h"

class MoreGamesBonusManager : public SelfGeneratingSingleton<MoreGamesBonusManager> {
 public:
  static void Describe(ClassTable<MoreGamesBonusManager>& t);
  static constexpr TimeSpan collectInterval = TimeSpan::Seconds(86400);

  static bool FeatureCanBeShown();
  static bool CanShowMoreGames();
  static bool CanCollect() {  // a bonus of nothing would only use up the day
    return CanShowMoreGames() && GetTotalBonus() > 0 && GetTimeRemaining() < TimeSpan();
  }
  static TimeSpan GetTimeRemaining();
  static void AwardPlayer();
  static void HardReset();

  // --- as of the last refresh
  static inline int amountPerInstall = 20, maxReward = 200;
  static inline int gamesInstalled = 0, gamesPossible = 0;
  static int GetTotalBonus() { return BonusFor(gamesInstalled); }
  static bool AllInstalled() { return gamesPossible > 0 && gamesInstalled >= gamesPossible; }
  static std::string BonusRatioString();
  static std::string GamesInstalledRatio();
  static inline Signal<> refreshRatio;

  static void OpportuneRefresh();
  static void ShowNetworkBonusPrompt();
  static void GoIncreaseBonus();  // as if the scene's button for more games was tapped

  void OnCreated() override { Owner()->KeepAcrossLoads(); }
  void OnStart() override;
  void OnAppPause(bool paused) override;

 private:
  static int BonusFor(int games);
  void DelayedRefresh() { OpportuneRefresh(); }
};

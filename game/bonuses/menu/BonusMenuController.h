#pragma once
// Knows when each of the lobby's bonuses is ready, and brings the menu back after a screen that the
// menu has opened. A feature above this floor tells of its own:
//
//   FILL_SLOTS {
//     BonusMenuSlots::Of(Bonuses::DONATIONS).IsReady = [] { return HasDonations(); };
//   }
#include "core/DateTime.h"
#include "core/Enum.h"
#include "core/Slot.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"

NAMED_ENUM(Bonuses, NOT_SET, STORE_GIFT, BONUS_WHEEL, GAMES_BONUS, CASH_BACK, LEAGUE_PASS,
           REVIEW_BONUS, DONATIONS, VIDEO_BONUS)

struct BonusMenuSlots {
  struct Source {
    Slot<TimeSpan()> TimeRemaining{[] { return TimeSpan::Max(); }};
    Slot<bool()> IsReady;
  };
  static Source& Of(Bonuses bonus);
};

class BonusMenuController : public SceneSingleton<BonusMenuController> {
 public:
  static void Describe(ClassTable<BonusMenuController>& t);

  static constexpr Notice<> RETURN_CHECK{"OnBonusMenuReturnCheck"};  // screens post it

  static TimeSpan GetTimeRemaining(Bonuses bonus) {
    return BonusMenuSlots::Of(bonus).TimeRemaining();
  }
  static bool ReadyToCollect(Bonuses bonus) { return BonusMenuSlots::Of(bonus).IsReady(); }
  static bool CheckForAnyReadyBonus();
  static TimeSpan GetShortestTimeLeft();  // of those still to come

  static void ShowMenu();
  bool ReturnToMenu = false;

  void InitSceneSingleton() override;

 private:
  void OnBonusMenuReturnCheck() { Start(Return()); }
  Routine Return();
  void OnStoreClose() { ReturnToMenu = false; }  // the store doesn't lead back
};

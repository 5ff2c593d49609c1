#pragma once
// Pro membership gives more points and daily coins. Two editions sell it as a weekly subscription
// (LeaguesManager::isUsingLeaguesproSubscription), all others as three passes, which
// LeaguesDataController buys. Screens open whichever applies by LeaguesManager::OfferProMembership.
#include "core/DateTime.h"
#include "game/purchases/PurchaseModel.h"

class LeaguesProSubscription {
 public:
  static inline int TrialDays = 3;
  static constexpr int DAYS_AFTER_JOIN_SHOW_TRIAL = 5, TRIAL_DAYS_INTERVAL = 7;

  void Init();
  static bool hasEverSubscribed();
  static int DaysAfterJoin();
  // When the club screens open: if (isAvailableTrial()) ShowTrial(), SaveAutoShowTrialTime().
  bool isAvailableTrial() const;
  void SaveAutoShowTrialTime();
  static void ShowTrial();
  static void ShowBuyPro();
  static bool Subscribe(bool isTrial);  // true: the store was asked
  static void OnLeaguesProSubscriptionPurchaseComplete(const PurchaseRef& purchase, bool success);
  static void OpenManageLink();

 private:
  std::optional<DateTime> trialShowTime;
};

#pragma once
// VIPs get a share of the credits that they bought in a week, from Friday on. What is bought while
// a pot waits goes into the pot after it; a pot that is left for a week is lost.
#include "core/DateTime.h"
#include "core/Decimal.h"
#include "game/app/bus/FD.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/player/VipTiers.h"
#include "game/purchases/PurchaseModel.h"

struct Notification;

class CashBackController : public SceneSingleton<CashBackController>, public IFeature {
 public:
  static void Describe(ClassTable<CashBackController>& t);

  static constexpr const char* CASHBACK_CREDITS = "cashback_credits";
  static constexpr const char* CASHBACK_CREDITS_NEXT_WEEK = "cashback_credits_next";
  static constexpr int CASHBACK_DAY = 5;                // Friday
  static constexpr int CASHBACK_LASTCHANCE_EXTRA = 30;  // percent
  static constexpr TierName MIN_TIER_UNLOCKED = TierName::bronze;

  static bool IsCashBackUnlocked();
  bool IsAvailable() const override { return IsCashBackUnlocked(); }
  bool IsCashBackAvailable() const { return initialized && CashBackRemainingTime() <= TimeSpan(); }
  TimeSpan CashBackRemainingTime() const;
  Decimal CashBackCurrAmount() const;

  void AddCashBackCredits(const Decimal& credits);
  void CollectCashBackAmount();
  static bool Purchase(const PurchaseRef& package);  // the last chance for an empty pot

  void InitSceneSingleton() override;
  void OnFrame() override;

 private:
  static constexpr int FRAMES_TO_SKIP = 30;

  void Initialize();
  void OnPurchaseCompleted(const Notification& notice);
  void CheckCashBackCollectTime();
  void StartWeek(DateTime collectTime);
  void SaveCashBack() const;

  Decimal cashBackCredits, cashBackCreditsNextWeek;
  bool initialized = false, purchasedLastChance = false;
  int frameSkipper = 0;
};

#pragma once
// The player's VIP level, and what any level gives. Purchases earn the points; the status boost, a
// timed perk, lifts the player to the first level of the next tier.
//
//   int rank = VipHandler::EarnedLevel();       as screens show it
//   Decimal total = CreditsToCome(package);     what it will pay: game/purchases/CreditsToCome.h
//
// Points or a level of kOwn are the player's; for benefits, with the boost. Level 0 gives nothing.
#include <vector>

#include "core/Decimal.h"
#include "core/Slot.h"
#include "game/player/VipEconomy.h"

enum class SaleType;

// What the challenges count.
struct VipChallengeSlots {
  static inline constinit Slot<void(int points)> VIPPointsEarned;
  static inline constinit Slot<void(int level)> VIPLeveledUp;
};

class VipHandler {
 public:
  static constexpr int kOwn = -1;
  static constexpr int kEcon = VipEconomy::currentVersion;

  // --- level
  static int GetVIPLevel(int fromPoints = kOwn, int econVersion = kEcon, bool ignoreLTOs = false);
  static int GetActualVIPLevel(int fromPoints = kOwn, int econVersion = kEcon);  // never boosted
  static int EarnedLevel() { return GetActualVIPLevel(); }
  static int GetVIPLevelBoosted(int level);
  static bool IsStatusBoostLTOActive();
  static bool IsOnFastTrack();                         // which doubles the points of a purchase
  static int GetMaxVIPLevel(int econVersion = kEcon);  // that points reach
  static bool IsMaxLevel(int econVersion = kEcon, bool ignoreLTOs = true);
  static int GetConvertedVIPLevel(int oldLevel, int oldEconVersion, int newEconVersion);

  // --- points and progress
  static int TotalPlayerPoints();
  static void AddVipPoints(int points);
  static float GetLevelProgressPercent(int level = kOwn, int totalVipPoints = kOwn,
                                       int econVersion = kEcon);  // 0 to 1
  static int GetPointsEarnedThisLevel(int totalPlayerPoints = kOwn, int econVersion = kEcon);
  static int GetTotalPointsToEarnThisLevel(int level = kOwn, int econVersion = kEcon);
  static int GetRequiredPointsByIndex(int index, int econVersion = kEcon);
  static int GetMaxRequiredPoints(int econVersion = kEcon);

  // --- what a price earns
  static constexpr int MaxVipGiftingReward = 53;
  static int CalculateVIPPointsFromPrice(float price);  // without any bonus
  static int CalculateTotalVipPointsFromPrice(float totalPurchase);
  static int VipGiftingPointsFromPrice(float price);  // for each friend
  static int PointsForPurchase(float price, int level, bool isOnFastTrack);
  static int HypothesizeTotalVIPPointsFromPurchase(float salePrice, SaleType saleType);
  static int GetVIPLevelAfterPurchase(float salePrice, SaleType saleType);

  // --- benefits as fractions, but for the cash back
  static const VipLevelRow& Benefits(int level = kOwn);
  static float GetVIPPercentBonus(int level = kOwn) { return Fraction(Benefits(level).vip_pct); }
  static float GetPurchasePercentWithoutFirst(int level = kOwn) {
    return Fraction(Benefits(level).purchase_pct);
  }
  static float GetLoginBonusPercentByLevel(int level = kOwn) {
    return Fraction(Benefits(level).login_pct);
  }
  static Decimal GetCashBackPercentByLevel(int level = kOwn) {
    return Benefits(level).cashback_pct;
  }
  static int GetClubPointsByLevel(int level = kOwn) { return Benefits(level).club_points; }
  static float GetPurchasePercentByLevel(int level = kOwn);  // with the 200% for new buyers
  static Decimal GetAdditionalAmountByAmount(const Decimal& amount, bool considerFirstPurchase,
                                             int level = kOwn);
  static bool IsFirstQualifyingPurchase();
  static bool IsNonBuyerWithReminderSale();

  // --- benefits in percent, by row
  static int GetVIPPurchasePercentByIndex(int index) { return Benefits(index + 1).purchase_pct; }
  static int GetLoginBonusPercentByIndex(int index) { return Benefits(index + 1).login_pct; }
  static int GetVipPercentByIndex(int index) { return Benefits(index + 1).vip_pct; }
  static Decimal GetCashBackPercentByIndex(int index) { return Benefits(index + 1).cashback_pct; }
  static int GetClubPointsByIndex(int index) { return Benefits(index + 1).club_points; }
  static int GetMaxBonus() { return Benefits(GetMaxVIPLevel() + 1).purchase_pct; }
  static int GetMaxClubPoints() { return Benefits(GetMaxVIPLevel() + 1).club_points; }
  static int GetMaxAmountAchievable() { return Benefits(GetMaxVIPLevel()).req_points; }
  static int GetMaxBonusAchievable() { return Benefits(GetMaxVIPLevel()).purchase_pct; }
  static int GetMaxClubPointsAchievable() { return Benefits(GetMaxVIPLevel()).club_points; }

  // --- the scheme before points, which counted dollars
  struct OldBonus {
    int dollars_required, bonus, club_points;
  };
  static const std::vector<OldBonus>& GetOldVipValues();
  static int GetVIPLevelOld(float playerTotalPurchased);

 private:
  static float Fraction(int percent) { return static_cast<float>(percent) / 100; }
};

#include "game/player/VipHandler.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <cstdint>

#include "core/Json.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/NewBuyersExtra.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/player/VipTiers.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"

FILL_SLOTS {
  VipSlots::GetVIPLevel = &VipHandler::GetVIPLevel;
  VipSlots::IsMaxLevel = &VipHandler::IsMaxLevel;
  VipSlots::GetLevelProgressPercent = &VipHandler::GetLevelProgressPercent;
  VipSlots::GetConvertedVIPLevel = &VipHandler::GetConvertedVIPLevel;
  VipSlots::GetRequiredPointsByIndex = &VipHandler::GetRequiredPointsByIndex;
  VipSlots::GetTotalPointsToEarnThisLevel = &VipHandler::GetTotalPointsToEarnThisLevel;
}

namespace {
// Prices beyond the ladder are counted in these units.
constexpr float kUnitPrice = 999.99f;
constexpr int kUnitPoints = 93'000;
using VipEconomy::kNewBuyersFraction;

const Json& VipLadder(const char* name) { return Resources::ReadJson("vip/ladders.json")[name]; }

// The column's value in the first band that holds the price; none above the column's last band.
const Json* ForPrice(float price, const char* column) {
  for (const Json& band : VipLadder("prices").Items()) {
    if (price <= band["up_to"].AsFloat()) return band.Find(column);
  }
  return nullptr;
}

int CappedPoints(std::int64_t points) {
  return static_cast<int>(std::clamp<std::int64_t>(points, INT_MIN, INT_MAX));
}

}  // namespace

// --- level

int VipHandler::GetVIPLevel(int fromPoints, int econVersion, bool ignoreLTOs) {
  int level = GetActualVIPLevel(fromPoints, econVersion);
  return ignoreLTOs ? level : GetVIPLevelBoosted(level);
}

int VipHandler::GetActualVIPLevel(int fromPoints, int econVersion) {
  int points = fromPoints == kOwn ? TotalPlayerPoints() : fromPoints;
  int level = 0;
  for (const VipLevelRow& row : VipEconomy::GetVipConfiguration(econVersion)) {
    if (row.req_points > points || row.req_points == VipLevelRow::kNeverReached) break;
    ++level;
  }
  return level;
}

int VipHandler::GetVIPLevelBoosted(int level) {
  return IsStatusBoostLTOActive() ? VipTiers::GetNextHighestTierLevel(level) : level;
}

bool VipHandler::IsStatusBoostLTOActive() {
  return TimedSalesHandler::IsTimedSaleActive(SaleType::TimedSale13_VipStatusBoost);
}

bool VipHandler::IsOnFastTrack() {
  return TimedSalesHandler::IsTimedSaleActive(SaleType::TimedSale6_VipFastTrack);
}

int VipHandler::GetMaxVIPLevel(int econVersion) {
  return static_cast<int>(VipEconomy::GetVipConfiguration(econVersion).size()) - (econVersion > 2);
}

bool VipHandler::IsMaxLevel(int econVersion, bool ignoreLTOs) {
  return GetVIPLevel(kOwn, econVersion, ignoreLTOs) >= GetMaxVIPLevel(econVersion);
}

int VipHandler::GetConvertedVIPLevel(int oldLevel, int oldEconVersion, int) {
  if (oldEconVersion != 1) return oldLevel;
  return VipLadder("LevelConversion_v01_to_v02")[oldLevel - 1].AsInt(1);
}

// --- points and progress

int VipHandler::TotalPlayerPoints() { return Player::Instance().vipPoints(); }

void VipHandler::AddVipPoints(int points) {
  int before = EarnedLevel();
  Player::Instance().SetVipPoints(CappedPoints(std::int64_t{points} + TotalPlayerPoints()));
  int after = EarnedLevel();
  VipChallengeSlots::VIPPointsEarned(points);
  if (before < after) VipChallengeSlots::VIPLeveledUp(after);
}

float VipHandler::GetLevelProgressPercent(int level, int totalVipPoints, int econVersion) {
  if (IsMaxLevel(econVersion, true)) return 1;
  if (level == kOwn) level = GetActualVIPLevel(totalVipPoints, econVersion);
  if (level >= GetMaxVIPLevel(econVersion)) return 1;  // the top levels have no width
  int width = GetTotalPointsToEarnThisLevel(level, econVersion);
  if (width <= 0) return 0;
  return static_cast<float>(GetPointsEarnedThisLevel(totalVipPoints, econVersion)) /
         static_cast<float>(width);
}

int VipHandler::GetPointsEarnedThisLevel(int totalPlayerPoints, int econVersion) {
  int points = totalPlayerPoints == kOwn ? TotalPlayerPoints() : totalPlayerPoints;
  int level = GetActualVIPLevel(points, econVersion);
  return std::max(0, points - GetRequiredPointsByIndex(level - 1, econVersion));
}

int VipHandler::GetTotalPointsToEarnThisLevel(int level, int econVersion) {
  if (level == kOwn) level = GetActualVIPLevel(kOwn, econVersion);
  return GetRequiredPointsByIndex(level, econVersion) -
         GetRequiredPointsByIndex(level - 1, econVersion);
}

int VipHandler::GetRequiredPointsByIndex(int index, int econVersion) {
  const auto& rows = VipEconomy::GetVipConfiguration(econVersion);
  if (index < 0) return 0;
  return index < std::ssize(rows) ? rows[index].req_points : GetMaxRequiredPoints(econVersion);
}

int VipHandler::GetMaxRequiredPoints(int econVersion) {
  return VipEconomy::GetVipConfiguration(econVersion).back().req_points;
}

// --- what a price earns

int VipHandler::CalculateVIPPointsFromPrice(float price) {
  std::int64_t points = 0;
  for (; points < INT_MAX; price -= kUnitPrice, points += kUnitPoints) {
    if (const Json* rest = ForPrice(price, "points")) return CappedPoints(points + rest->AsInt());
  }
  return INT_MAX;
}

int VipHandler::CalculateTotalVipPointsFromPrice(float totalPurchase) {
  if (totalPurchase <= kUnitPrice) return CalculateVIPPointsFromPrice(totalPurchase);
  std::int64_t points = 0;
  for (float units = std::floor(totalPurchase / kUnitPrice); units > 0 && points < INT_MAX;
       --units) {
    points += CalculateVIPPointsFromPrice(kUnitPrice);
    totalPurchase -= kUnitPrice;
  }
  return CappedPoints(points + CalculateVIPPointsFromPrice(totalPurchase));
}

int VipHandler::VipGiftingPointsFromPrice(float price) {
  const Json* gift = ForPrice(price, "gift");
  return gift ? gift->AsInt() : MaxVipGiftingReward;
}

int VipHandler::PointsForPurchase(float price, int level, bool isOnFastTrack) {
  int base = CalculateVIPPointsFromPrice(price);
  float bonus = std::nearbyint(GetVIPPercentBonus(level) * static_cast<float>(base));
  return CappedPoints((base + static_cast<std::int64_t>(bonus)) * (isOnFastTrack ? 2 : 1));
}

int VipHandler::HypothesizeTotalVIPPointsFromPurchase(float salePrice, SaleType saleType) {
  // A boost that is bought while one runs lasts longer, and lifts no higher.
  int level = saleType == SaleType::TimedSale13_VipStatusBoost
                  ? VipTiers::GetNextHighestTierLevel(EarnedLevel())
                  : GetVIPLevel();
  bool doubled = saleType == SaleType::TimedSale6_VipFastTrack || IsOnFastTrack();
  return CappedPoints(std::int64_t{TotalPlayerPoints()} +
                      PointsForPurchase(salePrice, level, doubled));
}

int VipHandler::GetVIPLevelAfterPurchase(float salePrice, SaleType saleType) {
  int level = GetActualVIPLevel(HypothesizeTotalVIPPointsFromPurchase(salePrice, saleType));
  return saleType == SaleType::TimedSale13_VipStatusBoost ? VipTiers::GetNextHighestTierLevel(level)
                                                          : GetVIPLevelBoosted(level);
}

// --- benefits

const VipLevelRow& VipHandler::Benefits(int level) {
  static const VipLevelRow nothing;
  if (level == kOwn) level = GetVIPLevel();
  if (level < 1) return nothing;
  const auto& rows = VipEconomy::GetVipConfiguration(kEcon);
  return rows[std::min<std::size_t>(level, rows.size()) - 1];
}

float VipHandler::GetPurchasePercentByLevel(int level) {
  if (IsFirstQualifyingPurchase()) return kNewBuyersFraction;
  return GetPurchasePercentWithoutFirst(level) +
         (IsNonBuyerWithReminderSale() ? kNewBuyersFraction : 0);
}

Decimal VipHandler::GetAdditionalAmountByAmount(const Decimal& amount, bool considerFirstPurchase,
                                                int level) {
  return amount * Decimal(considerFirstPurchase ? GetPurchasePercentByLevel(level)
                                                : GetPurchasePercentWithoutFirst(level));
}

bool VipHandler::IsFirstQualifyingPurchase() { return NewBuyersExtra::IsDue(); }

bool VipHandler::IsNonBuyerWithReminderSale() {
  return CurrentSaleSlots::IsNonPurchaseSaleActive();
}

// --- the scheme before points

const std::vector<VipHandler::OldBonus>& VipHandler::GetOldVipValues() {
  static const auto oldVIPBonuses = [] {
    std::vector<OldBonus> rows;
    for (const Json& row : VipLadder("oldVIPBonuses").Items()) {
      rows.push_back(
          {row["dollars_required"].AsInt(), row["bonus"].AsInt(), row["club_points"].AsInt()});
    }
    return rows;
  }();
  return oldVIPBonuses;
}

int VipHandler::GetVIPLevelOld(float playerTotalPurchased) {
  if (Preferences::GetInt("player_got_free_item") >= 1) playerTotalPurchased += 1.99f;
  float dollars = std::ceil(playerTotalPurchased);
  return static_cast<int>(std::ranges::count_if(GetOldVipValues(), [&](const OldBonus& row) {
    return dollars >= static_cast<float>(row.dollars_required);
  }));
}

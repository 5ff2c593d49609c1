/*
 * Turns VIP levels into tiers and back through one sorted table, where a tier's number is its
 * position plus one and quartz, below the first threshold, has no entry.
 */
#include "game/player/VipTiers.h"

#include <algorithm>
#include <array>

namespace {
// The first level of each tier from bronze on.
constexpr std::array kTierThresholds = {3, 6, 10, 15, 25, 35, 45, 55, 75, 101};
static_assert(kTierThresholds.size() + 1 == VipTiers::GetTotalTiers());
}  // namespace

TierName VipTiers::GetTierNameFromVipLevel(int level) {
  // The count of thresholds not above the level is the tier: 10 passes 3, 6 and 10, giving 3,
  // gold.
  return TierName(std::ranges::upper_bound(kTierThresholds, level) - kTierThresholds.begin());
}

int VipTiers::GetMinLevelForTier(TierName tier) {
  return tier == TierName::quartz ? 0 : kTierThresholds.at(static_cast<int>(tier) - 1);
}

TierName VipTiers::GetNextHighestTierName(int level) {
  return std::min(TierName(static_cast<int>(GetTierNameFromVipLevel(level)) + 1), TierName::master);
}

int VipTiers::GetNextHighestTierLevel(int level) {
  return GetMinLevelForTier(GetNextHighestTierName(level));
}

TierName VipTiers::GetTierName(int tierNum) {
  return tierNum >= 0 && tierNum < GetTotalTiers() ? TierName(tierNum) : TierName::quartz;
}

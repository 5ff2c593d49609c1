#pragma once
// The eleven named tiers that VIP levels are grouped into. Points reach onyx at most; master is
// where the status boost lifts an onyx player.
#include "core/Enum.h"

NAMED_ENUM(TierName, quartz, bronze, silver, gold, platinum, emerald, ruby, sapphire, diamond, onyx,
           master)

namespace VipTiers {
TierName GetTierNameFromVipLevel(int level);
int GetMinLevelForTier(TierName tier);  // 0 for quartz
TierName GetNextHighestTierName(int level);
int GetNextHighestTierLevel(int level);  // the first level of the next tier
TierName GetTierName(int tierNum);       // quartz where there is none
constexpr int GetTotalTiers() { return static_cast<int>(TierName::master) + 1; }
constexpr bool IsPlayerMaxTier() { return false; }  // a boost has always somewhere to lift to
}  // namespace VipTiers

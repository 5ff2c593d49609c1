#pragma once
// The five goals of a challenge and their chests, drawn anew for each offer.
#include <array>

#include "core/Decimal.h"

struct LarkholmChallengeTier {
  int tierLevel = 0;
  Decimal winningsGoal, reward;
  int multiplier = 1;  // of the reward; time bought for this tier raises it
};

namespace LarkholmChallengeEconomy {

inline constexpr int kTierCount = 5;
using Tiers = std::array<LarkholmChallengeTier, kTierCount>;
Tiers InitLarkholmChallengeTiers(const Decimal& bet);

}  // namespace LarkholmChallengeEconomy

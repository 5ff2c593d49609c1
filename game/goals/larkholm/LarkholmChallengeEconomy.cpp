#include "game/goals/larkholm/LarkholmChallengeEconomy.h"

#include <algorithm>

#include "core/Random.h"
#include "game/player/Game.h"

namespace LarkholmChallengeEconomy {
namespace {

// In bets, each up to but without its second number; the cap in cheapest packs.
constexpr struct {
  int goalFrom, goalTo, rewardFrom, rewardTo;
  Decimal rewardCap;
} ChallengeTiersRange[kTierCount] = {{10, 15, 1, 2, 0.5_d},
                                     {40, 60, 4, 6, 1},
                                     {70, 90, 6, 8, 2.5_d},
                                     {110, 130, 10, 12, 5},
                                     {150, 170, 14, 16, 10}};

}  // namespace

Tiers InitLarkholmChallengeTiers(const Decimal& bet) {
  Tiers tiers;
  for (int i = 0; i < kTierCount; ++i) {
    const auto& row = ChallengeTiersRange[i];
    const Decimal goal = bet * Random::Rules().Next(row.goalFrom, row.goalTo);
    const Decimal reward = bet * Random::Rules().Next(row.rewardFrom, row.rewardTo);
    tiers[i] = {i, goal, std::min(reward, (Game::base199CreditPackSize() * row.rewardCap).Round())};
  }
  return tiers;
}

}  // namespace LarkholmChallengeEconomy

#pragma once
// The kinds of challenge, and what each asks for and pays as the journey goes on. Drain goals and
// rewards are counted in packs of coins at 1.99.
#include <span>
#include <vector>

#include "core/Decimal.h"
#include "core/Enum.h"

struct AdventureChallengeDefinition;

namespace AdventureModeEconomy {

NAMED_ENUM(ChallengeType, NEW_MACHINE = 0, TASK = 1, BOSS = 2, REWARD = 3)
// DRAIN asks for winnings, SOURCE gives free time; all others are measured in spins.
NAMED_ENUM(ChallengeSubType, SPIN = 0, DRAIN = 1, SOURCE = 2, SPIN1 = 3, SPIN2 = 4, FIXEDSPIN = 5)
NAMED_ENUM(ChallengeGoalType, NONE = 0, SPIN_X_TIMES = 1, COLLECT_X_SYMBOLS = 2,
           GET_X_FIVE_OF_A_KIND = 3, SPIN_X_FREE_SPINS = 4, WIN_X = 5, WIN_X_DURING_FREE_SPINS = 6,
           FREE_TIME = 7, COLLECT_X_WINNING_SYMBOLS = 8)

inline constexpr Decimal initialSpinTarget = 25, spinTargetIncre = 1.5_d, randomSpinRange = 0.15_d;
inline constexpr Decimal initialDrainTarget = 0.17_d, drainTargetIncre = 0.12_d,
                         randomDrainRange = 0.25_d, bossDrainMultiplier = 10;
inline constexpr Decimal initialFixedSpinTarget = 10, fixedSpinTargetIncre = 5;
inline constexpr Decimal freeTimeDuration = 60;  // seconds

// Set by the knobs.
inline float rewardMultiplier = 0.00002f;
inline float initialBossRewardMultiplier = 0.05f, bossRewardIncrement = 0.05f;

bool IsSpinLike(ChallengeSubType subType);

// One for each definition.
std::vector<float> GetGoals(std::span<const AdventureChallengeDefinition> definitions);
std::vector<float> GetRewards(std::span<const AdventureChallengeDefinition> definitions);

}  // namespace AdventureModeEconomy

using AdventureType = AdventureModeEconomy::ChallengeType;
using AdventureSubType = AdventureModeEconomy::ChallengeSubType;
using AdventureGoal = AdventureModeEconomy::ChallengeGoalType;

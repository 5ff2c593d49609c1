/*
 * Computes the base goal and the reward of each challenge from its place in the journey. GetGoals
 * keeps a separate rising target for drains, fixed spins and other spins; GetRewards builds on
 * those goals, so both results run parallel to the definitions.
 */
#include "game/goals/adventure/AdventureModeEconomy.h"

#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/goals/adventure/AdventureChallengeSet.h"

namespace AdventureModeEconomy {

bool IsSpinLike(ChallengeSubType subType) {
  using enum ChallengeSubType;
  return subType == SPIN || subType == SPIN1 || subType == SPIN2 || subType == FIXEDSPIN;
}

std::vector<float> GetGoals(std::span<const AdventureChallengeDefinition> definitions) {
  Decimal spin = initialSpinTarget, drain = initialDrainTarget, fixed = initialFixedSpinTarget;
  std::vector<float> goals;
  for (const AdventureChallengeDefinition& definition : definitions) {
    // Callers look goals up by id minus 1, so ids must run 1, 2, 3 without gaps. A break is logged
    // and the goals still follow position.
    if (definition.challengeID != std::ssize(goals) + 1) {
      Log::Error(Str("Unresolved challengedID in AdventureLevelSet.levels[", goals.size(), "]"));
    }
    Decimal goal;
    if (definition.subType == ChallengeSubType::DRAIN) {
      // Takes the present target and raises it for the next drain: 0.17, 0.29, 0.41. The boss
      // factor touches only this goal, so a third drain that is a boss asks 4.1 and the fourth
      // 0.53.
      goal = std::exchange(drain, drain + drainTargetIncre);
      if (definition.type == ChallengeType::BOSS) goal *= bossDrainMultiplier;
    } else if (definition.subType == ChallengeSubType::SOURCE) {
      goal = freeTimeDuration;
    } else if (definition.subType == ChallengeSubType::FIXEDSPIN) {
      // Tested before IsSpinLike, which accepts FIXEDSPIN too and would use the other target.
      goal = std::exchange(fixed, fixed + fixedSpinTargetIncre);
    } else if (IsSpinLike(definition.subType)) {
      goal = std::exchange(spin, spin + spinTargetIncre);
    }
    goals.push_back(goal.ToFloat());
  }
  return goals;
}

std::vector<float> GetRewards(std::span<const AdventureChallengeDefinition> definitions) {
  const std::vector<float> goals = GetGoals(definitions);
  std::vector<float> rewards;
  float bosses = 0, reward = 0;  // drains and free time pay what the challenge before them paid
  for (const AdventureChallengeDefinition& definition : definitions) {
    if (definition.type == ChallengeType::BOSS) {
      // At the default knobs the first boss pays 0.05 and the second 0.1.
      reward = initialBossRewardMultiplier + bossRewardIncrement * bosses++;
    } else if (IsSpinLike(definition.subType)) {
      // One reward is added per pass, so the size is this challenge's index.
      reward = goals[rewards.size()] * rewardMultiplier;
    }
    rewards.push_back(reward);
  }
  return rewards;
}

}  // namespace AdventureModeEconomy

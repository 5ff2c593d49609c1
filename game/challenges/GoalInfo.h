#pragma once
// A daily goal, as far as its toast knows it.
#include <string>

#include "core/Enum.h"

NAMED_ENUM(DailyGoalTier, BRONZE = 0, SILVER = 1, GOLD = 2)

struct GoalInfo {
  static constexpr int NUM_OF_GOALS = 9;  // of a day

  std::string identifier;
  int challengeId = 0;
  int tier = 0;
  std::string description;
  bool completed = false;
};

struct GoalInfoPair {
  GoalInfo goal;
  int index = 0;

  bool operator==(const GoalInfoPair& other) const {
    return goal.identifier == other.goal.identifier && goal.challengeId == other.goal.challengeId &&
           goal.tier == other.goal.tier;
  }
};

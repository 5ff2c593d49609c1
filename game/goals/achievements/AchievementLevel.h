#pragma once
// A rank of the ladder in assets/goals/achievement_levels.json, with the tasks that lead to it.
#include <optional>
#include <string>
#include <vector>

#include "game/challenges/ChallengeTask.h"

struct AchievementTask {
  static std::optional<AchievementTask> From(const Json& stored);  // none when damaged
  std::string ToString() const;

  Decimal TargetValue() const;
  Decimal ParamValue() const;
  bool IsCumulative() const;
  bool equals(const AchievementTask& other) const;  // asks for the same
  std::string GetDescriptionForTask() const;
  std::string GetChallengeProgress() const;  // "?" without a task in the tracker

  ChallengeType TaskType{};
  float multiplier = 0;     // an amount, in the store's cheapest packs
  std::string targetValue;  // a count or a level
  int taskId = -1;          // in the tracker
  int index = 0;            // within its level
  bool completed = false;
};

struct AchievementLevel {
  static std::optional<AchievementLevel> From(const Json& stored);  // none when damaged
  std::string ToString() const;

  std::string Name() const;  // in capitals
  int CompletedTasks() const;

  std::string name;
  bool completed = false;
  std::vector<AchievementTask> tasks;
  bool isNew = false;  // its tasks aren't in the tracker yet
};

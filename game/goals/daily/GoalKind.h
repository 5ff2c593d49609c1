#pragma once
// What a goal's identifier stands for: how the tracker measures it, and how it reads.
#include <optional>
#include <string_view>

#include "game/challenges/ChallengeTask.h"

struct GoalKind {
  // What the goal's value is. A count or a level is to be reached; an amount or a place is the
  // least that counts, once.
  enum class Value { Unnamed, Count, Level, Amount, Place };

  static const GoalKind& Of(std::string_view identifier);  // a blank one when unknown
  bool IsThreshold() const { return value == Value::Amount || value == Value::Place; }

  std::string_view identifier;  // and the key of its text
  std::optional<ChallengeType> task;
  Value value = Value::Unnamed;
  std::string_view captionKey = {};
};

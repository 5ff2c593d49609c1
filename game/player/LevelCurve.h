#pragma once
// A value that changes from level to level, as the files in assets/economy write it: a list of
// bands, lowest first, each with the last level it holds for.
//
//   {"to": 4, "times": 2}                  doubles at each level up to 4
//   {"to": 22, "add": 10000000}            "set" replaces the value
//   {"to": 45, "add": 1125000, "every": 4} only at levels 4n + 1
//   {"to": 999, "add": 500, "at": [7, 9]}  only at these levels
#include <vector>

#include "core/Decimal.h"

class Json;

class LevelCurve {
 public:
  LevelCurve() = default;
  explicit LevelCurve(const Json& bands);

  bool IsEmpty() const { return bands_.empty(); }
  Decimal Step(Decimal value, int newLevel) const;

 private:
  enum class Change { Set, Add, Times };
  struct Band {
    int to;
    Change change;
    Decimal amount;
    int every;
    std::vector<int> at;
  };
  std::vector<Band> bands_;
};

// What each level takes to complete, from the current one on; the economy itself stays where it is.
// Empty in the variants whose experience hangs on their bets (EconomyLevelRewards.cpp).
std::vector<Decimal> ExperienceOfLevelsUpTo(int level);

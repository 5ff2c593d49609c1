#pragma once
// A daily goal: its line of the catalogue, and what was drawn for it today.
#include <map>
#include <string>
#include <vector>

#include "core/Decimal.h"
#include "core/Enum.h"

class Json;

NAMED_ENUM(DailyGoalTier, BRONZE = 0, SILVER = 1, GOLD = 2)
// What the button in a goal's row looks like; Text has none.
NAMED_ENUM(GoalUIType, Text, DefaultButton, FacebookButton, TwitterButton, MachineButton,
           StoreButton, LeaguesButton)

struct GoalInfo {
  static constexpr int NUM_OF_GOALS = 9;  // of a day

  void setUp();  // draws today's target, with its reward
  std::vector<Decimal> GetPossibleValuesFromRange() const;
  std::string Machine() const;  // that it names, if any

  Json getSerializableObject() const;
  bool parseSerializableObject(const Json& stored);  // false for another goal's, or a damaged one

  std::string identifier;
  int challengeId = 0;  // of its task in the tracker; 0 until its turn comes
  int tier = 0;         // its place in the day: 1 to 3 are bronze, 7 to 9 gold
  std::string description = {};
  bool completed = false;

  int weight = 0;
  bool firstGoal = false;  // for a new player's first set
  bool forceTest = false;  // always drawn on the staff's devices
  GoalUIType uiType = GoalUIType::Text;
  std::string range = {};             // the targets: "2-3", "20,30,40" or one alone
  std::vector<Decimal> rewards = {};  // for each of them; the last one serves the rest
  std::vector<std::string> conditions = {};
  std::map<std::string, std::string> parameters = {};
  std::string defaultDescription = {}, buttonDescription = {};
  std::string localization = {};  // a key that the goal has settled on
  Decimal goalValue = 0, currentReward = 0;
};

struct GoalInfoPair {
  GoalInfo goal;
  int index = 0;  // its place in the day, from 0 to 8

  bool operator==(const GoalInfoPair& other) const {
    return goal.identifier == other.goal.identifier && goal.challengeId == other.goal.challengeId &&
           goal.tier == other.goal.tier;
  }
};

#pragma once
// The journey as it was authored: assets/adventure/challenges.json. The game only reads it; the
// operations that fill it belong to tests/tools/AdventureMain.cpp.
#include <string>
#include <vector>

#include "game/goals/adventure/AdventureMathTypeData.h"
#include "game/goals/adventure/AdventureModeEconomy.h"

NAMED_ENUM(AdventureStatus, COMPLETED = 0, CURRENT = 1, LOCKED = 2)
AdventureStatus StatusOfChallenge(int challengeId);

struct AdventureMachineDefinition {
  std::string name;
  AdventureGoal goalType = AdventureGoal::NONE;
  std::string symbol;  // to collect

  void PickChallengeGoal(AdventureSubType subType, const AdventureMathTable& math);
};

struct AdventureChallengeDefinition {
  int challengeID = 1;
  AdventureType type = AdventureType::TASK;
  AdventureSubType subType = AdventureSubType::SPIN;
  std::vector<AdventureMachineDefinition> machines = std::vector<AdventureMachineDefinition>(3);

  AdventureStatus status() const { return StatusOfChallenge(challengeID); }
  void SetupMachines(const std::vector<std::string>& names, const AdventureMathTable& math);
};

struct AdventureChallengeSet {
  static AdventureChallengeSet Load();
  Json ToJson() const;

  // Every challenge offers the newest machine, and then earlier ones, of which some are skipped.
  void SetupMachines(const AdventureMathTable& math);
  bool CheckNoEmptyMachine() const;
  bool RerollChallengeSetGoals(const AdventureMathTable& math);

  std::vector<AdventureChallengeDefinition> challenges;
  std::vector<std::string> machineList;  // that NEW_MACHINE challenges introduce, in order
};

#pragma once
// The five missions of a new player, and how far the player has come.
#include <string>
#include <vector>

#include "core/Decimal.h"

struct FtuxMissionInfo {
  std::string Id;  // its kind, and the key of its text
  Decimal BaseReward, Reward;
  int Condition = 0;  // spins, or the level to reach
  std::string Description;
  int ChallengeId = 0;  // of its task, in this run
  bool Completed = false;

  std::string ToString() const;
};

class FtuxMissionsData {
 public:
  static constexpr const char* SPIN_X_TIMES = "spin_x_times";
  static constexpr const char* REACH_LEVEL_X = "reach_level_x";
  static constexpr int kMissions = 5;

  static std::vector<FtuxMissionInfo>& GoalSet();  // priced once, at first use
  static std::string TextOf(const FtuxMissionInfo& mission);

 private:
  static std::vector<FtuxMissionInfo> LoadDefinition();
};

struct FtuxMissionStatus {
  static constexpr const char* PREF_STATUS = "FtuxMissionStatus";

  static inline int MissionIndex = -1;  // until the chain has begun
  static inline int CompletedMissionsCount = 0;
  static inline bool AllMissionsRewarded = false;  // or never to be offered

  static void Load();  // what is missing or damaged stays as it is
  static void Save();
  static void UpdateCurrentMissionStat();  // on to the next mission
  static void MarkLastMissionRewarded();
  static bool IsCompleted() { return CompletedMissionsCount == FtuxMissionsData::kMissions; }
  static bool CheckEligibility();  // a status was ever saved
};

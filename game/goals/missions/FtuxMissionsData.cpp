/*
 * Defines the missions with their rewards and keeps the player's progress in one JSON preference.
 * The list is built on first use, and the progress lives in static fields that Load fills and Save
 * writes. MissionIndex is a position in that list, or -1 before the chain begins, and Load and
 * UpdateCurrentMissionStat keep it in range.
 */
#include "game/goals/missions/FtuxMissionsData.h"

#include <algorithm>

#include "core/Json.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/purchases/PackagesManager.h"
#include "runtime/Preferences.h"

std::string FtuxMissionInfo::ToString() const {
  return Format("Mission ID: {0}\nBase Reward: {1}\nReward: {2}\nCondition: {3}\nDescription: {4}",
                {Id, BaseReward, Reward, Condition, Description});
}

// Handed out by reference, because the manager keeps a pointer to an entry and writes its task id
// and completion there.
std::vector<FtuxMissionInfo>& FtuxMissionsData::GoalSet() {
  static std::vector<FtuxMissionInfo> goalSet = LoadDefinition();
  return goalSet;
}

std::vector<FtuxMissionInfo> FtuxMissionsData::LoadDefinition() {
  // Rewards are shares of the first credit pack: if it holds 1,000,000, the spins pay 7,500 and
  // level 20 pays 360,000.
  const Decimal pack = PackagesManager::GetCreditsAmountByIndex("credits", 0);
  return {{SPIN_X_TIMES, pack, pack * 0.0075_d, 5, "Spin x times"},
          {REACH_LEVEL_X, pack, pack * 0.01_d, 5, "Reach level x"},
          {REACH_LEVEL_X, pack, pack * 0.17_d, 10, "Reach level x"},
          {REACH_LEVEL_X, pack, pack * 0.3275_d, 15, "Reach level x"},
          {REACH_LEVEL_X, pack, pack * 0.36_d, 20, "Reach level x"}};
}

std::string FtuxMissionsData::TextOf(const FtuxMissionInfo& mission) {
  return Format(Localization::Localize(mission.Id), {mission.Condition});
}

// --- the status

void FtuxMissionStatus::Load() {
  constexpr int kMissions = FtuxMissionsData::kMissions;
  const Json stored = Json::Parse(Preferences::GetText(PREF_STATUS));
  // A stored 7 becomes 4, the last mission; -1 is let through.
  MissionIndex = std::clamp(stored["mission_index"].AsInt(MissionIndex), -1, kMissions - 1);
  CompletedMissionsCount =
      std::clamp(stored["completed"].AsInt(CompletedMissionsCount), 0, kMissions);
  AllMissionsRewarded = stored["last_mission_rewarded"].AsBool(AllMissionsRewarded);
}

void FtuxMissionStatus::Save() {
  const Json status = Json::MakeMap({{"mission_index", MissionIndex},
                                     {"completed", CompletedMissionsCount},
                                     {"last_mission_rewarded", AllMissionsRewarded}});
  Preferences::Set(PREF_STATUS, status.Write());
  Preferences::Save();
}

void FtuxMissionStatus::UpdateCurrentMissionStat() {
  // After the fifth mission the index wraps from 4 to 0 while the count stays at 5, so only the
  // count can tell that the chain is done.
  MissionIndex = (MissionIndex + 1) % FtuxMissionsData::kMissions;
  CompletedMissionsCount = std::min(CompletedMissionsCount + 1, FtuxMissionsData::kMissions);
  Save();
}

void FtuxMissionStatus::MarkLastMissionRewarded() {
  AllMissionsRewarded = true;
  Save();
}

bool FtuxMissionStatus::CheckEligibility() { return Preferences::Has(PREF_STATUS); }

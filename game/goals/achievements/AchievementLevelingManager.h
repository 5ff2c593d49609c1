#pragma once
// The long ladder of ranks, each drawn as a playing card. The tracker measures the tasks of the
// level in progress; when all are done the player holds that level and the next one begins.
//
// Posts kTaskCompleted {"task": AchievementTask}, without data after a reset, and
// kAchievementsFromServer when the player's profile has raised the level. Nothing lowers it but a
// reset.
#include "core/Slot.h"
#include "game/app/bus/FD.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/goals/achievements/AchievementLevel.h"

struct Notification;

struct AchievementSocialSlots {
  static inline constinit Slot<std::optional<int>()> LevelOfMyProfile;  // of the cached one
  static inline constinit Slot<void(const std::string& field)> ResetPlayer;
};

class AchievementLevelingManager : public SceneSingleton<AchievementLevelingManager>,
                                   public IFeature {
 public:
  static void Describe(ClassTable<AchievementLevelingManager>& t);
  void InitSceneSingleton() override;
  void OnStart() override { LoadData(); }
  bool IsAvailable() const override { return true; }

  int CurrentLevelIndex() const { return indexOfCurrentLevel; }
  int LevelInProgressIndex() const { return indexOfLevelInProgress; }
  // At the top it is completed, and has no tasks.
  const AchievementLevel& LevelInProgress() const { return inProgressAchievementLevel; }
  std::string GetProgress() const;  // "1/3"

  const AchievementLevel& CurrentLevelDefinition() const;
  const AchievementLevel& GetDefinitionForIndex(int index) const;  // the nearest that exists
  std::string GetLevelNameForIndex(int index) const { return GetDefinitionForIndex(index).Name(); }
  int LevelIndexOfTask(const AchievementTask& task) const;  // else -1

  // --- for the staff
  void CompleteLevel(bool taskOnly);
  void CompleteTask(const AchievementTask& task);
  void CompleteTask(ChallengeType kind);
  void ResetLevel();

 private:
  void LoadData();
  void FilterDefinition(AchievementLevel& level) const;
  int Top() const { return static_cast<int>(levels.size()) - 1; }
  void Reach(int level);  // and take up the one after it
  void Progress();
  void SubscribeToCurrentChallenges();
  void CheckCurrentChallenges();
  void UpdateProgress(AchievementTask& task);
  void CheckAchievement();
  void SaveCurrent() const;
  void GainedProgressCallback(const Notification& notice);
  void OnProfileResponse(const Notification& notice);

  std::vector<AchievementLevel> levels;
  int indexOfCurrentLevel = 0, indexOfLevelInProgress = 1;
  AchievementLevel inProgressAchievementLevel;
  bool resetHackUsed = false;  // the next profile that comes is from before the reset
};

inline constexpr Notice<AchievementTask> kTaskCompleted{"OnTaskCompleted", "task"};
inline constexpr Notice<> kAchievementsFromServer{"OnServerUpdate"};

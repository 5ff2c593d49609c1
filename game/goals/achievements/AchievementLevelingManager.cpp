/*
 * Moves the player up a ladder of levels read from a resource, with one level held and the one
 * after it in progress. Reach sets both in memory only; Progress then registers the new tasks with
 * the tracker, saves, and checks them. From there the tracker's notices drive the climb:
 * GainedProgressCallback marks a task, and CheckAchievement calls Reach again once all are done. A
 * profile response can also raise the level. The isNew flag links the steps, telling whether the
 * tasks still have to be registered.
 */
#include "game/goals/achievements/AchievementLevelingManager.h"

#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SocialNotices.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/goals/house_prize/HousePrizeManager.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/tracking/UserProperties.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"

static constexpr Notice<ChallengeTask*> kGainedProgress{"GainedProgressCallback", "ChallengeTask"};

REGISTER_COMPONENT(AchievementLevelingManager, Component)
void AchievementLevelingManager::Describe(ClassTable<AchievementLevelingManager>& t) {
  using M = AchievementLevelingManager;
  t.Call(kGainedProgress, &M::GainedProgressCallback);
  t.Call(kProfileResponse, &M::OnProfileResponse).Call("Progress", &M::Progress);
}

FILL_SLOTS {
  UserProperties::Collect.Add([](Json& user) {
    if (const auto* ladder = AchievementLevelingManager::Instance())
      user.Set("achievement_based_leveling", ladder->LevelInProgressIndex());
  });
}

namespace {
constexpr const char* kRankKey = "abl_curr_level_key";
constexpr const char* kRankInProgressKey = "ach_level_key";
constexpr const char* kRankTasksKey = "abl_current_level";
}  // namespace

// --- loading and saving

void AchievementLevelingManager::InitSceneSingleton() {
  Owner()->KeepAcrossLoads();
  FD::RegisterManager(this);
  NotificationCenter::AddObserver(this, kProfileResponse);
  NotificationCenter::AddObserver(this, kGainedProgress);
  // A damaged entry throws from value(), so no level is skipped and the indexes of those after it
  // can't shift.
  for (const Json& level : Resources::ReadJson("goals/achievement_levels.json").Items())
    levels.push_back(AchievementLevel::From(level).value());
}

// Reach first sets up a fresh level from the definitions, already filtered. The stored copy, which
// carries the tracker ids and finished tasks, replaces it only if it belongs to the same index and
// still has tasks.
void AchievementLevelingManager::LoadData() {
  for (AchievementLevel& level : levels) FilterDefinition(level);
  Reach(Preferences::GetInt(kRankKey));
  auto stored = AchievementLevel::From(Json::Parse(Preferences::GetText(kRankTasksKey)));
  // The copy may have been saved while the house prize could be shown, so it is filtered like the
  // definitions. If nothing is left of it, the fresh level stays.
  if (stored) FilterDefinition(*stored);
  if (stored && !stored->tasks.empty() && indexOfCurrentLevel < Top() &&
      Preferences::GetInt(kRankInProgressKey, 1) == indexOfLevelInProgress) {
    inProgressAchievementLevel = *stored;
  }
  Progress();
}

void AchievementLevelingManager::FilterDefinition(AchievementLevel& level) const {
  if (HousePrizeManager::CanBeShown()) return;
  std::erase_if(level.tasks, [](const AchievementTask& task) {
    return task.TaskType == ChallengeType::RecordHousePrizeLevel;
  });
  // Closes the gaps in the numbering: if the second of three tasks is removed, the remaining 0 and
  // 2 become 0 and 1.
  for (int place = 0; AchievementTask & task : level.tasks) task.index = place++;
}

// The index in progress is saved beside the tasks so that LoadData can tell whether they belong
// together.
void AchievementLevelingManager::SaveCurrent() const {
  Preferences::Set(kRankKey, indexOfCurrentLevel);
  Preferences::Set(kRankInProgressKey, indexOfLevelInProgress);
  Preferences::Set(kRankTasksKey, inProgressAchievementLevel.ToString());
  Preferences::Save();
}

// --- the ladder

const AchievementLevel& AchievementLevelingManager::CurrentLevelDefinition() const {
  return GetDefinitionForIndex(indexOfCurrentLevel);
}

const AchievementLevel& AchievementLevelingManager::GetDefinitionForIndex(int index) const {
  return levels[std::clamp(index, 0, Top())];
}

int AchievementLevelingManager::LevelIndexOfTask(const AchievementTask& task) const {
  // When several levels ask for the same task, the lowest one is returned.
  for (int index = 0; index <= Top(); ++index) {
    if (std::ranges::any_of(levels[index].tasks, [&](auto& one) { return one.equals(task); }))
      return index;
  }
  return -1;
}

std::string AchievementLevelingManager::GetProgress() const {
  return Str(LevelInProgress().CompletedTasks(), "/", LevelInProgress().tasks.size());
}

// --- climbing

void AchievementLevelingManager::Reach(int level) {
  // With 52 levels, Reach(10) holds 10 and takes up 11. Reach(51) leaves both indexes at 51, and
  // the level in progress is then completed and empty. Higher values end there too.
  indexOfCurrentLevel = std::clamp(level, 0, Top());
  indexOfLevelInProgress = std::min(indexOfCurrentLevel + 1, Top());
  // This is a copy, so ids and completed flags set during play don't touch the definitions.
  AchievementLevel& next = inProgressAchievementLevel = levels[indexOfLevelInProgress];
  next.isNew = indexOfCurrentLevel < Top();
  next.completed = !next.isNew;
  if (next.completed) next.tasks.clear();
}

// The order matters: subscribing fills in the task ids, saving stores them, and only then may the
// check complete tasks and move on to another level.
void AchievementLevelingManager::Progress() {
  SubscribeToCurrentChallenges();
  SaveCurrent();
  CheckCurrentChallenges();
}

void AchievementLevelingManager::SubscribeToCurrentChallenges() {
  // Clearing the flag as it is read means the tasks of a level are added to the tracker only once.
  if (!std::exchange(inProgressAchievementLevel.isNew, false)) return;
  bool asksForLogin = false;
  for (AchievementTask& task : inProgressAchievementLevel.tasks) {
    task.taskId = ChallengeTracker::Instance()->addChallenge(task.TaskType, kGainedProgress,
                                                             task.TargetValue(), task.ParamValue(),
                                                             {}, true, task.IsCumulative());
    asksForLogin |= task.TaskType == ChallengeType::FacebookTask;
  }
  // A login made before this level began is reported now, after the loop, so that each of its
  // tasks is already registered.
  if (asksForLogin && FacebookPlugin::TaskComplete(FacebookPlugin::FBTasks::TASK_LOGIN))
    ChallengeTracker::FacebookAction();
}

void AchievementLevelingManager::CheckCurrentChallenges() {
  // UpdateProgress takes a task that isn't in the tracker for done, so a level that hasn't been
  // subscribed must not be checked.
  if (inProgressAchievementLevel.isNew) return;
  for (AchievementTask& task : inProgressAchievementLevel.tasks) UpdateProgress(task);
  CheckAchievement();
}

void AchievementLevelingManager::GainedProgressCallback(const Notification& notice) {
  const auto* done = notice.Get(kGainedProgress);
  auto& tasks = inProgressAchievementLevel.tasks;
  // Notices are matched by tracker id; one without a challenge, or for a challenge outside this
  // level, is ignored.
  auto task = done ? std::ranges::find(tasks, done->id, &AchievementTask::taskId) : tasks.end();
  if (task == tasks.end()) return;
  UpdateProgress(*task);
  CheckAchievement();
}

// A task that the tracker has lost counts as done: it could never be.
void AchievementLevelingManager::UpdateProgress(AchievementTask& task) {
  const ChallengeTask* measured = ChallengeTracker::Instance()->getChallenge(task.taskId);
  if (task.completed || (measured && !measured->isComplete())) return;
  task.completed = true;
  // Saved before the notice goes out, so the completion is already stored when observers react.
  SaveCurrent();
  NotificationCenter::PostNotification(this, kTaskCompleted, task);
}

// What is stored stays the finished level until the next one's tasks are in the tracker, so that a
// kill in between only finishes it again.
void AchievementLevelingManager::CheckAchievement() {
  const auto& tasks = inProgressAchievementLevel.tasks;
  // all_of is true for an empty list. Without the first test the top level would count as finished
  // each time, and Progress would be scheduled without end.
  if (tasks.empty() || !std::ranges::all_of(tasks, &AchievementTask::completed)) return;
  Reach(indexOfCurrentLevel + 1);
  // Progress itself leads here through CheckCurrentChallenges, so it is called later instead of
  // recursively. The name must match the one registered in Describe.
  CallLater("Progress", 0);
}

void AchievementLevelingManager::OnProfileResponse(const Notification& notice) {
  // The flag is used up only by a successful response; after a failed one it still waits for the
  // next.
  if (!notice.data.Get<bool>("success") || std::exchange(resetHackUsed, false)) return;
  const std::optional<int> level = AchievementSocialSlots::LevelOfMyProfile();
  // With level 12 held, a profile at 9 or 12 changes nothing, while one at 15 makes 16 the level
  // in progress.
  if (!level || *level <= indexOfCurrentLevel) return;
  Reach(*level);
  Progress();
  NotificationCenter::PostNotification(this, kAchievementsFromServer);
}

// --- for the staff

void AchievementLevelingManager::CompleteLevel(bool taskOnly) {
  // Loops over a copy, because completing a task can bring a notice that ends in Reach, which
  // replaces the vector.
  for (const AchievementTask& task : std::vector(inProgressAchievementLevel.tasks)) {
    if (task.completed) continue;
    CompleteTask(task);
    if (taskOnly) return;
  }
}

void AchievementLevelingManager::CompleteTask(const AchievementTask& task) {
  ChallengeTracker::Instance()->debugMakeComplete(task.taskId);
}

void AchievementLevelingManager::CompleteTask(ChallengeType kind) {
  for (const AchievementTask& task : std::vector(inProgressAchievementLevel.tasks)) {
    if (task.TaskType == kind) CompleteTask(task);
  }
}

void AchievementLevelingManager::ResetLevel() {
  // Set before the reset so that the next successful profile response can't raise the level again.
  resetHackUsed = true;
  Reach(0);
  Progress();
  // Without a task in its data, this notice tells observers to refresh but queues no toast.
  NotificationCenter::PostNotification(this, kTaskCompleted, std::nullopt);
  AchievementSocialSlots::ResetPlayer("achievement_level");
}

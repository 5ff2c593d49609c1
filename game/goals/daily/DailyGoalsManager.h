#pragma once
// Nine goals a day, in three tiers of three, played one at a time: only the current goal has a task
// in the tracker, the next one starts when its reward is collected, and the third reward draws the
// next tier. All lapse at four in the morning.
//
//   if (goals->IsRewardReadyToCollect()) goals->CollectReward(goals->CurrentGoal()->challengeId);
//
// Every change posts kUpdateDailyGoalsButtonState.
#include <array>
#include <optional>
#include <vector>

#include "core/DateTime.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/challenges/GoalInfo.h"

struct ChallengeTask;
struct Notification;

class DailyGoalsManager : public SelfGeneratingSingleton<DailyGoalsManager> {
 public:
  static void Describe(ClassTable<DailyGoalsManager>& t);
  static constexpr int kTiers = 3, kGoalsOfTier = 3;
  using Goals = std::array<std::optional<GoalInfo>, kGoalsOfTier>;

  // Whether it opens windows unasked: when it is unlocked, and when a reward waits.
  static inline bool opensWindows = true;

  bool IsFeatureEnabled() const;
  bool IsUnlocked() const;
  bool FeatureCanBeShown() const { return IsFeatureEnabled() && IsUnlocked(); }
  int unlockLevel() const { return unlockLevel_; }

  // --- where the day stands
  int GetCurrentTier() const;  // the last one when all are collected
  int GetCurrentGoalIndexInTier() const { return Collected() % kGoalsOfTier; }
  bool AllTiersCollected() const { return Collected() == GoalInfo::NUM_OF_GOALS; }
  bool RewardCollected(int tier, int position) const;
  int completedGoals(int tier) const;
  const Goals& GetCurrentGoals() const { return currentGoals; }  // of the current tier
  const GoalInfo* getCurrentGoalInfo(int position);              // with its texts renewed
  const GoalInfo* CurrentGoal() const;
  static ChallengeTask* TaskOf(const GoalInfo& goal);  // none before its turn
  TimeSpan remainTime();                               // turns the day, or begins, when it is due
  void RefreshDailyGoals();

  // --- rewards
  Decimal TotalReward(int tier) const { return totalReward_.at(tier); }
  bool IsRewardReadyToCollect() const;
  Decimal GetReward() const { return CurrentGoal() ? CurrentGoal()->currentReward : 0; }
  bool IsEligibleForVideo() const;
  void
  DoubleReward();  // for a video; it holds until the reward is collected, also across a restart
  bool IsRewardDoubled() const;
  // False, and nothing paid, unless the goal with that task is the one whose reward waits.
  bool CollectReward(int challengeId);

  // --- for the staff
  void QAHACKNewDay();
  void QAHACKNextGoals(bool forceEmail);  // walks through the candidates instead of drawing
  void QAHACKCompleteARandomGoal();       // only one goal is ever under way
  void QAHACKCompleteATier();             // and collects, so that the next one is reached

  void OnCreated() override;
  void OnStart() override { OnDataReady(); }
  void OnFrame() override;

 private:
  enum class Draw { ByWeight, InTurn, InTurnWithEmail };

  void OnDataReady();
  void ReadFromKnobs();
  void OnLevelUp();
  void TrustingServerData();
  void ChallengeTaskComplete(const Notification& notice);
  void AutoPopupForCollect();
  Routine TellOfUnlocking();

  int Collected() const;  // rewards are collected in their order
  void setUpTasks(Draw draw = Draw::ByWeight);
  void UpdateCurrentGoals(Draw draw = Draw::ByWeight);
  std::optional<GoalInfo> getRandomGoalForTier(int slot, Draw draw) const;
  bool MayBeDrawn(const GoalInfo& goal) const;
  void StartCurrentGoal();
  void ShowDailyGoalsBanner(GoalInfo& goal);

  void SaveGoals();
  bool LoadGoals();  // false without a sound day
  std::optional<GoalInfo> Restore(const Json& stored, int slot) const;
  void TrackLapsedGoals() const;

  bool knobsLoaded = false, isFeatureEnabledOnServer = false, initialized = false;
  int unlockLevel_ = 2, DoubleRewardVideoDailyLimit = 0;
  std::vector<GoalInfo> goalInfoList;
  Goals currentGoals;
  bool firstSetCompleted = false;
  DateTime timeExpired;
  std::array<Decimal, kTiers> totalReward_;
  std::array<bool, GoalInfo::NUM_OF_GOALS> rewardCollected_{};
  int doubleCoinsDailyCollectedCount = 0;
  int doubledChallengeId_ = 0;
  int updateCounter = 100;  // frames to the next look at the clock
  int staffDraws_ = 0;
};

inline constexpr Notice<> kCloseDailyGoalsPopup{"CloseDailyGoalsPopup"};
inline constexpr Notice<> kUpdateDailyGoalsButtonState{"UpdateDailyGoalsButtonState"};

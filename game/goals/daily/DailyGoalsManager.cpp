#include "game/goals/daily/DailyGoalsManager.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/GameClock.h"
#include "game/app/time/TMRDateTime.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SlotsRNGGod.h"
#include "game/engine/machine/RandomSet.h"
#include "game/goals/daily/DailyGoalsRewardCollectPopup.h"
#include "game/goals/daily/GoalKind.h"
#include "game/goals/daily/SlotsDailyGoalsHelper.h"
#include "game/goals/daily/SlotsGameplayGoalSet.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerScore.h"
#include "game/storage/DaysAndMoments.h"
#include "game/storage/KnobsModel.h"
#include "game/store/StoreViewUI.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/toasts/DailyGoalsBannerToast.h"
#include "game/ui/toasts/ToastNotificationManager.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/WindowSlots.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(DailyGoalsManager, Component)
void DailyGoalsManager::Describe(ClassTable<DailyGoalsManager>& t) {
  using M = DailyGoalsManager;
  t.Call(kDataReady, &M::OnDataReady).Call(kLevelUp, &M::OnLevelUp);
  t.Call(kTrustingServerData, &M::TrustingServerData);
  t.Call(kChallengeTaskComplete, &M::ChallengeTaskComplete);
  t.Call("AutoPopupForCollect", &M::AutoPopupForCollect);
}

FILL_SLOTS {
  WindowSlots::CanDailyGoalsBeShown = [] {
    return DailyGoalsManager::IfMade() && DailyGoalsManager::IfMade()->FeatureCanBeShown();
  };
  DailyGoalSlots::TotalReward = [](DailyGoalTier tier) {
    return DailyGoalsManager::Instance()->TotalReward(static_cast<int>(tier));
  };
}

namespace {

constexpr const char* kSavedDayKey = "dg_dailyGoals_data2";
constexpr const char* kGoalsUnlockedKey = "daily_goals_unlocked";
constexpr const char* kTierNames[] = {"Bronze", "Silver", "Gold"};

std::string CollectedKey(int goal) { return Str("dg_rewardcollected2", goal / 3, goal % 3); }
bool HasOutgrownFirstSet() { return Player::Instance().level() > SlotsRNGGod::maxFTUXLevel; }

// Between two paid spins of an autospin.
bool IsOnlyAutospinning(const SlotsEngine& engine) {
  return engine.HasOnlyState(SlotsEngineState::AUTOSPIN) && !IsFeatureNext();
}

// A share of the dearest pack can be more than anybody may bet, and would bar the goals after it.
void KeepBetOnTheLadder(GoalInfo& goal) {
  if (GoalKind::Of(goal.identifier).task == ChallengeType::BetAboveAmount && !Economy::bets.empty())
    goal.goalValue = std::min(goal.goalValue, Economy::bets.back());
}

DateTime EndOfDay() {
  constexpr int kHour = 4;
  return (Day::Today(kHour) + 1).Begin(kHour);
}

const char* GoalStatus(const Decimal& done, const Decimal& all) {
  return done <= 0 ? "unstarted" : done < all ? "some progress" : "finished";
}

}  // namespace

// --- life

void DailyGoalsManager::OnCreated() {
  Owner()->KeepAcrossLoads();
  NotificationCenter::AddObserver(
      this, {kDataReady, kLevelUp, kTrustingServerData, kChallengeTaskComplete});
}

void DailyGoalsManager::OnDataReady() {
  if (!knobsLoaded) ReadFromKnobs();
  if (!initialized && FeatureCanBeShown() && SlotsDailyGoalsHelper::isDailyGoalsAvailable()) {
    goalInfoList = SlotsGameplayGoalSet::LoadDefinition();
    initialized = true;
    if (!LoadGoals()) setUpTasks();
    RefreshDailyGoals();
  }
  NotificationCenter::PostNotification(this, kUpdateDailyGoalsButtonState);
}

void DailyGoalsManager::ReadFromKnobs() {
  knobsLoaded = true;
  isFeatureEnabledOnServer = KnobsModel::DailyGoalsEnabled();
  const JsonDictionary knobs = KnobsModel::GetDailyGoalsKnobs();
  unlockLevel_ = knobs.getInt("lvl", unlockLevel_);
  DoubleRewardVideoDailyLimit = knobs.getInt("dr_dl", DoubleRewardVideoDailyLimit);
}

void DailyGoalsManager::OnFrame() {
  if (!initialized || updateCounter-- > 0) return;
  updateCounter = 30;
  RefreshDailyGoals();
}

void DailyGoalsManager::OnLevelUp() {
  if (!FeatureCanBeShown()) return;
  if (!Preferences::Has(kGoalsUnlockedKey)) {
    Preferences::Set(kGoalsUnlockedKey, 1);
    if (opensWindows) Start(TellOfUnlocking());
  }
  remainTime();
}

Routine DailyGoalsManager::TellOfUnlocking() {
  co_await Seconds(1);  // the level's own window comes first
  const std::function<void()> show = [] {
    ConnectionlessPopupManager::EnableWindow("DailyGoalsUnlockedPopup", 1000, true);
  };
  co_await ShowBetweenSpins(show);
}

// The server's copy may be of a player who is new only to this device.
void DailyGoalsManager::TrustingServerData() {
  if (IsUnlocked()) Preferences::Set(kGoalsUnlockedKey, 1);  // told long ago
  if (firstSetCompleted || !HasOutgrownFirstSet()) return;
  if (!currentGoals[0] || !currentGoals[0]->firstGoal) return;
  firstSetCompleted = true;
  setUpTasks();
}

// --- where the day stands

bool DailyGoalsManager::IsFeatureEnabled() const {
  return isFeatureEnabledOnServer && FeatureLocker::FeatureCanBeShown(FeatureNames::DAILYGOALS);
}

bool DailyGoalsManager::IsUnlocked() const { return Player::Instance().level() >= unlockLevel_; }

int DailyGoalsManager::Collected() const {
  return static_cast<int>(std::ranges::find(rewardCollected_, false) - rewardCollected_.begin());
}

int DailyGoalsManager::GetCurrentTier() const {
  return std::min(Collected() / kGoalsOfTier, kTiers - 1);
}

bool DailyGoalsManager::RewardCollected(int tier, int position) const {
  return rewardCollected_.at(tier * kGoalsOfTier + position);
}

int DailyGoalsManager::completedGoals(int tier) const {
  if (tier != GetCurrentTier()) return tier < GetCurrentTier() ? kGoalsOfTier : 0;
  return static_cast<int>(
      std::ranges::count_if(currentGoals, [](auto& goal) { return goal && goal->completed; }));
}

const GoalInfo* DailyGoalsManager::getCurrentGoalInfo(int position) {
  if (position >= kGoalsOfTier || !currentGoals[position]) return nullptr;
  SlotsDailyGoalsHelper::UpdateGoal(*currentGoals[position]);
  return &*currentGoals[position];
}

const GoalInfo* DailyGoalsManager::CurrentGoal() const {
  const auto& goal = currentGoals[GetCurrentGoalIndexInTier()];
  return goal && !AllTiersCollected() ? &*goal : nullptr;
}

ChallengeTask* DailyGoalsManager::TaskOf(const GoalInfo& goal) {
  ChallengeTask* task = ChallengeTracker::Instance()->getChallenge(goal.challengeId);
  return task && task->notif == std::string_view(kChallengeTaskComplete) ? task : nullptr;
}

TimeSpan DailyGoalsManager::remainTime() {
  initialized ? RefreshDailyGoals() : OnDataReady();
  return std::max(timeExpired - GameClock::UtcNow(), TimeSpan());
}

void DailyGoalsManager::RefreshDailyGoals() {
  if (!initialized || GameClock::UtcNow() <= timeExpired || !FeatureCanBeShown()) return;
  if (DailyGoalsRewardCollectPopup::IsPromised()) return;
  TrackLapsedGoals();
  setUpTasks();
  NotificationCenter::PostNotification(this, kCloseDailyGoalsPopup);
}

// --- drawing

void DailyGoalsManager::setUpTasks(Draw draw) {
  if (!initialized || !FeatureCanBeShown()) return;
  totalReward_ = {};
  rewardCollected_ = {};
  doubleCoinsDailyCollectedCount = doubledChallengeId_ = 0;
  timeExpired = EndOfDay();
  UpdateCurrentGoals(draw);
  SaveGoals();
}

void DailyGoalsManager::UpdateCurrentGoals(Draw draw) {
  const int tier = GetCurrentTier();
  for (int position = 0; position < kGoalsOfTier; ++position) {
    std::optional<GoalInfo>& goal = currentGoals[position];
    if (goal && TaskOf(*goal)) ChallengeTracker::Instance()->removeChallenge(goal->challengeId);
    goal = getRandomGoalForTier(tier * kGoalsOfTier + position + 1, draw);
    if (!goal) {
      Log::Error(Str("EV: NO DAILY GOAL WAS FOUND FOR TIER ", position + 1, "!!!"));
      continue;
    }
    goal->setUp();
    KeepBetOnTheLadder(*goal);
    for (auto& [name, value] : goal->parameters) value = SlotsDailyGoalsHelper::getParameter(name);
    SlotsDailyGoalsHelper::UpdateGoal(*goal);
    totalReward_[tier] += goal->currentReward;
  }
  StartCurrentGoal();
}

std::optional<GoalInfo> DailyGoalsManager::getRandomGoalForTier(int slot, Draw draw) const {
  const GoalInfo* first = nullptr;
  std::vector<const GoalInfo*> candidates;
  RandomSet byWeight;
  for (const GoalInfo& goal : goalInfoList) {
    if (goal.tier != slot) continue;
    const bool isForced = goal.forceTest || (draw == Draw::InTurnWithEmail &&
                                             goal.identifier == "goal_subscribe_by_email");
    if (isForced && CompanyDevices::CompanyDevice()) return goal;
    if (!first) first = &goal;
    if (!MayBeDrawn(goal)) continue;
    byWeight.add(static_cast<int>(candidates.size()), goal.weight);
    candidates.push_back(&goal);
  }
  if (candidates.empty()) return first ? std::optional(*first) : std::nullopt;
  if (draw != Draw::ByWeight) return *candidates[staffDraws_ % candidates.size()];
  return *candidates[byWeight.rollEngineRandom()];
}

bool DailyGoalsManager::MayBeDrawn(const GoalInfo& goal) const {
  if (!firstSetCompleted) return goal.firstGoal;
  const bool foundDuplicate = std::ranges::any_of(
      currentGoals, [&](auto& other) { return other && other->identifier == goal.identifier; });
  return !goal.firstGoal && !foundDuplicate && SlotsDailyGoalsHelper::CanBeDone(goal);
}

void DailyGoalsManager::StartCurrentGoal() {
  if (!CurrentGoal() || TaskOf(*CurrentGoal())) return;
  GoalInfo& goal = *currentGoals[GetCurrentGoalIndexInTier()];
  const GoalKind& kind = GoalKind::Of(goal.identifier);
  if (!kind.task) return;
  const bool once = kind.IsThreshold();
  goal.challengeId = ChallengeTracker::Instance()->addChallenge(
      *kind.task, kChallengeTaskComplete, once ? 1 : goal.goalValue, once ? goal.goalValue : 0,
      kind.task == ChallengeType::SpinOnMachine ? goal.Machine() : "");
}

// --- completing and collecting

void DailyGoalsManager::ChallengeTaskComplete(const Notification& notice) {
  const auto* task = notice.Get(kChallengeTaskComplete);
  if (!task || !FeatureCanBeShown()) return;
  auto goal = std::ranges::find_if(currentGoals,
                                   [&](auto& one) { return one && one->challengeId == task->id; });
  if (goal == currentGoals.end() || (*goal)->completed) return;
  (*goal)->completed = true;
  ShowDailyGoalsBanner(**goal);
  SaveGoals();
  if (opensWindows && KnobsModel::DailyGoalForceCollection()) {
    CancelCall("AutoPopupForCollect");
    CallLater("AutoPopupForCollect", 2);
  }
}

void DailyGoalsManager::ShowDailyGoalsBanner(GoalInfo& goal) {
  using Toasts = ToastNotificationManager;
  SlotsDailyGoalsHelper::UpdateGoal(goal);
  Toasts* toasts = Toasts::Instance();
  if (!toasts || goal.description == Localization::Localize("goal_facebook_loading")) return;
  const GoalInfoPair pair{goal, goal.tier - 1};
  toasts->EmergencyRemoveFromQueue(Toasts::DAILY_GOAL, "goal", pair);
  toasts->AddNotificationToQueue({this, Toasts::DAILY_GOAL, {{"goal", pair}}}, 40);
}

void DailyGoalsManager::AutoPopupForCollect() {
  if (!FeatureCanBeShown() || !IsRewardReadyToCollect()) return;
  const SlotsEngine* engine = SlotsEngine::IfMade();
  const AbstractWindowsManager* windows = AbstractWindowsManager::Instance();
  const bool isFree = GameLevelLoadLogic::InGame() && engine && windows &&
                      windows->GetQueuedWindowsCount() == 0 && WindowStack::FromTop().empty() &&
                      !StoreViewUI::IsShowing();
  if (isFree && engine->GetOverlayCount() == 0 && !AtRestSlots::IsWinNew() &&
      (IsPlayAtRest() || IsOnlyAutospinning(*engine)))
    ConnectionlessPopupManager::EnableWindow("DailyGoalsPopup", 1, true);
  else  // the gap between two spins of an autospin is too short to be met by chance
    CallLater("AutoPopupForCollect", isFree ? 0 : 2);
}

bool DailyGoalsManager::IsRewardReadyToCollect() const {
  return CurrentGoal() && CurrentGoal()->completed && IsFeatureEnabled();
}

bool DailyGoalsManager::IsEligibleForVideo() const {
  return JsonApiRequester::Instance().Reachable() && !IsRewardDoubled() &&
         doubleCoinsDailyCollectedCount < DoubleRewardVideoDailyLimit &&
         BonusVideoController::VideoReady();
}

void DailyGoalsManager::DoubleReward() {
  if (!IsRewardReadyToCollect()) return;
  doubledChallengeId_ = CurrentGoal()->challengeId;
  SaveGoals();
}

bool DailyGoalsManager::IsRewardDoubled() const {
  return IsRewardReadyToCollect() && CurrentGoal()->challengeId == doubledChallengeId_;
}

bool DailyGoalsManager::CollectReward(int challengeId) {
  if (!IsRewardReadyToCollect() || CurrentGoal()->challengeId != challengeId) return false;
  const Decimal balance = Player::Instance().credits(), base = GetReward();
  const bool doubled = IsRewardDoubled();
  const Decimal reward = doubled ? base * 2 : base;
  const ChallengeType task = GoalKind::Of(CurrentGoal()->identifier).task.value_or(ChallengeType{});
  Json facts = Json::MakeMap({{"Tier", ToLower(kTierNames[GetCurrentTier()])}});
  if (doubled) facts.Set("Base Reward", base);
  facts.Set("Rewarded Ad Daily Goals Bonus", reward - base);
  facts.Set("Mission", EnumName(task == ChallengeType::PaidSpins ? ChallengeType::Spin : task));

  rewardCollected_[Collected()] = true;
  doubleCoinsDailyCollectedCount += doubled;
  if (GetCurrentGoalIndexInTier() == 0 && !AllTiersCollected()) UpdateCurrentGoals();
  StartCurrentGoal();
  PlayerScore::AddCredits(reward, 0, false, false, Events::DAILY_GOALS);
  SaveGoals();
  Player::Instance().TrackFreeCredits(reward, Events::DAILY_GOALS, balance, facts);
  return true;
}

// --- the saved day

void DailyGoalsManager::SaveGoals() {
  Json goals = Json::MakeList();
  for (const auto& goal : currentGoals) goals.Add(goal ? goal->getSerializableObject() : Json());
  Json day = Json::MakeMap({{"dg_currentgoals", goals},
                            {"dg_firstsetcompleted", firstSetCompleted},
                            {"dg_timeexpired", Moment::ToText(timeExpired)},
                            {"dg_doublecoins_count", doubleCoinsDailyCollectedCount},
                            {"dg_doubled_challenge", doubledChallengeId_}});
  for (int tier = 0; tier < kTiers; ++tier) day.Set(Str("dg_rewardcollected", tier), false);
  for (int goal = 0; goal < GoalInfo::NUM_OF_GOALS; ++goal)
    day.Set(CollectedKey(goal), rewardCollected_[goal]);
  Preferences::Set(kSavedDayKey, day.Write());
  Preferences::Save();
  NotificationCenter::PostNotification(this, kUpdateDailyGoalsButtonState);
}

// A day that has lapsed is loaded too: it is to be reported, and its tasks leave the tracker.
bool DailyGoalsManager::LoadGoals() {
  const Json day = Json::Parse(Preferences::GetText(kSavedDayKey));
  firstSetCompleted = HasOutgrownFirstSet() || day["dg_firstsetcompleted"].AsBool();
  doubleCoinsDailyCollectedCount = day["dg_doublecoins_count"].AsInt();
  doubledChallengeId_ = day["dg_doubled_challenge"].AsInt();
  for (int goal = 0; goal < GoalInfo::NUM_OF_GOALS; ++goal)
    rewardCollected_[goal] = day[CollectedKey(goal)].AsBool() && goal == Collected();

  const int tier = GetCurrentTier();
  for (int position = 0; position < kGoalsOfTier; ++position) {
    auto& goal = currentGoals[position];
    goal = Restore(day["dg_currentgoals"][position], tier * kGoalsOfTier + position + 1);
    if (goal) totalReward_[tier] += goal->currentReward;
  }
  const std::optional<DateTime> expiry = Moment::Parse(day["dg_timeexpired"].AsText());
  if (!expiry || !std::ranges::all_of(currentGoals, &std::optional<GoalInfo>::has_value))
    return false;
  timeExpired = std::min(*expiry, EndOfDay());  // the clock may have been ahead
  StartCurrentGoal();
  SaveGoals();
  return true;
}

std::optional<GoalInfo> DailyGoalsManager::Restore(const Json& stored, int slot) const {
  auto line = std::ranges::find_if(goalInfoList, [&](const GoalInfo& one) {
    return one.tier == slot && one.tier == stored["goal_tier"].AsInt() &&
           one.identifier == stored["goal_id"].AsText();
  });
  if (line == goalInfoList.end()) return {};
  GoalInfo goal = *line;
  if (!goal.parseSerializableObject(stored)) return {};
  ChallengeTask* task = TaskOf(goal);
  if (task && task->isComplete()) goal.completed = true;  // while nobody listened
  for (auto& [name, machine] : goal.parameters) {
    if (LevelManager::getLevelDefinition(machine)) continue;
    machine = SlotsDailyGoalsHelper::getParameter(name);  // it has left the catalogue
    if (task) task->extra = machine;
    ChallengeTracker::Instance()->storeData();
  }
  SlotsDailyGoalsHelper::UpdateGoal(goal);
  return goal;
}

void DailyGoalsManager::TrackLapsedGoals() const {
  Json facts = Json::MakeMap({{"TimeStart", TMRDateTime::Serialize(timeExpired)}});
  for (int position = 0; position < kGoalsOfTier; ++position) {
    const ChallengeTask* task = currentGoals[position] ? TaskOf(*currentGoals[position]) : nullptr;
    if (!task) continue;
    const std::string name = Str("Task ", position + 1);
    facts.Set(name + " Type", EnumName(task->subject));
    facts.Set(name + " Status", GoalStatus(task->progress, task->target));
    facts.Set(name + " Target", std::max(task->target, task->param).ToText());
  }
  for (int tier = 0; tier < kTiers; ++tier)
    facts.Set(Str(kTierNames[tier], " Group Status"), GoalStatus(completedGoals(tier), 3));
  TrackerManager::track(Events::DAILY_GOALS_TURNOVER, facts);
}

// --- for the staff

void DailyGoalsManager::QAHACKNewDay() { setUpTasks(); }

void DailyGoalsManager::QAHACKNextGoals(bool forceEmail) {
  setUpTasks(forceEmail ? Draw::InTurnWithEmail : Draw::InTurn);
  ++staffDraws_;
}

void DailyGoalsManager::QAHACKCompleteARandomGoal() {
  if (CurrentGoal()) ChallengeTracker::Instance()->debugMakeComplete(CurrentGoal()->challengeId);
}

void DailyGoalsManager::QAHACKCompleteATier() {
  const int tier = GetCurrentTier();
  do {
    QAHACKCompleteARandomGoal();
  } while (IsRewardReadyToCollect() && CollectReward(CurrentGoal()->challengeId) &&
           GetCurrentTier() == tier);
}

/*
 * Runs the chain of missions: it has ChallengeTracker count the current one, moves the bar and
 * pays the reward. A completed task starts HandleMissionComplete, which advances the saved status
 * and brings up the popup; the popup calls CollectReward, which pays and takes up the next mission
 * through RefreshCurrentMission. Between those two steps MissionIndex is already one ahead, while
 * CurrentMission still points at the finished mission.
 */
#include "game/goals/missions/FtuxMissionsManager.h"

#include <algorithm>

#include "core/Log.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/config/GameNames.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/goals/house_prize/HousePrizeSlots.h"
#include "game/goals/missions/FtuxMissionsBarUI.h"
#include "game/goals/missions/FtuxMissionsPopups.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/UnpaidPrize.h"
#include "game/tracking/UserProperties.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

namespace {

constexpr const char* kMissionSource = "FTUX Missions";
constexpr UnpaidPrize kMissionPrize{kMissionSource};
constexpr const char* kTaskKey = "FtuxMissionTask";  // so that no run leaves its task behind
constexpr int kAfterAllOthers = 1000;

bool IsSpinMission(const FtuxMissionInfo& mission) {
  return mission.Id == FtuxMissionsData::SPIN_X_TIMES;
}

// Of the mission before, whose coins may still fly.
bool IsRewardShown() {
  const Component* popup =
      ConnectionlessPopupManager::DoGetWindow("FtuxMissionsRewardCollectPopup");
  return popup && popup->IsActive();
}

// The id comes from the preferences and not from the mission, so a task registered in an earlier
// run can be removed too.
void RemoveMissionTask() {
  ChallengeTracker::Instance()->removeChallenge(Preferences::GetInt(kTaskKey, 0));
  Preferences::Remove(kTaskKey);
}

}  // namespace

REGISTER_COMPONENT(FtuxMissionsManager, Component)
void FtuxMissionsManager::Describe(ClassTable<FtuxMissionsManager>& t) {
  using Self = FtuxMissionsManager;
  t.Field("barUI", &Self::barUI);
  t.Call(kChallengeTaskComplete, &Self::ChallengeTaskComplete)
      .Call(kLeftUIUpdate, &Self::OnLeftUIUpdate);
  t.Call(kSpinEnded, &Self::ShowProgress).Call(kLevelUp, &Self::ShowProgress);
  t.Call("Hack_PrintCurrentMission", &Self::Hack_PrintCurrentMission);
}

FILL_SLOTS {
  HousePrizeSlots::AreMissionsAvailable = FtuxMissionsManager::IsFeatureAvailable;
  UserProperties::Collect.Add([](Json& user) {
    // Asked first on purpose: the call can itself save a status when it turns a newcomer away, and
    // the check below then sees it. Players who never had a status are left without the property.
    const bool isAvailable = FtuxMissionsManager::IsFeatureAvailable();
    if (isAvailable || FtuxMissionStatus::CheckEligibility())
      user.Set("FTUX Missions", isAvailable);
  });
  VisitSlots::AddToSummary.Add([](Json& visit) {
    if (!FtuxMissionsManager::IsFeatureAvailable()) return;
    // Counts from 1 for the first mission; an index of -1, before the chain has begun, gives 0.
    visit.Set("FTUX Mission Tier", FtuxMissionStatus::MissionIndex + 1);
  });
}

bool FtuxMissionsManager::IsEnabledInGame() {
  using enum CanopexGames::GameNames;
  return std::ranges::any_of(std::array{Skarnholt, Twinvale, Auremont, Hollowmere, Emberlis},
                             [](auto game) { return CanopexGames::IsPlaying(game); });
}

// More than a question: it reloads the status from the preferences and may end the chain. Those
// who have not begun must be newcomers, at level 1 with less than 10 experience; those who have
// begun may go on at any level.
bool FtuxMissionsManager::IsFeatureAvailable() {
  if (!Game::Instance()) return false;  // a machine by itself, without the app around it
  FtuxMissionStatus::Load();
  if (!IsEnabledInGame() || FtuxMissionStatus::AllMissionsRewarded) return false;
  const Player& player = Player::Instance();
  const bool isNewcomer = player.level() == 1 && player.experience() < 10;
  if (!isNewcomer && FtuxMissionStatus::MissionIndex == -1) return false;
  if (JsonApiRequester::Instance().Reachable() && Device::HasNetwork()) return true;
  // A newcomer without a connection loses the missions for good, as the mark is saved. Anyone
  // further on is only refused for now.
  if (isNewcomer) FtuxMissionStatus::MarkLastMissionRewarded();
  return false;
}

// True when there is no machine to interfere. Otherwise the next spin must be a normal one, a
// respin or none; any other type holds the shine back.
bool FtuxMissionsManager::CanRewardPlayer() {
  const SlotsEngine* engine = SlotsEngine::IfMade();
  if (!engine || !engine->machine()) return true;
  const SpinType next = engine->machine()->NextToken();
  return next == SpinType::NONE || next == SpinType::NORMAL || next == SpinType::RESPIN;
}

void FtuxMissionsManager::InitSceneSingleton() {
  FtuxMissionStatus::Load();
  // The last mission was finished but the chain not yet marked as over. Without the mark, the
  // index that wrapped to 0 would start the first mission again.
  if (FtuxMissionStatus::IsCompleted()) FtuxMissionStatus::MarkLastMissionRewarded();
  if (!IsFeatureAvailable()) {
    if (Preferences::Has(kTaskKey)) RemoveMissionTask();
    return SetActive(false);
  }
  // Here the chain begins: -1 becomes 0. It must happen before the refresh, which uses the index
  // to reach into the list.
  FtuxMissionStatus::MissionIndex = std::max(FtuxMissionStatus::MissionIndex, 0);
  RefreshCurrentMission();
  // Added last, and only if the missions are on, because ChallengeTaskComplete uses CurrentMission
  // without testing it.
  NotificationCenter::AddObserver(this,
                                  {kChallengeTaskComplete, kLeftUIUpdate, kSpinEnded, kLevelUp});
}

bool FtuxMissionsManager::RefreshCurrentMission() {
  if (FtuxMissionStatus::AllMissionsRewarded) {
    RemoveMissionTask();
    barUI->RemoveMissionUI();
    return false;
  }
  CurrentMission = &FtuxMissionsData::GoalSet()[FtuxMissionStatus::MissionIndex];
  // The list outlives the machine screen, so the flag may still be set from before;
  // RegisterChallengeTracker sets it again if the task is in fact complete.
  CurrentMission->Completed = false;
  RegisterChallengeTracker();
  barUI->UpdateMissionUI();
  return true;
}

void FtuxMissionsManager::RegisterChallengeTracker() {
  ChallengeTracker* tracker = ChallengeTracker::Instance();
  FtuxMissionInfo& mission = *CurrentMission;
  if (tracker->isChallengeComplete(mission.ChallengeId)) {  // as the player left the last machine
    mission.Completed = true;
    Start(HandleMissionComplete());
  }
  // A task that is still known to the tracker goes on counting; a new one would start the player's
  // spins from nothing.
  if (tracker->getChallenge(mission.ChallengeId)) return;
  // The preference holds a single id, so the old task has to go before the new id overwrites it.
  RemoveMissionTask();
  const bool spins = IsSpinMission(mission);
  mission.ChallengeId =
      tracker->addChallenge(spins ? ChallengeType::PaidSpins : ChallengeType::RecordPlayerLevel,
                            kChallengeTaskComplete, mission.Condition, 0, {}, spins);
  Preferences::Set(kTaskKey, mission.ChallengeId);
}

// A level mission is measured from the goal of the one before. On the way from level 5 to 10,
// level 7 gives (7 - 5) / (10 - 5) = 0.4; after the spin mission the start is level 1, so level 3
// of 5 gives 0.5. The result is not clamped here; the bar does that.
float FtuxMissionsManager::GetCurrentMissionProgress() const {
  if (!CurrentMission) return 0;
  // Tested before the index is used, because MissionIndex moves on before the reward is collected
  // and would then name the wrong predecessor.
  if (CurrentMission->Completed) return 1;
  if (IsSpinMission(*CurrentMission))
    return ChallengeTracker::Instance()->getChallengePercent(CurrentMission->ChallengeId);
  const FtuxMissionInfo& before =
      FtuxMissionsData::GoalSet()[std::max(FtuxMissionStatus::MissionIndex - 1, 0)];
  const int from = IsSpinMission(before) ? 1 : before.Condition;
  return static_cast<float>(Player::Instance().level() - from) /
         static_cast<float>(CurrentMission->Condition - from);
}

// --- a mission's end

void FtuxMissionsManager::ChallengeTaskComplete(const Notification& notice) {
  const auto task = notice.Get(kChallengeTaskComplete);
  // A level's task tells it again at every further level.
  if (!task || task->id != CurrentMission->ChallengeId || CurrentMission->Completed) return;
  // Set before the routine starts, so that a repeated notice is turned away while the routine is
  // still waiting.
  CurrentMission->Completed = true;
  Start(HandleMissionComplete());
}

// Waits a frame, then for the popup of the previous mission to go, then for the machine to come to
// rest. Only after that do the status and the prize change, so an earlier reward is not mixed with
// this one.
Routine FtuxMissionsManager::HandleMissionComplete() {
  co_await NextFrame();
  co_await Until([] { return !IsRewardShown(); });
  co_await ComeToRest();
  ShowProgress();
  // Saved before the player collects, so leaving the game at the popup does not bring the same
  // mission back. The prize is noted next, apart from the status.
  FtuxMissionStatus::UpdateCurrentMissionStat();
  kMissionPrize.Note(CurrentMission->Reward);
  isRewardDue_ = true;
  auto* popup = ConnectionlessPopupManager::GetWindow<FtuxMissionsRewardCollectPopup>();
  // Must run before the popup is enabled and before CollectReward, while CurrentMission still
  // holds the reward to show.
  popup->Setup(false);
  co_await ShowBetweenSpins([] {
    ConnectionlessPopupManager::EnableWindow<FtuxMissionsRewardCollectPopup>(kAfterAllOthers, true);
  });
}

void FtuxMissionsManager::CollectReward(bool isBonusCoinsReward) {
  // Only the first call after a finished mission pays; the exchange clears the flag, and further
  // calls do nothing.
  if (!std::exchange(isRewardDue_, false)) return;
  // With a reward of 7,500 the bonus is another 7,500 and 15,000 are credited; without the bonus
  // it is zero.
  const Decimal reward = kMissionPrize.Take(), bonus = isBonusCoinsReward ? reward : Decimal();
  Json details = Json::MakeMap();
  if (isBonusCoinsReward) details.Set("Base Reward", reward);
  details.Set("Mission", IsSpinMission(*CurrentMission) ? "Spin" : "Reach Player Level");
  details.Set("Rewarded Ad Daily Goals Bonus", bonus);
  Player::Instance().AddCredits(reward + bonus, kMissionSource, details);
  Player::Instance().SaveState(true);
  // Marked before the refresh, which then removes the task and the bar. The details above had to
  // be built earlier, since the refresh moves CurrentMission on.
  if (FtuxMissionStatus::IsCompleted()) FtuxMissionStatus::MarkLastMissionRewarded();
  RefreshCurrentMission();
}

// False if there is no video controller or it does not start an ad; the callers then finish the
// reward without a video.
bool FtuxMissionsManager::ShowRewardVideo() {
  BonusVideoController* videos = BonusVideoController::Instance();
  return videos && videos->TryToPlayAd(VideoAdType::ftuxMissions, VideoAdEntryPoint::NotSet);
}

void FtuxMissionsManager::CheckMissionComplete() {
  if (!FtuxMissionStatus::IsCompleted()) return;
  ConnectionlessPopupManager::EnableWindow("FtuxMissionsCompletePopup", kAfterAllOthers, true);
}

// --- the bar

void FtuxMissionsManager::OnLeftUIUpdate(const Notification& notice) {
  // Once all are done, the bar is left alone until the last reward is collected.
  if (FtuxMissionStatus::IsCompleted()) return;
  // Checked again at each notice, since the connection may have been lost since the start.
  if (!IsFeatureAvailable()) return SetActive(false);
  // The mere presence of the key counts: the left side is taken by something else and the bar
  // gives way. When it comes back, its progress is brought up to date.
  const bool isClaimed = notice.data.Has(kLeftUIUpdate.key);
  barUI->mainUI->SetActive(!isClaimed);
  if (!isClaimed) ShowProgress();
}

void FtuxMissionsManager::ShowProgress() { barUI->TweenProgressBar(GetCurrentMissionProgress()); }

void FtuxMissionsManager::Hack_PrintCurrentMission() {
  if (CurrentMission) Log::Error(CurrentMission->ToString());
}

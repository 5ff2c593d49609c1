#include "game/goals/daily/DailyGoalsPopup.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/challenges/ChallengeTask.h"
#include "game/goals/daily/DailyGoalsManager.h"
#include "game/goals/daily/DailyGoalsRewardCollectPopup.h"
#include "game/goals/daily/SlotsDailyGoalsHelper.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"
#include "runtime/widgets/Sprite.h"

namespace {

std::string GoalTierName(int tier) { return EnumName(static_cast<DailyGoalTier>(tier)); }
std::string GoalTierWord(int tier) { return ToLower(GoalTierName(tier)); }
std::string GoalTabText(int tier) {
  return ToUpper(
      Localization::Localize(Str("goal_", GoalTierWord(tier), "_upper"), GoalTierName(tier)));
}

std::string ProgressSuffix(const ChallengeTask* task) {
  if (!task || task->subject == ChallengeType::RecordPlayerLevel || task->target <= 1) return {};
  return Str(" (", task->progress, "/", task->target, ")");
}

}  // namespace

std::string DailyGoalMedal(int tier) { return Str("daily_goals/", GoalTierWord(tier), "_medal"); }

// --- a tab

REGISTER_COMPONENT(DailyGoalTierTab, Component)
void DailyGoalTierTab::Describe(ClassTable<DailyGoalTierTab>& t) {
  using T = DailyGoalTierTab;
  t.Field("tierLabel", &T::tierLabel).Field("background", &T::background).Field("medal", &T::medal);
  t.Field("completedMark", &T::completedMark).Field("lockedMark", &T::lockedMark);
  t.Field("lockedTooltip", &T::lockedTooltip).Field("lockedTooltipLabel", &T::lockedTooltipLabel);
  t.Call("OnClick", &T::OnClick).Call("HideTooltip", &T::HideTooltip);
}

void DailyGoalTierTab::Setup(int tier, int currentTier, bool allCollected) {
  const bool isSelected = tier == currentTier && !allCollected;
  isLocked = tier > currentTier;
  background->SetSprite(isSelected ? "frame_Tab-selected" : "frame_Tab-unselected");
  medal->SetPicture(DailyGoalMedal(tier));
  tierLabel->SetText(GoalTabText(tier));
  tierLabel->SetStyle("tier-" + GoalTierWord(tier));
  tierLabel->SetAlpha(isSelected ? 1 : 0.55f);
  lockedMark->SetActive(isLocked);
  completedMark->SetActive(!isLocked && !isSelected);
  if (!isLocked) return HideTooltip();
  lockedTooltipLabel->SetText(Format(Localization::Localize("dailygoals_locked_tab_tooltip_upper"),
                                     {GoalTabText(tier - 1), GoalTabText(tier)}));
}

void DailyGoalTierTab::OnClick() {
  if (!isLocked || clickLockedForAnimation) return;
  lockedTooltip->SetActive(true);
  CancelCalls();
  CallLater("HideTooltip", 3);
}

// --- a row

REGISTER_COMPONENT(DailyGoalDescription, Component)
void DailyGoalDescription::Describe(ClassTable<DailyGoalDescription>& t) {
  using R = DailyGoalDescription;
  t.Field("indexLabel", &R::indexLabel).Field("descriptionLabel", &R::descriptionLabel);
  t.Field("progressSlider", &R::progressSlider).Field("progressLabel", &R::progressLabel);
  t.Field("actionButton", &R::actionButton).Field("collectButton", &R::collectButton);
  t.Field("tickMark", &R::tickMark).Field("lockObject", &R::lockObject);
  t.Field("rewardLabel", &R::rewardLabel).Field("highlight", &R::highlight);
  t.Call("DailyGoalButtonOnClick", &R::DailyGoalButtonOnClick);
  t.Call("OnCollectClick", &R::OnCollectClick);
}

void DailyGoalDescription::SetData(const GoalInfo& goal, int index) {
  currInfo = goal;
  const DailyGoalsManager* goals = DailyGoalsManager::Instance();
  const ChallengeTask* task = DailyGoalsManager::TaskOf(goal);
  const bool collected = goals->RewardCollected(goals->GetCurrentTier(), index);
  const bool locked = !goal.completed && index > goals->GetCurrentGoalIndexInTier();
  const bool underWay = !goal.completed && !locked;
  // A locked goal is given away once the one before it is done.
  const bool isSecret = locked && index > goals->completedGoals(goals->GetCurrentTier());

  indexLabel->SetText(Str(Localization::Localize("mission_upper"), " ", index + 1));
  descriptionLabel->SetText(isSecret ? Localization::Localize("unlock_by_completing_missions")
                                     : goal.description + ProgressSuffix(task));
  descriptionLabel->SetAlpha(locked || collected ? 0.8f : 1);
  rewardLabel->SetText(FormatNumber(goal.currentReward, "#,##0"));

  const float progress = underWay && task ? task->getPercent() : 0;
  progressSlider->SetActive(!goal.completed);
  progressSlider->SetValue(progress);
  progressLabel->SetActive(!collected && !locked);
  progressLabel->SetStyle(goal.completed ? "good" : "bar");
  progressLabel->SetText(goal.completed ? Localization::Localize("well_done_upper_exclamation")
                                        : Str((Decimal(progress) * 100).Round(), "%"));

  highlight->SetActive(!locked && !collected);
  lockObject->SetActive(locked);
  tickMark->SetActive(collected);
  collectButton->SetActive(goal.completed && !collected);
  actionButton->SetActive(underWay && goal.uiType != GoalUIType::Text);
  SetupButton();
}

void DailyGoalDescription::SetupButton() {
  const char* picture = "ui/button-blue";  // what leads to other people
  if (currInfo.uiType == GoalUIType::DefaultButton) picture = "ui/button-violet";
  if (currInfo.uiType == GoalUIType::MachineButton) picture = "ui/button-green";
  if (currInfo.uiType == GoalUIType::StoreButton) picture = "ui/button-gold";
  actionButton->Get<Sprite>()->SetPicture(picture);
  actionButton->SetText(currInfo.buttonDescription);
}

void DailyGoalDescription::DailyGoalButtonOnClick() {
  if (clickLockedForAnimation) return;
  SlotsDailyGoalsHelper::dispatchAction(GoalInfo(currInfo));  // which may fill this row anew
}

void DailyGoalDescription::OnCollectClick() {
  DailyGoalsRewardCollectPopup::Open(1);
  NotificationCenter::PostNotification(this, kCloseDailyGoalsPopup);
}

// --- the window

REGISTER_COMPONENT(DailyGoalsPopup, Component)
void DailyGoalsPopup::Describe(ClassTable<DailyGoalsPopup>& t) {
  using P = DailyGoalsPopup;
  t.Field("tabGrid", &P::tabGrid).Field("goalGrid", &P::goalGrid);
  t.Field("incompleteTierGroup", &P::incompleteTierGroup);
  t.Field("completeTierGroup", &P::completeTierGroup).Field("timerLabel", &P::timerLabel);
  t.Field("tierHeading", &P::tierHeading).Field("rewardLabel", &P::rewardLabel);
  t.Field("closeButton", &P::closeButton);
  t.Field("bannerBadge", &P::bannerBadge).Call(kCloseDailyGoalsPopup, &P::Close);
}

void DailyGoalsPopup::OnCreated() { NotificationCenter::AddObserver(this, kCloseDailyGoalsPopup); }

void DailyGoalsPopup::OnEnabled() {
  frames_ = 0;
  LockAllButtons(false);
  Refresh();
}

void DailyGoalsPopup::LockAllButtons(bool locked) {
  closeButton->SetActive(!locked);
  for (auto* tab : tabGrid->GetAllBelow<DailyGoalTierTab>(Inactive::Include)) tab->AnimLock(locked);
  for (auto* row : goalGrid->GetAllBelow<DailyGoalDescription>(Inactive::Include))
    row->AnimLock(locked);
}

// Autospin goes on behind the window, and the goals with it.
void DailyGoalsPopup::OnFrame() {
  if (++frames_ % frameSkipper == 0) Refresh();
}

void DailyGoalsPopup::OnDisabled() {
  if (!Frame::IsQuitting())
    NotificationCenter::PostNotification(this, kUpdateDailyGoalsButtonState);
}

void DailyGoalsPopup::Refresh() {
  DailyGoalsManager* goals = DailyGoalsManager::Instance();
  const TimeSpan left = goals->remainTime();
  if (!goals->FeatureCanBeShown()) return Close();
  timerLabel->SetText(
      Format("{0:00}:{1:00}:{2:00}", {left.Hours(), left.Minutes(), left.Seconds()}));

  const int tier = goals->GetCurrentTier();
  const bool allCollected = goals->AllTiersCollected();
  incompleteTierGroup->SetActive(!allCollected);
  completeTierGroup->SetActive(allCollected);
  tierHeading->SetText(
      Localization::Localize(GoalTierWord(tier) + "_tier_upper", GoalTierName(tier) + " TIER"));
  tierHeading->SetStyle("tier-" + GoalTierWord(tier));
  bannerBadge->SetPicture(DailyGoalMedal(tier));
  rewardLabel->SetText(FormatNumber(goals->TotalReward(tier), "##,##"));

  int index = 0;
  for (auto* tab : tabGrid->GetAllBelow<DailyGoalTierTab>(Inactive::Include))
    tab->Setup(index++, tier, allCollected);
  index = 0;
  for (auto* row : goalGrid->GetAllBelow<DailyGoalDescription>(Inactive::Include)) {
    const GoalInfo* goal = goals->getCurrentGoalInfo(index);
    row->SetActive(goal != nullptr);
    if (goal) row->SetData(*goal, index);
    ++index;
  }
}

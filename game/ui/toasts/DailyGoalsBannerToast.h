/*
 * Declares the component behind the banner for daily goals, and the slot through which it learns
 * what a tier pays. Setup is the entry: it hands over to one of the three Show methods, which fill
 * the widgets referenced here. For a tier, SetCompletedLabel also schedules DelayCollectReward, so
 * the toast has work pending after Setup returns.
 */
#pragma once
// The toast "dailygoal". Its data holds one of: "tier", the name of a tier that is completed and
// paid; "goal", a GoalInfoPair; "complete", when all goals of the day are.
#include <optional>
#include <string>

#include "core/Decimal.h"
#include "core/Slot.h"
#include "game/app/bus/Notification.h"
#include "game/challenges/GoalInfo.h"
#include "runtime/scene/Component.h"

class CurrencyStatView;
class Label;
class Particles;
class Sprite;
class TickUpLabel;
class WorldToScreenSpaceAnchor;

// TotalReward is called while a tier banner is filled, so it has to be set before the first one is
// shown.
struct DailyGoalSlots {
  static inline constinit Slot<Decimal(DailyGoalTier tier)> TotalReward;
};

class DailyGoalsBannerToast : public Component {
 public:
  static void Describe(ClassTable<DailyGoalsBannerToast>& t);
  enum class BannerType { None, Goal, Tier, AchievementTask };

  Ref<Label> indexLabel, descriptionLabel, completeTierDescLabel;
  Ref<TickUpLabel> completeTierRewardLabel;
  Ref<Sprite> tierIcon;
  Ref<Object> tickObj, uncompleteTierUI, completeTierUI, rewardGroup;
  Ref<Object> allTiersCompleteTick, completeAllTierUI;
  Ref<WorldToScreenSpaceAnchor> worldToScreenSpaceAnchor;  // goes to the purse
  Ref<Particles> rewardCoinParticles;
  // {0} becomes the tier's name in lower case: BRONZE gives "bronze_medal".
  std::string tabIconName = "{0}_medal";

  void Setup(const Notification& n);
  void ShowCompletedGoalPopup(const GoalInfoPair* pair);
  void ShowCompletedTierPopup(DailyGoalTier tier);
  void ShowCompletedAllDailyGoalsPopup();

  void SetData(const GoalInfoPair& gip) { SetData(gip.goal, gip.index); }
  void SetData(const GoalInfo& info, int index);
  void GoalComplete(bool complete) { tickObj->SetActive(complete); }
  void SetActiveRewardGroup(bool isActive) { rewardGroup->SetActiveWithChildren(isActive); }
  void SetAnchorPoint(bool researchPoint);
  void SetupBannerStyle(BannerType type, DailyGoalTier tier);
  void SetCompletedLabel(DailyGoalTier tier);
  void DelayCollectReward();
  CurrencyStatView* CurrentSceneStatView();

  void OnDestroyed() override;

  BannerType currentBanner = BannerType::None;
  // The last goal passed to SetData that wasn't completed; completed ones leave it unchanged.
  std::optional<GoalInfo> nextInfo;
  DailyGoalTier giveRewardTier = DailyGoalTier::BRONZE;

 private:
  void ShowMedal(int tier);
  void RefreshPurse();

  Ref<CurrencyStatView> currencyStatView;
  // True from SetCompletedLabel until RefreshPurse.
  bool needToUpdatePlayerStat = false;
};

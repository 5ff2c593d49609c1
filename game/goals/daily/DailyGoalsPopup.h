#pragma once
// The window of the day's goals: a tab for each tier, a row for each goal of the current one, and
// the time that is left. All state is the manager's.
#include <string>
#include <vector>

#include "game/challenges/GoalInfo.h"
#include "runtime/scene/Component.h"

class Button;
class Label;
class ProgressBar;
class Sprite;

std::string DailyGoalMedal(int tier);  // its picture

// Only the current tier's tab is ever open: those before it are done, the later ones say what
// unlocks them.
class DailyGoalTierTab : public Component {
 public:
  static void Describe(ClassTable<DailyGoalTierTab>& t);
  void Setup(int tier, int currentTier, bool allCollected);
  void AnimLock(bool locked) { clickLockedForAnimation = locked; }

 private:
  void OnClick();
  void HideTooltip() { lockedTooltip->SetActive(false); }

  Ref<Label> tierLabel, lockedTooltipLabel;
  Ref<Sprite> background, medal;
  Ref<Object> completedMark, lockedMark, lockedTooltip;
  bool isLocked = false, clickLockedForAnimation = false;
};

// The row of one goal.
class DailyGoalDescription : public Component {
 public:
  static void Describe(ClassTable<DailyGoalDescription>& t);
  void SetData(const GoalInfo& goal, int index);
  void AnimLock(bool locked) { clickLockedForAnimation = locked; }

 private:
  void SetupButton();
  void DailyGoalButtonOnClick();
  void OnCollectClick();

  Ref<Label> indexLabel, descriptionLabel, progressLabel, rewardLabel;
  Ref<Button> actionButton;
  Ref<ProgressBar> progressSlider;
  Ref<Object> collectButton, tickMark, lockObject, highlight;
  GoalInfo currInfo;
  bool clickLockedForAnimation = false;
};

class DailyGoalsPopup : public Component {
 public:
  static void Describe(ClassTable<DailyGoalsPopup>& t);
  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override;
  void LockAllButtons(bool locked);  // for the length of an animation; opening unlocks them

 private:
  static constexpr int frameSkipper = 20;
  void Refresh();
  void Close() { SetActive(false); }

  Ref<Object> tabGrid, goalGrid, incompleteTierGroup, completeTierGroup, closeButton;
  Ref<Label> timerLabel, tierHeading, rewardLabel;
  Ref<Sprite> bannerBadge;
  int frames_ = 0;
};

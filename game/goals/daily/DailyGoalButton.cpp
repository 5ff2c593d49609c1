// The way to the daily goals, in the lobby and beside the reels. It shows the tier's medal and how
// many goals are left, and calls out when a reward waits.
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/bonuses/free_time/FreeTimeBonusManager.h"
#include "game/goals/daily/DailyGoalsManager.h"
#include "game/goals/daily/DailyGoalsPopup.h"
#include "game/ui/effects/shake.h"
#include "game/ui/features/FeatureLockedPopup.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Badge.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

class DailyGoalButton : public Component {
 public:
  static void Describe(ClassTable<DailyGoalButton>& t) {
    using B = DailyGoalButton;
    t.Field("medalIcon", &B::medalIcon);
    t.Field("buttonObject", &B::buttonObject).Field("lockObject", &B::lockObject);
    t.Field("notifier", &B::notifier).Field("collectNotifier", &B::collectNotifier);
    t.Field("tooltip", &B::tooltip).Field("tooltipLabel", &B::tooltipLabel);
    t.Field("goalsIcon", &B::goalsIcon).Field("rewardIcon", &B::rewardIcon);
    t.Call(kUpdateDailyGoalsButtonState, &B::Refresh).Call(kSpinEnded, &B::OnSpinEnded);
    t.Call(kFreeTimeReady, &B::HideButton).Call(kFreeTimeEnded, &B::ShowButton);
    t.Call("OnButtonClick", &B::OnButtonClick);
  }

  void OnCreated() override {
    NotificationCenter::AddObserver(
        this, {kUpdateDailyGoalsButtonState, kSpinEnded, kFreeTimeReady, kFreeTimeEnded});
  }
  void OnStart() override { Refresh(); }

 private:
  static constexpr float updateAfterSpinDelay = 0.9f;

  void Refresh() {
    const DailyGoalsManager* goals = DailyGoalsManager::Instance();
    if (!goals) return;
    const int tier = goals->GetCurrentTier();
    const bool isOpen = goals->FeatureCanBeShown(), isDone = goals->AllTiersCollected();
    const bool isReady = isOpen && goals->IsRewardReadyToCollect();
    const bool givesWay = isFreeTimeActive && FreeTimeBonusManager::IsFreeTimeValid();
    buttonObject->SetActive(goals->IsFeatureEnabled() && !givesWay);
    notifier->SetText(Str(DailyGoalsManager::kGoalsOfTier - goals->completedGoals(tier)));
    notifier->SetActive(isOpen && !isDone && !isReady);
    collectNotifier->SetActive(isReady);
    lockObject->SetActive(!isOpen);
    goalsIcon->SetActive(!isReady);
    rewardIcon->SetActive(isReady);
    medalIcon->SetPicture(isDone ? "daily_goals/check_store-ns" : DailyGoalMedal(tier));
    Hush();
    if (isReady) calling_ = Start(CallOut());
  }

  void OnSpinEnded() {
    CancelCall("UpdateDailyGoalsButtonState");
    CallLater("UpdateDailyGoalsButtonState", updateAfterSpinDelay);
  }

  void HideButton() { SetFreeTime(true); }
  void ShowButton() { SetFreeTime(false); }
  void SetFreeTime(bool active) {
    isFreeTimeActive = active && GameLevelLoadLogic::InGame();
    Refresh();
  }

  void OnButtonClick() {
    const DailyGoalsManager* goals = DailyGoalsManager::Instance();
    Hush();
    if (goals->FeatureCanBeShown()) {
      ConnectionlessPopupManager::EnableWindow<DailyGoalsPopup>(1, true);
    } else if (GameLevelLoadLogic::InGame()) {
      calling_ = Start(TellLevel(goals->unlockLevel()));
    } else if (auto* popup =
                   ConnectionlessPopupManager::EnableWindow<FeatureLockedPopup>(128, true)) {
      popup->SetupText(
          Format(Localization::Localize("reach_level_unlock"), {goals->unlockLevel()}));
    }
  }

  Routine CallOut() {
    Say(Localization::Localize("reward_upper"));
    for (;;) {
      rewardIcon->Shake();
      co_await Seconds(7);
    }
  }

  Routine TellLevel(int level) {
    const std::string text = Localization::Localize("unlock_at_level_x");
    Say(Format(text, {level}));
    co_await Seconds(2);
    tooltip->SetActive(false);
  }

  void Say(const std::string& text) {
    tooltipLabel->SetText(text);
    tooltip->SetActive(true);
  }

  void Hush() {
    Stop(calling_);
    tooltip->SetActive(false);
  }

  Ref<Label> tooltipLabel;
  Ref<Badge> notifier;  // how many goals are left
  Ref<Sprite> medalIcon;
  Ref<shake> rewardIcon;
  Ref<Object> buttonObject, lockObject, collectNotifier, tooltip, goalsIcon;
  bool isFreeTimeActive = false;
  RoutineHandle calling_;
};
REGISTER_COMPONENT(DailyGoalButton, Component)

}  // namespace

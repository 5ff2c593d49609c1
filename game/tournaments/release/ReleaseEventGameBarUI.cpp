// The release event in its machine: the fortune rank beside the reels, and each rank's prize.
#include <algorithm>
#include <deque>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/events/GameEventsManager.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/PlayerNotices.h"
#include "game/tournaments/release/ReleaseEventEconomy.h"
#include "game/tournaments/release/ReleaseEventManager.h"
#include "game/ui/slide_ins/LevelupFrictionless.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/motion/TweenColour.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"

namespace {

// Only shows the prize: the manager has paid it.
class ReleaseEventFrictionless : public LevelupFrictionless {
 public:
  static void Describe(ClassTable<ReleaseEventFrictionless>& t) {
    t.Field("prizeGroup", &ReleaseEventFrictionless::prizeGroup);
  }
  Ref<Object> prizeGroup;  // in place of levelLabel, where the prize is worth naming

  // Called before the popup is turned on. A prize too small to name leaves the rank's label in
  // view instead.
  void SetReward(int rank, const Decimal& amount) {
    const bool isNamed = ReleaseEventEconomy::IsWorthNaming(amount);
    prizeGroup->SetActive(isNamed);
    levelLabel->SetActive(!isNamed);
    levelLabel->SetText(Str(Localization::Localize("fortune_rank_upper"), " ", rank));
    ShowAmount(rewardAmount = amount);
  }
  // Closing pays nothing, since the credits were added before the popup appeared.
  void RewardAndClose() override { SetActive(false); }

 private:
  // Clears the amount and has the displayed balance refreshed, with no credits added.
  void RewardPlayer() override {
    rewardAmount = 0;
    NotificationCenter::PostNotification(nullptr, kUpdatePlayerStats);
  }
  void SetUp() override { Replay(tweenAlpha); }
  void PlayCompleteAnimation() override {
    Sound::Play("release/rank", {.group = "UI"});
    SlideOut();
    Replay(glow);
    StartCountUp();
  }
};
REGISTER_COMPONENT(ReleaseEventFrictionless, LevelupFrictionless)

class ReleaseEventGameBarUI : public Component {
 public:
  static void Describe(ClassTable<ReleaseEventGameBarUI>& t) {
    using Self = ReleaseEventGameBarUI;
    t.Field("UIObject", &Self::UIObject).Field("progressSlider", &Self::progressSlider);
    t.Field("fortuneLevelLabel", &Self::fortuneLevelLabel).Field("popup", &Self::popup);
    t.Field("winningsLabel", &Self::winningsLabel);
    t.Field("sliderAnimationSpeedScalar", &Self::sliderAnimationSpeedScalar);
    // Registered under the same names that OnStart observes.
    t.Call(ReleaseEventManager::WINNINGS_UPDATED, &Self::OnWinningsUpdated);
    t.Call(kGameEventDataReceived, &Self::OnEventChanged);
    t.Call("ShowReleaseEventPopup", &Self::ShowReleaseEventPopup);
  }

  Ref<Object> UIObject;
  Ref<Label> fortuneLevelLabel, winningsLabel;
  Ref<ProgressBar> progressSlider;
  Ref<ReleaseEventFrictionless> popup;
  float sliderAnimationSpeedScalar = 1;  // lengths of the bar a second

  void OnFrame() override { AnimateBar(); }

 private:
  void OnStart() override {
    NotificationCenter::AddObserver(this, ReleaseEventManager::WINNINGS_UPDATED);
    NotificationCenter::AddObserver(this, kGameEventDataReceived);
    if (RunningHere()) ConnectionlessPopupManager::EnableWindow("ReleaseEventPopup", 99, true);
    // Takes the ranks paid so far as the starting point, so that old prizes are not announced as
    // new.
    UpdateUI(false);
  }
  void ShowReleaseEventPopup() {
    ConnectionlessPopupManager::EnableWindow("ReleaseEventPopup", 128, true);
  }
  void OnWinningsUpdated() { UpdateUI(true); }
  void OnEventChanged() {
    // New data must not cut a running animation short. When the bar arrives, UpdateUI(false) reads
    // the event afresh anyway.
    if (valuesToAnimate.empty()) UpdateUI(false);
  }

  static const ReleaseEvent* RunningHere() {
    const bool runs =
        ReleaseEventManager::CheckEventByMachineName(LevelManager::currentLevelName(), false);
    return runs ? ReleaseEventManager::CurrentReleaseEvent() : nullptr;
  }

  // Brings the bar in line with the event, at once or by queueing targets for AnimateBar. From
  // rank 4 at 60% to rank 6 at 30%, the queue gets 1 and 0.3: the bar fills up, starts again from
  // 0 as the new rank is shown, and runs on to 0.3.
  void UpdateUI(bool animate) {
    const ReleaseEvent* event = RunningHere();
    UIObject->SetActive(event != nullptr);
    if (!event) return valuesToAnimate.clear();
    const int level = event->myFortuneLevel;
    const float fraction = event->FractionToNextLevel();
    // A rank that has fallen is shown without animation, as the bar has no way to run backwards
    // through ranks.
    animate = animate && level >= lastFortuneLevel;
    winningsLabel->SetActive(!animate);
    if (animate) {
      // Adds up the prizes of the ranks paid since the last look: from 4 to 7 it sums ranks 5, 6
      // and 7 for a single popup.
      while (lastLevelPaid_ < event->highestLevelPaid) {
        rewardGiven += ReleaseEventEconomy::GetPrizeAmountForLevel(++lastLevelPaid_);
      }
      // One full bar stands for the whole climb, however many ranks it covers.
      if (level > lastFortuneLevel) valuesToAnimate.push_back(1);
      // Kept below 1, because AnimateBar takes a target of 1 for a new rank.
      if (!event->IsAtTheTop()) valuesToAnimate.push_back(std::clamp(fraction, 0.001f, 0.999f));
      // At the top without a new rank nothing is queued, so the label has no animation to wait
      // for.
      winningsLabel->SetActive(valuesToAnimate.empty());
    } else {
      valuesToAnimate.clear();
      lastLevelPaid_ = event->highestLevelPaid;
      winningsLabel->SetText(event->IsAtTheTop() ? Localization::Localize("max_fortune_level")
                                                 : Format("{0:#,##0}%", {fraction * 100}));
      progressSlider->Jump(fraction);
      fortuneLevelLabel->SetText(Str(level));
    }
    // Set after the comparisons above; ShowNewRank reads it later as the rank to announce.
    lastFortuneLevel = level;
  }

  void AnimateBar() {
    if (valuesToAnimate.empty()) return;
    const float target = valuesToAnimate.front();
    // A target behind the bar is reached in one frame, because the minimum picks it at once.
    const float value =
        std::min(progressSlider->Value() + Time::Delta() * sliderAnimationSpeedScalar, target);
    progressSlider->Jump(value);
    if (value < target) return;
    valuesToAnimate.pop_front();
    if (value >= 1) ShowNewRank();
    // Settles on the exact fraction, which the queued target may have clamped, and brings the
    // percentage back.
    if (valuesToAnimate.empty()) UpdateUI(false);
  }

  void ShowNewRank() {
    fortuneLevelLabel->SetText(Str(lastFortuneLevel));
    Object* gem = fortuneLevelLabel->Owner()->Parent();
    // A punch still running from an earlier rank would leave the gem at an odd size for the next
    // one to start from.
    Tween::Kill(gem);
    gem->SetScale(1);
    Tween::PunchScale(gem, Vec3(0.3f, 0.3f, 0), 0.5f);
    progressSlider->Jump(0);
    if (rewardGiven.IsZero()) return;  // a rank that was reached before
    // Switched off first, so that a popup still showing the previous prize starts over.
    popup->SetActive(false);
    // Emptied as it is handed over, so the same prize is not announced again.
    popup->SetReward(lastFortuneLevel, std::exchange(rewardGiven, 0));
    popup->TurnOn();
  }

  // Fractions the bar has still to reach, in order. While there are some, the percentage label is
  // hidden and new event data waits.
  std::deque<float> valuesToAnimate;
  int lastFortuneLevel = 0, lastLevelPaid_ = 0;
  Decimal rewardGiven;  // by the ranks that the bar is still to reach
};
REGISTER_COMPONENT(ReleaseEventGameBarUI, Component)

}  // namespace

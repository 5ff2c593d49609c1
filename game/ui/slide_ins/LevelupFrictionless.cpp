/*
 * Shows a reward that counts up while play goes on, and pays it once. Enabling the panel sets the
 * amount, slides it in and starts the count; closing it or switching it off pays what is still
 * owed. The unpaid amount is the state they share: a payer must zero it, since OnDisabled takes
 * anything above zero as owed. The club variant shows points in the same panel and pays nothing,
 * and an observer restarts a panel at a new level.
 */
#include "game/ui/slide_ins/LevelupFrictionless.h"

#include <cmath>
#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/OwnAnswers.h"
#include "game/phone/SpecialsManager.h"
#include "game/player/ClubPoints.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/tracking/Events.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/slide_ins/SlideInSlots.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/motion/TweenColour.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/motion/TweenScale.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

// --- CountingSlideIn

REGISTER_COMPONENT(CountingSlideIn, Component)

void CountingSlideIn::Describe(ClassTable<CountingSlideIn>& t) {
  using Self = CountingSlideIn;
  t.Field("amountLabel", &Self::amountLabel).Field("countDuration", &Self::countDuration);
  t.Field("tweenScale", &Self::tweenScale).Field("glow", &Self::glow);
  t.Field("tweenAlpha", &Self::tweenAlpha);
  t.Call("TurnOn", &Self::TurnOn).Call("RewardAndClose", &Self::RewardAndClose);
  t.Call("SetLabelAmount", &Self::SetLabelAmount);
}

void CountingSlideIn::Replay(Tweener* tweener) {
  if (tweener) tweener->Restart(true);
}

void CountingSlideIn::SetLabelAmount(const std::string& text) { amountLabel->SetText(text); }

void CountingSlideIn::ShowAmount(const Decimal& amount) {
  SetLabelAmount("+" + FormatNumber(amount, Game::numberFormatInt));
}

void CountingSlideIn::StartCountUp() { Start(CountUp(rewardAmount)); }

// Works from the time passed and not from frames, so slow frames don't lengthen the count: 1000
// over 2 seconds reads +250 after half a second. A target or duration of zero skips the loop. The
// last amount is written outside it, so the label ends on the exact target before the bounce.
Routine CountingSlideIn::CountUp(Decimal target) {
  double began = Time::Now();
  while (target > 0 && Time::Now() - began < countDuration) {
    ShowAmount(target * Decimal((Time::Now() - began) / countDuration));
    co_await NextFrame();
  }
  ShowAmount(target);
  OnCountUpComplete();
}

void CountingSlideIn::OnCountUpComplete() { Replay(tweenScale); }

// Ends a count still running, then pays what RewardAndClose has not. After a normal close of a
// level's reward the amount is zero here.
void CountingSlideIn::OnDisabled() {
  StopAll();
  if (rewardAmount > 0) RewardPlayer();
}

// --- LevelupFrictionless

REGISTER_COMPONENT(LevelupFrictionless, CountingSlideIn)

void LevelupFrictionless::Describe(ClassTable<LevelupFrictionless>& t) {
  using Self = LevelupFrictionless;
  t.Field("slideDirection", &Self::slideDirection).Field("tweenPos", &Self::tweenPos);
  t.Field("slideTweenScale", &Self::slideTweenScale).Field("levelLabel", &Self::levelLabel);
}

void LevelupFrictionless::OnCreated() {
  cacheLocalScale = tweenPos->Owner()->Scale();
  previousPlayerLevel = Player::Instance().level();
}

void LevelupFrictionless::OnEnabled() {
  SetUp();
  PlayCompleteAnimation();
}

void LevelupFrictionless::SetUp() {
  Replay(tweenAlpha);
  rewardAmount = Economy::levelCreditBonus() *
                 (SpecialsManager::IsActive(SpecialsManager::double_levelup_reward) ? 2 : 1);
  ShowAmount(rewardAmount);
  // The label's parent goes with it, so a level without credits leaves no "+0" on the panel.
  amountLabel->Owner()->Parent()->SetActive(rewardAmount > 0);
  if (!levelLabel) return;
  levelLabel->SetText(Format(Localization::Localize("level_x"), {Player::Instance().level()}));
}

void LevelupFrictionless::PlayCompleteAnimation() {
  Sound::Play("wins/level-up", {.group = "UI"});
  SlideOut();
  Replay(glow);
  StartCountUp();
}

void LevelupFrictionless::SlideOut() {
  if (slideDirection == SlideDirection::RIGHT) {
    slideTweenScale->to = cacheLocalScale;
    return Replay(slideTweenScale);
  }
  tweenPos->Owner()->SetScale(cacheLocalScale);
  // Only the sign is set, so a replay doesn't flip it: a distance of 120 becomes -120 for DOWN and
  // stays 120 for UP.
  tweenPos->to.y = std::copysign(tweenPos->to.y, slideDirection == SlideDirection::UP ? 1.f : -1.f);
  Replay(tweenPos);
}

void LevelupFrictionless::RewardAndClose() {
  // Paid before the teasers, whose slot counts on a collected reward; left to OnDisabled, it would
  // come after them.
  if (rewardAmount > 0) RewardPlayer();
  ShowAvailableTeasers();
  SlotsEngine::WaitForLevelUp = false;
  SetActive(false);
}

// The balance holds that win already, and would give it away before the wheel has stopped.
bool LevelupFrictionless::IsWheelWinPending() {
  SlotsEngine* engine = SlotsEngine::IfMade();
  MachineFront* machine = engine ? engine->machine() : nullptr;
  return machine && OwnAnswers::Of(*machine).IsPrizeASecret();
}

void LevelupFrictionless::RewardPlayer() {
  // Taken out first, so that whoever hears of it can't have it paid again.
  Player::Instance().AddCredits(std::exchange(rewardAmount, 0), Events::LEVELUP);
  Player::Instance().SoftSave();
  // The credits are in the balance either way; only the notice that refreshes the displays is left
  // out while a wheel win is secret.
  if (!IsWheelWinPending()) NotificationCenter::PostNotification(this, kUpdatePlayerStats);
}

void LevelupFrictionless::ShowAvailableTeasers() { SlideInSlots::ShowSecretGiftTeaser(); }

namespace {

// Only shows the points that a level earns the player's club.
class ClubsLevelUpFrictionless : public LevelupFrictionless {
  // The amount stays above zero after a close, so OnDisabled still calls this. Being empty, it
  // keeps club points from being paid as credits.
  void RewardPlayer() override {}
  void ShowAvailableTeasers() override {}

  void SetUp() override {
    constexpr int kClubsLevel = 12;
    bool open = FeatureLocker::IsFeatureUnlocked(FeatureNames::CLUBS, kClubsLevel);
    // While clubs are locked the sliding part is hidden and the amount stays as it was;
    // PlayCompleteAnimation still follows.
    tweenPos->SetActive(open);
    if (!open) return;
    rewardAmount = ClubPoints::ClubPointsEarned_LevelUp;
    ShowAmount(rewardAmount);
  }
  void PlayCompleteAnimation() override {
    SlideOut();
    StartCountUp();
  }
};
REGISTER_COMPONENT(ClubsLevelUpFrictionless, LevelupFrictionless)

// Switches a machine screen's slide-in on at each new level.
class SlideInAtLevelUp : public Component {
 public:
  static void Describe(ClassTable<SlideInAtLevelUp>& t) {
    using Self = SlideInAtLevelUp;
    t.Field("slideIn", &Self::slideIn).Field("delay", &Self::delay);
    t.Field("feature", &Self::feature);
    // The level-up notice and CallLater reach these methods by name, so the names must match those
    // used below.
    t.Call(kLevelUp, &Self::OnLevelUp).Call("Show", &Self::Show);
  }
  Ref<LevelupFrictionless> slideIn;
  float delay = 0;
  std::string feature;  // until it is open, nothing shows

  void OnCreated() override { NotificationCenter::AddObserver(this, kLevelUp); }

  void OnLevelUp() {
    if (!FeatureLocker::IsFeatureUnlocked(feature)) return;
    delay > 0 ? CallLater("Show", delay) : Show();
  }
  void Show() {
    slideIn->SetActive(false);  // pays for a level before, that still shows
    // Going off and on again is what runs OnEnabled, so a second level restarts the panel with its
    // own reward.
    slideIn->TurnOn();
  }
};
REGISTER_COMPONENT(SlideInAtLevelUp, Component)

}  // namespace

/*
 * Draws the player's level and moves the bar towards what PlayerScore says has been earned. A
 * change of experience starts one coroutine, CountUp, which calls Show frame by frame; Refresh
 * calls Show directly. Show keeps the drawn part in shown_, from which the next count goes on, and
 * ends in HandleOnValueChange, which handles the teaser and the shimmer.
 */
#include "game/lobby/bars/PlayerExperienceBar.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/data/Localization.h"
#include "game/lobby/bars/ExperienceEffects.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/ui/slide_ins/LevelupFrictionless.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(PlayerExperienceBar, Component)
void PlayerExperienceBar::Describe(ClassTable<PlayerExperienceBar>& t) {
  t.Field("levelLabel", &PlayerExperienceBar::levelLabel)
      .Field("percentLabel", &PlayerExperienceBar::percentLabel)
      .Field("slider", &PlayerExperienceBar::slider)
      .Field("expUntilNextLevelLabel", &PlayerExperienceBar::expUntilNextLevelLabel)
      .Field("starSprite", &PlayerExperienceBar::starSprite)
      .Field("sliderEffect", &PlayerExperienceBar::sliderEffect)
      .Field("expBurst", &PlayerExperienceBar::expBurst)
      .Field("AnticipationShimmer", &PlayerExperienceBar::AnticipationShimmer)
      .Call(kDestinationReachedEXP, &PlayerExperienceBar::OnDestinationReachedEXP)
      .Call(kDataReady, &PlayerExperienceBar::Refresh)
      .Call(kLocalize, &PlayerExperienceBar::Refresh);
}

// Read afresh at each use, so a running count follows a target that moves.
static float EarnedPart() { return static_cast<float>(PlayerScore::ExperiencePercent()); }

void PlayerExperienceBar::OnCreated() {
  NotificationCenter::AddObserver(this, kDataReady);
  NotificationCenter::AddObserver(this, kLocalize);
  // OnDestinationReachedEXP plays expBurst without a test, so it is registered only where there is
  // one.
  if (expBurst) NotificationCenter::AddObserver(this, kDestinationReachedEXP);
  if (AnticipationShimmer) {
    // Taken before HandleOnValueChange resizes the sprite, because each later size is worked out
    // from this full one.
    shimmer_ =
        Rect::Around(AnticipationShimmer->Owner()->Position().XY(), AnticipationShimmer->size);
  }
  PlayerScore::ExperienceChanged().Add(this, [this](PlayerScore::ExperienceChange change) {
    // The old count ends and the bar empties, so that the new level counts up from 0 and not from
    // where the last one stood.
    if (change.newLevel) {
      Stop(counting_);
      Show(0);
    }
    // A running count picks up the new target by itself. A hidden bar does not count; OnEnabled
    // brings it up to date.
    if (!counting_.IsRunning() && IsActive()) counting_ = Start(CountUp(change.delay));
  });
}

// During a count the bar is redrawn where it stands, so a change of language does not make it jump
// to the end.
void PlayerExperienceBar::Refresh() { Show(counting_.IsRunning() ? shown_ : EarnedPart()); }

// What is earned meanwhile joins the count.
Routine PlayerExperienceBar::CountUp(float delay) {
  if (delay > 0) co_await Seconds(delay);
  if (sliderEffect && shown_ < EarnedPart()) sliderEffect->StartEffect();
  for (float speed = 0; shown_ < EarnedPart(); co_await NextFrame()) {
    // The speed is the widest gap met so far, per second, and never falls, so the bar does not
    // crawl near its end. From 0.2 to 0.6 it is 0.4, and a frame of 0.05 seconds adds 0.02. The
    // floor of 0.001 lets tiny gaps close too.
    speed = std::max({speed, EarnedPart() - shown_, 0.001f});
    Show(std::min(shown_ + speed * Time::Delta(), EarnedPart()));
  }
  Show(EarnedPart());
  if (sliderEffect) sliderEffect->StopEffect();
}

void PlayerExperienceBar::Show(float part) {
  shown_ = part;
  const int level = Player::Instance().level();
  if (levelLabel) {
    levelLabel->SetText(Format(Localization::Localize("level_n"), {level}));
  }
  if (starSprite) starSprite->SetPicture(LevelBarSlots::StarPicture(level));
  // A part above zero fills at least a hundredth of the bar: 0.004 is drawn as 0.01, while 0 stays
  // empty.
  if (slider) slider->Jump(part > 0 ? std::max(part, 0.01f) : 0);
  bool bySymbols = Economy::rubySymbolsPerSpinPercent >= 1;
  // Cut and not rounded, so 0.999 reads 99 and a level does not look full too early.
  if (percentLabel) percentLabel->SetText(Str(static_cast<int>(part * 100), bySymbols ? "" : "%"));
  if (expUntilNextLevelLabel) {
    expUntilNextLevelLabel->SetText(
        Format(Localization::Localize("playerlevel_xp"), {Economy::xpNeeded}));
  }
  HandleOnValueChange(part);
}

void PlayerExperienceBar::HandleOnValueChange(float value) {
  constexpr float kHalf = 0.5f, kNear = 0.8f;
  // True only on the step across the half: 0.48 to 0.52 fires, 0.52 to 0.55 does not. Falling back
  // to 0 at a new level arms it again.
  if (std::exchange(lastSliderValue_, value) < kHalf && value >= kHalf) {
    const auto* levelUp = playerLevelUpFrictionless<LevelupFrictionless>();
    if (!levelUp || !levelUp->tweenPos->IsActive())
      LevelBarSlots::ShowNextRewardTeaser(Player::Instance().level() + 1);
  }
  if (!AnticipationShimmer) return;
  AnticipationShimmer->SetActive(value >= kNear);
  AnticipationShimmer->size.x = shimmer_.width * value;
  // The centre moves with the width so that the left edge stays put: with a full width of 200 from
  // -100, a value of 0.8 gives a width of 160 centred at -20.
  AnticipationShimmer->Owner()->SetPosition(
      Vec2{shimmer_.x + shimmer_.width * value / 2, shimmer_.Centre().y});
}

void PlayerExperienceBar::OnDestinationReachedEXP() { expBurst->Play(); }

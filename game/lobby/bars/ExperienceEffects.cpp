/*
 * Runs two effects around the experience bar. One switches a set of particles and tweens on and
 * off together; PlayerExperienceBar turns it on when a count begins and off when it ends. The
 * other is a coroutine for each star sent: it makes the star from a template, flies it over, posts
 * kDestinationReachedEXP on arrival, then shrinks and destroys it.
 */
#include "game/lobby/bars/ExperienceEffects.h"

#include "game/app/bus/NotificationCenter.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/motion/TweenColour.h"
#include "runtime/motion/TweenScale.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(SliderParticleEffect, Component)
void SliderParticleEffect::Describe(ClassTable<SliderParticleEffect>& t) {
  t.Field("energyOrbs", &SliderParticleEffect::energyOrbs)
      .Field("energyOrbsScale", &SliderParticleEffect::energyOrbsScale)
      .Field("energyOrbsAlpha", &SliderParticleEffect::energyOrbsAlpha)
      .Field("energyOrbsColor", &SliderParticleEffect::energyOrbsColor)
      .Field("minVisiblePoint", &SliderParticleEffect::minVisiblePoint);
}

void SliderParticleEffect::PowerUpSliderEffect(bool on) {
  on ? energyOrbs->Play() : energyOrbs->Stop();
  Tweener* const tweens[] = {energyOrbsScale, energyOrbsAlpha, energyOrbsColor};
  for (Tweener* tween : tweens) {
    // Turning on begins each tween afresh, while turning off runs it backward, so the glow fades
    // out instead of vanishing.
    if (tween) on ? tween->Restart(true) : tween->PlayBackward();
  }
}

bool SliderParticleEffect::isMinVisible() const {
  // Without a point to compare, the answer is true.
  return !minVisiblePoint || minVisiblePoint->WorldPosition().x < Owner()->WorldPosition().x;
}

REGISTER_COMPONENT(ExperienceStars, Component)
void ExperienceStars::Describe(ClassTable<ExperienceStars>& t) {
  t.Field("star", &ExperienceStars::star, "template").Field("seconds", &ExperienceStars::seconds);
}

void ExperienceStars::Send(Object* destination) { Start(Fly(destination)); }

Routine ExperienceStars::Fly(Ref<Object> destination) {
  Ref<Object> flying = Template::Make(star, Owner());
  if (!flying) co_return;
  const Vec3 from = flying->WorldPosition(), to = destination->WorldPosition();
  // The path bends through a point a little before half-way: from (0, 0) to (1000, 0) it passes
  // (670, -110).
  const Vec3 way[] = {Lerp(from, to, 0.45f) + Vec3{220, -110, 0}, to};
  co_await Finished(Tween::PathInWorld(flying, way, seconds).Ease(Ease::SineInOut));
  NotificationCenter::PostNotification(this, kDestinationReachedEXP);
  // The destination may have gone during the flight, so it is tested again here; the notice above
  // is posted either way.
  if (destination) Tween::PunchScale(destination, {0.22f, 0.22f, 0}, 0.35f, 4);
  if (Particles* trail = flying->GetBelow<Particles>()) trail->Stop();
  co_await Finished(Tween::Scale(flying, 0, 0.3f));
  flying->Destroy();
}

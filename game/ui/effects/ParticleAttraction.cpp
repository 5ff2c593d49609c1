/*
 * Lets particles fly free, then pulls them to endPoint. OnLateFrame adds up the time of play since
 * the component was enabled; past `delay` it calls Attract, which slows the particles' own speed
 * and moves them in steps that can't overshoot. Enabling resets the clock and the starting speeds,
 * disabling empties the system.
 */
#include "game/ui/effects/ParticleAttraction.h"

#include <algorithm>

#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(ParticleAttraction, Component)

void ParticleAttraction::Describe(ClassTable<ParticleAttraction>& t) {
  using A = ParticleAttraction;
  t.Field("PS", &A::PS)
      .Field("endPoint", &A::endPoint)
      .Field("attractionSpeed", &A::attractionSpeed);
  t.Field("delay", &A::delay).Field("stopTime", &A::stopTime);
  t.Field("destroyWhenReached", &A::destroyWhenReached).Field("destroyRadius", &A::destroyRadius);
  t.Field("getFormParticleSystem", &A::getFormParticleSystem);
  t.Field("startSpeedMin", &A::startSpeedMin).Field("startSpeedMax", &A::startSpeedMax);
}

void ParticleAttraction::OnCreated() {
  if (!PS) PS = Get<Particles>();
  PS->simulationSpeed = 1;
  if (getFormParticleSystem) startSpeedMin = startSpeedMax = PS->startSpeed.high;
  OnDisabled();
}

void ParticleAttraction::OnEnabled() {
  acturalDelay_ = 0;
  PS->startSpeed = {startSpeedMin, startSpeedMax};
}

void ParticleAttraction::OnDisabled() {
  if (!PS) return;
  PS->Stop();
  PS->Clear();
}

void ParticleAttraction::OnLateFrame() {
  if (!PS || !PS->IsPlaying()) return;
  // With a delay of 1 and a stopTime of 0.2, particles born after 0.8 seconds start without speed.
  if (acturalDelay_ < delay && delay - acturalDelay_ < stopTime) PS->startSpeed = 0;
  acturalDelay_ += Time::Delta();
  if (acturalDelay_ > delay) Attract();
}

void ParticleAttraction::Attract() {
  constexpr float kScreenHeight = 1080, kRunUp = 0.35f;  // seconds until the full pull
  const Vec2 end = PS->inWorld ? endPoint.XY() : PS->Owner()->ToLocal(endPoint).XY();
  const float strength = std::min(1.f, (acturalDelay_ - delay) / kRunUp);
  // At speed 2.5 and full pull, a frame of 1/60 second makes a step of 45.
  const float step = attractionSpeed * kScreenHeight * strength * Time::Delta();
  for (Particle& particle : PS->Live()) {
    Vec2 way = end - particle.position;
    float distance = way.Length();
    // The cap stops a frame longer than 1/6 second from turning the velocity round.
    particle.velocity = particle.velocity * (1 - std::min(1.f, 6 * Time::Delta()));
    // Taking `end` itself also avoids a division by a distance of 0.
    particle.position = distance <= step ? end : particle.position + way * (step / distance);
    if (destroyWhenReached && distance - step < destroyRadius) particle.left = 0;
  }
}

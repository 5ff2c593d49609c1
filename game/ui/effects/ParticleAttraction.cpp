#include "game/ui/effects/ParticleAttraction.h"

#include <algorithm>

#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(ParticleAttraction, Component)

void ParticleAttraction::Describe(ClassTable<ParticleAttraction>& t) {
  t.Field("endPoint", &ParticleAttraction::endPoint).Field("delay", &ParticleAttraction::delay);
  t.Field("attractionSpeed", &ParticleAttraction::attractionSpeed);
  t.Field("destroyWhenReached", &ParticleAttraction::destroyWhenReached);
  t.Field("destroyRadius", &ParticleAttraction::destroyRadius);
}

void ParticleAttraction::OnLateFrame() {
  constexpr float kScreenHeight = 1080, kRunUp = 0.35f;  // seconds until the full pull
  auto* particles = Get<Particles>();
  if (!particles) return;
  Vec2 end = particles->inWorld ? endPoint.XY() : Owner()->ToLocal(endPoint).XY();
  for (Particle& particle : particles->Live()) {
    float pulled = particle.life - particle.left - delay;
    if (pulled <= 0) continue;
    float strength = std::min(1.f, pulled / kRunUp);
    float step = attractionSpeed * kScreenHeight * strength * Time::Delta();
    Vec2 way = end - particle.position;
    float distance = way.Length();
    particle.velocity = particle.velocity * (1 - std::min(1.f, 6 * Time::Delta()));
    particle.position = distance <= step ? end : particle.position + way * (step / distance);
    if (destroyWhenReached && distance - step < destroyRadius) particle.left = 0;
  }
}

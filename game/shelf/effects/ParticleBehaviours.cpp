// What templates put beside particles, to tie them to an object's coming and going.
#include <vector>

#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"

// A puff when its object goes.
class ParticlePlayOnDisable : public Component {
 public:
  static void Describe(ClassTable<ParticlePlayOnDisable>& t) {
    using P = ParticlePlayOnDisable;
    t.Field("particleSystem", &P::particleSystem)
        .Field("unparentParticleSystem", &P::unparentParticleSystem);
    t.Field("stopAfterDuration", &P::stopAfterDuration)
        .Field("playParticlesOnEnable", &P::playParticlesOnEnable);
    t.Call("StopPlaying", &P::StopPlaying);
  }
  Ref<Particles> particleSystem;
  bool unparentParticleSystem = false;  // so that they don't go with it
  float stopAfterDuration = 0.25f;
  bool playParticlesOnEnable = false;

  void OnStart() override {
    if (!unparentParticleSystem || !particleSystem) return;
    Object* puff = particleSystem->Owner();
    Owner()->Parent() ? puff->SetParent(Owner()->Parent(), true) : puff->MoveToRoot(true);
    puff->SetName(Name() + " - " + puff->Name());
  }
  void OnEnabled() override {
    if (playParticlesOnEnable && particleSystem) particleSystem->Play();
  }
  void OnDisabled() override {
    if (!particleSystem) return;
    particleSystem->Play();
    stopAfterDuration > 0 ? CallLater("StopPlaying", stopAfterDuration) : StopPlaying();
  }
  void StopPlaying() {
    if (particleSystem) particleSystem->Stop();
  }
};
REGISTER_COMPONENT(ParticlePlayOnDisable, Component)

// Clears all that were at or below it at the start, wherever they have been moved since.
class OnDisableDestroyParticles : public Component {
 public:
  void OnStart() override {
    for (Particles* found : Owner()->GetAllBelow<Particles>(Inactive::Include))
      particleSystems_.push_back(found);
  }
  void OnDisabled() override {
    for (Particles* particles : particleSystems_) {
      if (particles) particles->Clear();
    }
  }

 private:
  std::vector<Ref<Particles>> particleSystems_;
};
REGISTER_COMPONENT(OnDisableDestroyParticles, Component)

// What is left of the last time never shows.
class ClearParticlesOnDisable : public Component {
 public:
  void OnEnabled() override {
    if (auto* particles = Get<Particles>()) particles->Clear();
  }
};
REGISTER_COMPONENT(ClearParticlesOnDisable, Component)

// A light that is on for as long as there are particles.
class ParticleDependentDirectionLight : public Component {
 public:
  static void Describe(ClassTable<ParticleDependentDirectionLight>& t) {
    t.Field("particleSystem", &ParticleDependentDirectionLight::particleSystem);
    t.Field("lightSource", &ParticleDependentDirectionLight::lightSource);
  }
  Ref<Particles> particleSystem;
  Ref<Widget> lightSource;

  void OnLateFrame() override {
    if (particleSystem && lightSource) lightSource->SetEnabled(particleSystem->IsAlive());
  }
};
REGISTER_COMPONENT(ParticleDependentDirectionLight, Component)

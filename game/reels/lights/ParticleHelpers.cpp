// What templates of effects put beside their particles.
#include <algorithm>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

// Keeps one copy of an effect below an anchor, and makes a fresh one when that is destroyed.
class MakeEffect : public Component {
 public:
  static void Describe(ClassTable<MakeEffect>& t) {
    t.Field("effectPos", &MakeEffect::effectPos).Field("effect", &MakeEffect::effect);
    t.Call("DestroyEffect", &MakeEffect::DestroyEffect);
  }

  void OnFrame() override {
    if (!std::exchange(reset, true)) previousEffect = Template::Make(effect, effectPos);
  }
  void DestroyEffect() {
    Log::Info("destroy effect");
    reset = false;
    if (previousEffect) previousEffect->Destroy();
  }

 private:
  std::string effect;  // a template
  Ref<Object> effectPos, previousEffect;
  bool reset = false;
};
REGISTER_COMPONENT(MakeEffect, Component)

// Plays a tween whenever particles of its object end: what they fly into gives way.
class ParticleCollision : public Component {
 public:
  static void Describe(ClassTable<ParticleCollision>& t) {
    t.Field("playTween", &ParticleCollision::playTween);
  }

  void OnFrame() override {
    auto* particles = Get<Particles>();
    int count = particles ? particles->Count() : 0;
    if (count < 1 || std::exchange(lastParticleCount, count) <= count) return;
    if (!playTween) return Log::Error(Str(Name(), "'s playTween is null! "));
    playTween->Restart(true);
  }

 private:
  Ref<Tweener> playTween;
  int lastParticleCount = 0;
};
REGISTER_COMPONENT(ParticleCollision, Component)

// Fireworks in ever new colours. They hide their object when the last spark is out.
class FireworkColorChanger : public Component {
 public:
  static void Describe(ClassTable<FireworkColorChanger>& t) {
    using Firework = FireworkColorChanger;
    t.Field("PS", &Firework::PS).Field("exception", &Firework::exception);
    t.Field("colorChangeTime", &Firework::colorChangeTime);
    t.Call("ApplyColorChange", &Firework::ApplyColorChange);
  }

  void OnCreated() override { PS->playOnEnable = true; }
  void OnEnabled() override {
    ApplyColorChange();
    CallEvery("ApplyColorChange", colorChangeTime, colorChangeTime);
    Start(ShutOff());
  }
  void OnDisabled() override { CancelCalls(); }

 private:
  void ApplyColorChange() {
    Random& random = Random::Looks();
    Colour colour{random.Range(0, 1), random.Range(0, 1), random.Range(0, 1), 1};
    for (Particles* each : Owner()->GetAllBelow<Particles>(Inactive::Include)) {
      if (std::ranges::count(exception, each, &Ref<Particles>::Get) == 0)
        each->startColour = colour;
    }
  }
  Routine ShutOff() {
    co_await Seconds(PS->duration);
    co_await Until([this] { return !PS->IsAlive(); });
    SetActive(false);
  }

  Ref<Particles> PS;
  std::vector<Ref<Particles>> exception;  // keep their colour
  float colorChangeTime = 0.7f;
};
REGISTER_COMPONENT(FireworkColorChanger, Component)

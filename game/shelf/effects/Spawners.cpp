// What makes effects, or bursts of them, and answers when they end.
#include <string>
#include <utility>
#include <vector>

#include "core/Log.h"
#include "core/Text.h"
#include "game/ui/coins/CoinStackManager.h"
#include "game/ui/hud/HudSlots.h"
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

// A burst of the coins beside it, by a flag that clips can set.
class ParticleCoins3D : public Component {
 public:
  static void Describe(ClassTable<ParticleCoins3D>& t) {
    t.Field("playNow", &ParticleCoins3D::playNow);
    t.Call("PlayNow", &ParticleCoins3D::PlayNow).Call("Clear", &ParticleCoins3D::Clear);
  }
  bool playNow = false;

  void PlayNow() { Get<Particles>()->Emit(32); }
  void Clear() { Get<Particles>()->Clear(); }
  void OnFrame() override {
    if (!std::exchange(playNow, false)) return;
    Clear();
    PlayNow();
  }
};
REGISTER_COMPONENT(ParticleCoins3D, Component)

// Drops the least of piles at its own places when it starts.
class CoinstackSelfSpawner : public Component {
 public:
  static void Describe(ClassTable<CoinstackSelfSpawner>& t) {
    t.Field("spawnPoints", &CoinstackSelfSpawner::spawnPoints);
  }
  std::vector<Ref<Object>> spawnPoints;

  void OnStart() override {
    auto drop = std::make_shared<CoinStackProperties>();
    drop->cashOutTarget = HudSlots::GetPosition("CoinDestination");
    if (auto* manager = CoinStackManager::Instance()) {
      manager->FallStacks({spawnPoints.begin(), spawnPoints.end()}, drop);
    }
  }
};
REGISTER_COMPONENT(CoinstackSelfSpawner, Component)

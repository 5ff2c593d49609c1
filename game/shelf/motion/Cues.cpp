// Start clips and particles at the right moment. A figure with a skeleton is a tree of objects that
// a ClipPlayer moves.
#include "runtime/motion/ClipPlayer.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"

// Plays a clip once, when told to.
class PlaySkeletonOnAnimatStart : public Component {
 public:
  static void Describe(ClassTable<PlaySkeletonOnAnimatStart>& t) {
    using Self = PlaySkeletonOnAnimatStart;
    t.Field("skeleton", &Self::skeleton).Field("animationName", &Self::animationName);
    t.Call("PlayAnimation", &Self::PlayAnimation);
  }
  Ref<ClipPlayer> skeleton;
  std::string animationName;

  void PlayAnimation() { skeleton->PlayClip(animationName); }
};
REGISTER_COMPONENT(PlaySkeletonOnAnimatStart, Component)

// From its start whenever it is shown, and then again and again.
class ResetSkeletonAnimationWhenEnable : public Component {
 public:
  static void Describe(ClassTable<ResetSkeletonAnimationWhenEnable>& t) {
    t.Field("animationName", &ResetSkeletonAnimationWhenEnable::animationName);
  }
  std::string animationName = "animation";

  void OnCreated() override {
    Owner()->GetOrAdd<ClipPlayer>()->onFinished.Add(this, [this] { OnEnabled(); });
  }
  void OnEnabled() override { Get<ClipPlayer>()->PlayClip(animationName); }
};
REGISTER_COMPONENT(ResetSkeletonAnimationWhenEnable, Component)

// Plays particles at a moment of a clip.
class ParticleAnimationEvent : public Component {
 public:
  static void Describe(ClassTable<ParticleAnimationEvent>& t) {
    t.Field("particles", &ParticleAnimationEvent::particles);
    t.Call("Play", &ParticleAnimationEvent::Play);
  }
  Ref<Particles> particles;
  void Play() { particles->Play(); }
};
REGISTER_COMPONENT(ParticleAnimationEvent, Component)

// Plays the clip beside it every few seconds.
class AnimateIntermittently : public Component {
 public:
  static void Describe(ClassTable<AnimateIntermittently>& t) {
    t.Field("intermittentTime", &AnimateIntermittently::intermittentTime);
    t.Call("playAnimation", &AnimateIntermittently::playAnimation);
  }
  float intermittentTime = 5;

  void playAnimation() {
    if (auto* player = Get<ClipPlayer>()) player->Play();
  }
  void OnStart() override { CallEvery("playAnimation", intermittentTime, intermittentTime); }
};
REGISTER_COMPONENT(AnimateIntermittently, Component)

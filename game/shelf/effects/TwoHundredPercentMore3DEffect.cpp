// Celebrates a bonus of 200 %: piles of coins drop, a title comes in, and the coins are cashed out.
// An offer puts the instantiator into its template, and switches it on for as long as it wants:
//   <TwoHundredPercentMore3DInstantiator effectTemplate="celebrations/TwoHundredPercentMore"/>
#include <utility>

#include "game/reels/celebrations/WinEffectMega.h"
#include "game/ui/coins/CoinStacks3D.h"
#include "game/ui/effects/Effect3DInstiator.h"
#include "runtime/motion/StateMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

// Ties the celebration to the time that the offer keeps this component switched on. Disabling runs
// the base's own handling first and only then destroys the effect, so the base still finds its
// effect in place.
class TwoHundredPercentMore3DInstantiator : public Effect3DInstiator {
  const char* overlayName() const override { return "200%More"; }
  void OnDisabled() override {
    Effect3DInstiator::OnDisabled();
    DestroyEffect();
  }
};
REGISTER_COMPONENT(TwoHundredPercentMore3DInstantiator, Effect3DInstiator)

class TwoHundredPercentMore3DEffect : public Component {
 public:
  static void Describe(ClassTable<TwoHundredPercentMore3DEffect>& t) {
    using Self = TwoHundredPercentMore3DEffect;
    t.Field("coinStacks", &Self::coinStacks).Field("textAnimator", &Self::textAnimator);
    t.Field("textDelay", &Self::textDelay).Field("cashOutDelay", &Self::cashOutDelay);
    t.Field("playTweeners", &Self::playTweeners).Field("cashOutStyle", &Self::cashOutStyle);
    t.Field("backgroundMeshRenderer", &Self::backgroundMeshRenderer);
    t.Field("backgroundFadeInTime", &Self::backgroundFadeInTime);
    t.Field("backgroundFadeOutTime", &Self::backgroundFadeOutTime);
    t.Call("PlayEffect", &Self::PlayEffect).Call("AnimationDone", &Self::AnimationDone);
    t.Call("CashOutSoon", &Self::CashOutSoon).Call("CashOut", &Self::CashOut);
    t.Call("SendParticlesToDestination", &Self::SendParticlesToDestination);
  }

  // Keeps the colour set in the template as the fully lit state and leaves the background unlit.
  // This has to precede the first PlayEffect, because FadeBackground scales mBackgroundColor.
  void OnCreated() override {
    if (backgroundMeshRenderer) {
      mBackgroundColor = std::exchange(backgroundMeshRenderer->colour, kUnlit);
    }
  }
  void OnStart() override { PlayEffect(); }
  void OnEnabled() override {
    // The first enabling leaves the playing to OnStart, or the effect would be started twice.
    // Later ones reset the piles and play everything again.
    if (std::exchange(firstEnable, false)) return;
    for (CoinStacks3D* stack : coinStacks) stack->Reset();
    PlayEffect();
  }
  void OnDisabled() override { CancelCalls(); }

 private:
  static constexpr Colour kUnlit{0, 0, 0, 1};  // the background adds its light
  static constexpr float kCrumbling = 0.9f;    // until the last coin is a particle

  // Delayed calls and running routines are dropped first, so that a cash-out left from an earlier
  // round can't take the new piles and no second title is triggered.
  void PlayEffect() {
    CancelCalls();
    StopAll();
    for (Tweener* tweener : playTweeners) tweener->Restart(true);
    Start(Play());
    FadeBackground(0, 1, backgroundFadeInTime);
  }
  // With the default times the piles start at once, the title comes at 1.9 s and the background is
  // fully lit at 3.5 s.
  Routine Play() {
    for (CoinStacks3D* stack : coinStacks) stack->Play();
    co_await Seconds(textDelay);
    if (textAnimator) textAnimator->Trigger("Play");
  }

  void AnimationDone() {
    CancelCall("AnimationDone");
    if (textAnimator) textAnimator->Trigger("Done");
  }
  // A repeated call starts the wait again: asked at 0 s and at 0.6 s with a delay of 1, CashOut
  // runs once, at 1.6 s.
  void CashOutSoon() {
    CancelCall("CashOut");
    CallLater("CashOut", cashOutDelay);
  }
  void CashOut() {
    for (CoinStacks3D* stack : coinStacks) {
      if (cashOutStyle == CashOutStyle::None) stack->CashOutNoAnimation();
      if (cashOutStyle == CashOutStyle::Flying) stack->CashOutFlying();
      if (cashOutStyle == CashOutStyle::Particles) stack->CashOutAsParticles();
    }
    // Only this style needs a second step, after the coins have had time to crumble. With the
    // defaults, counted from CashOutSoon, CashOut runs at 1 s, the particles are sent at 1.9 s and
    // the background is unlit at 3.5 s.
    if (cashOutStyle == CashOutStyle::Particles)
      CallLater("SendParticlesToDestination", kCrumbling);
    FadeBackground(1, 0, backgroundFadeOutTime);
  }
  void SendParticlesToDestination() {
    // Goes by the first pile alone; without one, or without its particle system, nothing is sent.
    if (coinStacks.empty() || !coinStacks.front()->cashOutParticleSystem) return;
    coinStacks.front()->cashOutParticleSystem->FlyToDestination();
  }

  void FadeBackground(float from, float to, float seconds) {
    if (!backgroundMeshRenderer) return;
    // The fade under way is ended first, or two tweens would write the same colour.
    fading_.Kill();
    // For a colour of (0.8, 0.6, 0.4, 1), k = 0.5 gives (0.4, 0.3, 0.2, 0.5). At 0 it is kUnlit,
    // black with full alpha, the same state that OnCreated sets.
    auto tint = [this](float k) {
      backgroundMeshRenderer->colour =
          k > 0 ? Lerp(Colour{0, 0, 0, 0}, mBackgroundColor, k) : kUnlit;
    };
    fading_ = Tween::Value(this, from, to, seconds, tint).Ease(Ease::Linear);
  }

  std::vector<Ref<CoinStacks3D>> coinStacks;
  Ref<StateMachine> textAnimator;
  float textDelay = 1.9f, cashOutDelay = 1;
  bool firstEnable = true;
  std::vector<Ref<Tweener>> playTweeners;
  Ref<Sprite> backgroundMeshRenderer;
  Colour mBackgroundColor;
  float backgroundFadeInTime = 3.5f, backgroundFadeOutTime = 2.5f;
  CashOutStyle cashOutStyle = CashOutStyle::Particles;
  Tween fading_;
};
REGISTER_COMPONENT(TwoHundredPercentMore3DEffect, Component)

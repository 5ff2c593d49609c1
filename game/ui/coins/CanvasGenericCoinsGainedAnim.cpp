#include "game/ui/coins/CanvasGenericCoinsGainedAnim.h"

#include "game/ui/effects/ParticleAttraction.h"
#include "game/ui/text/TweenCoinsText.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(CanvasGenericCoinsGainedAnim, Component)
void CanvasGenericCoinsGainedAnim::Describe(ClassTable<CanvasGenericCoinsGainedAnim>& t) {
  using A = CanvasGenericCoinsGainedAnim;
  t.Field("textTween", &A::textTween).Field("disableWhenComplete", &A::disableWhenComplete);
  t.Field("firstParticleReachCountupTime", &A::firstParticleReachCountupTime);
  t.Field("lastParticleReachCountupTime", &A::lastParticleReachCountupTime);
  t.Field("collectCoinsEffectTransform", &A::collectCoinsEffectTransform);
  t.Field("collectCoinsEffectEndTransform", &A::collectCoinsEffectEndTransform);
  t.Field("OnClosedCallback", &A::OnClosedCallback);
  t.Call("StartCountingUp", &A::StartCountingUp).Call("ConcludeAnimation", &A::ConcludeAnimation);
}

void CanvasGenericCoinsGainedAnim::Play(const Decimal& startCoins, const Decimal& finalCoins,
                                        float duration) {
  startCoins_ = startCoins;
  finalCoins_ = finalCoins;
  coinCountDuration_ = duration;
  SetActive(false);  // one that runs starts anew
  SetActive(true);
  Tween::Kill(textTween);
  Set(startCoins);
  if (auto* pull = collectCoinsEffectTransform
                       ? collectCoinsEffectTransform->Get<ParticleAttraction>()
                       : nullptr) {
    pull->endPoint = collectCoinsEffectEndTransform->WorldPosition();
    pull->Get<Particles>()->Play();
  }
  CallLater("StartCountingUp", firstParticleReachCountupTime);
  CallLater("ConcludeAnimation", lastParticleReachCountupTime + 1.5f);
}

void CanvasGenericCoinsGainedAnim::Set(const Decimal& instantValue) {
  textTween->Set(instantValue);
}

void CanvasGenericCoinsGainedAnim::StartCountingUp() {
  textTween->Tween(startCoins_, finalCoins_, coinCountDuration_);
}

void CanvasGenericCoinsGainedAnim::ConcludeAnimation() {
  OnClosedCallback.Fire();
  if (disableWhenComplete) SetActive(false);
}

#pragma once
// Shows the old balance, counts it up to the new one while coins fly into it, and goes.
//
//   <Object name="Gained" base="coins/Gained"/>       gained->Play(before, after, 1);
#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

class TweenCoinsText;

class CanvasGenericCoinsGainedAnim : public Component {
 public:
  static void Describe(ClassTable<CanvasGenericCoinsGainedAnim>& t);

  Ref<TweenCoinsText> textTween;
  float firstParticleReachCountupTime = 0.5f, lastParticleReachCountupTime = 1.5f;
  bool disableWhenComplete = true;
  Ref<Object> collectCoinsEffectTransform, collectCoinsEffectEndTransform;  // the coins; their goal
  Event OnClosedCallback;

  void Play(const Decimal& startCoins, const Decimal& finalCoins, float duration);
  void Set(const Decimal& instantValue);
  void StartCountingUp();
  void ConcludeAnimation();
  void OnDisabled() override { CancelCalls(); }

 private:
  Decimal startCoins_, finalCoins_;
  float coinCountDuration_ = 3;
};

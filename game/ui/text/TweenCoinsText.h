#pragma once
// Coins that run from one amount to another, on the label beside it. It vanishes when it is
// through.
#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Component.h"

class TweenCoinsText : public Component {
 public:
  static void Describe(ClassTable<TweenCoinsText>& t);
  bool disableAfterTween = true;  // half a second after its end

  void Set(const Decimal& instantValue);
  void Tween(const Decimal& startValue, const Decimal& endValue, float seconds);
  void DisableAfter();

 private:
  ::Tween run_;
};

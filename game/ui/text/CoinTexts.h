#pragma once
// Small texts that show coins: one that runs between two amounts by an ease and any format, one
// that vanishes when it is through, and the balance at the moment in which it appears.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "runtime/motion/Ease.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Component.h"

class CountUpFormatLabel : public Component {
 public:
  static void Describe(ClassTable<CountUpFormatLabel>& t);

  bool countUpOnEnable = true;
  float countDuration = 2, startDelay = 0;
  Decimal startValue, targetValue;
  std::string prefixString, formatString, suffixString;
  Ease easeType = Ease::ExpoInOut;

  void SetText(const Decimal& val);  // from the start value
  void SetText(const Decimal& target, const Decimal& newStartValue);
  void UpdateCoinLabel(const Decimal& value);
  void OnEnabled() override;

 private:
  Tween count_;
};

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

class TextCreditDisplay : public Component {
 public:
  void OnEnabled() override;
};

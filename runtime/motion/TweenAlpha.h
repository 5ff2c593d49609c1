#pragma once
// Fades the widget or panel on its object.
#include "runtime/motion/TweenBetween.h"

class TweenAlpha : public TweenBetween<float> {
 public:
  static void Describe(ClassTable<TweenAlpha>& t);
  TweenAlpha() : TweenBetween(1) {}

  // From where the object stands, with its tweener if it has one.
  static TweenAlpha* Begin(Object* object, float seconds, float to) {
    return BeginFromHere<TweenAlpha>(object, seconds, to);
  }
  float Value() const override;
  void SetValue(const float& value) override;
};

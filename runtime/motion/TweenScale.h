#pragma once
// Scales its object.
#include "runtime/motion/TweenBetween.h"

class TweenScale : public TweenBetween<Vec3> {
 public:
  static void Describe(ClassTable<TweenScale>& t);
  TweenScale() : TweenBetween({1, 1, 1}) {}

  // From where the object stands, with its tweener if it has one.
  static TweenScale* Begin(Object* object, float seconds, Vec3 to) {
    return BeginFromHere<TweenScale>(object, seconds, to);
  }
  Vec3 Value() const override { return Owner()->Scale(); }
  void SetValue(const Vec3& value) override { Owner()->SetScale(value); }
};

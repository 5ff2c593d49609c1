#pragma once
// Moves its object, in the space of its parent.
#include "runtime/motion/TweenBetween.h"

class TweenPosition : public TweenBetween<Vec3> {
 public:
  static void Describe(ClassTable<TweenPosition>& t);

  // From where the object stands, with its tweener if it has one.
  static TweenPosition* Begin(Object* object, float seconds, Vec3 to) {
    return BeginFromHere<TweenPosition>(object, seconds, to);
  }
  Vec3 Value() const override { return Owner()->Position(); }
  void SetValue(const Vec3& value) override { Owner()->SetPosition(value); }
};

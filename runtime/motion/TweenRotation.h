#pragma once
// Turns its object; degrees, any number of rounds.
#include "runtime/motion/TweenBetween.h"

class TweenRotation : public TweenBetween<Vec3> {
 public:
  static void Describe(ClassTable<TweenRotation>& t);

  // From where the object stands, with its tweener if it has one.
  static TweenRotation* Begin(Object* object, float seconds, Vec3 to) {
    return BeginFromHere<TweenRotation>(object, seconds, to);
  }
  Vec3 Value() const override { return Owner()->Turn(); }
  void SetValue(const Vec3& value) override { Owner()->SetTurn(value); }
};

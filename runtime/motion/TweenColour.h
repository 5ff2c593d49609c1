#pragma once
// Colours the widget on its object.
#include "runtime/motion/TweenBetween.h"

class TweenColour : public TweenBetween<Colour> {
 public:
  static void Describe(ClassTable<TweenColour>& t);

  // From where the object stands, with its tweener if it has one.
  static TweenColour* Begin(Object* object, float seconds, Colour to) {
    return BeginFromHere<TweenColour>(object, seconds, to);
  }
  Colour Value() const override;
  void SetValue(const Colour& value) override;
};

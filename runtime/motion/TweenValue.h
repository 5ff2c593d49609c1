#pragma once
// Moves any number that a component of its object describes:
//   <TweenValue field="Slider.value" from="0" to="1"/>
// Without a field it only counts, for code that asks for Value().
#include <string>

#include "runtime/motion/TweenBetween.h"

class TweenValue : public TweenBetween<float> {
 public:
  static void Describe(ClassTable<TweenValue>& t);
  std::string field;

  float Value() const override { return value_; }
  void SetValue(const float& value) override;

 private:
  float value_ = 0;
};

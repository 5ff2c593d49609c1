#pragma once
// A tweener that runs from one value to another.
#include <algorithm>

#include "runtime/motion/Tweener.h"

template <class V>
class TweenBetween : public Tweener {
 public:
  explicit TweenBetween(V resting = {}) : from(resting), to(resting) {}
  V from, to;

  virtual V Value() const = 0;  // where the object stands now
  virtual void SetValue(const V& value) = 0;
  void Show(float amount) override { SetValue(Lerp(from, to, amount)); }

 protected:
  template <class T>
  static T* BeginFromHere(Object* object, float seconds, const V& to) {
    T* tweener = Prepare<T>(object, seconds);
    tweener->from = tweener->Value();
    tweener->to = to;
    tweener->Launch();
    return tweener;
  }
};

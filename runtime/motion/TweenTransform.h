#pragma once
// Moves its object between the places, turns and sizes of two others. Without `from` it starts
// where the object stands.
#include "runtime/motion/Tweener.h"

class TweenTransform : public Tweener {
 public:
  static void Describe(ClassTable<TweenTransform>& t);
  Ref<Object> from, to;

  void Show(float amount) override;

 private:
  struct Pose {
    Vec3 position, turn, scale;
  };
  static Pose Of(const Object* object);
  Pose start_;
  bool started_ = false;
};

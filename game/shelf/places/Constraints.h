#pragma once
// Keep an object in step with another one, after everything has moved.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

// Undoes another object's scale.
class ConstrainInverseScale : public Component {  // a child that doesn't grow with its parent
 public:
  static void Describe(ClassTable<ConstrainInverseScale>& t);
  Ref<Object> constrainTo;
  Vec3 originalScale{1, 1, 1};
  void OnLateFrame() override;
};

// Turns as another object does.
class ConstrainRotation : public Component {
 public:
  static void Describe(ClassTable<ConstrainRotation>& t);
  Ref<Object> constrainTo;
  void OnStart() override { OnLateFrame(); }
  void OnLateFrame() override;
};

// Grows as another object does, and may go along with it.
class ConstrainScale : public Component {
 public:
  static void Describe(ClassTable<ConstrainScale>& t);
  Ref<Object> constrainTo;
  float factor = 1;
  bool matchPositionOffset = false;  // also moves as far as the target has moved
  void OnStart() override;
  void OnLateFrame() override;

 private:
  Vec3 targetOriginalPosition;
};

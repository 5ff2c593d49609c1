#pragma once
// Springs the ScrollView above it until something stands in its middle, as far as its ends allow.
#include "runtime/scene/Component.h"

class ScrollView;

class UICenterOnTarget : public Component {
 public:
  static void Describe(ClassTable<UICenterOnTarget>& t);
  float springStrength = 8;
  bool halfOffset = true;  // aims half-way between the view's middle and that of the screen

  void Recenter(Ref<Object> target);                               // none: the view only stops
  Object* GetClosestToCenter(const Object* gridParent = nullptr);  // of its own children, if none
  Object* centeredObject() const { return mCenteredObject; }

 private:
  ScrollView* FindView();
  Ref<Object> mCenteredObject;
};

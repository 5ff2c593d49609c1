#pragma once
// Rules all widgets below it: one alpha and tint, one depth before their own, one cut-out.
#include "runtime/math/Geometry.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

class Panel : public Component {
 public:
  static void Describe(ClassTable<Panel>& t);

  int depth = 0;  // added to that of the panel above
  Colour tint;
  bool clips = false;
  Rect clip;              // in local space: left, bottom, width, height
  bool touchable = true;  // false: the pointer passes through all below
  Signal<float> onAlphaChanged;

  Panel* AsPanel() final { return this; }
  float Alpha() const { return tint.a; }
  void SetAlpha(float alpha);
  bool IsVisible(Vec3 world) const;  // not cut away
};

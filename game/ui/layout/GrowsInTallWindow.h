#pragma once
// A window taller than wide shows more above and below than the reference screen. What opens over
// the scene keeps its share of the height there, as far as the width allows, so that its words can
// still be read. Windows on a common frame do so by themselves.
//   <GrowsInTallWindow reach="1300"/>  the width with all that stands at the sides
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class GrowsInTallWindow : public Component {
 public:
  static void Describe(ClassTable<GrowsInTallWindow>& t);
  static float By(float reach);  // 1 in a wide window

  float reach = 0;

  void OnEnabled() override { Grow(); }
  void OnLateFrame() override { Grow(); }

 private:
  void Grow();
};

#pragma once
// Shows where a ScrollView stands, and moves it. Gone while there is nothing to scroll.
//   <Object name="Bar" base="ui/ScrollBar"><ScrollBar view="#List"/></Object>
#include "runtime/widgets/TapArea.h"

class ScrollView;
class Sprite;

class ScrollBar : public TapArea {
 public:
  static void Describe(ClassTable<ScrollBar>& t);

  Ref<ScrollView> view;
  Ref<Sprite> thumb;  // the object Thumb below it, unless told otherwise

  void OnEnabled() override;
  void OnLateFrame() override;
  void OnPress(bool pressed) {
    if (pressed) Follow();
  }
  void OnDrag(Vec2) { Follow(); }

 private:
  void Follow();
  float ThumbLength();
};

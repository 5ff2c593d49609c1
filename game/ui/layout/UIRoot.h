#pragma once
// The room that a screen lays itself out in: the window, clear of notches. What stands at the
// screen's sides is pinned to it, <Pin to="#UIRoot" side="TopLeft"/>, so that all shrinks as one.
#include "runtime/draw/View.h"
#include "runtime/scene/Signal.h"
#include "runtime/widgets/Widget.h"

class UIRoot : public Widget {
 public:
  static void Describe(ClassTable<UIRoot>& t);

  // The units that the reference screen is high. More than its own shrink the screen, and what is
  // gained stays free at the top: 1189 make room for a banner of 9.2 %.
  int manualHeight = static_cast<int>(View::kReference.y);
  Signal<> onScaleChanged;

  float activeHeight() const;  // of the whole window, in units
  void Fit();                  // now, not at the end of the frame

  void OnEnabled() override { Fit(); }
  void OnLateFrame() override { Fit(); }

 private:
  float Shrink() const;
  float pixelsPerUnit_ = 0;
};

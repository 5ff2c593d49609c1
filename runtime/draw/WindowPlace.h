#pragma once
// Where a window stands on the desktop, in the desktop's units from its upper left.
#include <vector>

#include "core/Enum.h"
#include "runtime/math/Geometry.h"

NAMED_ENUM(WindowState, Plain, Maximised, FullScreen)

struct WindowPlace {
  Rect area;  // while it is Plain: the upper left corner of its frame, and the size inside
  WindowState state = WindowState::Plain;

  // In the middle of the first screen. Screens are what the desktop's bars leave of them.
  static Rect FirstArea(const std::vector<Rect>& screens);
  // Screens come, go and shrink: moves it into one that is there, and makes it as small as that.
  void KeepInside(const std::vector<Rect>& screens);
};

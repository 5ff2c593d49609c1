#pragma once
// How a part of the world lies in the window. The reference screen is always wholly visible; a
// window of another shape shows more of the world at its sides, or above and below.
#include "runtime/math/Geometry.h"

struct View {
  static constexpr Vec2 kReference{1920, 1080};

  Vec2 window{1280, 720};     // pixels
  Rect viewport{0, 0, 1, 1};  // the part of the window that it fills, from the lower left
  Vec2 centre;                // the point of the world in its middle
  float zoom = 1;

  float Scale() const;              // pixels for each unit of the world
  Vec2 ToWindow(Vec2 world) const;  // pixels, y down
  Vec2 ToWorld(Vec2 pixel) const;
  Rect Visible() const;  // the part of the world that it shows
};

#include "runtime/draw/View.h"

#include <algorithm>

float View::Scale() const {
  return zoom * std::min(window.x * viewport.width / kReference.x,
                         window.y * viewport.height / kReference.y);
}

Vec2 View::ToWindow(Vec2 world) const {
  Vec2 middle = viewport.Centre() * window;
  Vec2 way = (world - centre) * Scale();
  return {middle.x + way.x, window.y - middle.y - way.y};
}

Vec2 View::ToWorld(Vec2 pixel) const {
  float scale = Scale();
  if (scale == 0) return centre;
  Vec2 middle = viewport.Centre() * window;
  return {centre.x + (pixel.x - middle.x) / scale,
          centre.y + (window.y - middle.y - pixel.y) / scale};
}

Rect View::Visible() const {
  float scale = Scale();
  if (scale == 0) return {centre.x, centre.y, 0, 0};
  return Rect::Around(centre, Vec2{window.x * viewport.width, window.y * viewport.height} / scale);
}

#pragma once
// A colour by hue (in turns), saturation and brightness, for lighter and darker shades of one:
//   Colour dimmed = HSBColor::ChangeHSB(wedge, 0, 0.9f, 0.6f);
#include "runtime/math/Geometry.h"

struct HSBColor {
  float h = 0, s = 0, b = 0, a = 1;

  static HSBColor FromColor(Colour colour);
  Colour ToColor() const;
  // The hue is shifted, the other two are multiplied.
  static Colour ChangeHSB(Colour colour, float hue, float saturation, float brightness);
};

// Red, green and blue times a factor; the alpha stays.
constexpr Colour Shade(Colour c, float by) { return {c.r * by, c.g * by, c.b * by, c.a}; }

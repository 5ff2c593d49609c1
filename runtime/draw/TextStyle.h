#pragma once
// How a text looks. Named styles ("gold", "title", "body" ...) are in assets/styles.json.
#include <string>

#include "runtime/math/Geometry.h"

struct TextStyle {
  std::string font = "Lato-Black";
  Colour top{1, 1, 1, 1};  // the face runs from top to bottom colour
  Colour bottom{1, 1, 1, 1};
  Colour middle{1, 1, 1, 0};  // with alpha: a third colour below half height, as on polished metal
  float outline = 0;          // widths and distances in hundredths of the font's size
  Colour outlineColour{0, 0, 0, 1};
  Vec2 shadow;  // y goes up, so that a shadow below is "0 -5"
  Colour shadowColour{0, 0, 0, 0.5f};
  float glow = 0;
  Colour glowColour{1, 0.82f, 0.23f, 1};
  float spacing = 0;
  float bevel = 0;  // light on the upper edges of the letters
  bool operator==(const TextStyle&) const = default;

  static const TextStyle& Find(
      const std::string& name);  // the plain style when missing, logged once
};

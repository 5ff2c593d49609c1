#pragma once
// Words as outlines that fill a box, whatever their length and typeface: logos, and the letters on
// symbols. In art it is written
//   <lettering id="name" text="Aurora/Wolves" font="Klaudia-Bold" box="20 20 560 210" arch="0.2"/>
// and becomes a group of paths, one a line, to be stroked and filled like any other.
#include <string>
#include <vector>

#include "runtime/math/Geometry.h"

struct Lettering {
  std::string text;  // "/" begins a new line
  std::string font;  // as Font knows it
  Vec2 corner, size;
  int lines = 9;          // at most; further breaks become spaces
  float stretch = 1.15f;  // how far the letters may leave their proportions to fill the box
  // In heights of a capital:
  float leading = 1.15f;  // from line to line
  float spacing = 0;      // between letters
  float arch = 0;         // the middle stands higher than the ends
  float flare = 0;        // the ends are taller than the middle
  float slant = 0;        // the tops lean to the right
  float rise = 0;         // the right end stands higher than the left

  // The SVG path of each line. Safe on any thread.
  std::vector<std::string> Paths() const;
};

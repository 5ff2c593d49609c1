#pragma once
// What an effect must know of the reels to fit them. Where no machine is open, as on the sample
// screen, these are the reels that effects are drawn for.
#include <string_view>

#include "runtime/math/Geometry.h"

struct ReelMeasures {
  static ReelMeasures Now();
  // In the art of the machine that is open; what it only borrows from all machines doesn't count.
  static bool HasOwnPicture(std::string_view sprite);

  Vec2 symbol{200, 200};  // as it is drawn
  float symbolScale = 1.1f;
  float column = 260, spacing = 230;  // from reel to reel, from row to row
  int rows = 3;

  float Height() const { return spacing * static_cast<float>(rows); }
};

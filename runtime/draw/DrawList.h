#pragma once
// One frame as triangles in window pixels (y down), in the order in which they cover each other.
// The canvas writes it; a painter puts it on the screen.
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <vector>

#include "runtime/draw/Image.h"

struct PixelRect {
  int left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const PixelRect&) const = default;
  int Width() const { return right - left; }
  int Height() const { return bottom - top; }
  bool IsEmpty() const { return left >= right || top >= bottom; }
  bool Contains(const PixelRect& o) const {
    return left <= o.left && top <= o.top && right >= o.right && bottom >= o.bottom;
  }
  PixelRect Intersect(const PixelRect& o) const {
    return {left > o.left ? left : o.left, top > o.top ? top : o.top,
            right < o.right ? right : o.right, bottom < o.bottom ? bottom : o.bottom};
  }
};

// The first pixel whose middle lies beyond an edge. Cards fill shapes by this rule, and whatever is
// moved to whole pixels goes by it, too: neighbours then neither overlap nor leave a gap.
inline int FirstPixel(float edge) {
  return static_cast<int>(std::ceil(std::clamp(edge, -1e6f, 1e6f) - 0.5f));
}

struct DrawList {
  // Colours are multiplied by their alpha. Alpha 0 with colour adds light, so that lights and
  // ordinary pictures go out in one call.
  struct Corner {
    float x, y;
    float u, v;  // 0 to 1 from the picture's upper left
    std::uint8_t r, g, b, a;
  };
  enum class Shape : std::uint8_t {
    Rect,      // 2 corners, upper left and lower right; one colour
    Quad,      // 4 corners of a parallelogram, clockwise; one colour
    Triangles  // 3 corners each
  };
  struct Command {
    const Image* image;
    PixelRect clip;
    std::uint32_t first, count;  // corners
    Shape shape;
    bool multiply;
  };

  int width = 0, height = 0;
  Corner background{};
  std::vector<Corner> corners;
  std::vector<Command> commands;

  void Clear() {
    corners.clear();
    commands.clear();
  }
};

#pragma once
// What a frame comes down to for the software painter: one copy of pixels, or one convex shape over
// which a picture lies evenly.
#include <array>
#include <cstddef>
#include <cstdint>

#include "runtime/draw/CoverMaps.h"
#include "runtime/draw/DrawList.h"
#include "runtime/draw/PixelRows.h"

struct Surface {
  std::uint32_t* data;
  int stride;
  std::uint32_t* At(int x, int y) const {
    return data + static_cast<std::ptrdiff_t>(y) * stride + x;
  }
};

constexpr std::uint32_t ToPixel(const DrawList::Corner& c) {
  return static_cast<std::uint32_t>(c.a) << 24 | static_cast<std::uint32_t>(c.r) << 16 |
         static_cast<std::uint32_t>(c.g) << 8 | c.b;
}

struct SoftPiece {
  const DrawList::Command* command;
  std::array<DrawList::Corner, 4> corners{};
  int count = 0;                  // of the corners that a shape has
  const Image* copied = nullptr;  // none: a shape
  int offsetX = 0, offsetY = 0;   // from the window to the copied picture

  // What Finish finds out.
  PixelRect seen;                 // all pixels that it may touch
  const CoverMap* map = nullptr;  // of a large copied picture
  bool isPure = false;            // neither tinted nor darkening
  std::uint64_t sum = 0;          // differs where anything of it does

  // False when it leaves the frame as it is.
  bool Finish(const PixelRect& window, CoverMaps& maps);
  CoverMap::Cover CoverOf(const PixelRect& part) const;  // of the window
};

// Paints one piece, part by part: each pixel is the same, to the last bit, whatever the parts are.
class SoftBrush {
 public:
  explicit SoftBrush(const SoftPiece& piece);
  void Paint(const Surface& to, const PixelRect& part);

 private:
  struct Edge {
    float top, bottom, x, y, slope;  // from one of its ends
  };
  struct Slope {
    float base = 0, acrossX = 0, acrossY = 0;
    float At(float x, float y) const { return base + acrossX * x + acrossY * y; }
  };
  void MeasureShape();
  void PaintCopy(const Surface& to, const PixelRect& part) const;
  void PaintShape(const Surface& to, const PixelRect& part);

  const SoftPiece& piece_;
  PixelRows::Tint tint_;
  std::array<Edge, 4> edges_;
  int top_ = 0, bottom_ = 0;  // of a shape's rows
  Slope u_, v_;
  bool isShaded_ = false;
  PixelRows::Shade shade_;
};

#pragma once
// Paints a frame into memory, without a graphics card: smooth at any size and turn, and fast enough
// for sixty frames a second on one core. Tests and still pictures use it too.
//
// The screen is cut into tiles, and each remembers the sum of all that was painted there: where
// that is the same in the next frame, the tile stays as it is.
#include <cstdint>
#include <memory>
#include <vector>

#include "runtime/draw/DrawList.h"

class SoftPainter {
 public:
  SoftPainter();
  ~SoftPainter();
  // Answers which parts have changed. Unless it is painted `anew`, the target still holds what the
  // last call left there. `stride` in pixels.
  std::vector<PixelRect> Paint(const DrawList& frame, std::uint32_t* target, int stride, bool anew);

 private:
  struct Memory;
  std::unique_ptr<Memory> memory_;
};

#pragma once
// Paints a frame into memory, without a graphics card: smooth at any size and turn, and fast enough
// for sixty frames a second on one core. Tests and still pictures use it too.
#include <cstdint>
#include <memory>

#include "runtime/draw/DrawList.h"

class SoftPainter {
 public:
  SoftPainter();
  ~SoftPainter();
  // `stride` in pixels.
  void Paint(const DrawList& frame, std::uint32_t* target, int stride);

 private:
  struct Cache;
  std::unique_ptr<Cache> cache_;
};

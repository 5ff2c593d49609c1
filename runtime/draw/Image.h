#pragma once
// Pixels that are drawn often. Painters keep what they make of them (a texture, a scaled copy)
// under the image's number; a new version makes them look again.
#include <atomic>
#include <utility>

#include "runtime/draw/Pixels.h"

struct Image {
  explicit Image(Pixels p) : pixels(std::move(p)), opaque(pixels.IsOpaque()) {}
  Image(const Image&) = delete;
  Image& operator=(const Image&) = delete;

  Pixels pixels;
  bool opaque;
  int version = 0;
  const std::uint32_t number = ++last_;

 private:
  static inline std::atomic<std::uint32_t> last_ = 0;
};

#pragma once
// The software painter's innermost loops, eight pixels at a time where the processor can: rows that
// are mixed over others, taken from a picture along a line, or shaded.
#include <cstdint>
#include <cstring>

#include "runtime/draw/DrawList.h"

namespace PixelRows {

// A factor for each channel.
struct Tint {
  std::uint32_t low, high;  // of red and blue, of alpha and green, from 0 to 256
  bool white;
  explicit Tint(const DrawList::Corner& c)
      : low(Widen(static_cast<std::uint32_t>(c.r) << 16 | c.b)),
        high(Widen(static_cast<std::uint32_t>(c.a) << 16 | c.g)),
        white(low == 0x01000100 && high == 0x01000100) {}

 private:
  // From 0 to 255 to 0 to 256, so that a shift divides; in both halves.
  static constexpr std::uint32_t Widen(std::uint32_t factors) {
    return factors + (factors >> 7 & 0x00010001);
  }
};

void Mix(std::uint32_t* below, const std::uint32_t* above, int count, const Tint& tint,
         bool multiply);

// A line through a picture, in 1/65536 pixels.
struct Line {
  std::int64_t u, v, stepU, stepV;
  Line(float u, float v, float stepU, float stepV)
      : u(Fixed(u - 0.5f)), v(Fixed(v - 0.5f)), stepU(Fixed(stepU)), stepV(Fixed(stepV)) {}

 private:
  static std::int64_t Fixed(float f) {
    constexpr float kFar = 1 << 20;  // no picture is as large
    return f > -kFar && f < kFar ? static_cast<std::int64_t>(f * 65536) : 0;
  }
};

// Those from `first` to before `last` of `count` pixels along a line. Each is the same, to the last
// bit, however many of them are asked for.
void Sample(const Pixels& pixels, std::uint32_t* out, int first, int last, int count, Line line);

// A colour that changes evenly over a shape; blue, green, red and alpha from 0 to 255.
struct Shade {
  using Channels = float __attribute__((vector_size(16)));
  Channels base{}, acrossX{}, acrossY{};

  // For those from `first` to before `last` of a row that begins at x, y.
  void Apply(std::uint32_t* pixels, int first, int last, float x, float y) const;
};

}  // namespace PixelRows

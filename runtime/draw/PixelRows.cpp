/*
 * Mixes, samples and shades rows of pixels whose colour is already multiplied by alpha. Mix picks
 * a blend and lets Each run it over eight pixels at a time; Sample walks a fixed-point line
 * through a picture and weighs the four pixels around each point; Shade::Apply multiplies a row by
 * a gradient. Sampling splits into SampleInside, which reads neighbours unchecked, and
 * SampleAtEdge, which clamps. Both share the same weights and whole numbers, so a pixel comes out
 * alike from either.
 */
#include "runtime/draw/PixelRows.h"

#include <algorithm>
#include <cmath>

namespace PixelRows {
namespace {

// Processors with wider registers get a version of their own, chosen when the game starts.
#if defined(__x86_64__) && !defined(__SANITIZE_ADDRESS__)
#define FOR_EACH_PROCESSOR __attribute__((target_clones("avx2", "default")))
#else
#define FOR_EACH_PROCESSOR
#endif
// Helpers have to melt into their caller: as functions of their own they would be built for the
// plain processor, even when the avx2 version of Mix calls them.
#define INLINE inline __attribute__((always_inline))

// Eight pixels at a time.
constexpr int kLanes = 8;
using Lanes = std::uint32_t __attribute__((vector_size(4 * kLanes)));
using LaneHalves = std::uint16_t __attribute__((vector_size(4 * kLanes)));
using LaneBytes = std::uint8_t __attribute__((vector_size(4 * kLanes)));
using LaneLongs = std::uint64_t __attribute__((vector_size(4 * kLanes)));

constexpr std::uint32_t kLow = 0x00ff00ff;

// Pixels times a factor for each channel: `low` holds those of red and blue, `high` of alpha and
// green, in the upper and lower half of each lane.
INLINE Lanes Times(Lanes pixels, Lanes low, Lanes high) {
  // 255 * 256 + 128 is 65408 and still fits 16 bits. A factor of 128 turns 200 into (25600 + 128)
  // >> 8 = 100.
  LaneHalves a = (LaneHalves)(pixels & kLow) * (LaneHalves)low + 128;
  LaneHalves b = (LaneHalves)(pixels >> 8 & kLow) * (LaneHalves)high + 128;
  return (Lanes)(a >> 8) | ((Lanes)b & 0xff00ff00);
}

INLINE Lanes Sum(Lanes x, Lanes y) {
  // Bytes wrap around, and a sum below one of its parts shows it: 200 + 100 gives 44, and the
  // comparison's mask makes that 255.
  LaneBytes sum = (LaneBytes)x + (LaneBytes)y;
  return (Lanes)(sum | (LaneBytes)(sum < (LaneBytes)x));
}

// What shows through, as a factor for all channels.
INLINE Lanes Rest(Lanes above) {
  // Clear gives 255 + 1 = 256, which keeps what is below to the bit; opaque gives 0.
  Lanes rest = 255 - (above >> 24);
  rest += rest >> 7;
  return rest | rest << 16;
}

struct Over {
  static constexpr bool kCovers = true;  // what is opaque needs no mixing
  INLINE Lanes operator()(Lanes below, Lanes above) const {
    Lanes rest = Rest(above);
    return Sum(above, Times(below, rest, rest));
  }
};

struct TintedOver {
  // A tint can make solid pixels translucent, so they have to be mixed.
  static constexpr bool kCovers = false;
  std::uint32_t low, high;
  INLINE Lanes operator()(Lanes below, Lanes above) const {
    return Over()(below, Times(above, Lanes{} + low, Lanes{} + high));
  }
};

// What is below, darkened to the colour above as far as that covers.
struct Darken {
  static constexpr bool kCovers = false;
  std::uint32_t low, high;
  INLINE Lanes operator()(Lanes below, Lanes above) const {
    above = Times(above, Lanes{} + low, Lanes{} + high);
    // What alpha leaves open is filled with white, which darkens nothing. Black with alpha 128
    // becomes 127, and 200 below turns into 99. The alpha byte adds up to 255, so the alpha below
    // stays as it is.
    Lanes white = 255 - (above >> 24);
    white |= white << 8;
    Lanes colour = Sum(above, white | white << 16);
    Lanes red = colour & kLow, green = colour >> 8 & kLow;
    return Times(below, red + (red >> 7 & 0x00010001), green + (green >> 7 & 0x00010001));
  }
};

// Up to seven pixels: for so few, a call takes longer than the copy.
INLINE void CopyFew(void* to, const void* from, int count) {
  auto* out = static_cast<std::uint32_t*>(to);
  auto* in = static_cast<const std::uint32_t*>(from);
  if (count & 4) std::memcpy(out, in, 16), out += 4, in += 4;
  if (count & 2) std::memcpy(out, in, 8), out += 2, in += 2;
  if (count & 1) *out = *in;
}

template <class Blend>
INLINE void Each(std::uint32_t* below, const std::uint32_t* above, int count, Blend mix) {
  int i = 0;
  Lanes a, b;
  for (; i + kLanes <= count; i += kLanes) {
    std::memcpy(&b, above + i, sizeof b);
    // Most pictures are clear around and solid within.
    LaneLongs pairs = (LaneLongs)b;
    // Tests colour as well as alpha: with alpha 0 and some colour, a pixel still adds light.
    if ((pairs[0] | pairs[1] | pairs[2] | pairs[3]) == 0) continue;
    constexpr std::uint64_t kSolid = 0xff000000ff000000;
    if (Blend::kCovers && (pairs[0] & pairs[1] & pairs[2] & pairs[3] & kSolid) == kSolid) {
      std::memcpy(below + i, &b, sizeof b);
      continue;
    }
    std::memcpy(&a, below + i, sizeof a);
    a = mix(a, b);
    std::memcpy(below + i, &a, sizeof a);
  }
  // The rest goes through cleared lanes, so that nothing beyond the row's end is read or written:
  // of 19 pixels, the last three.
  if (i < count) {
    a = b = Lanes{};
    CopyFew(&a, below + i, count - i);
    CopyFew(&b, above + i, count - i);
    a = mix(a, b);
    CopyFew(below + i, &a, count - i);
  }
}

}  // namespace

FOR_EACH_PROCESSOR
void Mix(std::uint32_t* below, const std::uint32_t* above, int count, const Tint& tint,
         bool multiply) {
  if (multiply) {
    Each(below, above, count, Darken{tint.low, tint.high});
  } else if (tint.white) {
    Each(below, above, count, Over());
  } else {
    Each(below, above, count, TintedOver{tint.low, tint.high});
  }
}

namespace {

// Two neighbours with 16 bits for each channel.
using Bytes = std::uint8_t __attribute__((vector_size(8)));
using Halves = std::uint16_t __attribute__((vector_size(16)));
using Longs = std::uint64_t __attribute__((vector_size(16)));

INLINE Halves LoadPair(const std::uint32_t* at) {
  Bytes bytes;
  std::memcpy(&bytes, at, 8);
  return __builtin_convertvector(bytes, Halves);
}

// How much of the left and of the right neighbour there is at each 256th between them.
struct Weights {
  Halves at[256];
  Weights() {
    for (int i = 0; i < 256; i++) {
      // At 64, the four channels on the left get 192 and those on the right 64; together it is 256
      // at each step.
      for (int k = 0; k < 8; k++) at[i][k] = static_cast<std::uint16_t>(k < 4 ? 256 - i : i);
    }
  }
};
const Weights kWeights;

// The shares of two neighbours above and two below; both halves of the result belong to one pixel.
INLINE Longs Share(Halves top, Halves bottom, std::uint32_t u, std::uint32_t v) {
  std::uint16_t fraction = v >> 8 & 255;
  // No sum leaves 16 bits, since the weights add up to 256 and 255 * 256 is 65280. Between 100 and
  // 200, a fraction of 64 gives 32000 in StorePair, which shifts it to 125.
  Halves mixed = (top * static_cast<std::uint16_t>(256 - fraction) + bottom * fraction) >> 8;
  return (Longs)(mixed * kWeights.at[u >> 8 & 255]);
}

INLINE void StorePair(std::uint32_t* out, Longs first, Longs second) {
  Halves sum = (Halves)__builtin_shufflevector(first, second, 0, 2) +
               (Halves)__builtin_shufflevector(first, second, 1, 3);
  Bytes bytes = __builtin_convertvector(sum >> 8, Bytes);
  std::memcpy(out, &bytes, 8);
}

FOR_EACH_PROCESSOR
void SampleInside(const Pixels& pixels, std::uint32_t* out, int count, Line line) {
  const std::uint32_t* data = pixels.data.data();
  std::size_t width = static_cast<std::size_t>(pixels.width);
  auto next = [&]() __attribute__((always_inline)) {
    const std::uint32_t* top =
        data + static_cast<std::size_t>(line.v >> 16) * width + (line.u >> 16);
    Longs share = Share(LoadPair(top), LoadPair(top + width), static_cast<std::uint32_t>(line.u),
                        static_cast<std::uint32_t>(line.v));
    line.u += line.stepU, line.v += line.stepV;
    return share;
  };
  int i = 0;
  for (; i + 2 <= count; i += 2) {
    // Two declarations run in this order; as arguments to StorePair, the calls could run in either
    // and swap the pixels.
    Longs first = next(), second = next();
    StorePair(out + i, first, second);
  }
  if (i < count) {
    // StorePair writes two pixels, and the row has no room for the second.
    std::uint32_t pair[2];
    StorePair(pair, next(), Longs{});
    out[i] = pair[0];
  }
}

std::uint32_t SampleAtEdge(const Pixels& pixels, std::int64_t u, std::int64_t v) {
  std::int64_t maxX = static_cast<std::int64_t>(pixels.width - 1) << 16;
  std::int64_t maxY = static_cast<std::int64_t>(pixels.height - 1) << 16;
  u = std::clamp<std::int64_t>(u, 0, maxX), v = std::clamp<std::int64_t>(v, 0, maxY);
  const std::uint32_t* top = pixels.Row(static_cast<int>(v >> 16)) + (u >> 16);
  // In the last row or column the fraction is 0 after clamping, so the pixel can stand in for its
  // missing neighbour.
  const std::uint32_t* bottom = v < maxY ? top + pixels.width : top;
  int next = u < maxX ? 1 : 0;
  std::uint32_t above[2] = {top[0], top[next]}, below[2] = {bottom[0], bottom[next]}, out[2];
  StorePair(out,
            Share(LoadPair(above), LoadPair(below), static_cast<std::uint32_t>(u),
                  static_cast<std::uint32_t>(v)),
            Longs{});
  return out[0];
}

INLINE std::uint32_t Mean(std::uint32_t a, std::uint32_t b) {
  // The mean of each byte, rounded down: the shared bits plus half of the differing ones. The mask
  // drops the bit that slides in from the byte above. 200 and 101 give 64 + 86 = 150.
  return (a & b) + ((a ^ b) >> 1 & 0x7f7f7f7f);
}

FOR_EACH_PROCESSOR
void FillBetween(std::uint32_t* out, const std::uint32_t* every2nd, int count) {
  for (int i = 0; i < count / 2; i++) {
    out[2 * i] = every2nd[i];
    out[2 * i + 1] = Mean(every2nd[i], every2nd[i + 1]);
  }
  if (count % 2) out[count - 1] = every2nd[count / 2];
}

void SampleEach(const Pixels& pixels, std::uint32_t* out, int count, Line line) {
  // Where no neighbour lies beyond the picture's edge, nothing needs to be checked.
  int first = 0, last = count;
  auto keep = [&](std::int64_t at, std::int64_t step, int size) {
    std::int64_t max = static_cast<std::int64_t>(size - 1) << 16;
    if (step == 0) {
      if (at < 0 || at >= max) last = 0;
      return;
    }
    const std::int64_t end = at + (count - 1) * step;
    if (std::min(at, end) >= 0 && std::max(at, end) < max) return;  // mostly, and without dividing
    // Steps until it is inside, and until it is outside again.
    std::int64_t before = step > 0 ? -at : at - max + 1, left = step > 0 ? max - 1 - at : at;
    // With a width of 5, a start at -1.5 and steps of 1, the points 0.5 to 3.5 are inside: enter
    // is 2 and leave is 6.
    std::int64_t length = std::abs(step);
    std::int64_t enter = before > 0 ? (before + length - 1) / length : 0;
    std::int64_t leave = left >= 0 ? left / length + 1 : 0;
    first = static_cast<int>(std::clamp<std::int64_t>(enter, first, count));
    last = static_cast<int>(std::clamp<std::int64_t>(leave, 0, last));
  };
  keep(line.u, line.stepU, pixels.width);
  keep(line.v, line.stepV, pixels.height);
  // A line that misses the picture can leave last below first; then nothing is inside and the two
  // edge loops share the row.
  last = std::max(first, last);
  auto edge = [&](int from, int to) {
    for (int i = from; i < to; i++) {
      out[i] = SampleAtEdge(pixels, line.u + i * line.stepU, line.v + i * line.stepV);
    }
  };
  edge(0, first);
  Line inside = line;
  inside.u += first * line.stepU, inside.v += first * line.stepV;
  SampleInside(pixels, out + first, last - first, inside);
  edge(last, count);
}

}  // namespace

void Sample(const Pixels& pixels, std::uint32_t* out, int first, int last, int count, Line line) {
  // Of what is much enlarged, every second pixel and the means between them look the same.
  constexpr int kMost = 1024;
  // Looks at count and not at the slice, or two slices of one row could be made differently. The
  // call below doubles the steps and may halve again.
  if (std::abs(line.stepU) <= 0x8000 && std::abs(line.stepV) <= 0x8000 && count > 16 &&
      count < 2 * kMost) {
    std::uint32_t every2nd[kMost + 2], *from = every2nd;
    line.stepU *= 2, line.stepV *= 2;
    Sample(pixels, every2nd, first / 2, last / 2 + 1, count / 2 + 1, line);
    // From 3 to before 8, the entries stand for pixels 2, 4, 6 and 8: pixel 3 is the mean of the
    // first two, and FillBetween goes on from 4.
    if (first % 2) *out++ = Mean(from[0], from[1]), ++from, ++first;
    return FillBetween(out, from, last - first);
  }
  line.u += first * line.stepU, line.v += first * line.stepV;
  SampleEach(pixels, out, last - first, line);
}

void Shade::Apply(std::uint32_t* pixels, int first, int last, float x, float y) const {
  using Whole = std::int32_t __attribute__((vector_size(16)));
  using Pixel = std::uint8_t __attribute__((vector_size(4)));
  constexpr Channels kNone{}, kFull{255, 255, 255, 255};
  Channels factor = base + acrossX * x + acrossY * y;
  // Adds step by step, since a product could round differently from a row that was begun at 0.
  for (int i = 0; i < first; i++) factor += acrossX;
  for (int i = 0; i < last - first; i++, factor += acrossX) {
    // Only the copy is limited; the factor itself runs on, so a gradient that starts out of range
    // enters it at the right pixel.
    Channels within = factor < kNone ? kNone : factor > kFull ? kFull : factor;
    Pixel pixel;
    std::memcpy(&pixel, pixels + i, 4);
    Channels shaded = __builtin_convertvector(pixel, Channels) * within / 255 + 0.5f;
    pixel = __builtin_convertvector(__builtin_convertvector(shaded, Whole), Pixel);
    std::memcpy(pixels + i, &pixel, 4);
  }
}

}  // namespace PixelRows

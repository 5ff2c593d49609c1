#include "runtime/draw/SoftPainter.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <unordered_map>

#include "runtime/draw/Crew.h"

namespace {

// Processors with wider registers get a version of their own, chosen when the game starts.
#if defined(__x86_64__) && !defined(__SANITIZE_ADDRESS__)
#define FOR_EACH_PROCESSOR __attribute__((target_clones("avx2", "default")))
#else
#define FOR_EACH_PROCESSOR
#endif
#define INLINE inline __attribute__((always_inline))

// Eight pixels at a time.
constexpr int kLanes = 8;
using Lanes = std::uint32_t __attribute__((vector_size(4 * kLanes)));
using LaneHalves = std::uint16_t __attribute__((vector_size(4 * kLanes)));
using LaneBytes = std::uint8_t __attribute__((vector_size(4 * kLanes)));
using LaneLongs = std::uint64_t __attribute__((vector_size(4 * kLanes)));

constexpr std::uint32_t kLow = 0x00ff00ff;

// From 0 to 255 to 0 to 256, so that a shift divides; in both halves of each lane.
constexpr std::uint32_t Widen(std::uint32_t factors) {
  return factors + (factors >> 7 & 0x00010001);
}

// Pixels times a factor for each channel: `low` holds those of red and blue, `high` of alpha and
// green, in the upper and lower half of each lane.
INLINE Lanes Times(Lanes pixels, Lanes low, Lanes high) {
  LaneHalves a = (LaneHalves)(pixels & kLow) * (LaneHalves)low + 128;
  LaneHalves b = (LaneHalves)(pixels >> 8 & kLow) * (LaneHalves)high + 128;
  return (Lanes)(a >> 8) | ((Lanes)b & 0xff00ff00);
}

INLINE Lanes Sum(Lanes x, Lanes y) {
  LaneBytes sum = (LaneBytes)x + (LaneBytes)y;
  return (Lanes)(sum | (LaneBytes)(sum < (LaneBytes)x));
}

// What shows through, as a factor for all channels.
INLINE Lanes Rest(Lanes above) {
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
    Lanes white = 255 - (above >> 24);
    white |= white << 8;
    Lanes colour = Sum(above, white | white << 16);
    Lanes red = colour & kLow, green = colour >> 8 & kLow;
    return Times(below, red + (red >> 7 & 0x00010001), green + (green >> 7 & 0x00010001));
  }
};

struct Tint {
  std::uint32_t low, high;
  bool white;
  explicit Tint(const DrawList::Corner& c)
      : low(Widen(static_cast<std::uint32_t>(c.r) << 16 | c.b)),
        high(Widen(static_cast<std::uint32_t>(c.a) << 16 | c.g)),
        white(low == 0x01000100 && high == 0x01000100) {}
};

// Up to seven pixels: for so few, a call takes longer than the copy.
INLINE void CopyFew(void* to, const void* from, int count) {
  auto* out = static_cast<std::uint32_t*>(to);
  auto* in = static_cast<const std::uint32_t*>(from);
  if (count & 4) std::memcpy(out, in, 16), out += 4, in += 4;
  if (count & 2) std::memcpy(out, in, 8), out += 2, in += 2;
  if (count & 1) *out = *in;
}

template <class Mix>
INLINE void Each(std::uint32_t* below, const std::uint32_t* above, int count, Mix mix) {
  int i = 0;
  Lanes a, b;
  for (; i + kLanes <= count; i += kLanes) {
    std::memcpy(&b, above + i, sizeof b);
    // Most pictures are clear around and solid within.
    LaneLongs pairs = (LaneLongs)b;
    if ((pairs[0] | pairs[1] | pairs[2] | pairs[3]) == 0) continue;
    constexpr std::uint64_t kSolid = 0xff000000ff000000;
    if (Mix::kCovers && (pairs[0] & pairs[1] & pairs[2] & pairs[3] & kSolid) == kSolid) {
      std::memcpy(below + i, &b, sizeof b);
      continue;
    }
    std::memcpy(&a, below + i, sizeof a);
    a = mix(a, b);
    std::memcpy(below + i, &a, sizeof a);
  }
  if (i < count) {
    a = b = Lanes{};
    CopyFew(&a, below + i, count - i);
    CopyFew(&b, above + i, count - i);
    a = mix(a, b);
    CopyFew(below + i, &a, count - i);
  }
}

FOR_EACH_PROCESSOR
void MixRow(std::uint32_t* below, const std::uint32_t* above, int count, const Tint& tint,
            bool multiply) {
  if (multiply) {
    Each(below, above, count, Darken{tint.low, tint.high});
  } else if (tint.white) {
    Each(below, above, count, Over());
  } else {
    Each(below, above, count, TintedOver{tint.low, tint.high});
  }
}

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
      for (int k = 0; k < 8; k++) at[i][k] = static_cast<std::uint16_t>(k < 4 ? 256 - i : i);
    }
  }
};
const Weights kWeights;

// The shares of two neighbours above and two below; both halves of the result belong to one pixel.
INLINE Longs Share(Halves top, Halves bottom, std::uint32_t u, std::uint32_t v) {
  std::uint16_t fraction = v >> 8 & 255;
  Halves mixed = (top * static_cast<std::uint16_t>(256 - fraction) + bottom * fraction) >> 8;
  return (Longs)(mixed * kWeights.at[u >> 8 & 255]);
}

INLINE void StorePair(std::uint32_t* out, Longs first, Longs second) {
  Halves sum = (Halves)__builtin_shufflevector(first, second, 0, 2) +
               (Halves)__builtin_shufflevector(first, second, 1, 3);
  Bytes bytes = __builtin_convertvector(sum >> 8, Bytes);
  std::memcpy(out, &bytes, 8);
}

// A line through a picture, in 1/65536 pixels.
struct Line {
  std::int64_t u, v, stepU, stepV;
  Line(float u, float v, float stepU, float stepV)
      : u(Fixed(u - 0.5f)), v(Fixed(v - 0.5f)), stepU(Fixed(stepU)), stepV(Fixed(stepV)) {}
  static std::int64_t Fixed(float f) {
    constexpr float kFar = 1 << 20;  // no picture is as large
    return f > -kFar && f < kFar ? static_cast<std::int64_t>(f * 65536) : 0;
  }
};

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
    Longs first = next(), second = next();
    StorePair(out + i, first, second);
  }
  if (i < count) {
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
  const std::uint32_t* bottom = v < maxY ? top + pixels.width : top;
  int next = u < maxX ? 1 : 0;
  std::uint32_t above[2] = {top[0], top[next]}, below[2] = {bottom[0], bottom[next]}, out[2];
  StorePair(out,
            Share(LoadPair(above), LoadPair(below), static_cast<std::uint32_t>(u),
                  static_cast<std::uint32_t>(v)),
            Longs{});
  return out[0];
}

FOR_EACH_PROCESSOR
void FillBetween(std::uint32_t* out, const std::uint32_t* every2nd, int count) {
  for (int i = 0; i < count / 2; i++) {
    std::uint32_t a = every2nd[i], b = every2nd[i + 1];
    out[2 * i] = a;
    out[2 * i + 1] = (a & b) + ((a ^ b) >> 1 & 0x7f7f7f7f);
  }
  if (count % 2) out[count - 1] = every2nd[count / 2];
}

void Sample(const Pixels& pixels, std::uint32_t* out, int count, Line line) {
  // Of what is much enlarged, every second pixel and the means between them look the same.
  constexpr int kMost = 1024;
  if (std::abs(line.stepU) <= 0x8000 && std::abs(line.stepV) <= 0x8000 && count > 16 &&
      count < 2 * kMost) {
    std::uint32_t every2nd[kMost + 2];
    line.stepU *= 2, line.stepV *= 2;
    Sample(pixels, every2nd, count / 2 + 1, line);
    return FillBetween(out, every2nd, count);
  }
  // Where no neighbour lies beyond the picture's edge, nothing needs to be checked.
  int first = 0, last = count;
  auto keep = [&](std::int64_t at, std::int64_t step, int size) {
    std::int64_t max = static_cast<std::int64_t>(size - 1) << 16;
    if (step == 0) {
      if (at < 0 || at >= max) last = 0;
      return;
    }
    // Steps until it is inside, and until it is outside again.
    std::int64_t before = step > 0 ? -at : at - max + 1, left = step > 0 ? max - 1 - at : at;
    std::int64_t length = std::abs(step);
    std::int64_t enter = before > 0 ? (before + length - 1) / length : 0;
    std::int64_t leave = left >= 0 ? left / length + 1 : 0;
    first = static_cast<int>(std::clamp<std::int64_t>(enter, first, count));
    last = static_cast<int>(std::clamp<std::int64_t>(leave, 0, last));
  };
  keep(line.u, line.stepU, pixels.width);
  keep(line.v, line.stepV, pixels.height);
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

std::uint32_t ToPixel(const DrawList::Corner& c) {
  return static_cast<std::uint32_t>(c.a) << 24 | static_cast<std::uint32_t>(c.r) << 16 |
         static_cast<std::uint32_t>(c.g) << 8 | c.b;
}

// A colour that changes evenly over a shape; blue, green, red and alpha from 0 to 255.
struct Shade {
  using Channels = float __attribute__((vector_size(16)));
  Channels base{}, acrossX{}, acrossY{};

  void Apply(std::uint32_t* pixels, int count, float x, float y) const {
    using Whole = std::int32_t __attribute__((vector_size(16)));
    using Pixel = std::uint8_t __attribute__((vector_size(4)));
    constexpr Channels kNone{}, kFull{255, 255, 255, 255};
    Channels factor = base + acrossX * x + acrossY * y;
    for (int i = 0; i < count; i++, factor += acrossX) {
      Channels within = factor < kNone ? kNone : factor > kFull ? kFull : factor;
      Pixel pixel;
      std::memcpy(&pixel, pixels + i, 4);
      Channels shaded = __builtin_convertvector(pixel, Channels) * within / 255 + 0.5f;
      pixel = __builtin_convertvector(__builtin_convertvector(shaded, Whole), Pixel);
      std::memcpy(pixels + i, &pixel, 4);
    }
  }
};

struct Surface {
  std::uint32_t* data;
  int stride;
  std::vector<std::uint32_t> row;  // what is about to be mixed in
  std::uint32_t* At(int x, int y) { return data + static_cast<std::ptrdiff_t>(y) * stride + x; }
};

// The first pixel whose centre lies beyond the edge.
int FirstCentre(float edge) { return static_cast<int>(std::ceil(edge - 0.5f)); }

void Copy(Surface& to, const Image& image, int sourceX, int sourceY, PixelRect area,
          const PixelRect& clip, const Tint& tint, bool multiply) {
  PixelRect seen = area.Intersect(clip);
  if (seen.IsEmpty()) return;
  int width = seen.right - seen.left;
  sourceX += seen.left - area.left, sourceY += seen.top - area.top;
  for (int y = seen.top; y < seen.bottom; y++) {
    const std::uint32_t* from = image.pixels.Row(sourceY + y - seen.top) + sourceX;
    if (image.opaque && tint.white && !multiply) {
      std::memcpy(to.At(seen.left, y), from, static_cast<std::size_t>(width) * 4);
    } else {
      MixRow(to.At(seen.left, y), from, width, tint, multiply);
    }
  }
}

// Pixels within the clip that it may cover.
float Extent(const DrawList& frame, const DrawList::Command& command) {
  float left = 1e9f, right = -1e9f, top = 1e9f, bottom = -1e9f;
  for (std::uint32_t i = 0; i < command.count; i++) {
    const DrawList::Corner& c = frame.corners[command.first + i];
    left = std::min(left, c.x), right = std::max(right, c.x);
    top = std::min(top, c.y), bottom = std::max(bottom, c.y);
  }
  float width = std::min(right, 1.f * command.clip.right) - std::max(left, 1.f * command.clip.left);
  float height =
      std::min(bottom, 1.f * command.clip.bottom) - std::max(top, 1.f * command.clip.top);
  return std::max(0.f, width) * std::max(0.f, height);
}

// What fades in or out often ends as nothing at all.
bool IsUnseen(const DrawList& frame, const DrawList::Command& command) {
  auto first = frame.corners.begin() + command.first;
  return !command.multiply && std::all_of(first, first + command.count, [](const auto& corner) {
    return (corner.r | corner.g | corner.b | corner.a) == 0;
  });
}

// Any convex shape over which the picture lies evenly.
void PaintShape(Surface& to, const DrawList::Command& command, const DrawList::Corner* corner,
                int corners) {
  struct Edge {
    float top, bottom, x, y, slope;  // from one of its ends
  };
  Edge edges[4];
  float top = corner[0].y, bottom = top;
  for (int i = 0; i < corners; i++) {
    const auto &p = corner[i], &q = corner[(i + 1) % corners];
    top = std::min(top, p.y), bottom = std::max(bottom, p.y);
    edges[i] = {std::min(p.y, q.y), std::max(p.y, q.y), p.x, p.y,
                p.y == q.y ? 0 : (q.x - p.x) / (q.y - p.y)};
  }
  int firstY = std::max(command.clip.top, FirstCentre(std::max(top, -1.f)));
  int lastY = std::min(command.clip.bottom, FirstCentre(std::min(bottom, 1e6f)));
  if (firstY >= lastY) return;

  const Pixels& pixels = command.image->pixels;
  const auto &a = corner[0], &b = corner[1], &c = corner[2];
  float x1 = b.x - a.x, y1 = b.y - a.y, x2 = c.x - a.x, y2 = c.y - a.y;
  float area = x1 * y2 - x2 * y1;
  if (std::abs(area) < 1e-6f) return;
  struct Slope {
    float base = 0, acrossX = 0, acrossY = 0;
    float At(float x, float y) const { return base + acrossX * x + acrossY * y; }
  };
  auto slope = [&](float at, float at1, float at2) {
    float d1 = at1 - at, d2 = at2 - at;
    float sx = (d1 * y2 - d2 * y1) / area, sy = (d2 * x1 - d1 * x2) / area;
    return Slope{at - sx * a.x - sy * a.y, sx, sy};
  };
  float w = static_cast<float>(pixels.width), h = static_cast<float>(pixels.height);
  Slope u = slope(a.u * w, b.u * w, c.u * w), v = slope(a.v * h, b.v * h, c.v * h);
  bool shaded = command.shape == DrawList::Shape::Triangles &&
                (ToPixel(a) != ToPixel(b) || ToPixel(a) != ToPixel(c));
  Shade shade;
  if (shaded) {
    Slope blue = slope(a.b, b.b, c.b), green = slope(a.g, b.g, c.g), red = slope(a.r, b.r, c.r),
          alpha = slope(a.a, b.a, c.a);
    shade.base = Shade::Channels{blue.base, green.base, red.base, alpha.base};
    shade.acrossX = Shade::Channels{blue.acrossX, green.acrossX, red.acrossX, alpha.acrossX};
    shade.acrossY = Shade::Channels{blue.acrossY, green.acrossY, red.acrossY, alpha.acrossY};
  }
  bool plain = pixels.data.size() == 1;
  Tint tint(a);

  for (int y = firstY; y < lastY; y++) {
    float middle = y + 0.5f, left = 1e9f, right = -1e9f;
    for (int i = 0; i < corners; i++) {
      const Edge& edge = edges[i];
      if (middle < edge.top || middle >= edge.bottom) continue;
      float x = edge.x + edge.slope * (middle - edge.y);
      left = std::min(left, x), right = std::max(right, x);
    }
    int firstX = std::max(command.clip.left, FirstCentre(std::max(left, -1.f)));
    int lastX = std::min(command.clip.right, FirstCentre(std::min(right, 1e6f)));
    int count = lastX - firstX;
    if (count <= 0) continue;
    if (static_cast<int>(to.row.size()) < count) to.row.resize(count);
    float x = firstX + 0.5f;
    if (plain) {
      std::fill_n(to.row.begin(), count, pixels.data[0]);
    } else {
      Sample(pixels, to.row.data(), count,
             Line(u.At(x, middle), v.At(x, middle), u.acrossX, v.acrossX));
    }
    if (shaded) shade.Apply(to.row.data(), count, x, middle);
    MixRow(to.At(firstX, y), to.row.data(), count,
           shaded ? Tint({.r = 255, .g = 255, .b = 255, .a = 255}) : tint, command.multiply);
  }
}

}  // namespace

// Copies of pictures at the size in which they keep being shown, so that a stretched panel or a big
// soft light costs no more than a plain one.
struct SoftPainter::Cache {
  struct Key {
    std::uint32_t image;
    int version, left, top, right, bottom, width, height;
    bool operator==(const Key&) const = default;
  };
  struct Hash {
    std::size_t operator()(const Key& k) const {
      std::size_t hash = k.image;
      for (int part : {k.version, k.left, k.top, k.right, k.bottom, k.width, k.height}) {
        hash = hash * 1000003 + static_cast<std::size_t>(part);
      }
      return hash;
    }
  };
  struct Copy {
    std::unique_ptr<Image> image;
    int lastFrame = 0, frames = 0;
  };
  static constexpr int kSteadyFrames = 3, kForgetAfter = 30;
  static constexpr int kMostMade = 500'000;  // pixels in a frame, about 2 ms

  std::unordered_map<Key, Copy, Hash> copies;
  int frame = 0, made = 0;

  // None until the same size was asked for in a few frames on end.
  const Image* Find(const Key& key, const Image& image) {
    Copy& copy = copies[key];
    if (copy.lastFrame != frame) copy.frames = copy.lastFrame == frame - 1 ? copy.frames + 1 : 1;
    copy.lastFrame = frame;
    if (!copy.image && copy.frames >= kSteadyFrames && made < kMostMade) {
      made += key.width * key.height;
      Pixels scaled(key.width, key.height);
      float stepU = static_cast<float>(key.right - key.left) / key.width;
      float stepV = static_cast<float>(key.bottom - key.top) / key.height;
      for (int y = 0; y < key.height; y++) {
        Sample(image.pixels, scaled.Row(y), key.width,
               Line(key.left + stepU / 2, key.top + (y + 0.5f) * stepV, stepU, 0));
      }
      copy.image = std::make_unique<Image>(std::move(scaled));
    }
    return copy.image.get();
  }
  void Forget() {
    std::erase_if(copies, [&](const auto& c) { return c.second.lastFrame < frame - kForgetAfter; });
  }
};

SoftPainter::SoftPainter() : cache_(std::make_unique<Cache>()) {}
SoftPainter::~SoftPainter() = default;

void SoftPainter::Paint(const DrawList& frame, std::uint32_t* target, int stride) {
  // First what each command comes down to: a plain copy, if there is one at its size, or a shape.
  struct Step {
    const DrawList::Command* command;
    const Image* copied;  // none: a shape
    int sourceX, sourceY;
    PixelRect area;
  };
  std::vector<Step> steps;
  steps.reserve(frame.commands.size());
  cache_->frame++;
  cache_->made = 0;
  for (const DrawList::Command& command : frame.commands) {
    if (IsUnseen(frame, command)) continue;
    Step& step = steps.emplace_back(Step{&command, nullptr, 0, 0, {}});
    const Image& image = *command.image;
    if (command.shape != DrawList::Shape::Rect || image.pixels.data.size() == 1) continue;
    const DrawList::Corner *a = &frame.corners[command.first], *b = a + 1;
    float w = static_cast<float>(image.pixels.width), h = static_cast<float>(image.pixels.height);
    auto whole = [](float f) { return static_cast<int>(std::lround(std::clamp(f, -1e8f, 1e8f))); };
    step.area = {whole(a->x), whole(a->y), whole(b->x), whole(b->y)};
    PixelRect part{whole(a->u * w), whole(a->v * h), whole(b->u * w), whole(b->v * h)};
    int width = step.area.right - step.area.left, height = step.area.bottom - step.area.top;
    if (part.IsEmpty() || step.area.IsEmpty()) continue;  // mirrored, or nothing
    if (part.right - part.left == width && part.bottom - part.top == height) {
      step.copied = &image, step.sourceX = part.left, step.sourceY = part.top;
    } else if (width <= 2 * frame.width && height <= 2 * frame.height) {
      step.copied = cache_->Find({image.number, image.version, part.left, part.top, part.right,
                                  part.bottom, width, height},
                                 image);
    }
  }

  // Then all of it, or if there is much to do each band of the screen by itself, on several cores.
  float shaped = 0;
  for (const Step& step : steps) {
    if (!step.copied) shaped += Extent(frame, *step.command);
  }
  std::uint32_t ground = ToPixel(frame.background);
  auto paint = [&](int top, int bottom) {
    Surface to{target, stride, {}};
    for (int y = top; y < bottom; y++) std::fill_n(to.At(0, y), frame.width, ground);
    for (const Step& step : steps) {
      DrawList::Command command = *step.command;
      command.clip = command.clip.Intersect({0, top, frame.width, bottom});
      if (command.clip.IsEmpty()) continue;
      const DrawList::Corner* corner = &frame.corners[command.first];
      if (step.copied) {
        Copy(to, *step.copied, step.sourceX, step.sourceY, step.area, command.clip, Tint(*corner),
             command.multiply);
      } else if (command.shape == DrawList::Shape::Rect) {
        DrawList::Corner quad[4] = {corner[0], corner[0], corner[1], corner[0]};
        quad[1].x = corner[1].x, quad[1].u = corner[1].u;
        quad[3].y = corner[1].y, quad[3].v = corner[1].v;
        PaintShape(to, command, quad, 4);
      } else if (command.shape == DrawList::Shape::Quad) {
        PaintShape(to, command, corner, 4);
      } else {
        for (std::uint32_t i = 0; i + 3 <= command.count; i += 3) {
          PaintShape(to, command, corner + i, 3);
        }
      }
    }
  };
  constexpr int kBandHeight = 64;
  constexpr float kMuch = 500'000;  // pixels, about 2 ms
  if (shaped < kMuch) {
    paint(0, frame.height);
  } else {
    Crew::Get().Share((frame.height + kBandHeight - 1) / kBandHeight, [&](int band) {
      paint(band * kBandHeight, std::min(frame.height, (band + 1) * kBandHeight));
    });
  }
  cache_->Forget();
}

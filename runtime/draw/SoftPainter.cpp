#include "runtime/draw/SoftPainter.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <unordered_map>

namespace {

// Four pixels at a time, in the vector registers that every machine has.
using Four = std::uint32_t __attribute__((vector_size(16)));
using Halves = std::uint16_t __attribute__((vector_size(16)));
using SignedHalves = std::int16_t __attribute__((vector_size(16)));

constexpr std::uint32_t kLow = 0x00ff00ff;

// Pixels times a factor of 0 to 255 for each channel; `low` holds those of red and blue, `high` of
// alpha and green, in the upper and lower half of each pixel.
inline Four Times(Four pixels, Four low, Four high) {
  Halves a = (Halves)(pixels & kLow) * (Halves)low + 128;
  Halves b = (Halves)(pixels >> 8 & kLow) * (Halves)high + 128;
  a = (a + (a >> 8)) >> 8;
  b = (b + (b >> 8)) & 0xff00;
  return (Four)(a | b);
}

inline Four Sum(Four x, Four y) {
  auto least = [](Halves v) {
    SignedHalves s = (SignedHalves)v;
    return (Halves)(s < 255 ? s : 255);
  };
  Halves a = least((Halves)(x & kLow) + (Halves)(y & kLow));
  Halves b = least((Halves)(x >> 8 & kLow) + (Halves)(y >> 8 & kLow));
  return (Four)(a | b << 8);
}

inline Four Spread(Four alpha) { return alpha | alpha << 16; }

inline Four Over(Four below, Four above) {
  Four rest = Spread(255 - (above >> 24));
  return Sum(above, Times(below, rest, rest));
}

// What is below, darkened to the colour above as far as that covers.
inline Four Darken(Four below, Four above) {
  Four white = Spread(255 - (above >> 24));
  Four colour = Sum(above, white | white << 8);
  return Times(below, colour & kLow, colour >> 8 & kLow);
}

struct Tint {
  std::uint32_t low, high;
  bool white;
  explicit Tint(const DrawList::Corner& c)
      : low(static_cast<std::uint32_t>(c.r) << 16 | c.b),
        high(static_cast<std::uint32_t>(c.a) << 16 | c.g),
        white(low == 0x00ff00ff && high == 0x00ff00ff) {}
};

template <class Mix>
inline void Each(std::uint32_t* below, const std::uint32_t* above, int count, Mix mix) {
  int i = 0;
  for (; i + 4 <= count; i += 4) {
    Four a, b;
    std::memcpy(&a, below + i, 16);
    std::memcpy(&b, above + i, 16);
    a = mix(a, b);
    std::memcpy(below + i, &a, 16);
  }
  if (i < count) {
    Four a{}, b{};
    std::memcpy(&a, below + i, (count - i) * 4);
    std::memcpy(&b, above + i, (count - i) * 4);
    a = mix(a, b);
    std::memcpy(below + i, &a, (count - i) * 4);
  }
}

void MixRow(std::uint32_t* below, const std::uint32_t* above, int count, const Tint& tint,
            bool multiply) {
  Four low = Four{} + tint.low, high = Four{} + tint.high;
  if (multiply) {
    Each(below, above, count, [&](Four a, Four b) { return Darken(a, Times(b, low, high)); });
  } else if (tint.white) {
    Each(below, above, count, Over);
  } else {
    Each(below, above, count, [&](Four a, Four b) { return Over(a, Times(b, low, high)); });
  }
}

// A pixel's channels side by side in 16 bits each.
inline std::uint64_t Widen(std::uint32_t p) {
  std::uint64_t wide = (p | static_cast<std::uint64_t>(p) << 16) & 0x0000ffff0000ffff;
  return (wide | wide << 8) & 0x00ff00ff00ff00ff;
}
inline std::uint32_t Narrow(std::uint64_t wide) {
  wide = wide >> 8 & 0x00ff00ff00ff00ff;
  wide = (wide | wide >> 8) & 0x0000ffff0000ffff;
  return static_cast<std::uint32_t>(wide | wide >> 16);
}

// Steps through a picture along a line, in 1/65536 pixels.
struct Sampler {
  const Pixels& pixels;
  int maxX = (pixels.width - 1) << 16, maxY = (pixels.height - 1) << 16;

  std::uint32_t At(int u, int v) const {
    u = std::clamp(u, 0, maxX), v = std::clamp(v, 0, maxY);
    int x = u >> 16, y = v >> 16;
    std::uint64_t fx = u >> 8 & 255, fy = v >> 8 & 255;
    const std::uint32_t* top = pixels.Row(y) + x;
    const std::uint32_t* bottom = v < maxY ? top + pixels.width : top;
    int next = u < maxX ? 1 : 0;
    std::uint64_t a = Widen(top[0]) * (256 - fx) + Widen(top[next]) * fx;
    std::uint64_t b = Widen(bottom[0]) * (256 - fx) + Widen(bottom[next]) * fx;
    a = a >> 8 & 0x00ff00ff00ff00ff, b = b >> 8 & 0x00ff00ff00ff00ff;
    return Narrow(a * (256 - fy) + b * fy);
  }
  void Row(std::uint32_t* out, int count, float u, float v, float stepU, float stepV) const {
    auto fixed = [](float f) { return static_cast<std::int64_t>(f * 65536); };
    std::int64_t fu = fixed(u - 0.5f), fv = fixed(v - 0.5f);
    std::int64_t du = fixed(stepU), dv = fixed(stepV);
    for (int i = 0; i < count; i++, fu += du, fv += dv) {
      out[i] = At(static_cast<int>(fu), static_cast<int>(fv));
    }
  }
};

std::uint32_t ToPixel(const DrawList::Corner& c) {
  return static_cast<std::uint32_t>(c.a) << 24 | static_cast<std::uint32_t>(c.r) << 16 |
         static_cast<std::uint32_t>(c.g) << 8 | c.b;
}

struct Surface {
  std::uint32_t* data;
  int stride;
  std::vector<std::uint32_t> row, colours;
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

// Any convex shape over which the picture lies evenly.
void PaintShape(Surface& to, const DrawList::Command& command, const DrawList::Corner* corner,
                int corners) {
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
  Slope shade[4]{};
  if (shaded) {
    shade[0] = slope(a.b, b.b, c.b), shade[1] = slope(a.g, b.g, c.g);
    shade[2] = slope(a.r, b.r, c.r), shade[3] = slope(a.a, b.a, c.a);
  }
  bool plain = pixels.data.size() == 1;
  Tint tint(a);

  float top = a.y, bottom = a.y;
  for (int i = 1; i < corners; i++) {
    top = std::min(top, corner[i].y), bottom = std::max(bottom, corner[i].y);
  }
  int firstY = std::max(command.clip.top, FirstCentre(std::max(top, -1.f)));
  int lastY = std::min(command.clip.bottom, FirstCentre(std::min(bottom, 1e6f)));
  for (int y = firstY; y < lastY; y++) {
    float middle = y + 0.5f, left = 1e9f, right = -1e9f;
    for (int i = 0; i < corners; i++) {
      const auto &p = corner[i], &q = corner[(i + 1) % corners];
      if ((p.y <= middle) == (q.y <= middle)) continue;
      float x = p.x + (q.x - p.x) * (middle - p.y) / (q.y - p.y);
      left = std::min(left, x), right = std::max(right, x);
    }
    int firstX = std::max(command.clip.left, FirstCentre(std::max(left, -1.f)));
    int lastX = std::min(command.clip.right, FirstCentre(std::min(right, 1e6f)));
    int count = lastX - firstX;
    if (count <= 0) continue;
    if (static_cast<int>(to.row.size()) < count) to.row.resize(count), to.colours.resize(count);
    float x = firstX + 0.5f;
    if (plain) {
      std::fill_n(to.row.begin(), count, pixels.data[0]);
    } else {
      Sampler{pixels}.Row(to.row.data(), count, u.At(x, middle), v.At(x, middle), u.acrossX,
                          v.acrossX);
    }
    if (shaded) {
      for (int i = 0; i < count; i++) {
        std::uint32_t pixel = 0;
        for (int k = 0; k < 4; k++) {
          float factor = std::clamp(shade[k].At(x + i, middle), 0.f, 255.f);
          std::uint32_t channel = to.row[i] >> 8 * k & 255;
          pixel |= static_cast<std::uint32_t>(channel * factor / 255 + 0.5f) << 8 * k;
        }
        to.row[i] = pixel;
      }
    }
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

  std::unordered_map<Key, Copy, Hash> copies;
  int frame = 0;

  // None until the same size was asked for in a few frames on end.
  const Image* Find(const Key& key, const Image& image) {
    Copy& copy = copies[key];
    if (copy.lastFrame != frame) copy.frames = copy.lastFrame == frame - 1 ? copy.frames + 1 : 1;
    copy.lastFrame = frame;
    if (!copy.image && copy.frames >= kSteadyFrames) {
      Pixels scaled(key.width, key.height);
      float stepU = static_cast<float>(key.right - key.left) / key.width;
      float stepV = static_cast<float>(key.bottom - key.top) / key.height;
      for (int y = 0; y < key.height; y++) {
        Sampler{image.pixels}.Row(scaled.Row(y), key.width, key.left + stepU / 2,
                                  key.top + (y + 0.5f) * stepV, stepU, 0);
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
  Surface to{target, stride, {}, {}};
  cache_->frame++;
  std::uint32_t ground = ToPixel(frame.background);
  for (int y = 0; y < frame.height; y++) std::fill_n(to.At(0, y), frame.width, ground);

  for (const DrawList::Command& command : frame.commands) {
    const DrawList::Corner* corner = &frame.corners[command.first];
    if (command.shape == DrawList::Shape::Triangles) {
      for (std::uint32_t i = 0; i + 3 <= command.count; i += 3) {
        PaintShape(to, command, corner + i, 3);
      }
      continue;
    }
    if (command.shape == DrawList::Shape::Quad) {
      PaintShape(to, command, corner, 4);
      continue;
    }
    const auto &a = corner[0], &b = corner[1];
    const Image& image = *command.image;
    float w = static_cast<float>(image.pixels.width), h = static_cast<float>(image.pixels.height);
    auto whole = [](float f) { return static_cast<int>(std::lround(f)); };
    PixelRect area{whole(a.x), whole(a.y), whole(b.x), whole(b.y)};
    PixelRect part{whole(a.u * w), whole(a.v * h), whole(b.u * w), whole(b.v * h)};
    int width = area.right - area.left, height = area.bottom - area.top;
    bool forward = part.left < part.right && part.top < part.bottom && width > 0 && height > 0;
    if (forward && image.pixels.data.size() > 1) {
      if (part.right - part.left == width && part.bottom - part.top == height) {
        Copy(to, image, part.left, part.top, area, command.clip, Tint(a), command.multiply);
        continue;
      }
      if (width <= 2 * frame.width && height <= 2 * frame.height) {
        const Image* scaled =
            cache_->Find({image.number, image.version, part.left, part.top, part.right,
                          part.bottom, width, height}, image);
        if (scaled) {
          Copy(to, *scaled, 0, 0, area, command.clip, Tint(a), command.multiply);
          continue;
        }
      }
    }
    DrawList::Corner quad[4] = {a, a, b, a};
    quad[1].x = b.x, quad[1].u = b.u;
    quad[3].y = b.y, quad[3].v = b.v;
    PaintShape(to, command, quad, 4);
  }
  cache_->Forget();
}

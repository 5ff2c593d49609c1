/*
 * Works out what a piece of the frame touches, sums up its look and paints it. Finish has to run
 * first, since CoverOf, Tiles and the brush rely on what it sets. A brush measures a shape once
 * and then paints it in parts: a copy row by row from its picture, a shape by finding where its
 * edges cross the middle of each row. Positions are counted from the piece and not from the part,
 * so that the cutting into parts leaves no trace.
 */
#include "runtime/draw/SoftPiece.h"

#include <xxhash.h>

#include <algorithm>
#include <cmath>
#include <span>
#include <type_traits>

namespace {

constexpr std::uint32_t kWhite = 0xffffffff;

}  // namespace

bool SoftPiece::Finish(const PixelRect& window, CoverMaps& maps) {
  const auto shape = std::span(corners).first(static_cast<std::size_t>(count));
  // What fades in or out often ends as nothing at all.
  auto isClear = [](const DrawList::Corner& c) { return ToPixel(c) == 0; };
  // Clear means zero in every channel, so a corner that has colour but no alpha keeps the piece.
  // One that multiplies is kept in any case.
  if (!command->multiply && std::ranges::all_of(shape, isClear)) return false;
  if (!copied) {
    const auto [left, right] = std::ranges::minmax(shape, {}, &DrawList::Corner::x);
    const auto [top, bottom] = std::ranges::minmax(shape, {}, &DrawList::Corner::y);
    // The pixel to spare on each side allows for rounding where PaintShape works out x along an
    // edge. Rows need none, as MeasureShape takes them from the corners in the same way.
    seen = {FirstPixel(left.x) - 1, FirstPixel(top.y), FirstPixel(right.x) + 1,
            FirstPixel(bottom.y)};
  }
  const PixelRect& clip = command->clip;
  // PaintCopy doesn't look at the clip again and relies on this.
  seen = seen.Intersect(clip).Intersect(window);
  if (seen.IsEmpty()) return false;

  auto hash = [&](const Image& image, const PixelRect& area, std::uint32_t rest) {
    const struct {
      std::uint32_t number;
      int version, offsetX, offsetY;
      PixelRect area;
      std::uint32_t rest;
      int multiply;
    } what{image.number, image.version, offsetX, offsetY, area, rest, command->multiply};
    // Padding between the fields would bring stray bytes into the hash, and equal pieces would get
    // different sums.
    static_assert(std::has_unique_object_representations_v<decltype(what)>);
    return XXH3_64bits(&what, sizeof what);
  };
  if (copied) {
    constexpr int kLarge = 64;  // smaller ones, as letters, are neither clear nor opaque for long
    // Without a map CoverOf answers Some, which is right for any piece but saves nothing.
    if (std::min(seen.Width(), seen.Height()) >= kLarge) map = &maps.Of(*copied);
    const std::uint32_t colour = ToPixel(corners[0]);
    isPure = colour == kWhite && !command->multiply;
    // The pixels alone count, so that what drifts slowly stands still for a few frames.
    sum = hash(*copied, seen, colour);
  } else {
    // A shape is summed by the exact bytes of its corners, so a move by a fraction of a pixel
    // repaints it. Picture, version, clip and number of corners come in through the seed.
    const std::uint64_t seed = hash(*command->image, clip, static_cast<std::uint32_t>(count));
    sum = XXH3_64bits_withSeed(shape.data(), shape.size_bytes(), seed);
  }
  return true;
}

CoverMap::Cover SoftPiece::CoverOf(const PixelRect& part) const {
  using Cover = CoverMap::Cover;
  const PixelRect shown = part.Intersect(seen);
  if (!map || shown.IsEmpty()) return Cover::Some;
  const Cover cover = map->In(
      {shown.left + offsetX, shown.top + offsetY, shown.right + offsetX, shown.bottom + offsetY});
  // All means that nothing below shows through in the whole part. Where a piece covers 10 of a
  // tile's 16 columns the answer is Some, even if it is opaque there; otherwise Tiles would drop
  // what lies under the other 6. A tint or multiplying rules it out too.
  return cover == Cover::All && !(isPure && shown == part) ? Cover::Some : cover;
}

SoftBrush::SoftBrush(const SoftPiece& piece) : piece_(piece), tint_(piece.corners[0]) {
  if (!piece.copied) MeasureShape();
}

void SoftBrush::Paint(const Surface& to, const PixelRect& part) {
  piece_.copied ? PaintCopy(to, part.Intersect(piece_.seen)) : PaintShape(to, part);
}

void SoftBrush::PaintCopy(const Surface& to, const PixelRect& part) const {
  // Asked for the whole part at once: clear parts are left out and opaque ones copied without
  // mixing. Both give the same pixels as mixing, only sooner.
  const CoverMap::Cover cover = piece_.CoverOf(part);
  if (cover == CoverMap::Cover::None) return;
  for (int y = part.top; y < part.bottom; y++) {
    const std::uint32_t* from =
        piece_.copied->pixels.Row(y + piece_.offsetY) + part.left + piece_.offsetX;
    if (cover == CoverMap::Cover::All) {
      std::copy_n(from, part.Width(), to.At(part.left, y));
    } else {
      PixelRows::Mix(to.At(part.left, y), from, part.Width(), tint_, piece_.command->multiply);
    }
  }
}

void SoftBrush::MeasureShape() {
  const auto& corner = piece_.corners;
  float top = corner[0].y, bottom = top;
  for (int i = 0; i < piece_.count; i++) {
    // The remainder closes the outline: with four corners the last edge runs from 3 back to 0.
    const auto &p = corner[i], &q = corner[(i + 1) % piece_.count];
    top = std::min(top, p.y), bottom = std::max(bottom, p.y);
    // A level edge would divide by zero. Its slope is set to 0 and never used, as its top equals
    // its bottom and PaintShape skips it.
    edges_[i] = {std::min(p.y, q.y), std::max(p.y, q.y), p.x, p.y,
                 p.y == q.y ? 0 : (q.x - p.x) / (q.y - p.y)};
  }
  const auto &a = corner[0], &b = corner[1], &c = corner[2];
  const float x1 = b.x - a.x, y1 = b.y - a.y, x2 = c.x - a.x, y2 = c.y - a.y;
  const float area = x1 * y2 - x2 * y1;
  // With both at 0, PaintShape finds no rows. Going on would divide by an area of nearly zero.
  if (std::abs(area) < 1e-6f) return;  // no rows
  top_ = FirstPixel(top), bottom_ = FirstPixel(bottom);

  // Finds the plane through a value at three corners. For (0,0) (10,0) (10,10) with 0, 20 and 20
  // the area is 100, `sx` is (20 * 10 - 20 * 0) / 100 = 2 and `sy` is 0, so x = 5 gives 10. A
  // fourth corner isn't asked, so it has to lie on the same plane.
  auto slope = [&](float at, float at1, float at2) {
    float d1 = at1 - at, d2 = at2 - at;
    float sx = (d1 * y2 - d2 * y1) / area, sy = (d2 * x1 - d1 * x2) / area;
    return Slope{at - sx * a.x - sy * a.y, sx, sy};
  };
  const Pixels& pixels = piece_.command->image->pixels;
  const float w = static_cast<float>(pixels.width), h = static_cast<float>(pixels.height);
  u_ = slope(a.u * w, b.u * w, c.u * w), v_ = slope(a.v * h, b.v * h, c.v * h);
  // Only triangles blend the colours of their corners; other shapes take that of the first.
  isShaded_ = piece_.command->shape == DrawList::Shape::Triangles &&
              (ToPixel(a) != ToPixel(b) || ToPixel(a) != ToPixel(c));
  if (!isShaded_) return;
  // White, as the colours now come from `shade_` and would otherwise be applied twice.
  tint_ = PixelRows::Tint({.x = 0, .y = 0, .u = 0, .v = 0, .r = 255, .g = 255, .b = 255, .a = 255});
  const Slope blue = slope(a.b, b.b, c.b), green = slope(a.g, b.g, c.g), red = slope(a.r, b.r, c.r),
              alpha = slope(a.a, b.a, c.a);
  using Channels = PixelRows::Shade::Channels;
  // Blue first, as in ToPixel, where it is the lowest byte and alpha the highest.
  shade_.base = Channels{blue.base, green.base, red.base, alpha.base};
  shade_.acrossX = Channels{blue.acrossX, green.acrossX, red.acrossX, alpha.acrossX};
  shade_.acrossY = Channels{blue.acrossY, green.acrossY, red.acrossY, alpha.acrossY};
}

void SoftBrush::PaintShape(const Surface& to, const PixelRect& part) {
  const DrawList::Command& command = *piece_.command;
  const Pixels& pixels = command.image->pixels;
  const bool isPlain = pixels.data.size() == 1;
  // One for each thread, as bands may be painted at the same time; it keeps its memory between
  // calls.
  static thread_local std::vector<std::uint32_t> row;
  row.resize(static_cast<std::size_t>(part.Width()));
  const int firstY = std::max({part.top, command.clip.top, top_});
  const int lastY = std::min({part.bottom, command.clip.bottom, bottom_});
  for (int y = firstY; y < lastY; y++) {
    // A row that no edge crosses keeps these limits the wrong way round, comes out empty and is
    // skipped below.
    float middle = y + 0.5f, left = 1e9f, right = -1e9f;
    for (int i = 0; i < piece_.count; i++) {
      const Edge& edge = edges_[i];
      if (middle < edge.top || middle >= edge.bottom) continue;
      float x = edge.x + edge.slope * (middle - edge.y);
      left = std::min(left, x), right = std::max(right, x);
    }
    int firstX = std::max(command.clip.left, FirstPixel(left));
    int lastX = std::min(command.clip.right, FirstPixel(right));
    // Counted from the start of the shape's row, not of the part: for a row from 100 to 180 and a
    // part from 112 to 128 they are 12 and 28. Sample and Apply thus start from the same point for
    // each part, and their rounding can't leave seams between tiles.
    int first = std::max(firstX, part.left) - firstX, last = std::min(lastX, part.right) - firstX;
    if (first >= last) continue;
    float x = firstX + 0.5f;
    if (isPlain) {
      std::fill_n(row.begin(), last - first, pixels.data[0]);
    } else {
      PixelRows::Sample(pixels, row.data(), first, last, lastX - firstX,
                        {u_.At(x, middle), v_.At(x, middle), u_.acrossX, v_.acrossX});
    }
    if (isShaded_) shade_.Apply(row.data(), first, last, x, middle);
    PixelRows::Mix(to.At(firstX + first, y), row.data(), last - first, tint_, command.multiply);
  }
}

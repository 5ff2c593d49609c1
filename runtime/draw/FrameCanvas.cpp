#include "runtime/draw/FrameCanvas.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "runtime/draw/Art.h"
#include "runtime/draw/GlyphSheet.h"

namespace {

float Snapped(float edge) { return static_cast<float>(FirstPixel(edge)); }

}  // namespace

bool FrameCanvas::Map::IsUpright() const {
  return std::abs(x.y) + std::abs(y.x) < 1e-4f * (std::abs(x.x) + std::abs(y.y));
}

void FrameCanvas::Begin(int width, int height, const Colour& background) {
  list_.Clear();
  std::swap(seen_, seenBefore_);
  seen_.clear();
  thing_ = 0;
  list_.width = width, list_.height = height;
  clips_.assign(1, {0, 0, width, height});
  tints_.assign(1, {});
  list_.background = MakeColour(background, Blend::Normal);
}

void FrameCanvas::Look(const View& view) {
  view_ = view;
  const Rect& port = view.viewport;
  clips_.assign(
      1,
      PixelRect{FirstPixel(port.x * view.window.x), FirstPixel((1 - port.Top()) * view.window.y),
                FirstPixel(port.Right() * view.window.x), FirstPixel((1 - port.y) * view.window.y)}
          .Intersect({0, 0, list_.width, list_.height}));
  tints_.assign(1, {});
}

FrameCanvas::Map FrameCanvas::MakeMap(const Affine& place) const {
  float scale = view_.Scale();
  Map map;
  map.x = {place.x.x * scale, -place.x.y * scale};
  map.y = {place.y.x * scale, -place.y.y * scale};
  map.origin = view_.ToWindow(place.origin.XY());
  map.scaleX = place.x.Length() * scale, map.scaleY = place.y.Length() * scale;
  return map;
}

// What turns counts, too. What stands still or only moves keeps its axes; so does, at first, what
// wasn't there in the last frame.
bool FrameCanvas::Swells(const Map& map) {
  constexpr int kSteadyFrames = 3;  // longer than a movement takes to turn
  constexpr float kHair = 1e-6f;    // by which axes differ that should be the same
  Seen seen{map.x, map.y, kSteadyFrames};
  if (const auto before = seenBefore_.find(thing_); before != seenBefore_.end()) {
    const Seen& last = before->second;
    const float change = (seen.x - last.x).Length() + (seen.y - last.y).Length();
    seen.frames = change > kHair * (map.scaleX + map.scaleY) ? 1 : last.frames + 1;
  }
  seen_.emplace(thing_++, seen);
  return seen.frames < kSteadyFrames && patience_ != Art::Patience::ForExact;
}

bool FrameCanvas::IsSeen(const Map& map, const Rect& area) const {
  Vec2 corners[4] = {map.At({area.x, area.y}), map.At({area.Right(), area.y}),
                     map.At({area.Right(), area.Top()}), map.At({area.x, area.Top()})};
  float left = corners[0].x, right = left, top = corners[0].y, bottom = top;
  for (Vec2 c : corners) {
    left = std::min(left, c.x), right = std::max(right, c.x);
    top = std::min(top, c.y), bottom = std::max(bottom, c.y);
  }
  const PixelRect& clip = clips_.back();
  return !clip.IsEmpty() && right > clip.left && left < clip.right && bottom > clip.top &&
         top < clip.bottom;
}

bool FrameCanvas::CoversScreen(const Map& map, const Rect& area) const {
  if (!map.IsUpright()) return false;
  constexpr float kHair = 0.5f;  // pixels, by which a ground may miss an edge
  Vec2 one = map.At({area.x, area.y}), other = map.At({area.Right(), area.Top()});
  const PixelRect& screen = clips_.front();
  return std::min(one.x, other.x) < screen.left + kHair &&
         std::max(one.x, other.x) > screen.right - kHair &&
         std::min(one.y, other.y) < screen.top + kHair &&
         std::max(one.y, other.y) > screen.bottom - kHair;
}

DrawList::Corner FrameCanvas::MakeColour(const Colour& colour, Blend blend) const {
  Colour c = tints_.empty() ? colour : colour * tints_.back();
  float alpha = std::clamp(c.a, 0.f, 1.f);
  auto part = [alpha](float v) {
    return static_cast<std::uint8_t>(std::clamp(v, 0.f, 1.f) * alpha * 255 + 0.5f);
  };
  DrawList::Corner corner{};
  corner.r = part(c.r), corner.g = part(c.g), corner.b = part(c.b);
  corner.a = blend == Blend::Add ? 0 : part(1);
  return corner;
}

void FrameCanvas::Add(const Image& image, DrawList::Shape shape, std::uint32_t corners,
                      Blend blend) {
  auto first = static_cast<std::uint32_t>(list_.corners.size()) - corners;
  list_.commands.push_back(
      {&image, clips_.back(), first, corners, shape, blend == Blend::Multiply});
}

void FrameCanvas::AddArea(const Image& image, const Map& map, const Rect& area, const Rect& part,
                          const DrawList::Corner& colour, Blend blend, bool adjoins) {
  DrawList::Corner corner = colour;
  auto add = [&](Vec2 at, float u, float v) {
    corner.x = at.x, corner.y = at.y, corner.u = u, corner.v = v;
    list_.corners.push_back(corner);
  };
  Vec2 upperLeft = map.At({area.x, area.Top()}), lowerRight = map.At({area.Right(), area.y});
  float left = part.x, right = part.Right(), top = part.y, bottom = part.Top();
  if (!map.IsUpright() || map.swells) {
    add(upperLeft, left, top);
    add(map.At({area.Right(), area.Top()}), right, top);
    add(lowerRight, right, bottom);
    add(map.At({area.x, area.y}), left, bottom);
    return Add(image, DrawList::Shape::Quad, 4, blend);
  }
  if (upperLeft.x > lowerRight.x) std::swap(upperLeft.x, lowerRight.x), std::swap(left, right);
  if (upperLeft.y > lowerRight.y) std::swap(upperLeft.y, lowerRight.y), std::swap(top, bottom);
  // Shown as it is: on whole pixels, which is sharp, and quick without a graphics card.
  float width = std::abs(part.width) * image.pixels.width;
  float height = std::abs(part.height) * image.pixels.height;
  if (!adjoins && std::abs(lowerRight.x - upperLeft.x - width) < 1 &&
      std::abs(lowerRight.y - upperLeft.y - height) < 1) {
    upperLeft = {Snapped(upperLeft.x), Snapped(upperLeft.y)};
    lowerRight = {upperLeft.x + std::round(width), upperLeft.y + std::round(height)};
  }
  // So is what is as it is in one direction, and stretched in the other.
  auto align = [](float& first, float& last, float& partFirst, float& partLast, int pixels) {
    const float size = static_cast<float>(pixels);
    const float from = std::round(partFirst * size), to = std::round(partLast * size);
    if (Snapped(last) - Snapped(first) != std::abs(to - from)) return;
    first = Snapped(first), last = Snapped(last);
    partFirst = from / size, partLast = to / size;
  };
  align(upperLeft.x, lowerRight.x, left, right, image.pixels.width);
  align(upperLeft.y, lowerRight.y, top, bottom, image.pixels.height);
  add(upperLeft, left, top);
  add(lowerRight, right, bottom);
  Add(image, DrawList::Shape::Rect, 2, blend);
}

void FrameCanvas::Draw(const Picture& picture, const Affine& place, const Rect& area,
                       const Paint& paint, const Rect& part) {
  DrawList::Corner colour = MakeColour(paint.colour, paint.blend);
  if (!picture || (colour.r | colour.g | colour.b | colour.a) == 0) return;
  Map map = MakeMap(place);
  Vec2 size = picture.Size();
  float scale = std::min(std::abs(area.width / part.width) * map.scaleX / size.x,
                         std::abs(area.height / part.height) * map.scaleY / size.y);
  // Shadows and light around it may be seen even if itself is not.
  if (!IsSeen(map, Rect::Around(area.Centre(), Vec2{area.width, area.height} * 2))) return;
  // Without its ground a screen would show what lies behind it.
  Art::Patience patience =
      CoversScreen(map, area) ? std::max(patience_, Art::Patience::ForAny) : patience_;
  Art::Shown shown = Art::Show(picture, scale, patience);
  if (!shown.image) return;
  map.swells = Swells(map);
  const Rect& content = shown.content;
  if (part == Rect{0, 0, 1, 1}) {
    Vec2 whole{area.width / content.width, area.height / content.height};
    return AddArea(*shown.image, map,
                   {area.x - content.x * whole.x, area.y - content.y * whole.y, whole.x, whole.y},
                   part, colour, paint.blend);
  }
  // Beyond its edges it starts again: one piece for each time.
  constexpr float kMostTimes = 64;
  if (!(part.width > 0 && part.width < kMostTimes && part.height > 0 && part.height < kMostTimes)) {
    return;
  }
  // Upright ones are drawn whole and clipped: as it scrolls, each stays the same until it reaches
  // the next pixel, and needn't be painted anew.
  const bool areWhole = map.IsUpright() && !map.swells;
  if (areWhole) PushClip(place, area);
  Rect shift{part.x - std::floor(part.x), part.y - std::floor(part.y), part.width, part.height};
  float unitX = area.width / part.width, unitY = area.height / part.height;
  for (float y = 0; y < shift.Top(); y++) {
    for (float x = 0; x < shift.Right(); x++) {
      Rect piece{x, y, 1, 1};
      if (!areWhole) piece = piece.Intersect(shift);
      if (piece.width <= 0 || piece.height <= 0) continue;
      Rect target{area.x + (piece.x - shift.x) * unitX, area.y + (piece.y - shift.y) * unitY,
                  piece.width * unitX, piece.height * unitY};
      AddArea(*shown.image, map, target,
              {content.x + (piece.x - x) * content.width,
               content.y + (1 - piece.Top() + y) * content.height, piece.width * content.width,
               piece.height * content.height},
              colour, paint.blend, true);
    }
  }
  if (areWhole) PopClip();
}

void FrameCanvas::DrawSliced(const Picture& picture, const Affine& place, const Rect& area,
                             const Paint& paint, bool fillCentre) {
  Rect border = picture.Border();  // left, bottom, right, top
  if (border == Rect{0, 0, 0, 0}) return Draw(picture, place, area, paint, {0, 0, 1, 1});
  DrawList::Corner colour = MakeColour(paint.colour, paint.blend);
  Map map = MakeMap(place);
  // Where there is too little room, the whole border shrinks, so that corners stay round.
  float shrink = std::min({1.f, area.width / std::max(1.f, border.x + border.width),
                           area.height / std::max(1.f, border.y + border.height)});
  if ((colour.r | colour.g | colour.b | colour.a) == 0 || shrink <= 0) return;
  Art::Shown shown = Art::Show(picture, shrink * std::min(map.scaleX, map.scaleY), patience_);
  if (!shown.image) return;
  map.swells = Swells(map);
  Vec2 size = picture.Size();
  const Rect& content = shown.content;
  Vec2 bleed{content.x / content.width * size.x, content.y / content.height * size.y};

  // Four lines each way, in local units and in parts of the picture, on whole pixels where upright.
  struct Lines {
    float at[4], part[4];
  };
  auto makeLines = [&](float start, float length, float first, float last, float whole, float scale,
                       float origin, int pixels) {
    auto snap = [&](float units) {
      if (!map.IsUpright() || scale == 0) return units;
      const float at = units * scale + origin;
      // Between pixels, but never at the middle of one, where neighbours might part.
      const float line = map.swells ? (Snapped(at * 32) + 0.5f) / 32 : Snapped(at);
      return (line - origin) / scale;
    };
    auto cut = [&](float units) { return std::round(units / whole * pixels) / pixels; };
    Lines lines;
    lines.part[0] = 0, lines.part[1] = cut(first);
    lines.part[2] = 1 - cut(last), lines.part[3] = 1;
    float wide = whole * shrink;
    lines.at[0] = snap(start), lines.at[3] = snap(start + length);
    lines.at[1] = snap(lines.at[0] + lines.part[1] * wide);
    lines.at[2] = std::max(lines.at[1], snap(lines.at[3] - (1 - lines.part[2]) * wide));
    return lines;
  };
  Rect outer{area.x - bleed.x * shrink, area.y - bleed.y * shrink,
             area.width + 2 * bleed.x * shrink, area.height + 2 * bleed.y * shrink};
  if (!IsSeen(map, outer)) return;
  const Pixels& pixels = shown.image->pixels;
  Lines x = makeLines(outer.x, outer.width, border.x + bleed.x, border.width + bleed.x,
                      size.x + 2 * bleed.x, map.x.x, map.origin.x, pixels.width);
  Lines y = makeLines(outer.y, outer.height, border.y + bleed.y, border.height + bleed.y,
                      size.y + 2 * bleed.y, map.y.y, map.origin.y, pixels.height);
  for (int row = 0; row < 3; row++) {
    for (int column = 0; column < 3; column++) {
      if (row == 1 && column == 1 && !fillCentre) continue;
      Rect target{x.at[column], y.at[row], x.at[column + 1] - x.at[column],
                  y.at[row + 1] - y.at[row]};
      if (target.width <= 0 || target.height <= 0) continue;
      AddArea(*shown.image, map, target,
              {x.part[column], 1 - y.part[row + 1], x.part[column + 1] - x.part[column],
               y.part[row + 1] - y.part[row]},
              colour, paint.blend, true);
    }
  }
}

void FrameCanvas::DrawTriangles(const Picture& picture, const Affine& place,
                                std::span<const Corner> corners, Blend blend) {
  if (!picture || corners.size() < 3 || clips_.back().IsEmpty()) return;
  Map map = MakeMap(place);
  Art::Shown shown = Art::Show(picture, std::min(map.scaleX, map.scaleY), patience_);
  if (!shown.image) return;
  std::size_t count = corners.size() / 3 * 3;
  for (const Corner& c : corners.first(count)) {
    DrawList::Corner corner = MakeColour(c.colour, blend);
    Vec2 at = map.At(c.position);
    corner.x = at.x, corner.y = at.y;
    corner.u = shown.content.x + c.part.x * shown.content.width;
    corner.v = shown.content.y + (1 - c.part.y) * shown.content.height;
    list_.corners.push_back(corner);
  }
  Add(*shown.image, DrawList::Shape::Triangles, static_cast<std::uint32_t>(count), blend);
}

void FrameCanvas::DrawText(const TextBlock& text, const TextStyle& style, const Affine& place,
                           Vec2 origin, float height, const Paint& paint) {
  Map map = MakeMap(place);
  float margin = height * (style.outline + style.glow * 2 + style.shadow.Length() * 2 + 30) / 100;
  Rect area{origin.x - margin, origin.y - text.size.y * height - margin,
            text.size.x * height + 2 * margin, text.size.y * height + 2 * margin};
  if (text.glyphs.empty() || !IsSeen(map, area)) return;
  map.swells = Swells(map);
  bool upright = map.IsUpright() && map.x.x > 0 && map.y.y < 0;

  for (bool face : {false, true}) {
    GlyphSheet* sheet = nullptr;
    float sheetFor = 0;
    for (const TextBlock::Glyph& letter : text.glyphs) {
      if (letter.code == ' ') continue;
      float size = height * letter.scale * map.scaleY;
      if (size < 1) continue;
      if (!sheet || sheetFor != size) {
        sheet = &GlyphSheet::Pick(style, size, patience_ == Art::Patience::ForExact, map.swells);
        sheetFor = size;
      }
      Vec2 at = map.At(origin + letter.position * height);
      bool asIs = upright && !map.swells &&
                  std::abs(map.scaleX - map.scaleY) < 0.01f * map.scaleY && sheet->Fits(size);
      int step = 0;
      if (asIs && sheet->HasSteps()) {
        int steps = static_cast<int>(std::lround(at.x * GlyphSheet::kSteps));
        step = (steps % GlyphSheet::kSteps + GlyphSheet::kSteps) % GlyphSheet::kSteps;
        at.x = static_cast<float>((steps - step) / GlyphSheet::kSteps);
      }
      const GlyphSheet::Glyph& glyph = sheet->Get(letter.code, step);
      const GlyphSheet::Part& part = face ? glyph.face : glyph.back;
      if (!part.page) continue;
      Colour tone = letter.colour;
      if (!face || glyph.colourful) tone = Colour{}.WithAlpha(tone.a);
      DrawList::Corner colour = MakeColour(tone * paint.colour, paint.blend);
      if ((colour.r | colour.g | colour.b | colour.a) == 0) continue;
      float sideX = static_cast<float>(part.page->pixels.width);
      float sideY = static_cast<float>(part.page->pixels.height);
      // In the sheet's pixels, y up. Between pixels it reaches into the nothing around it, which a
      // letter with a page to itself has inside.
      const int rim = asIs || part.x == 0 ? 0 : 1;
      Rect box{static_cast<float>(part.left - rim),
               static_cast<float>(-part.top - part.height - rim),
               static_cast<float>(part.width + 2 * rim), static_cast<float>(part.height + 2 * rim)};
      Rect piece{(part.x - rim) / sideX, (part.y - rim) / sideY, box.width / sideX,
                 box.height / sideY};
      Map letters = map;
      if (asIs) {
        letters.x = {1, 0}, letters.y = {0, -1};
        letters.origin = {Snapped(at.x), Snapped(at.y)};
      } else {
        float unit = height * letter.scale / sheet->Size();
        letters.x = map.x * unit, letters.y = map.y * unit, letters.origin = at;
        letters.swells |= sheet->HasSteps();  // on whole pixels small ones would stand unevenly
      }
      AddArea(*part.page, letters, box, piece, colour, paint.blend);
    }
  }
}

void FrameCanvas::PushClip(const Affine& place, const Rect& area) {
  Map map = MakeMap(place);
  Vec2 a = map.At({area.x, area.y}), b = map.At({area.Right(), area.Top()});
  Vec2 c = map.At({area.Right(), area.y}), d = map.At({area.x, area.Top()});
  PixelRect clip{
      FirstPixel(std::min({a.x, b.x, c.x, d.x})), FirstPixel(std::min({a.y, b.y, c.y, d.y})),
      FirstPixel(std::max({a.x, b.x, c.x, d.x})), FirstPixel(std::max({a.y, b.y, c.y, d.y}))};
  clips_.push_back(clips_.back().Intersect(clip));
}

void FrameCanvas::PopClip() {
  if (clips_.size() > 1) clips_.pop_back();
}

void FrameCanvas::PushTint(const Colour& tint) { tints_.push_back(tints_.back() * tint); }

void FrameCanvas::PopTint() {
  if (tints_.size() > 1) tints_.pop_back();
}

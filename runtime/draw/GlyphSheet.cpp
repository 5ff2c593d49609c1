#include "runtime/draw/GlyphSheet.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <algorithm>
#include <cmath>
#include <map>
#include <utility>

#include "core/Utf8.h"
#include "runtime/draw/Emoji.h"
#include "runtime/draw/Font.h"

namespace {

// How much of each pixel is covered, 0 to 1, with the place of its upper left corner.
struct Mask {
  int left = 0, top = 0, width = 0, height = 0;
  std::vector<float> cover;

  Mask(int left, int top, int width, int height)
      : left(left),
        top(top),
        width(width),
        height(height),
        cover(static_cast<std::size_t>(width) * height) {}
  float At(int x, int y) const {
    x -= left, y -= top;
    if (x < 0 || y < 0 || x >= width || y >= height) return 0;
    return cover[static_cast<std::size_t>(y) * width + x];
  }
  float& operator()(int x, int y) { return cover[static_cast<std::size_t>(y) * width + x]; }

  Mask Grown(int by) const {
    Mask grown(left - by, top - by, width + 2 * by, height + 2 * by);
    for (int y = 0; y < height; y++) {
      std::copy_n(&cover[static_cast<std::size_t>(y) * width], width, &grown(by, y + by));
    }
    return grown;
  }

  // Three passes of a moving mean come close to a true blur. They run down all columns at once,
  // which is quick, and then so along the rows, for which the mask is turned over.
  void Blur(float radius) {
    if (radius < 0.3f) return;
    std::vector<float> other(cover.size());
    for (int direction = 0; direction < 2; direction++) {
      for (int pass = 0; pass < 3; pass++) {
        AverageColumns(radius, other);
        cover.swap(other);
      }
      TurnOver(other);
      cover.swap(other);
      std::swap(width, height);
    }
  }

 private:
  void AverageColumns(float radius, std::vector<float>& out) const {
    const int reach = static_cast<int>(radius);
    const float edge = radius - static_cast<float>(reach), weight = 1 / (2 * radius + 1);
    const std::size_t columns = static_cast<std::size_t>(width);
    const std::vector<float> nothing(columns);
    auto row = [&](int y) {
      return y < 0 || y >= height ? nothing.data() : &cover[static_cast<std::size_t>(y) * columns];
    };
    std::vector<float> sums(columns);
    for (int y = -reach; y <= reach; y++) {
      const float* add = row(y);
      for (std::size_t x = 0; x < columns; x++) sums[x] += add[x];
    }
    for (int y = 0; y < height; y++) {
      const float *first = row(y - reach), *before = row(y - reach - 1), *next = row(y + reach + 1);
      float *to = &out[static_cast<std::size_t>(y) * columns], *sum = sums.data();
      for (std::size_t x = 0; x < columns; x++) {
        to[x] = (sum[x] + edge * (before[x] + next[x])) * weight;
        sum[x] += next[x] - first[x];
      }
    }
  }

  void TurnOver(std::vector<float>& out) const {
    constexpr int kBlock = 16;  // stays in the processor's cache
    for (int left = 0; left < width; left += kBlock) {
      for (int y = 0; y < height; y++) {
        for (int x = left; x < std::min(left + kBlock, width); x++) {
          out[static_cast<std::size_t>(x) * height + y] =
              cover[static_cast<std::size_t>(y) * width + x];
        }
      }
    }
  }
};

Mask Render(FT_Glyph glyph) {
  FT_Glyph copy = nullptr;
  if (FT_Glyph_Copy(glyph, &copy)) return Mask(0, 0, 0, 0);
  if (FT_Glyph_To_Bitmap(&copy, FT_RENDER_MODE_NORMAL, nullptr, true)) {
    FT_Done_Glyph(copy);
    return Mask(0, 0, 0, 0);
  }
  auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(copy);
  Mask mask(bitmap->left, -bitmap->top, static_cast<int>(bitmap->bitmap.width),
            static_cast<int>(bitmap->bitmap.rows));
  for (int y = 0; y < mask.height; y++) {
    const unsigned char* row =
        bitmap->bitmap.buffer + static_cast<std::ptrdiff_t>(y) * bitmap->bitmap.pitch;
    for (int x = 0; x < mask.width; x++) mask(x, y) = row[x] / 255.f;
  }
  FT_Done_Glyph(copy);
  return mask;
}

struct Shapes {
  Mask face{0, 0, 0, 0}, body{0, 0, 0, 0};  // the body is the face with its outline
};

Shapes DrawShapes(Font& font, char32_t code, float size, float shift, float outline) {
  Shapes shapes;
  FT_Face face = font.Face();
  FT_Set_Char_Size(face, 0, std::lround(size * 64), 72, 72);
  if (FT_Load_Glyph(face, FT_Get_Char_Index(face, code), FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) ||
      face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) {
    return shapes;
  }
  FT_Outline_Translate(&face->glyph->outline, std::lround(shift * 64), 0);
  FT_Glyph glyph = nullptr;
  if (FT_Get_Glyph(face->glyph, &glyph)) return shapes;
  shapes.face = Render(glyph);
  shapes.body = shapes.face;
  if (outline > 0) {
    FT_Stroker stroker = nullptr;
    FT_Stroker_New(face->glyph->library, &stroker);
    FT_Stroker_Set(stroker, std::lround(outline * 64), FT_STROKER_LINECAP_ROUND,
                   FT_STROKER_LINEJOIN_ROUND, 0);
    FT_Glyph wide = glyph;
    if (!FT_Glyph_StrokeBorder(&wide, stroker, false, false)) {
      shapes.body = Render(wide);
      FT_Done_Glyph(wide);
    }
    FT_Stroker_Done(stroker);
  }
  FT_Done_Glyph(glyph);
  return shapes;
}

std::uint32_t ToPixel(Colour c, float alpha) {
  alpha = std::clamp(c.a * alpha, 0.f, 1.f);
  auto part = [](float v) {
    return static_cast<std::uint32_t>(std::clamp(v, 0.f, 1.f) * 255 + 0.5f);
  };
  return part(alpha) << 24 | part(c.r * alpha) << 16 | part(c.g * alpha) << 8 | part(c.b * alpha);
}

// A colour at each strength from 0 to 1.
class Ramp {
 public:
  explicit Ramp(const Colour& colour, float (*curve)(float) = nullptr) {
    for (int i = 0; i <= kSteps; i++) {
      const float strength = static_cast<float>(i) / kSteps;
      pixels_[i] = ToPixel(colour, curve ? curve(strength) : strength);
    }
  }
  std::uint32_t At(float strength) const {
    return pixels_[static_cast<int>(std::min(1.f, strength) * kSteps + 0.5f)];
  }

 private:
  static constexpr int kSteps = 255;
  std::uint32_t pixels_[kSteps + 1];
};

std::uint32_t PixelOver(std::uint32_t below, std::uint32_t above) {
  std::uint32_t rest = 255 - (above >> 24), out = 0;
  for (int shift = 0; shift < 32; shift += 8) {
    out |= std::min(255u, (above >> shift & 255) + ((below >> shift & 255) * rest + 127) / 255)
           << shift;
  }
  return out;
}

// Colour of the face at a height: 0 at the top of the capitals, 1 on the baseline.
Colour FaceColour(const TextStyle& style, float at) {
  at = std::clamp(at, 0.f, 1.f);
  if (style.middle.a == 0) return Lerp(style.top, style.bottom, at);
  // Polished metal mirrors a bright sky, a sharp horizon and the lit ground.
  Colour sky = Lerp(style.top, style.middle, 0.55f);
  Colour middle = style.middle.WithAlpha(style.top.a);
  if (at < 0.5f) return Lerp(style.top, sky, at / 0.5f);
  if (at < 0.58f) return Lerp(sky, middle, (at - 0.5f) / 0.08f);
  return Lerp(middle, style.bottom, (at - 0.58f) / 0.42f);
}

struct StyleHash {
  static std::size_t Of(const TextStyle& s) {
    std::size_t hash = std::hash<std::string>()(s.font);
    auto add = [&](float f) { hash = hash * 1000003 + std::hash<float>()(f); };
    for (const Colour& c :
         {s.top, s.bottom, s.middle, s.outlineColour, s.shadowColour, s.glowColour}) {
      add(c.r), add(c.g), add(c.b), add(c.a);
    }
    for (float f : {s.outline, s.shadow.x, s.shadow.y, s.glow, s.bevel}) add(f);
    return hash;
  }
};

struct Sheets {
  struct Entry {
    TextStyle style;
    float size;
    int lastFrame, frames;  // the last that asked for it, and how many in a row
    std::unique_ptr<GlyphSheet> sheet;
  };
  std::unordered_map<std::size_t, std::vector<Entry>> entries;
  int frame = 0;
};

Sheets& All() {
  static Sheets* sheets = new Sheets;
  return *sheets;
}

constexpr int kForgetSheetAfter = 600;  // frames
constexpr int kPageSize = 512;
constexpr float kLarge = 96;  // letters that take long to draw, and look as good from a near size

}  // namespace

GlyphSheet& GlyphSheet::Pick(const TextStyle& style, float size, bool exact, bool swells) {
  Sheets& all = All();
  size = std::clamp(std::round(size * 4) / 4, 1.f, 600.f);
  std::vector<Sheets::Entry>& entries = all.entries[StyleHash::Of(style)];
  auto find = [&](float wanted) -> Sheets::Entry& {
    for (Sheets::Entry& entry : entries) {
      if (entry.size == wanted && entry.style == style) return entry;
    }
    return entries.emplace_back(Sheets::Entry{style, wanted, -1, 0, nullptr});
  };
  Sheets::Entry& entry = find(size);
  if (entry.lastFrame != all.frame) {
    entry.frames = entry.lastFrame == all.frame - 1 ? entry.frames + 1 : 1;
    entry.lastFrame = all.frame;
  }
  if (entry.sheet && !swells) return *entry.sheet;
  if (!exact && (swells || entry.frames < 2 || size >= kLarge)) {
    Sheets::Entry* near = nullptr;
    for (Sheets::Entry& other : entries) {
      if (!other.sheet || other.style != style) continue;
      if (other.size < size * 0.95f || other.size > size * 2.5f) continue;
      if (!near || other.size < near->size) near = &other;
    }
    if (!near) near = &find(std::min(600.f, std::exp2(std::ceil(std::log2(size) * 2) / 2)));
    near->lastFrame = all.frame;
    if (!near->sheet) near->sheet = std::make_unique<GlyphSheet>(style, near->size);
    return *near->sheet;
  }
  entry.sheet = std::make_unique<GlyphSheet>(style, size);
  return *entry.sheet;
}

void GlyphSheet::EndFrame() {
  Sheets& all = All();
  all.frame++;
  if (all.frame % 64 != 0) return;
  for (auto& [hash, entries] : all.entries) {
    std::erase_if(entries, [&](const auto& e) {
      return e.lastFrame < all.frame - (e.sheet ? kForgetSheetAfter : 2);
    });
  }
  std::erase_if(all.entries, [](const auto& style) { return style.second.empty(); });
}

const GlyphSheet::Glyph& GlyphSheet::Get(char32_t code, int step) {
  std::uint64_t key = static_cast<std::uint64_t>(code) * kSteps + step;
  auto found = glyphs_.find(key);
  if (found == glyphs_.end()) found = glyphs_.emplace(key, Draw(code, step)).first;
  return found->second;
}

GlyphSheet::Glyph GlyphSheet::Draw(char32_t code, int step) {
  Glyph glyph;
  float unit = size_ / 100;
  Font& font = Font::Find(style_.font);
  Font* drawer = font.For(code);
  Shapes shapes;
  Pixels picture;
  if (drawer) {
    shapes =
        DrawShapes(*drawer, code, size_, static_cast<float>(step) / kSteps, style_.outline * unit);
  } else {
    int side = static_cast<int>(std::ceil(size_ * 1.12f));
    picture = Emoji::Draw(Encode(code), side);
    if (!picture) return glyph;
    glyph.colourful = true;
    float middle = -font.CapHeight() * size_ / 2;
    shapes.body =
        Mask(static_cast<int>(size_ * 0.03f), static_cast<int>(middle - side / 2.f), side, side);
    for (std::size_t i = 0; i < picture.data.size(); i++) {
      shapes.body.cover[i] = static_cast<float>(picture.data[i] >> 24) / 255;
    }
  }
  if (shapes.body.width == 0) return glyph;

  float glow = style_.glow * unit;
  Vec2 shadow{style_.shadow.x * unit, -style_.shadow.y * unit};
  float softness = shadow.Length() * 0.35f;
  bool hasShadow = shadow != Vec2() && style_.shadowColour.a > 0;
  bool hasOutline = drawer && style_.outline > 0;
  if (glow > 0 || hasShadow || hasOutline) {
    int margin = 1;
    if (hasShadow) margin = static_cast<int>(shadow.Length() + 3 * softness + 2);
    if (glow > 0) margin = std::max(margin, static_cast<int>(1.6f * glow + 2));
    Mask body = shapes.body.Grown(margin);
    Pixels back(body.width, body.height);
    if (glow > 0) {
      Mask light = body;
      light.Blur(glow * 0.5f);
      const Ramp ramp(style_.glowColour, [](float cover) { return 1 - std::pow(1 - cover, 2.2f); });
      for (std::size_t i = 0; i < back.data.size(); i++) back.data[i] = ramp.At(light.cover[i]);
    }
    if (hasShadow) {
      Mask dark = body;
      dark.Blur(softness);
      const Ramp ramp(style_.shadowColour);
      int moveX = static_cast<int>(std::lround(shadow.x)),
          moveY = static_cast<int>(std::lround(shadow.y));
      for (int y = 0; y < back.height; y++) {
        for (int x = 0; x < back.width; x++) {
          const float cover = dark.At(x + dark.left - moveX, y + dark.top - moveY);
          std::uint32_t& pixel = back.Row(y)[x];
          if (cover > 0) pixel = PixelOver(pixel, ramp.At(cover));
        }
      }
    }
    if (hasOutline) {
      const Ramp ramp(style_.outlineColour);
      for (std::size_t i = 0; i < back.data.size(); i++) {
        if (body.cover[i] > 0) back.data[i] = PixelOver(back.data[i], ramp.At(body.cover[i]));
      }
    }
    glyph.back = Place(std::move(back), body.left, body.top);
  }

  if (!drawer) {
    glyph.face = Place(std::move(picture), shapes.body.left, shapes.body.top);
    return glyph;
  }
  // A letter with a page to itself needs a border of nothing, or its edges jump while it swells.
  const Mask face = size_ >= kLarge ? shapes.face.Grown(1) : shapes.face;
  Pixels front(face.width, face.height);
  float capitals = font.CapHeight() * size_, bevel = style_.bevel * unit;
  int lift = static_cast<int>(std::max(1.f, std::round(bevel)));
  for (int y = 0; y < face.height; y++) {
    const Colour colour = FaceColour(style_, (y + face.top + 0.5f + capitals) / capitals);
    const std::uint32_t solid = ToPixel(colour, 1);
    for (int x = 0; x < face.width; x++) {
      const int px = x + face.left, py = y + face.top;
      const float cover = face.At(px, py);
      if (cover == 0) continue;
      const float light = bevel > 0 ? std::max(0.f, cover - face.At(px, py - lift)) : 0;
      const float shade = bevel > 0 ? std::max(0.f, cover - face.At(px, py + lift)) : 0;
      if (cover == 1 && light == 0 && shade == 0) {
        front.Row(y)[x] = solid;
        continue;
      }
      Colour lit = Lerp(colour, {1, 1, 1, colour.a}, light * 0.75f);
      lit = Lerp(lit, Colour{0.45f, 0.2f, 0, lit.a} * lit, shade * 0.35f);
      front.Row(y)[x] = ToPixel(lit, cover);
    }
  }
  glyph.face = Place(std::move(front), face.left, face.top);
  return glyph;
}

GlyphSheet::Part GlyphSheet::Place(Pixels pixels, int left, int top) {
  if (size_ >= kLarge) {  // has a page to itself
    const int width = pixels.width, height = pixels.height;
    pages_.push_back(std::make_unique<Image>(std::move(pixels)));
    return {pages_.back().get(), 0, 0, width, height, left, top};
  }
  // A pixel of nothing between the letters, as scaled ones look beyond their edge.
  int width = pixels.width + 2, height = pixels.height + 2;
  Image* page = pages_.empty() ? nullptr : pages_.back().get();
  if (page && penX_ + width > page->pixels.width) penX_ = 0, penY_ += rowHeight_, rowHeight_ = 0;
  if (!page || penX_ + width > page->pixels.width || penY_ + height > page->pixels.height) {
    int side = std::min(kPageSize, static_cast<int>(8 * size_));  // many show but a few letters
    pages_.push_back(
        std::make_unique<Image>(Pixels(std::max(side, width), std::max(side, height))));
    page = pages_.back().get();
    penX_ = penY_ = rowHeight_ = 0;
  }
  Part part{page, penX_ + 1, penY_ + 1, pixels.width, pixels.height, left, top};
  for (int y = 0; y < pixels.height; y++) {
    std::copy_n(pixels.Row(y), pixels.width, page->pixels.Row(part.y + y) + part.x);
  }
  page->version++;
  penX_ += width;
  rowHeight_ = std::max(rowHeight_, height);
  return part;
}

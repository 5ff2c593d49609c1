/*
 * Turns text, partly filled pictures and lines into the glyphs, rectangles and triangles that a
 * concrete canvas draws. LayOut works in passes over one list of glyphs: mark-up gives each its
 * colour and size, lines are broken in stored order, text that runs from the right is placed anew,
 * and then lines are aligned and stacked. Later passes use indices from earlier ones, so the list
 * keeps its length until the last. DrawFilled and both DrawLine hand their shapes to the virtual
 * Draw and DrawTriangles.
 */
#include "runtime/draw/Canvas.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <optional>

#include "core/Text.h"
#include "core/Utf8.h"
#include "runtime/draw/Emoji.h"
#include "runtime/draw/Font.h"
#include "runtime/draw/ReadingOrder.h"

namespace {

// What the mark-up has set where the text stands.
class Markup {
 public:
  explicit Markup(float fontSize) : fontSize_(fontSize) {}
  Colour colour{1, 1, 1, 1};
  float size = 1;
  float raised = 0;  // above the baseline, in sizes of the font

  // The length of the tag at the start of `text`, which then holds from here on; 0 for plain text.
  std::size_t Read(std::string_view text) {
    if (text.starts_with("[-]")) return Pop(colours_, colour), 3;
    if (text.starts_with('[')) {
      // Six digits, then eight. In "[ff0000]" the bracket is at 7 and the tag takes 8 characters.
      for (std::size_t digits : {6, 8}) {
        if (text.size() > digits + 1 && text[digits + 1] == ']' && Push(text.substr(1, digits))) {
          return digits + 2;
        }
      }
      return 0;
    }
    std::size_t end = text.find('>');
    if (!text.starts_with('<') || end == text.npos) return 0;
    std::string tag = ToLower(text.substr(1, end - 1));
    std::string_view value = tag;
    if (tag == "/color") return Pop(colours_, colour), end + 1;
    if (tag == "/size") return Pop(sizes_, size), end + 1;
    if (tag == "/voffset") return raised = 0, end + 1;
    // "voffset=0.5em" has 13 characters, so 3 are left for the number. Offsets don't nest: the
    // closing tag goes back to 0.
    if (value.starts_with("voffset=") && value.ends_with("em")) {
      auto number = ParseFloat(value.substr(8, value.size() - 10));
      return number ? (raised = *number, end + 1) : 0;
    }
    if (value.starts_with("color=#")) return Push(value.substr(7)) ? end + 1 : 0;
    if (value.starts_with("size=")) {
      value.remove_prefix(5);
      bool isPart = value.ends_with('%');
      if (isPart) value.remove_suffix(1);
      auto number = ParseFloat(value);
      if (!number || *number <= 0) return 0;
      sizes_.push_back(size);
      // Sizes replace each other instead of multiplying: 150% within 200% is 1.5. With a font size
      // of 16, "24" is 1.5 too. Without a font size the tag changes nothing, but it was pushed, so
      // that its closing tag still finds its match.
      if (isPart) {
        size = *number / 100;
      } else if (fontSize_ > 0) {
        size = *number / fontSize_;
      }
      return end + 1;
    }
    return 0;
  }

 private:
  // Changes nothing when the digits can't be read; the tag then stays as plain text.
  bool Push(std::string_view hex) {
    auto read = TextForm<Colour>::Read(Str("#", hex));
    if (!read) return false;
    colours_.push_back(colour);
    colour = *read;
    return true;
  }
  template <class T>
  static void Pop(std::vector<T>& stack, T& value) {
    // A closing tag without an opening one is swallowed and has no effect.
    if (stack.empty()) return;
    value = stack.back();
    stack.pop_back();
  }

  float fontSize_;
  std::vector<Colour> colours_;
  std::vector<float> sizes_;
};

// The variation selectors and the zero-width joiner. LayOut drops them, so a joined emoji sequence
// falls apart into its single signs.
bool JoinsOthers(char32_t code) { return code == 0xfe0f || code == 0x200d || code == 0xfe0e; }

}  // namespace

TextBlock Canvas::LayOut(std::string_view text, const TextStyle& style, Align align, float width,
                         float lineSpacing, float fontSize) {
  TextBlock block;
  std::vector<TextBlock::Glyph>& glyphs = block.glyphs;
  Font& font = Font::Find(style.font);
  Markup markup(fontSize);

  // Letters with their colours and sizes; each keeps its place in `glyphs`.
  std::size_t plain = 0;
  auto take = [&](std::size_t end) {
    for (char32_t code : Decode(text.substr(plain, end - plain))) {
      if (code != '\r' && !JoinsOthers(code))
        glyphs.push_back({code, {0, markup.raised}, markup.colour, markup.size});
    }
  };
  for (std::size_t i = 0; i < text.size();) {
    if (text[i] == '[' || text[i] == '<') {
      // Read changes the mark-up before the text in front of the tag is taken. The first swap
      // brings back the old state for that text, the second the new one: in "a[ff0000]b" the "a"
      // keeps its former colour.
      Markup before = markup;
      if (std::size_t length = markup.Read(text.substr(i))) {
        std::swap(before, markup);
        take(i);
        std::swap(before, markup);
        i += length, plain = i;
        continue;
      }
    }
    i++;
  }
  take(text.size());
  std::optional<ReadingOrder> order;  // where it isn't simply from the left
  if (std::ranges::any_of(glyphs, ReadingOrder::RunsLeft, &TextBlock::Glyph::code)) {
    order.emplace(glyphs);
  }

  // How far the pen moves after a glyph. Kerning needs a next glyph from the same font, and
  // letters that run from the right get neither kerning nor extra spacing. Where no font has the
  // sign, it is as wide as an emoji.
  auto advance = [&](std::size_t i) {
    char32_t code = glyphs[i].code == '\t' ? U' ' : glyphs[i].code;
    if (ReadingOrder::IsMark(code)) return 0.f;
    Font* drawer = font.For(code);
    char32_t next = i + 1 < glyphs.size() ? glyphs[i + 1].code : 0;
    if (next < ' ' || (next && font.For(next) != drawer)) next = 0;
    if (ReadingOrder::RunsLeft(code)) return drawer->Advance(code) * glyphs[i].scale;
    float step = drawer ? drawer->Advance(code, next) : Emoji::kAdvance;
    return (step + style.spacing / 100) * glyphs[i].scale;
  };

  struct Line {
    std::size_t first, end;
    float width, height;
  };
  std::vector<Line> lines;
  std::size_t first = 0, breakAt = 0;  // breakAt: just after the line's last space
  float x = 0, widthAtBreak = 0;
  // A line is as high as its largest glyph; an empty one takes the size that holds at the end of
  // the text.
  auto finish = [&](std::size_t end, float lineWidth) {
    float height = 0;
    for (std::size_t i = first; i < end; i++) height = std::max(height, glyphs[i].scale);
    lines.push_back({first, end, lineWidth, height > 0 ? height : markup.size});
  };
  for (std::size_t i = 0; i < glyphs.size(); i++) {
    if (glyphs[i].code == '\n') {
      finish(i, x);
      first = breakAt = i + 1, x = 0;
      continue;
    }
    float step = advance(i);
    // The small tolerance keeps rounding from breaking a line that just fits. A space never starts
    // a break, and a line's first glyph stays even when it is too wide, or the loop would not get
    // on.
    if (width > 0 && glyphs[i].code != ' ' && x + step > width + 1e-3f && i > first) {
      // After the last space, or within a word that has none before it. With steps of 1 and a
      // width of 4, "ab cd" breaks at the "d": the first line ends at 3 with width 2, and "c" is
      // set again at 0.
      std::size_t end = breakAt > first ? breakAt : i;
      finish(end, breakAt > first ? widthAtBreak : x);
      first = breakAt = end;
      // Set anew what moved to the next line.
      x = 0, i = end - 1;
      continue;
    }
    if (glyphs[i].code == ' ') {
      // In a run of spaces only the first sets the width, so those at a wrapped line's end don't
      // count when it is aligned.
      if (breakAt != i || i == first) widthAtBreak = x;
      breakAt = i + 1;
    }
    glyphs[i].position.x = x;
    x += step;
  }
  finish(glyphs.size(), x);
  if (order) {
    // Breaks stay as they were found; only the pen now goes through each line in the order in
    // which it is seen.
    for (const Line& line : lines) {
      x = 0;
      for (int i : order->OfLine(line.first, line.end)) {
        glyphs[i].position.x = x;
        x += advance(i);
      }
    }
  }

  for (const Line& line : lines) block.size.x = std::max(block.size.x, line.width);
  float top = 0, capitals = font.CapHeight();
  for (std::size_t n = 0; n < lines.size(); n++) {
    const Line& line = lines[n];
    // Lines align within the widest one, not within `width`: beside a line of 6, one of 4 moves by
    // 2 for Right and by 1 for Centre.
    float space = block.size.x - line.width;
    float shift = align == Align::Left ? 0 : align == Align::Right ? space : space / 2;
    for (std::size_t i = line.first; i < line.end; i++) {
      glyphs[i].position.x += shift;
      // Up is positive. With capitals 0.7 high and a line of 1 the baseline is 0.85 below the top,
      // which leaves 0.15 above and below the capitals. Adding keeps what the mark-up raised.
      glyphs[i].position.y += top - (1 + capitals) / 2 * line.height;
    }
    // The last line decides: three lines of height 1 with a spacing of 1.1 come to 1 + 2.2 = 3.2.
    block.size.y = line.height - top;
    top -= line.height * lineSpacing;
  }
  std::erase_if(glyphs, [](const TextBlock::Glyph& g) {
    return g.code <= ' ' || ReadingOrder::IsMark(g.code);
  });
  block.lines = static_cast<int>(lines.size());
  return block;
}

void Canvas::DrawFilled(const Picture& picture, const Affine& place, const Rect& area, Fill fill,
                        float amount, const Paint& paint) {
  amount = std::clamp(amount, 0.f, 1.f);
  if (amount == 0) return;
  if (amount == 1) return Draw(picture, place, area, paint);
  Rect part{0, 0, 1, 1};
  switch (fill) {
    case Fill::Right:
      part.width = amount;
      break;
    case Fill::Left:
      // Grows from the right edge towards the left: 0.25 shows the picture from 0.75 to 1.
      part.x = 1 - amount, part.width = amount;
      break;
    case Fill::Up:
      part.height = amount;
      break;
    case Fill::Down:
      part.y = 1 - amount, part.height = amount;
      break;
    default: {
      // A fan around the middle; its rim runs along the edge of the area.
      std::vector<Corner> corners;
      float turn = fill == Fill::Clockwise ? 1.f : -1.f;
      auto rim = [&](float at) {
        float angle = at * 2 * std::numbers::pi_v<float>;
        Vec2 way{turn * std::sin(angle), std::cos(angle)};
        // Dividing by the longer side pushes the point from a circle out to the square: an eighth
        // of a turn clockwise gives the corner (1, 1).
        return Vec2{0.5f, 0.5f} + way * (0.5f / std::max(std::abs(way.x), std::abs(way.y)));
      };
      auto add = [&](Vec2 p) {
        corners.push_back(
            {{area.x + p.x * area.width, area.y + p.y * area.height}, p, paint.colour});
      };
      for (float at = 0; at < amount - 1e-6f;) {
        // Stops at every eighth, as the square's corners lie on some of them and a triangle across
        // one would cut it off. For 0.3 the stops are 0.125, 0.25 and 0.3. The small addition
        // keeps a rounded eighth from being met twice.
        float next = std::min(amount, (std::floor(at * 8 + 1e-3f) + 1) / 8);
        add({0.5f, 0.5f}), add(rim(at)), add(rim(next));
        at = next;
      }
      return DrawTriangles(picture, place, corners, paint.blend);
    }
  }
  // The area shrinks by the same fractions as the picture, so that it is cut and not squeezed.
  Rect shown{area.x + part.x * area.width, area.y + part.y * area.height, part.width * area.width,
             part.height * area.height};
  Draw(picture, place, shown, paint, part);
}

namespace {

// The line's two edges at each of its points, on the left and on the right, for a width of 1. At a
// bend both pieces meet on its half angle, so that nothing is covered twice.
std::vector<Vec2> Rungs(std::span<const Vec2> points) {
  // Needs two points or more, which both callers check. Points that coincide have no direction and
  // get a fixed one instead of a division by zero.
  auto direction = [&](std::size_t i) {
    Vec2 way = points[i + 1] - points[i];
    float length = way.Length();
    return length > 0 ? way / length : Vec2{1, 0};
  };
  std::vector<Vec2> rungs;
  for (std::size_t i = 0; i < points.size(); ++i) {
    Vec2 before = direction(i == 0 ? 0 : i - 1);
    Vec2 after = direction(std::min(i, points.size() - 2));
    Vec2 sum = before + after;
    float length = sum.Length();
    // Where the line turns back on itself the two directions cancel out, so the later one is
    // taken.
    Vec2 way = length > 0.2f ? sum / length : after;
    // Keeps the width even through a bend: a right angle needs 1 / 0.707 = 1.41. At sharp bends it
    // ends at 2.5, or the tip would shoot far out.
    float stretch = 1 / std::max(0.4f, way.x * after.x + way.y * after.y);
    rungs.push_back(Vec2{-way.y, way.x} * stretch);
  }
  return rungs;
}

}  // namespace

void Canvas::DrawLine(const Affine& place, std::span<const Vec2> points, float width,
                      const Paint& paint) {
  if (points.size() < 2 || width <= 0) return;
  // Across the line: clear, full, full, clear.
  float soft = std::min(1.5f, width / 2), half = width / 2;
  // The fade lies half inside and half outside the edge: a width of 10 is full up to 4.25 from the
  // middle and clear at 5.75.
  std::array<float, 4> across{half + soft / 2, half - soft / 2, -half + soft / 2, -half - soft / 2};
  std::array<float, 4> alpha{0, 1, 1, 0};
  std::vector<Vec2> rungs = Rungs(points);
  std::vector<Corner> corners;
  for (std::size_t i = 1; i < points.size(); ++i) {
    auto corner = [&](std::size_t point, int n) {
      return Corner{points[point] + rungs[point] * across[n],
                    {0.5f, 0.5f},
                    paint.colour.WithAlpha(paint.colour.a * alpha[n])};
    };
    for (int n = 0; n < 3; ++n) {
      Corner a = corner(i - 1, n), b = corner(i - 1, n + 1), c = corner(i, n), d = corner(i, n + 1);
      corners.insert(corners.end(), {a, b, d, a, d, c});
    }
  }
  DrawTriangles(Picture::Plain(), place, corners, paint.blend);
}

void Canvas::DrawLine(const Picture& across, const Affine& place, std::span<const Vec2> points,
                      float width, const Paint& paint) {
  if (points.size() < 2 || width <= 0) return;
  std::vector<Vec2> rungs = Rungs(points);
  std::vector<Corner> corners;
  for (std::size_t i = 1; i < points.size(); ++i) {
    auto corner = [&](std::size_t point, float side) {
      // Side 1, the picture's top, is on the left of the line's direction. Only the picture's
      // middle column is used, so nothing changes along the line.
      return Corner{
          points[point] + rungs[point] * (width * (side - 0.5f)), {0.5f, side}, paint.colour};
    };
    Corner a = corner(i - 1, 1), b = corner(i - 1, 0), c = corner(i, 1), d = corner(i, 0);
    corners.insert(corners.end(), {a, b, d, a, d, c});
  }
  DrawTriangles(across, place, corners, paint.blend);
}

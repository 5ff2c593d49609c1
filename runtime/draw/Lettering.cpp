#include "runtime/draw/Lettering.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb-ft.h>
#include <hb.h>

#include <algorithm>
#include <limits>
#include <map>
#include <mutex>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/draw/Font.h"

namespace {

// One line of text in heights of a capital, y up.
struct Outline {
  struct Point {
    char command;  // of SVG, or a space for a curve's further points
    Vec2 at;
  };
  std::vector<Point> points;
  Vec2 pen;
  float unit = 1;

  static int Add(void* self, char command, std::initializer_list<const FT_Vector*> vectors) {
    auto& outline = *static_cast<Outline*>(self);
    for (const FT_Vector* v : vectors) {
      Vec2 at{static_cast<float>(v->x), static_cast<float>(v->y)};
      outline.points.push_back({std::exchange(command, ' '), outline.pen + at * outline.unit});
    }
    return 0;
  }
};

// Faces of their own: those of Font belong to the main thread.
FT_Face LetteringFace(const std::string& font) {
  static auto* faces = new std::map<std::string, FT_Face>;  // worker threads may outlive main
  auto [known, isNew] = faces->try_emplace(font);
  if (isNew) known->second = Font::Open(font);
  if (!known->second) Log::WarnOnce(Str("The font ", font, " is missing"));
  return known->second;
}

Outline SetLine(FT_Face face, std::string_view text, float spacing) {
  using V = const FT_Vector*;
  static constexpr FT_Outline_Funcs kSteps{
      [](V to, void* self) { return Outline::Add(self, 'M', {to}); },
      [](V to, void* self) { return Outline::Add(self, 'L', {to}); },
      [](V a, V to, void* self) { return Outline::Add(self, 'Q', {a, to}); },
      [](V a, V b, V to, void* self) { return Outline::Add(self, 'C', {a, b, to}); },
      0,
      0};
  Outline line;
  FT_Load_Char(face, 'H', FT_LOAD_NO_SCALE);
  line.unit = 1 / std::max(1.f, static_cast<float>(face->glyph->metrics.horiBearingY));

  hb_face_t* tables = hb_ft_face_create_referenced(face);
  hb_font_t* shaper = hb_font_create(tables);
  hb_buffer_t* buffer = hb_buffer_create();
  hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), 0, -1);
  hb_buffer_guess_segment_properties(buffer);
  hb_shape(shaper, buffer, nullptr, 0);
  unsigned count = 0;
  const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, nullptr);
  for (unsigned i = 0; i < count; i++) {
    if (FT_Load_Glyph(face, glyphs[i].codepoint, FT_LOAD_NO_SCALE) == 0) {
      FT_Outline_Decompose(&face->glyph->outline, &kSteps, &line);
    }
    line.pen.x += static_cast<float>(places[i].x_advance) * line.unit + spacing;
  }
  hb_buffer_destroy(buffer);
  hb_font_destroy(shaper);
  hb_face_destroy(tables);
  return line;
}

std::vector<Outline> SetLines(const Lettering& words) {
  static std::mutex lock;
  std::lock_guard guard(lock);
  FT_Face face = LetteringFace(words.font);
  if (!face) face = LetteringFace("DejaVuSans-Bold");
  if (!face) return {};
  std::string text = words.text;
  int line = 1;
  for (char& c : text) {
    if (c == '/' && ++line > words.lines) c = ' ';
  }
  std::vector<Outline> lines;
  for (std::string_view part : Split(text, '/'))
    lines.push_back(SetLine(face, part, words.spacing));
  return lines;
}

}  // namespace

std::vector<std::string> Lettering::Paths() const {
  std::vector<Outline> outlines = SetLines(*this);
  float half = 0.01f, down = 0;
  for (const Outline& line : outlines) half = std::max(half, line.pen.x / 2);
  float middle = (1 - leading * static_cast<float>(outlines.size() - 1)) / 2;

  constexpr float kFar = std::numeric_limits<float>::max();
  Vec2 low{kFar, kFar}, high{-kFar, -kFar};
  for (Outline& line : outlines) {
    for (auto& [command, at] : line.points) {
      at = at - Vec2{line.pen.x / 2, down + middle};
      float across = at.x / half;  // -1 to 1
      at.x += slant * at.y;
      at.y = at.y * (1 + flare * across * across) - arch * across * across + rise * across / 2;
      low = {std::min(low.x, at.x), std::min(low.y, at.y)};
      high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    down += leading;
  }
  if (high.x <= low.x || high.y <= low.y) return {};

  Vec2 fit{size.x / (high.x - low.x), size.y / (high.y - low.y)};
  fit = {std::min(fit.x, fit.y * stretch), std::min(fit.y, fit.x * stretch)};
  Vec2 from = (low + high) / 2, to = corner + size / 2;
  std::vector<std::string> paths;
  for (const Outline& line : outlines) {
    std::string& path = paths.emplace_back();
    for (const auto& [command, at] : line.points) {
      if (command == 'M' && !path.empty()) path += 'Z';
      path += command;
      path += Str(to.x + (at.x - from.x) * fit.x, ",", to.y - (at.y - from.y) * fit.y);
    }
    if (!path.empty()) path += 'Z';
  }
  return paths;
}

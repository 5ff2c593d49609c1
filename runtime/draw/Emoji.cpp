#include "runtime/draw/Emoji.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <hb-ft.h>
#include <hb.h>

#include <algorithm>
#include <cstring>
#include <mutex>

#include "core/Log.h"
#include "runtime/draw/Font.h"

namespace {

struct EmojiFace {
  std::mutex lock;
  FT_Face face = Font::Open(Emoji::kFont);
  hb_font_t* shaper = nullptr;
  EmojiFace() {
    if (!face) {
      Log::WarnOnce("The font NotoColorEmoji is missing: no pictures of symbols");
      return;
    }
    if (face->num_fixed_sizes > 0) FT_Select_Size(face, 0);
    shaper = hb_ft_font_create_referenced(face);
  }
  static EmojiFace& Get() {
    static EmojiFace* face = new EmojiFace;  // worker threads may outlive main
    return *face;
  }
};

}  // namespace

bool Emoji::Has(char32_t code) {
  EmojiFace& emoji = EmojiFace::Get();
  std::lock_guard guard(emoji.lock);
  return emoji.face && FT_Get_Char_Index(emoji.face, code) != 0;
}

Pixels Emoji::Draw(std::string_view text, int size) {
  Pixels strike;
  {
    EmojiFace& emoji = EmojiFace::Get();
    std::lock_guard guard(emoji.lock);
    if (!emoji.face) return {};
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), 0, -1);
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(emoji.shaper, buffer, nullptr, 0);
    unsigned count = 0;
    hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    unsigned glyph = count ? glyphs[0].codepoint : 0;
    hb_buffer_destroy(buffer);
    if (glyph == 0 || FT_Load_Glyph(emoji.face, glyph, FT_LOAD_COLOR)) return {};
    const FT_Bitmap& bitmap = emoji.face->glyph->bitmap;
    if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA || bitmap.width == 0) return {};
    // A frame of nothing around it, square, so that scaling leaves soft edges.
    int width = static_cast<int>(bitmap.width), height = static_cast<int>(bitmap.rows);
    int side = std::max(width, height);
    strike = Pixels(side, side);
    for (int y = 0; y < height; y++) {
      std::memcpy(strike.Row(y + (side - height) / 2) + (side - width) / 2,
                  bitmap.buffer + static_cast<std::ptrdiff_t>(y) * bitmap.pitch,
                  static_cast<std::size_t>(width) * 4);
    }
  }
  return strike.Resized(std::max(1, size), std::max(1, size));
}

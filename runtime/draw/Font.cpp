#include "runtime/draw/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_TRUETYPE_TABLES_H
#include <hb-ft.h>
#include <hb.h>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <mutex>
#include <vector>

#include "core/Log.h"
#include "core/Text.h"

namespace {

constexpr int kUnits = 1000;  // the size at which widths are measured
constexpr char kEmojiFont[] = "NotoColorEmoji";

FT_Library Library() {
  static FT_Library library = [] {
    FT_Library made = nullptr;
    FT_Init_FreeType(&made);
    return made;
  }();
  return library;
}

const std::map<std::string, std::string>& Files() {
  static const std::map<std::string, std::string> files = [] {
    std::map<std::string, std::string> found;
    std::error_code error;
    auto options = std::filesystem::directory_options::skip_permission_denied;
    for (const char* root : {"/usr/share/fonts", "/usr/local/share/fonts"}) {
      std::filesystem::recursive_directory_iterator at(root, options, error), end;
      for (; !error && at != end; at.increment(error)) {
        std::string kind = at->path().extension();
        if (kind == ".ttf" || kind == ".otf") found.emplace(at->path().stem(), at->path());
      }
    }
    return found;
  }();
  return files;
}

FT_Face Open(const std::string& name) {
  auto file = Files().find(name);
  FT_Face face = nullptr;
  if (file == Files().end() || FT_New_Face(Library(), file->second.c_str(), 0, &face)) return nullptr;
  return face;
}

// For letters that the game's own fonts lack, as in players' names.
const std::vector<std::string> kOthers = {"DejaVuSans-Bold", "DroidSansFallbackFull"};

struct EmojiFace {
  std::mutex lock;
  FT_Face face = Open(kEmojiFont);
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

Font::Font(FT_FaceRec_* face, hb_font_t* shaper) : face_(face), shaper_(shaper) {
  auto* table = static_cast<TT_OS2*>(FT_Get_Sfnt_Table(face, FT_SFNT_OS2));
  if (table && table->sCapHeight > 0) {
    capHeight_ = static_cast<float>(table->sCapHeight) / face->units_per_EM;
  }
}

Font::~Font() {
  hb_font_destroy(shaper_);
  FT_Done_Face(face_);
}

Font& Font::Find(const std::string& name) {
  static std::map<std::string, std::unique_ptr<Font>>* fonts =
      new std::map<std::string, std::unique_ptr<Font>>;
  std::unique_ptr<Font>& font = (*fonts)[name];
  if (font) return *font;
  FT_Face face = Open(name);
  if (!face) {
    Log::WarnOnce(Str("Font missing: ", name));
    for (const auto& [other, path] : Files()) {
      if (other != kEmojiFont && (face = Open(other))) break;
    }
    if (!face) {
      Log::Error("No font on this machine: install fonts-lato");
      std::exit(1);
    }
  }
  // Measures come from the file itself, as the face changes its size with each sheet of letters.
  hb_face_t* measures = hb_ft_face_create_referenced(face);
  hb_font_t* shaper = hb_font_create(measures);
  hb_face_destroy(measures);
  hb_font_set_scale(shaper, kUnits, kUnits);
  font.reset(new Font(face, shaper));
  return *font;
}

bool Font::Has(char32_t code) const { return FT_Get_Char_Index(face_, code) != 0; }

Font* Font::For(char32_t code) {
  if (code < 0x250 || Has(code)) return this;
  if (code >= 0x2190 && Emoji::Has(code)) return nullptr;
  for (const std::string& name : kOthers) {
    if (!Files().contains(name)) continue;
    Font& other = Find(name);
    if (other.Has(code)) return &other;
  }
  return this;
}

float Font::Advance(char32_t code, char32_t next) {
  auto [found, isNew] = advances_.try_emplace(static_cast<std::uint64_t>(code) << 32 | next);
  if (!isNew) return found->second;
  hb_buffer_t* buffer = hb_buffer_create();
  std::uint32_t pair[2] = {code, next};
  hb_buffer_add_codepoints(buffer, pair, 2, 0, next ? 2 : 1);
  hb_buffer_guess_segment_properties(buffer);
  hb_feature_t whole{HB_TAG('l', 'i', 'g', 'a'), 0, 0, static_cast<unsigned>(-1)};
  hb_shape(shaper_, buffer, &whole, 1);
  unsigned count = 0;
  hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
  found->second = count ? static_cast<float>(places[0].x_advance) / kUnits : 0;
  hb_buffer_destroy(buffer);
  return found->second;
}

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

std::u32string Decode(std::string_view text) {
  std::u32string out;
  out.reserve(text.size());
  for (std::size_t i = 0; i < text.size();) {
    unsigned char first = static_cast<unsigned char>(text[i++]);
    if (first < 0x80) {
      out += first;
      continue;
    }
    int more = first >= 0xf0 && first < 0xf5 ? 3 : first >= 0xe0 && first < 0xf0 ? 2
               : first >= 0xc2 && first < 0xe0 ? 1 : -1;
    char32_t code = more < 0 ? 0 : first & (0x3f >> more);
    int read = 0;
    while (read < more && i < text.size() && (text[i] & 0xc0) == 0x80) {
      code = code << 6 | (text[i++] & 0x3f), read++;
    }
    static constexpr char32_t kLeast[] = {0, 0x80, 0x800, 0x10000};
    bool good = more > 0 && read == more && code >= kLeast[more] && code < 0x110000 &&
                (code < 0xd800 || code > 0xdfff);
    out += good ? code : U'\xfffd';
  }
  return out;
}

std::string Encode(char32_t code) {
  std::string out;
  if (code < 0x80) return out += static_cast<char>(code);
  int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
  static constexpr int kMarks[] = {0, 0xc0, 0xe0, 0xf0};
  out += static_cast<char>(kMarks[more] | code >> 6 * more);
  while (more-- > 0) out += static_cast<char>(0x80 | (code >> 6 * more & 0x3f));
  return out;
}

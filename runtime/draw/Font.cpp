#include "runtime/draw/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_TRUETYPE_TABLES_H
#include <hb-ft.h>
#include <hb.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <vector>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/draw/Emoji.h"

namespace {

constexpr int kUnits = 1000;  // the size at which widths are measured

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

// For letters that the game's own fonts lack, as in players' names.
const std::vector<std::string> kOthers = {"DejaVuSans-Bold", "DroidSansFallbackFull"};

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

FT_FaceRec_* Font::Open(const std::string& name) {
  static std::mutex lock;
  std::lock_guard guard(lock);
  auto file = Files().find(name);
  FT_Face face = nullptr;
  if (file == Files().end() || FT_New_Face(Library(), file->second.c_str(), 0, &face))
    return nullptr;
  return face;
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
      if (other != Emoji::kFont && (face = Open(other))) break;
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

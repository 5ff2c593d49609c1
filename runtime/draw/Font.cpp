#include "runtime/draw/Font.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_TRUETYPE_TABLES_H
#include <hb-ft.h>
#include <hb.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/Cache.h"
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

std::filesystem::path FileOf(const FcPattern* font) {
  FcChar8* file = nullptr;
  FcPatternGetString(font, FC_FILE, 0, &file);
  return file ? reinterpret_cast<const char*>(file) : "";
}

using FontPattern = std::unique_ptr<FcPattern, decltype(&FcPatternDestroy)>;

FontPattern ReadPattern(const std::string& text) {
  return {FcNameParse(reinterpret_cast<const FcChar8*>(text.c_str())), FcPatternDestroy};
}

// The system's and the user's, by their names.
const std::map<std::string, std::string>& Files() {
  static const auto* files = [] {
    auto* found = new std::map<std::string, std::string>;  // worker threads may outlive main
    FcObjectSet* wanted = FcObjectSetBuild(FC_FILE, nullptr);
    FcFontSet* fonts = FcFontList(nullptr, ReadPattern("").get(), wanted);
    for (int i = 0; fonts && i < fonts->nfont; ++i) {
      std::filesystem::path file = FileOf(fonts->fonts[i]);
      std::string kind = file.extension();
      if (kind == ".ttf" || kind == ".otf" || kind == ".ttc") found->emplace(file.stem(), file);
    }
    if (fonts) FcFontSetDestroy(fonts);
    FcObjectSetDestroy(wanted);
    return found;
  }();
  return *files;
}

// None when there is no such font. Packages lose weights from one Debian to the next: then it is
// the heaviest that the family still has.
std::string FileOf(const std::string& name) {
  if (auto file = Files().find(name); file != Files().end()) return file->second;
  const std::string family = name.substr(0, name.find('-'));
  for (const char* slant : {name.ends_with("Italic") ? "Italic" : "", ""}) {
    for (const char* weight : {"Black", "ExtraBold", "Bold", "SemiBold", "Medium", "Regular"}) {
      auto file = Files().find(Str(family, "-", weight, slant));
      if (file != Files().end()) return file->second;
    }
  }
  return "";
}

// The font that the system would take for a letter that ours lack, as in players' names.
const std::string& SystemFontFor(char32_t code) {
  static std::map<char32_t, std::string> names;
  auto [name, isNew] = names.try_emplace(code);
  if (!isNew) return name->second;
  char text[80];
  std::snprintf(text, sizeof text, "sans-serif:bold:color=false:outline=true:charset=%x",
                unsigned{code});
  FontPattern wanted = ReadPattern(text);
  if (!wanted) return name->second;
  FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
  FcDefaultSubstitute(wanted.get());
  FcResult result;
  FontPattern best(FcFontMatch(nullptr, wanted.get(), &result), FcPatternDestroy);
  if (best && Files().contains(FileOf(best.get()).stem())) name->second = FileOf(best.get()).stem();
  return name->second;
}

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
  const std::string file = FileOf(name);
  FT_Face face = nullptr;
  return file.empty() || FT_New_Face(Library(), file.c_str(), 0, &face) ? nullptr : face;
}

std::uint64_t Font::Version() {
  static const std::uint64_t version = [] {
    std::uint64_t hash = 0;
    std::error_code error;
    for (const auto& [name, file] : Files()) {
      hash = Cache::Hash(Str(name, " ", std::filesystem::file_size(file, error)), hash);
    }
    return hash;
  }();
  return version;
}

Font& Font::Find(const std::string& name) {
  static std::map<std::string, std::unique_ptr<Font>>* fonts =
      new std::map<std::string, std::unique_ptr<Font>>;
  std::unique_ptr<Font>& font = (*fonts)[name];
  if (font) return *font;
  FT_Face face = Open(name);
  if (!face) {
    Log::WarnOnce(Str("Font missing: ", name));
    face = Open(SystemFontFor('A'));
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
  const std::string& other = SystemFontFor(code);
  return !other.empty() && Find(other).Has(code) ? &Find(other) : this;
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

#pragma once
// A font of the system by its file's name, "Lato-Black": what is needed to set a line of text and to
// draw its letters. Letters that it lacks come from others, colour pictures from the emoji font.
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "runtime/draw/Pixels.h"

struct FT_FaceRec_;
struct hb_font_t;

class Font {
 public:
  static Font& Find(const std::string& name);  // another one when missing, logged once
  ~Font();

  // Widths are parts of the font's size. With the kerning towards the next letter.
  float Advance(char32_t code, char32_t next = 0);
  float CapHeight() const { return capHeight_; }

  // Which font draws this letter; none means a colour picture (see Emoji).
  Font* For(char32_t code);
  FT_FaceRec_* Face() { return face_; }

 private:
  Font(FT_FaceRec_* face, hb_font_t* shaper);
  bool Has(char32_t code) const;
  FT_FaceRec_* face_;
  hb_font_t* shaper_;
  float capHeight_ = 0.7f;
  std::unordered_map<std::uint64_t, float> advances_;
};

// Colour pictures of single letters, "🐺", from the system's emoji font. Safe on any thread.
namespace Emoji {
// As large as asked, square; empty when the font lacks it.
Pixels Draw(std::string_view text, int size);
bool Has(char32_t code);
constexpr float kAdvance = 1.18f;  // in a line of text, as part of the font's size
}  // namespace Emoji

// The letters of a UTF-8 text; a bad byte becomes U+FFFD.
std::u32string Decode(std::string_view text);
std::string Encode(char32_t code);

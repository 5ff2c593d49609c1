#pragma once
// A font of the system by its file's name, "Lato-Black": what is needed to set a line of text and
// to draw its letters. Letters that it lacks come from others, colour pictures from the emoji font.
#include <cstdint>
#include <string>
#include <unordered_map>

struct FT_FaceRec_;
struct hb_font_t;

class Font {
 public:
  static Font& Find(const std::string& name);         // another one when missing, logged once
  static FT_FaceRec_* Open(const std::string& name);  // none when missing; on any thread
  static std::uint64_t Version();  // differs when fonts come, go or change; on any thread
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

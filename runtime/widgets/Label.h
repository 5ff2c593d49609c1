#pragma once
// Shows a text, in a style of assets/styles.json. It begins, ends or has its middle where its
// object stands, as `align` and `vertical` say; `size` only limits it:
//
//   <Label text="PLAY" style="button" fontSize="44" size="220 60"/>       shrinks to fit
//   <Label text="Once upon ..." align="Left" size="600 0" lines="0"/>     breaks between words
//   <Label key="shop_title"/>                                             the game's own text
//
// Colours inside a text: "[FFD700]gold[-]" or "<color=#FFD700>gold</color>"; sizes: "<size=150%>".
// A label of fontSize 1 takes its size from its object's scale (see Widget.h).
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "runtime/draw/Canvas.h"
#include "runtime/widgets/Widget.h"

NAMED_ENUM(VerticalAlign, Top, Middle, Bottom)

class PlainText;

class Label : public Widget {
 public:
  static void Describe(ClassTable<Label>& t);

  const std::string& Text() const { return text_; }
  void SetText(const std::string& text) { Change(text_, text); }
  void SetText(const PlainText& words);  // what a person wrote is no markup
  // The text that goes with a key in the player's language, until a text of its own is set.
  const std::string& Key() const { return key_; }
  void SetKey(const std::string& key);
  using Translator = std::function<std::string(std::string_view key, std::string_view otherwise)>;
  static void SetTranslator(Translator translator);  // the game's
  void OnLocalize();                                 // the language has changed

  const std::string& Style() const { return style_; }
  void SetStyle(const std::string& style);
  void SetOwnStyle(const TextStyle& style);
  const TextStyle& CurrentStyle() const;
  float OutlineAlpha() const { return outlineAlpha_; }
  void SetOutlineAlpha(float alpha);

  float FontSize() const { return fontSize_; }
  void SetFontSize(float size) { Change(fontSize_, size); }
  ::Align Align() const { return align_; }
  void SetAlign(::Align align);
  VerticalAlign Vertical() const { return vertical_; }
  void SetVertical(VerticalAlign vertical);
  // Into how many lines words may be broken; 0 is any number. Line ends in the text always count.
  int Lines() const { return lines_; }
  void SetLines(int lines) { Change(lines_, lines); }
  float LineSpacing() const { return lineSpacing_; }
  void SetLineSpacing(float spacing) { Change(lineSpacing_, spacing); }
  // False: what is too long reaches over its limits, and lines too many are left out.
  bool Shrinks() const { return shrinks_; }
  void SetShrinks(bool shrinks) { Change(shrinks_, shrinks); }

  int letters = -1;  // how many of them show; all below 0
  int CountLetters();
  int CountLines();
  float ShownFontSize();  // after shrinking

  Vec2 Size() override;
  Vec2 NaturalSize() override;
  void Draw(Canvas& canvas) override;

 protected:
  // Draws what was laid out; a label of another look does so in its own way.
  virtual void Print(Canvas& canvas, const TextBlock& block, Vec2 origin, float height);

 private:
  template <class T>
  void Change(T& field, const T& value) {
    if (field == value) return;
    field = value;
    isSet_ = false;
  }
  void Restyle();
  Vec2 Limits() const;  // in local units
  void Set();           // lays the text out when something has changed
  void LeaveOutLinesAfter(int count);

  std::string text_, key_, style_ = "body";
  std::unique_ptr<TextStyle> ownStyle_, faded_;  // the latter with a fainter outline
  float fontSize_ = 32, outlineAlpha_ = 1, lineSpacing_ = 1.1f;
  ::Align align_ = ::Align::Centre;
  VerticalAlign vertical_ = VerticalAlign::Middle;
  int lines_ = 1;
  bool shrinks_ = true;

  bool isSet_ = false;
  Vec2 setFor_;  // the limits
  TextBlock block_;
  float height_ = 0;  // the font's size after shrinking
};

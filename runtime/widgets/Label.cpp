/*
 * Lays out a text within the label's limits and draws it. Setters mostly just clear isSet_; Set
 * does the work when a size, a count or a drawing is next asked for, and leaves the result in
 * block_ and height_. The block is measured in font heights, so its real size is block_.size times
 * height_. A text too large is either shrunk or loses its surplus lines.
 */
#include "runtime/widgets/Label.h"

#include <algorithm>
#include <cmath>

#include "core/Text.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/PlainText.h"

REGISTER_COMPONENT(Label, Widget)

void Label::Describe(ClassTable<Label>& t) {
  void (Label::*setText)(const std::string&) = &Label::SetText;
  t.Field("text", &Label::Text, setText).Field("key", &Label::Key, &Label::SetKey, "text");
  t.Field("style", &Label::Style, &Label::SetStyle);
  t.Field("fontSize", &Label::FontSize, &Label::SetFontSize);
  t.Field("align", &Label::Align, &Label::SetAlign);
  t.Field("vertical", &Label::Vertical, &Label::SetVertical);
  t.Field("lines", &Label::Lines, &Label::SetLines);
  t.Field("lineSpacing", &Label::LineSpacing, &Label::SetLineSpacing);
  t.Field("shrinks", &Label::Shrinks, &Label::SetShrinks).Field("letters", &Label::letters);
  t.Field("outlineAlpha", &Label::OutlineAlpha, &Label::SetOutlineAlpha);
  t.Call("SetText", setText).Call("OnLocalize", &Label::OnLocalize);
}

namespace {

// Inside a function, so that it exists by its first use, in whatever order the program's statics
// are made.
Label::Translator& TheTranslator() {
  static Label::Translator translator;
  return translator;
}

}  // namespace

void Label::SetTranslator(Translator translator) { TheTranslator() = std::move(translator); }

void Label::SetText(const PlainText& words) { SetText(words.AsMarkup()); }

// The label's own text has to go, as Set prefers it to the key. An empty key leaves it alone.
// Without a translator the key itself shows.
void Label::SetKey(const std::string& key) {
  key_ = key;
  if (!key.empty()) text_.clear();
  isSet_ = false;
}

void Label::OnLocalize() { isSet_ = false; }

void Label::SetStyle(const std::string& style) {
  style_ = style;
  ownStyle_.reset();
  Restyle();
}

void Label::SetOwnStyle(const TextStyle& style) {
  ownStyle_ = std::make_unique<TextStyle>(style);
  Restyle();
}

void Label::SetOutlineAlpha(float alpha) {
  // In steps: letters are drawn anew for each style.
  alpha = std::round(std::clamp(alpha, 0.f, 1.f) * 8) / 8;
  // 0.3 becomes 0.25, for instance. A whole fade passes through 9 values at most.
  if (alpha == outlineAlpha_) return;
  outlineAlpha_ = alpha;
  Restyle();
}

// The faded copy is dropped before CurrentStyle is asked, or the new one would be made from it and
// fade twice. It is a copy of the style as it is now, so each change of style has to come through
// here.
void Label::Restyle() {
  isSet_ = false;
  faded_.reset();
  if (outlineAlpha_ == 1) return;
  faded_ = std::make_unique<TextStyle>(CurrentStyle());
  faded_->outlineColour.a *= outlineAlpha_;
}

const TextStyle& Label::CurrentStyle() const {
  return faded_ ? *faded_ : ownStyle_ ? *ownStyle_ : TextStyle::Find(style_);
}

// Also overwrites the pivot: a value of 1 gives 0.5, the middle. Draw shares out the free room by
// the same halves.
void Label::SetAlign(::Align align) {
  Change(align_, align);
  pivot.x = static_cast<float>(align) / 2;
}

void Label::SetVertical(VerticalAlign vertical) {
  Change(vertical_, vertical);
  pivot.y = 1 - static_cast<float>(vertical) / 2;
}

// With a font size of 1 the object's scale sets the size of the letters, so the limits are taken
// into its units: 400 at a scale of 40 leaves 10. A scale of 0 gives 0, which means no limit.
Vec2 Label::Limits() const {
  if (fontSize_ != 1 || size == Vec2()) return size;
  Vec3 scale = Owner()->Scale();
  return {scale.x != 0 ? size.x / std::abs(scale.x) : 0,
          scale.y != 0 ? size.y / std::abs(scale.y) : 0};
}

static float WidestWord(const std::string& text, const TextStyle& style) {
  float widest = 0;
  for (std::string_view word : Split(text, ' ')) {
    widest = std::max(widest, Canvas::LayOut(word, style, Align::Left).size.x);
  }
  return widest;
}

// Does nothing while neither the content nor the limits have changed, so it may be called before
// every use.
void Label::Set() {
  Vec2 limits = Limits();
  if (isSet_ && limits == setFor_) return;
  isSet_ = true;
  setFor_ = limits;
  std::string shown = !text_.empty() ? text_ : key_;
  if (text_.empty() && !key_.empty() && TheTranslator()) shown = TheTranslator()(key_, key_);

  const TextStyle& style = CurrentStyle();
  bool breaks = lines_ != 1 && limits.x > 0;
  int mostLines = lines_ == 0 ? 1 << 20 : lines_;
  // Line breaks written in the text are always granted: two of them make three lines, even where
  // one is asked for.
  mostLines =
      std::max(mostLines, 1 + static_cast<int>(std::count(shown.begin(), shown.end(), '\n')));
  float unit = fontSize_ == 1 ? std::abs(Owner()->Scale().y) : 1;
  height_ = fontSize_;
  auto inWidth = [&](float width) {
    return Canvas::LayOut(shown, style, align_, width, lineSpacing_, height_ * unit);
  };
  auto layOut = [&] { block_ = inWidth(breaks ? limits.x / height_ : 0); };
  // How many times too large the block is, by its worse side: 10 font heights at 30 in a limit of
  // 250 give 1.2. A side without a limit counts as 0.
  auto excess = [&] {
    float width = limits.x > 0 ? block_.size.x * height_ / limits.x : 0;
    float height = limits.y > 0 ? block_.size.y * height_ / limits.y : 0;
    return std::max(width, height);
  };
  layOut();
  // Without shrinking the font size stays, and the evening out of lines below is skipped too.
  if (!shrinks_) return LeaveOutLinesAfter(mostLines);
  // Somewhat smaller words read better than one that is split.
  if (breaks && block_.lines > 1) {
    // A widest word of 200 in a limit of 150 gives 0.75, and the font shrinks by that and a hair
    // more, against rounding. At 0.6 or less the words would get too small for this.
    const float room = limits.x / (WidestWord(shown, style) * height_);
    if (room < 1 && room > 0.6f) {
      height_ *= room * 0.999f;
      layOut();
    }
  }
  // Other sizes break elsewhere, so that the right one has to be searched for.
  for (int i = 0; breaks && i < 24 && (excess() > 1.001f || block_.lines > mostLines); ++i) {
    // 24 steps go down to about 23% of the size.
    height_ *= 0.94f;
    layOut();
  }
  // Takes off what is left in one go, since the excess grows evenly with the height. The line
  // breaks stay as they are. For a text that isn't broken this is all the shrinking there is.
  if (excess() > 1) height_ /= excess();

  // No short word is left for the last line, and around a middle all lines are of like length: the
  // narrowest room that needs no further line.
  if (!breaks || block_.lines == 1 || block_.glyphs.empty()) return;
  const bool isLastShort = block_.glyphs.back().position.x < block_.size.x / 3;
  if (align_ != ::Align::Centre && !isLastShort) return;
  // Halves the span between a width that is too narrow and the block's own, which fits. Between 4
  // and 10 it tries 7; if that needs another line, 8.5 comes next.
  float tooNarrow = WidestWord(shown, style) * 1.001f;  // or just enough
  for (int i = 0; i < 6 && tooNarrow < block_.size.x; ++i) {
    const float width = (tooNarrow + block_.size.x) / 2;
    TextBlock tried = inWidth(width);
    if (tried.lines == block_.lines) {
      block_ = std::move(tried);
    } else {
      tooNarrow = width;
    }
  }
}

// Cuts the block at the first letter of the line after the last one allowed. Lines are told apart
// by the y of their letters, which have to come line by line.
void Label::LeaveOutLinesAfter(int count) {
  if (block_.lines <= count) return;
  int line = 0;
  float at = 0;
  for (std::size_t i = 0; i < block_.glyphs.size(); ++i) {
    if (i > 0 && block_.glyphs[i].position.y == at) continue;
    at = block_.glyphs[i].position.y;
    if (++line <= count) continue;
    block_.glyphs.resize(i);
    if (i > 1) {  // "…" takes the room of two letters
      // With 41 letters left, the 40th becomes the mark and the 41st goes. The mark starts at the
      // left one of the two places.
      TextBlock::Glyph last = block_.glyphs[i - 1], &end = block_.glyphs[i - 2];
      end.position.x = std::min(end.position.x, last.position.x);
      end.code = U'…';
      block_.glyphs.pop_back();
    }
    // In font heights: 3 lines at a spacing of 1.2 make 3.4.
    block_.size.y = 1 + (count - 1) * lineSpacing_;
    block_.lines = count;
    return;
  }
}

// In these three and NaturalSize the comma makes Set run first, so that the values are up to date.
int Label::CountLetters() { return Set(), static_cast<int>(block_.glyphs.size()); }
int Label::CountLines() { return Set(), block_.lines; }
float Label::ShownFontSize() { return Set(), height_; }

Vec2 Label::NaturalSize() { return Set(), block_.size * height_; }

Vec2 Label::Size() {
  Vec2 limits = Limits(), natural = NaturalSize();
  return {limits.x > 0 ? limits.x : natural.x, limits.y > 0 ? limits.y : natural.y};
}

void Label::Draw(Canvas& canvas) {
  Set();
  if (block_.glyphs.empty() || letters == 0) return;
  Rect area = Area();
  // Negative when the text is larger than its area; centred, it then sticks out evenly on both
  // sides.
  Vec2 space = Vec2{area.width, area.height} - block_.size * height_;
  Vec2 origin{area.x + space.x * static_cast<float>(align_) / 2,
              area.Top() - space.y * static_cast<float>(vertical_) / 2};
  if (letters < 0 || letters >= static_cast<int>(block_.glyphs.size())) {
    return Print(canvas, block_, origin, height_);
  }
  // Shortens a copy. The origin comes from the whole block, so letters that appear one by one
  // don't shift those before them.
  TextBlock part = block_;
  part.glyphs.resize(letters);
  Print(canvas, part, origin, height_);
}

void Label::Print(Canvas& canvas, const TextBlock& block, Vec2 origin, float height) {
  canvas.DrawText(block, CurrentStyle(), Owner()->World(), origin, height, {colour});
}

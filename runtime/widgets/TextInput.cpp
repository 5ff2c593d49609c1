#include "runtime/widgets/TextInput.h"

#include <algorithm>
#include <cmath>

#include "core/Utf8.h"
#include "runtime/input/Clipboard.h"
#include "runtime/input/Keys.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(TextInput, TapArea)

void TextInput::Describe(ClassTable<TextInput>& t) {
  t.Field("text", &TextInput::Text, &TextInput::SetText).Field("hint", &TextInput::hint);
  t.Field("most", &TextInput::most).Field("password", &TextInput::password);
  t.Field("accepts", &TextInput::accepts).Field("onChange", &TextInput::onChange);
  t.Field("onEnter", &TextInput::onEnter).Field("onEnd", &TextInput::onEnd);
  t.Call("SetText", &TextInput::SetText).Call("OnPress", &TextInput::OnPress);
  t.Call("Focus", &TextInput::Focus).Call("Blur", &TextInput::Blur);
}

namespace {

Ref<TextInput> focused;

}  // namespace

TextInput* TextInput::Focused() { return focused; }

std::string TextInput::Text() const {
  std::string text;
  for (char32_t letter : text_) text += Encode(letter);
  return text;
}

void TextInput::SetText(const std::string& text) {
  text_ = Decode(text);
  caret_ = text_.size();
  Show();
}

void TextInput::Focus() {
  if (IsFocused() || !IsEnabled()) return;
  if (focused) focused->Blur();
  focused = this;
  blinksFrom_ = Time::RealNow();
  Show();
}

void TextInput::Blur() {
  if (!IsFocused()) return;
  focused = nullptr;
  first_ = 0;
  Show();
  onEnd.Fire();
}

void TextInput::OnEnabled() {
  TapArea::OnEnabled();
  Object* child = Owner()->Child("Label");
  label_ = child ? child->Get<Label>() : nullptr;
  if (label_) {
    textColour_ = label_->colour;
    Rect area = Area();
    float margin = area.height * 0.36f;
    label_->size = {area.width - 2 * margin, 0};
    label_->Owner()->SetPosition(Vec2{area.x + margin, area.Centre().y});
  }
  Show();
}

void TextInput::OnPress(bool pressed) {
  if (!pressed || !label_) return;
  Focus();
  Vec2 at = label_->Owner()->ToLocal(SceneView::ToWorld(Pointer::Position(), this)).XY();
  caret_ = first_;
  while (caret_ < text_.size() && Width(first_, caret_) + Width(caret_, caret_ + 1) / 2 < at.x) {
    ++caret_;
  }
  blinksFrom_ = Time::RealNow();
}

void TextInput::OnFrame() {
  if (!IsFocused()) return;
  if (Pointer::IsDown() && Pointer::Pressed() != this) return Blur();
  Edit();
}

bool TextInput::Accepts(char32_t letter) const {
  if (letter < ' ' || letter == 127) return false;
  auto among = [&](std::u32string_view some) { return some.find(letter) != some.npos; };
  bool isDigit = letter >= '0' && letter <= '9';
  bool isLetter = (letter | 32) >= 'a' && (letter | 32) <= 'z';
  switch (accepts) {
    case Letters::Any:
      return true;
    case Letters::Digits:
      return isDigit;
    case Letters::Number:
      return isDigit || (letter == '-' && caret_ == 0) ||
             (letter == '.' && text_.find(U'.') == text_.npos);
    case Letters::Name:
      return isDigit || isLetter || letter > 127 || among(U" '-_.");
    case Letters::Email:
      return isDigit || isLetter || among(U"!#$%&'*+-/=?^_`{|}~.") ||
             (letter == '@' && text_.find(U'@') == text_.npos);
  }
  return false;
}

void TextInput::Insert(const std::u32string& letters) {
  for (char32_t letter : letters) {
    if (most > 0 && text_.size() >= static_cast<std::size_t>(most)) return;
    if (!Accepts(letter)) continue;
    if (check) letter = check(text_, caret_, letter);
    if (letter) text_.insert(caret_++, 1, letter);
  }
}

void TextInput::Edit() {
  std::u32string before = text_;
  std::size_t caretBefore = caret_;
  if (Keys::IsHeld("Left Ctrl") || Keys::IsHeld("Right Ctrl")) {
    if (Keys::WasPressed("V")) Insert(Decode(Clipboard::Read()));
    bool cuts = Keys::WasPressed("X");
    if ((cuts || Keys::WasPressed("C")) && !password) Clipboard::Write(Text());
    if (cuts && !password) text_.clear(), caret_ = 0;
  } else {
    Insert(Decode(Keys::Typed()));
  }
  if (Keys::WasPressed("Backspace") && caret_ > 0) text_.erase(--caret_, 1);
  if (Keys::WasPressed("Delete") && caret_ < text_.size()) text_.erase(caret_, 1);
  if (Keys::WasPressed("Left") && caret_ > 0) --caret_;
  if (Keys::WasPressed("Right") && caret_ < text_.size()) ++caret_;
  if (Keys::WasPressed("Home")) caret_ = 0;
  if (Keys::WasPressed("End")) caret_ = text_.size();
  if (text_ != before || caret_ != caretBefore) {
    blinksFrom_ = Time::RealNow();
    Show();
  }
  Ref<TextInput> self = this;
  if (text_ != before) onChange.Fire();
  if (self && (Keys::WasPressed("Return") || Keys::WasPressed("Keypad Enter"))) {
    Blur();
    if (self) onEnter.Fire();
  } else if (self && Keys::BackWasPressed()) {
    Blur();
  }
}

std::string TextInput::Shown(std::size_t from, std::size_t to) const {
  std::string shown;
  for (std::size_t i = from; i < std::min(to, text_.size()); ++i) {
    if (password) {
      shown += "•";
      continue;
    }
    shown += Encode(text_[i]);
    // What the player writes is no mark-up: a letter without width keeps it from being read so.
    if (text_[i] == '[' || text_[i] == '<') shown += "\u200d";
  }
  return shown;
}

float TextInput::Width(std::size_t from, std::size_t to) const {
  if (!label_ || from >= to) return 0;
  std::string shown = Shown(from, to);
  return Canvas::LayOut(shown, label_->CurrentStyle(), Align::Left).size.x * label_->FontSize();
}

void TextInput::Show() {
  if (!label_) return;
  bool hints = text_.empty() && !IsFocused();
  label_->colour = hints ? textColour_.WithAlpha(textColour_.a * 0.5f) : textColour_;
  if (hints) return label_->SetText(hint);
  // Long texts show the part around the caret.
  float room = label_->size.x > 0 ? label_->size.x : 1e9f;
  first_ = std::min(first_, caret_);
  while (first_ < caret_ && Width(first_, caret_) > room) ++first_;
  std::size_t end = text_.size();
  while (end > caret_ && Width(first_, end) > room) --end;
  label_->SetText(Shown(first_, end));
}

void TextInput::Draw(Canvas& canvas) {
  if (!IsFocused() || !label_) return;
  if (std::fmod(Time::RealNow() - blinksFrom_, 1.0) > 0.55) return;
  float height = label_->FontSize() * 1.1f, width = std::max(2.f, height / 14);
  Rect area{Width(first_, caret_) - width / 2, -height / 2, width, height};
  canvas.Draw(Picture::Plain(), label_->Owner()->World(), area, {textColour_});
}

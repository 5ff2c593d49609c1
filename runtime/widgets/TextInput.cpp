#include "runtime/widgets/TextInput.h"

#include <algorithm>
#include <cmath>

#include "core/Utf8.h"
#include "runtime/draw/ReadingOrder.h"
#include "runtime/input/Clipboard.h"
#include "runtime/input/Keys.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/PlainText.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(TextInput, TapArea)

void TextInput::Describe(ClassTable<TextInput>& t) {
  t.Field("text", &TextInput::Text, &TextInput::SetText).Field("hint", &TextInput::hint);
  t.Field("most", &TextInput::most).Field("password", &TextInput::password);
  t.Field("accepts", &TextInput::accepts).Field("onChange", &TextInput::onChange);
  t.Field("onEnter", &TextInput::onEnter).Field("onEnd", &TextInput::onEnd);
  t.Call("SetText", &TextInput::SetText).Call("OnPress", &TextInput::OnPress);
  t.Call("OnDrag", &TextInput::OnDrag).Call("OnDoubleClick", &TextInput::OnDoubleClick);
  t.Call("Focus", &TextInput::Focus).Call("Blur", &TextInput::Blur);
}

namespace {

using Way = LineEditor::Way;
using By = LineEditor::By;

constexpr Colour kSelected{0.56f, 0.36f, 1, 0.75f};

Ref<TextInput> focused;

std::string Utf8(const std::u32string& letters) {
  std::string text;
  for (char32_t letter : letters) text += Encode(letter);
  return text;
}

}  // namespace

TextInput* TextInput::Focused() { return focused; }

std::string TextInput::Text() const { return Utf8(line_.Text()); }

void TextInput::SetText(const std::string& text) {
  line_ = LineEditor(Decode(text));
  Show();
}

void TextInput::Focus() {
  if (IsFocused() || !IsEnabled()) return;
  if (focused) focused->Blur();
  focused = this;
  Show();
}

void TextInput::Blur() {
  if (!IsFocused()) return;
  focused = nullptr;
  first_ = 0;
  composed_.clear();
  line_.MoveTo(line_.Caret());
  Show();
  onEnd.Fire();
}

void TextInput::OnEnabled() {
  TapArea::OnEnabled();
  Object* child = Owner()->Child("Label");
  if (!label_ && child) {
    label_ = child->Get<Label>();
    if (label_) textColour_ = label_->colour;
  }
  if (label_) {
    Rect area = Area();
    float margin = area.height * 0.36f;
    label_->size = {area.width - 2 * margin, 0};
    label_->Owner()->SetPosition(Vec2{area.x + margin, area.Centre().y});
  }
  Show();
}

// --- the mouse

std::size_t TextInput::PlaceUnderPointer() const {
  if (!label_ || !composed_.empty()) return line_.Caret();
  Vec2 world = SceneView::ToWorld(Pointer::Position(), this);
  float x = label_->Owner()->ToLocal(world).x;
  if (RunsLeft()) x = Width(first_, end_) - x;
  if (x < 0 && first_ > 0) return first_ - 1;  // what is hidden there comes into view
  std::size_t place = first_;
  while (place < end_ && Width(first_, place) + Width(place, place + 1) / 2 < x) ++place;
  return place == end_ && x > label_->size.x ? end_ + 1 : place;
}

void TextInput::OnPress(bool pressed) {
  if (!pressed) return;
  Focus();
  line_.MoveTo(PlaceUnderPointer(), Keys::IsHeld("Left Shift") || Keys::IsHeld("Right Shift"));
  Show();
}

void TextInput::OnDrag(Vec2 /*by*/) {
  line_.MoveTo(PlaceUnderPointer(), true);
  Show();
}

void TextInput::OnDoubleClick() {
  password ? line_.SelectAll() : line_.SelectWord();
  Show();
}

// --- the keyboard

bool TextInput::TakeKey(const KeyStroke& stroke) {
  const std::string& key = stroke.key;
  if (key.size() > 1 && key[0] == 'F') return false;  // F1, F2, ...
  if (key == "Return" || key == "Keypad Enter") {
    Ref<TextInput> self = this;
    Blur();
    if (self) onEnter.Fire();
  } else if (key == "Escape" || key == "AC Back") {
    Blur();
  } else if (key == "Tab") {
    FocusNext(stroke.shift ? Way::Back : Way::On);
  } else {
    Edit(stroke);
  }
  return true;
}

// In the order of the templates, which is that of reading. What is covered is passed over.
void TextInput::FocusNext(Way way) {
  std::vector<TextInput*> fields = Scenes::FindAll<TextInput>();
  if (way == Way::Back) std::ranges::reverse(fields);
  std::ranges::rotate(fields, std::ranges::find(fields, this));
  auto isOpen = [](TextInput* field) { return SceneView::PlaceToTap(field->Owner()).has_value(); };
  auto next = std::find_if(fields.begin() + !fields.empty(), fields.end(), isOpen);
  Ref<TextInput> field = next == fields.end() ? this : *next;
  field->Focus();
  if (!field) return;
  field->line_.SelectAll();
  field->Show();
}

void TextInput::Edit(const KeyStroke& stroke) {
  constexpr struct {
    const char* key;
    Way way;
    By by;
    bool erases = false;
  } kKeys[] = {{"Left", Way::Back, By::Letter},
               {"Right", Way::On, By::Letter},
               {"Home", Way::Back, By::Line},
               {"End", Way::On, By::Line},
               {"Backspace", Way::Back, By::Letter, true},
               {"Delete", Way::On, By::Letter, true}};
  LineEditor line = line_;
  for (const auto& known : kKeys) {
    if (stroke.key != known.key) continue;
    By by = stroke.control && known.by == By::Letter ? By::Word : known.by;
    if (password && by == By::Word) by = By::Line;  // tells nothing of what it hides
    known.erases ? line.Erase(known.way, by) : line.Move(known.way, by, stroke.shift);
  }
  if (stroke.control && !stroke.repeated) {
    if (stroke.key == "A") line.SelectAll();
    if (stroke.key == "V") return Write(Clipboard::Read());
    const bool cuts = stroke.key == "X";
    if ((cuts || stroke.key == "C") && line.Selects() && !password) {
      Clipboard::Write(Utf8(line.Selected()));
      if (cuts) line.Erase();
    }
  }
  Become(line);
}

void TextInput::Compose(std::string_view text) {
  composed_ = Decode(text);
  Show();
}

void TextInput::Write(std::string_view text) {
  if (!composed_.empty()) Compose("");
  LineEditor line = line_;
  if (line.Selects()) line.Erase();
  const LineEditor before = line;
  for (char32_t letter : Decode(text)) {
    if (most > 0 && line.Text().size() >= static_cast<std::size_t>(most)) break;
    if (!Accepts(line, letter)) continue;
    if (check) letter = check(line.Text(), line.Caret(), letter);
    if (letter) line.Insert(letter);
  }
  if (line != before) Become(line);  // what is refused replaces nothing
}

void TextInput::Become(LineEditor line) {
  if (line == line_) return;
  std::swap(line, line_);
  Show();
  if (line.Text() != line_.Text()) onChange.Fire();
}

bool TextInput::Accepts(const LineEditor& line, char32_t letter) const {
  if (letter < ' ' || letter == 127) return false;
  auto among = [&](std::u32string_view some) { return some.find(letter) != some.npos; };
  auto isFirst = [&] { return line.Text().find(letter) == std::u32string::npos; };
  bool isDigit = letter >= '0' && letter <= '9';
  bool isLetter = (letter | 32) >= 'a' && (letter | 32) <= 'z';
  switch (accepts) {
    case Letters::Any:
      return true;
    case Letters::Digits:
      return isDigit;
    case Letters::Number:
      return isDigit || (letter == '-' && line.Caret() == 0) || (letter == '.' && isFirst());
    case Letters::Name:
      return isDigit || isLetter || letter > 127 || among(U" '-_.");
    case Letters::Email:
      return isDigit || isLetter || among(U"!#$%&'*+-/=?^_`{|}~.") || (letter == '@' && isFirst());
  }
  return false;
}

// --- how it looks

std::string TextInput::Shown(std::size_t from, std::size_t to) const {
  const std::u32string& text = shown_.Text();
  std::string shown;
  for (std::size_t i = from; i < std::min(to, text.size()); ++i) {
    shown += password ? "•" : Encode(text[i]);
  }
  return PlainText(shown).AsMarkup();
}

float TextInput::Width(std::size_t from, std::size_t to) const {
  if (!label_ || from >= to) return 0;
  std::string shown = Shown(from, to);
  return Canvas::LayOut(shown, label_->CurrentStyle(), Align::Left).size.x * label_->FontSize();
}

void TextInput::Show() {
  blinksFrom_ = Time::RealNow();
  shown_ = line_;
  for (char32_t letter : composed_) shown_.Insert(letter);
  if (!label_) return;
  const std::size_t length = shown_.Text().size(), caret = shown_.Caret();
  bool hints = length == 0 && !IsFocused();
  label_->colour = hints ? textColour_.WithAlpha(textColour_.a * 0.5f) : textColour_;
  if (hints) return label_->SetText(hint);
  // Long texts show the part around the caret.
  float room = label_->size.x > 0 ? label_->size.x : 1e9f;
  first_ = std::min(first_, caret);
  while (first_ < caret && Width(first_, caret) > room) ++first_;
  end_ = length;
  while (end_ > caret && Width(first_, end_) > room) --end_;
  label_->SetText(Shown(first_, end_));
}

bool TextInput::RunsLeft() const {
  const std::u32string& text = shown_.Text();
  return !password && !text.empty() && ReadingOrder::RunsLeft(text.front());
}

float TextInput::PlaceOf(std::size_t letter) const {
  const float width = Width(first_, std::min(end_, letter));
  return RunsLeft() ? Width(first_, end_) - width : width;
}

float TextInput::StartOfComposed() const { return PlaceOf(shown_.Caret() - composed_.size()); }

Rect TextInput::CaretInWindow() {
  if (!label_) return {};
  auto inWindow = [this](const Object* of, Vec2 place) {
    return SceneView::ToWindow(of->ToWorld(place), this);
  };
  const float x = inWindow(label_->Owner(), {StartOfComposed(), 0}).x;
  const float top = inWindow(Owner(), {0, Area().Top()}).y;
  return {x, top, 1, inWindow(Owner(), {0, Area().y}).y - top};
}

void TextInput::Draw(Canvas& canvas) {
  if (!IsFocused() || !label_) return;
  const float height = label_->FontSize() * 1.1f, line = std::max(2.f, height / 14);
  auto fill = [&](float from, float to, float thick, const Colour& colour) {
    if (from > to) std::swap(from, to);
    canvas.Draw(Picture::Plain(), label_->Owner()->World(), {from, -height / 2, to - from, thick},
                {colour});
  };
  if (shown_.Selects()) {
    fill(PlaceOf(shown_.From()), PlaceOf(shown_.To()), height, kSelected);
  }
  const float caret = PlaceOf(shown_.Caret());
  if (!composed_.empty()) fill(StartOfComposed(), caret, line, textColour_);
  if (std::fmod(Time::RealNow() - blinksFrom_, 1.0) > 0.55) return;
  fill(caret - line / 2, caret + line / 2, height, textColour_);
}

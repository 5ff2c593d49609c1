#pragma once
// A line that the player writes, with what a desktop's text fields know: selecting by Shift, mouse
// or Ctrl+A, the clipboard, and Tab to the next field. Enter, Escape or a tap elsewhere ends it.
//   <Object name="Name" base="ui/Input"><TextInput hint="Your name" most="16"/></Object>
#include <functional>
#include <string>

#include "core/Enum.h"
#include "runtime/scene/Event.h"
#include "runtime/widgets/LineEditor.h"
#include "runtime/widgets/TapArea.h"

class Label;
struct KeyStroke;

NAMED_ENUM(Letters, Any, Digits, Number, Name, Email)

class TextInput : public TapArea {
 public:
  static void Describe(ClassTable<TextInput>& t);

  std::string hint;       // shown while it is empty
  int most = 0;           // letters; 0 is any number
  bool password = false;  // shows dots, and never goes to the clipboard
  Letters accepts = Letters::Any;
  // Takes a letter that is put at a place of the text; answers it, another one, or 0 to refuse.
  std::function<char32_t(const std::u32string& text, std::size_t at, char32_t letter)> check;
  Event onChange, onEnter, onEnd;

  std::string Text() const;
  void SetText(const std::string& text);

  static TextInput* Focused();  // the keys are for it alone
  bool IsFocused() const { return Focused() == this; }
  void Focus();
  void Blur();
  // From the keyboard, while it has the focus. False for a key that a field has no use for.
  bool TakeKey(const KeyStroke& stroke);
  void Write(std::string_view text);
  void Compose(std::string_view text);  // shown at the caret until it is written, or empty
  // As high as the field, in pixels from the upper left; at the start of what is composed.
  Rect CaretInWindow();

  void OnEnabled() override;
  void OnDisabled() override { Blur(); }
  void OnPress(bool pressed);
  void OnDrag(Vec2 by);
  void OnDoubleClick();
  void Draw(Canvas& canvas) override;  // the selection and the caret

 private:
  bool Accepts(const LineEditor& line, char32_t letter) const;
  void Edit(const KeyStroke& stroke);
  void Become(LineEditor line);
  void FocusNext(LineEditor::Way way);
  void Show();
  std::size_t PlaceUnderPointer() const;
  float Width(std::size_t from, std::size_t to) const;  // of what shows of these letters
  std::string Shown(std::size_t from, std::size_t to) const;
  bool RunsLeft() const;                    // as Arabic does
  float PlaceOf(std::size_t letter) const;  // from the label's left end
  float StartOfComposed() const;

  LineEditor line_;
  std::u32string composed_;
  LineEditor shown_;                 // the line with it
  std::size_t first_ = 0, end_ = 0;  // the letters that show
  double blinksFrom_ = 0;
  Ref<Label> label_;  // of the object Label below it, which it keeps inside
  Colour textColour_;
};

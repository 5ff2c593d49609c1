#pragma once
// A line of text under somebody's hands: its letters, the caret, and what is selected beside it.
//
//   LineEditor line(U"Fog at sea");
//   line.Move(LineEditor::Way::Back, LineEditor::By::Word, true);  // selects "sea"
//   line.Insert(U'l');                                             // "Fog at l"
#include <algorithm>
#include <cstddef>
#include <string>
#include <utility>

class LineEditor {
 public:
  enum class Way { Back, On };
  enum class By { Letter, Word, Line };

  // The caret stands at the end.
  explicit LineEditor(std::u32string text = {}) : text_(std::move(text)) { MoveTo(text_.size()); }
  bool operator==(const LineEditor&) const = default;

  const std::u32string& Text() const { return text_; }
  std::size_t Caret() const { return caret_; }
  // The letters from the one up to the other are selected.
  std::size_t From() const { return std::min(caret_, anchor_); }
  std::size_t To() const { return std::max(caret_, anchor_); }
  bool Selects() const { return caret_ != anchor_; }
  std::u32string Selected() const { return text_.substr(From(), To() - From()); }

  // The caret takes the end of the selection along, or leaves it.
  void MoveTo(std::size_t place, bool selects = false);
  void Move(Way way, By by, bool selects = false);
  void SelectAll();
  void SelectWord();  // where the caret is

  // Both work on the selection, if there is one.
  void Insert(char32_t letter);
  void Erase(Way way = Way::Back, By by = By::Letter);

 private:
  std::size_t Next(Way way, By by) const;

  std::u32string text_;
  std::size_t caret_ = 0, anchor_ = 0;  // the selection's other end
};

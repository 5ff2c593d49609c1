#include "runtime/widgets/LineEditor.h"

#include "core/Utf8.h"

void LineEditor::MoveTo(std::size_t place, bool selects) {
  caret_ = std::min(place, text_.size());
  if (!selects) anchor_ = caret_;
}

void LineEditor::Move(Way way, By by, bool selects) {
  // Out of a selection the first step leads to its side.
  if (by == By::Letter && !selects && Selects()) return MoveTo(way == Way::Back ? From() : To());
  MoveTo(Next(way, by), selects);
}

void LineEditor::SelectAll() {
  MoveTo(0);
  MoveTo(text_.size(), true);
}

void LineEditor::SelectWord() {
  auto isWord = [this](std::size_t at) { return IsLetterOrDigit(text_[at]); };
  std::size_t from = caret_, to = caret_;
  while (from > 0 && isWord(from - 1)) --from;
  while (to < text_.size() && isWord(to)) ++to;
  MoveTo(from);
  MoveTo(to, true);
}

void LineEditor::Insert(char32_t letter) {
  if (Selects()) Erase();
  text_.insert(caret_, 1, letter);
  MoveTo(caret_ + 1);
}

void LineEditor::Erase(Way way, By by) {
  if (!Selects()) Move(way, by, true);
  text_.erase(From(), To() - From());
  MoveTo(From());
}

std::size_t LineEditor::Next(Way way, By by) const {
  const bool back = way == Way::Back;
  const std::size_t end = back ? 0 : text_.size();
  if (by == By::Line || caret_ == end) return end;
  std::size_t at = caret_;
  auto step = [&] { back ? --at : ++at; };
  if (by == By::Letter) return step(), at;
  // Over what lies between, then over the word.
  auto isWord = [&] { return IsLetterOrDigit(text_[back ? at - 1 : at]); };
  while (at != end && !isWord()) step();
  while (at != end && isWord()) step();
  return at;
}

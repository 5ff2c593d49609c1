#include "runtime/widgets/PlainText.h"

#include <algorithm>

#include "core/Json.h"
#include "core/Text.h"
#include "core/Utf8.h"
#include "runtime/draw/ReadingOrder.h"

// A joiner isn't drawn, but a bracket that it follows opens no tag.
PlainText::PlainText(std::string letters) : raw_(std::move(letters)) {
  for (char letter : raw_) {
    markup_ += letter;
    if (letter == '<' || letter == '[') markup_ += "\u200d";
  }
  if (std::ranges::any_of(Decode(raw_), ReadingOrder::RunsLeft)) {
    markup_ = ReadingOrder::Isolated(markup_);
  }
}

PlainText::operator FormatValue() const { return markup_; }
PlainText::operator Json() const { return raw_; }

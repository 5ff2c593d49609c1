#include "runtime/widgets/PlainText.h"

#include "core/Json.h"
#include "core/Text.h"

// A joiner isn't drawn, but a bracket that it follows opens no tag.
PlainText::PlainText(std::string letters) : raw_(std::move(letters)) {
  for (char letter : raw_) {
    markup_ += letter;
    if (letter == '<' || letter == '[') markup_ += "\u200d";
  }
}

PlainText::operator FormatValue() const { return markup_; }
PlainText::operator Json() const { return raw_; }

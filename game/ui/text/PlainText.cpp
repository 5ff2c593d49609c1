#include "game/ui/text/PlainText.h"

// A joiner isn't drawn, but a bracket that it follows opens no tag.
std::string PlainText(std::string_view words) {
  std::string plain;
  for (char letter : words) {
    plain += letter;
    if (letter == '<' || letter == '[') plain += "\u200d";
  }
  return plain;
}

#include "core/Utf8.h"

#include <glib.h>

std::u32string Decode(std::string_view text) {
  std::u32string out;
  out.reserve(text.size());
  while (!text.empty()) {
    gunichar letter = text[0] == 0 ? 0 : g_utf8_get_char_validated(text.data(), std::ssize(text));
    bool good = g_unichar_validate(letter);
    out += good ? letter : U'\xfffd';
    text.remove_prefix(good ? g_unichar_to_utf8(letter, nullptr) : 1);
  }
  return out;
}

std::string Encode(char32_t letter) {
  char bytes[6];
  return std::string(bytes, g_unichar_to_utf8(letter, bytes));
}

std::string ToLowerUtf8(std::string_view text) {
  std::string out;
  for (char32_t letter : Decode(text)) out += Encode(g_unichar_tolower(letter));
  return out;
}

bool IsLetterOrDigit(char32_t letter) { return g_unichar_isalnum(letter); }
bool IsWhiteSpace(char32_t letter) { return g_unichar_isspace(letter); }
bool IsPunctuation(char32_t letter) {
  GUnicodeType kind = g_unichar_type(letter);
  return kind >= G_UNICODE_CONNECT_PUNCTUATION && kind <= G_UNICODE_OPEN_PUNCTUATION;
}

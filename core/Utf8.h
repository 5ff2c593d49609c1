#pragma once
// Texts as single letters and back.
#include <string>
#include <string_view>

std::u32string Decode(std::string_view utf8);  // a bad byte becomes U+FFFD
std::string Encode(char32_t letter);
std::string ToLowerUtf8(std::string_view text);  // in any script

// In any script.
bool IsLetterOrDigit(char32_t letter);
bool IsWhiteSpace(char32_t letter);
bool IsPunctuation(char32_t letter);  // not symbols, such as + and $

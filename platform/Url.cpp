/*
 * Percent-encodes text byte by byte, so a letter of two UTF-8 bytes becomes two groups: "é" is
 * "%C3%A9".
 */
#include "platform/Url.h"

std::string Url::Encode(std::string_view text) {
  constexpr char kDigits[] = "0123456789ABCDEF";
  std::string encoded;
  // Unsigned, as a negative char would index outside kDigits.
  for (unsigned char c : text) {
    bool plain = (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
                 c == '-' || c == '_' || c == '.' || c == '~';
    if (plain)
      encoded += static_cast<char>(c);
    else
      (encoded += '%') += {kDigits[c >> 4], kDigits[c & 15]};
  }
  return encoded;
}

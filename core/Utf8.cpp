#include "core/Utf8.h"

std::u32string Decode(std::string_view text) {
  std::u32string out;
  out.reserve(text.size());
  for (std::size_t i = 0; i < text.size();) {
    unsigned char first = static_cast<unsigned char>(text[i++]);
    if (first < 0x80) {
      out += first;
      continue;
    }
    int more = first >= 0xf0 && first < 0xf5   ? 3
               : first >= 0xe0 && first < 0xf0 ? 2
               : first >= 0xc2 && first < 0xe0 ? 1
                                               : -1;
    char32_t code = more < 0 ? 0 : first & (0x3f >> more);
    int read = 0;
    while (read < more && i < text.size() && (text[i] & 0xc0) == 0x80) {
      code = code << 6 | (text[i++] & 0x3f), read++;
    }
    static constexpr char32_t kLeast[] = {0, 0x80, 0x800, 0x10000};
    bool good = more > 0 && read == more && code >= kLeast[more] && code < 0x110000 &&
                (code < 0xd800 || code > 0xdfff);
    out += good ? code : U'\xfffd';
  }
  return out;
}

std::string Encode(char32_t code) {
  std::string out;
  if (code < 0x80) return out += static_cast<char>(code);
  int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
  static constexpr int kMarks[] = {0, 0xc0, 0xe0, 0xf0};
  out += static_cast<char>(kMarks[more] | code >> 6 * more);
  while (more-- > 0) out += static_cast<char>(0x80 | (code >> 6 * more & 0x3f));
  return out;
}

#pragma once
// Arabic and Hebrew in a text, as in players' names: they run from right to left, and the letters
// of Arabic join. Isolated (as PlainText does), they leave the rest of a sentence in its order.
#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "runtime/draw/Canvas.h"

class ReadingOrder {
 public:
  using Glyphs = std::vector<TextBlock::Glyph>;
  static bool RunsLeft(char32_t code);
  static bool IsMark(char32_t code);  // tells of the order, and isn't drawn
  // The same letters, with marks around them that part them from what stands beside them.
  static std::string Isolated(const std::string& text);

  explicit ReadingOrder(Glyphs& glyphs);  // joins them
  // The places in `glyphs` of a line's letters, from its left end.
  std::vector<int> OfLine(std::size_t first, std::size_t end);

 private:
  std::vector<std::uint32_t> types_;
  std::vector<std::int8_t> levels_;
  std::uint32_t direction_;  // of all the text
};

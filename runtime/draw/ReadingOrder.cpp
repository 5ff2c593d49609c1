/*
 * Puts text that mixes directions into the order in which it is drawn, with FriBidi. The
 * constructor takes the whole paragraph, finds the type and level of each sign and replaces the
 * codes in the glyphs with their joined Arabic forms, so whatever is looked up by code has to wait
 * for it. OfLine then orders one line at a time from the types and levels kept.
 */
#include "runtime/draw/ReadingOrder.h"

#include <fribidi.h>

#include <numeric>
#include <tuple>

#include "core/Utf8.h"

bool ReadingOrder::RunsLeft(char32_t code) {
  // Nothing before the Hebrew block at 0x590 runs left, so Latin text skips the lookup.
  return code >= 0x590 && FRIBIDI_IS_RTL(fribidi_get_bidi_type(code));
}

// Two letters may become one sign; the filler stands for the second.
bool ReadingOrder::IsMark(char32_t code) {
  return code == FRIBIDI_CHAR_FILL || code == FRIBIDI_CHAR_LRM || code == FRIBIDI_CHAR_RLM ||
         (code >= FRIBIDI_CHAR_LRE && code <= FRIBIDI_CHAR_RLO) ||
         (code >= FRIBIDI_CHAR_LRI && code <= FRIBIDI_CHAR_PDI);
}

std::string ReadingOrder::Isolated(const std::string& text) {
  std::string isolated = Encode(FRIBIDI_CHAR_FSI);
  for (char32_t code : Decode(text)) {
    if (!IsMark(code)) isolated += Encode(code);  // or a name could turn the words behind it around
  }
  return isolated + Encode(FRIBIDI_CHAR_PDI);
}

ReadingOrder::ReadingOrder(Glyphs& glyphs)
    : types_(glyphs.size()), levels_(glyphs.size()), direction_(FRIBIDI_PAR_LTR) {
  const auto length = static_cast<FriBidiStrIndex>(glyphs.size());
  std::vector<FriBidiChar> codes;
  for (const TextBlock::Glyph& glyph : glyphs) codes.push_back(glyph.code);
  fribidi_get_bidi_types(codes.data(), length, types_.data());
  std::ignore = fribidi_get_par_embedding_levels_ex(types_.data(), nullptr, length, &direction_,
                                                    levels_.data());

  std::vector<FriBidiArabicProp> joins(glyphs.size());
  fribidi_get_joining_types(codes.data(), length, joins.data());
  fribidi_join_arabic(types_.data(), length, levels_.data(), joins.data());
  // May turn two letters into one but fills the second place, so the number of codes and their
  // indexes stay as they were.
  fribidi_shape(FRIBIDI_FLAGS_DEFAULT | FRIBIDI_FLAGS_ARABIC, levels_.data(), length, joins.data(),
                codes.data());
  for (std::size_t i = 0; i < glyphs.size(); ++i) glyphs[i].code = codes[i];
}

std::vector<int> ReadingOrder::OfLine(std::size_t first, std::size_t end) {
  // Indexes count from the start of the text, not of the line: three Hebrew letters from 4 to
  // before 7 give 6, 5, 4.
  std::vector<int> order(types_.size());
  std::iota(order.begin(), order.end(), 0);
  std::ignore = fribidi_reorder_line(FRIBIDI_FLAGS_DEFAULT, types_.data(), end - first, first,
                                     direction_, levels_.data(), nullptr, order.data());
  return {order.begin() + first, order.begin() + end};
}

/*
 * Reads a range as a two-number vector, low then high, and writes equal bounds as one number.
 */
#include "runtime/motion/Range.h"

#include "core/Text.h"
#include "runtime/math/Geometry.h"

std::optional<Range> TextForm<Range>::Read(std::string_view text) {
  auto both = TextForm<Vec2>::Read(text);
  return both ? std::optional(Range(both->x, both->y)) : std::nullopt;
}

std::string TextForm<Range>::Write(const Range& range) {
  return range.low == range.high ? Str(range.low) : Str(range.low, " ", range.high);
}

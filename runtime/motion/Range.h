/*
 * Holds two bounds and draws between them; equal bounds give their value without using up a random
 * number.
 */
#pragma once
// Two bounds to draw a number from; "3" stands for both.
#include <optional>
#include <string>
#include <string_view>

#include "core/Random.h"

template <class T>
struct TextForm;

struct Range {
  float low = 0, high = 0;
  // Not explicit, so a plain number can stand where a range is wanted.
  constexpr Range(float both = 0) : low(both), high(both) {}
  constexpr Range(float low, float high) : low(low), high(high) {}
  float Draw(Random& random) const { return low == high ? low : random.Range(low, high); }
  constexpr bool operator==(const Range&) const = default;
};

template <>
struct TextForm<Range> {
  static std::optional<Range> Read(std::string_view text);
  static std::string Write(const Range& range);
};

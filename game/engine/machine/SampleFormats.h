#pragma once
// How reports of samples write their figures. A divisor below 1 counts as 1.
#include <algorithm>
#include <cstdint>
#include <string>

#include "core/Decimal.h"

namespace SampleFormats {

inline std::string Ratio(const Decimal& top, const Decimal& bottom, int places) {
  return (top / std::max(bottom, Decimal(1))).Round(places, Rounding::AwayFromZero).ToText();
}

inline std::string Percent(const Decimal& top, const Decimal& bottom) {
  return Ratio(100 * top, bottom, 2) + "%";
}

inline std::string Every(std::int64_t spins, std::int64_t times) { return Ratio(spins, times, 2); }

}  // namespace SampleFormats

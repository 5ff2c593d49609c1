#pragma once
// Large amounts in a few figures: 1234567 is "1.23M". Each step of a thousand has its letter and
// its colour.
#include <string>
#include <string_view>

#include "core/Decimal.h"
#include "runtime/math/Geometry.h"

namespace MetricSystem {
// Below `maxValueWithoutAbbr` the amount is written in full. Without `round` it is cut: 1299000 is
// "1.29M". Colours are written as a label reads them, "[7bdaff]M[-]", or as rich text.
std::string Abbreviate(const Decimal& number, int maxSigFigs = 3, bool round = true,
                       bool useColor = true, const Decimal& maxValueWithoutAbbr = 1000,
                       bool useRichText = false, bool withSpaces = false, bool toWhole = false);

Colour GetMetricColor(const Decimal& number);  // of its letter; black below a thousand
Colour HexToColor(std::string_view hex);       // "7bdaff"
std::string ColorToHex(Colour colour);         // "7BDAFF"
}  // namespace MetricSystem

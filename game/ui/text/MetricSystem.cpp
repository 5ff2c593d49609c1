/*
 * Shortens large amounts: it counts the whole digits, divides by a thousand for each step and adds
 * the letter of that step. Abbreviate and GetMetricColor both find the step through StepOf, so
 * letter and colour agree. The hex functions turn colours into text and back, without their alpha.
 */
#include "game/ui/text/MetricSystem.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstdio>

#include "core/Text.h"

namespace {

struct Affix {
  const char* letter;
  const char* colour;
};
constexpr Affix kAffixes[] = {{"", "000000"},  {"K", "aca4f4"}, {"M", "7bdaff"},
                              {"B", "b6ffac"}, {"T", "ebff43"}, {"q", "ff9854"},
                              {"Q", "fe615e"}, {"s", "ff9cc7"}, {"S", "c6c6c6"}};
constexpr int kLastStep = static_cast<int>(std::size(kAffixes)) - 1;

int CountDigits(Decimal number) {
  int digits = 0;
  for (number = number.Truncate(); number >= 1; ++digits) number = (number / 10).Truncate();
  return digits;
}

// 1 to 3 digits are step 0, 4 to 6 are step 1. Past the end of the table the last letter stays and
// the figure before it grows.
int StepOf(int digits) { return std::clamp((digits - 1) / 3, 0, kLastStep); }

}  // namespace

std::string MetricSystem::Abbreviate(const Decimal& number, int maxSigFigs, bool round,
                                     bool useColor, const Decimal& maxValueWithoutAbbr,
                                     bool useRichText, bool withSpaces, bool toWhole) {
  if (number.IsZero()) return "0";
  if (number < maxValueWithoutAbbr) return FormatNumber(number, "###");
  int digits = CountDigits(number), step = StepOf(digits);
  // The places are what `maxSigFigs` leaves after the whole part: 1234567 has 7 digits and step 2,
  // so 1 whole digit and 3 - 1 = 2 places.
  int places = std::max(0, std::min(maxSigFigs, digits) - (digits - 3 * step));
  Decimal scaled = number;
  for (int i = 0; i < step; ++i) scaled /= 1000;
  scaled = scaled.Round(places, round ? Rounding::ToEven : Rounding::TowardZero);
  // Comes after the rounding: 1999999 is rounded to 2.00 and stays 2, but without `round` it is
  // cut to 1.99 and becomes 1.
  if (toWhole) scaled = scaled.Truncate();
  std::string text = FormatNumber(scaled, "###." + std::string(places, '#'));
  if (step == 0) return text;

  const auto& [letter, colour] = kAffixes[step];
  const char* space = withSpaces ? " " : "";
  if (!useColor) return Str(text, space, letter);
  if (useRichText) return Str(text, "<color=#", colour, ">", space, letter, "</color>");
  return Str(text, "[", colour, "]", space, letter, "[-]");
}

Colour MetricSystem::GetMetricColor(const Decimal& number) {
  if (number.IsZero()) return {};
  return HexToColor(kAffixes[StepOf(CountDigits(number))].colour);
}

Colour MetricSystem::HexToColor(std::string_view hex) {
  unsigned rgb = 0;
  // Text that doesn't begin with a hex digit, such as "#7bdaff", leaves 0 and gives opaque black.
  std::from_chars(hex.data(), hex.data() + std::min<std::size_t>(hex.size(), 6), rgb, 16);
  auto part = [&](int shift) { return static_cast<float>(rgb >> shift & 0xFF) / 255; };
  return {part(16), part(8), part(0), 1};
}

std::string MetricSystem::ColorToHex(Colour colour) {
  auto byte = [](float part) {
    return static_cast<unsigned>(std::lround(std::clamp(part, 0.f, 1.f) * 255));
  };
  char text[8];
  std::snprintf(text, sizeof text, "%02X%02X%02X", byte(colour.r), byte(colour.g), byte(colour.b));
  return text;
}

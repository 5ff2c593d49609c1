/*
 * Does the decimal arithmetic that the inline shortcuts in the header hand on, and the dividing,
 * rounding, parsing and printing. Long sums, products and comparisons put both numbers into an
 * Exact of 192 bits, at a common scale where they are added or compared, and Fit rounds the result
 * once. Division and remainder work in 128-bit integers instead and keep their intermediate values
 * small enough for that. New results are put together by Make, which takes the sign off a zero.
 */
#include "core/Decimal.h"

#include <algorithm>
#include <bit>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "core/Text.h"

// A whole number of up to 192 bits with a scale: sums and products before they are rounded, so that
// they are rounded only once.
class Decimal::Exact {
 public:
  Exact(Wide value, int scale) : Exact(value, 1, scale) {}
  // The product of two numbers below 2^96.
  Exact(Wide a, Wide b, int scale) : scale_(scale) {
    // Schoolbook multiplication in 64-bit halves. With both numbers below 2^96 the high halves are
    // below 2^32, so the cross products stay below 2^96 and their sum can't overflow 128 bits.
    std::uint64_t aLow = a, bLow = b, aHigh = a >> 64, bHigh = b >> 64;
    Wide low = Wide{aLow} * bLow;
    Wide middle = Wide{aHigh} * bLow + Wide{bHigh} * aLow + (low >> 64);
    Wide high = Wide{aHigh} * bHigh + (middle >> 64);
    word_[0] = low;
    word_[1] = middle;
    word_[2] = high;
  }

  // The upper half of sum carries into the next word. Aligned operands stay below 2^190, so
  // nothing is carried out of the third.
  void Add(const Exact& other) {
    Wide sum = 0;
    for (int i = 0; i < 3; ++i) {
      sum += Wide{word_[i]} + other.word_[i];
      word_[i] = sum;
      sum >>= 64;
    }
  }
  // Needs smaller <= this, as LongSum makes sure. A word that goes below zero wraps around, which
  // sets its upper 64 bits and borrows 1 from the next.
  void Subtract(const Exact& smaller) {
    std::uint64_t borrow = 0;
    for (int i = 0; i < 3; ++i) {
      Wide rest = Wide{word_[i]} - smaller.word_[i] - borrow;
      word_[i] = rest;
      borrow = rest >> 64 != 0;
    }
  }
  // Compares from the highest word down and leaves the scales out, so both must have the same.
  friend std::strong_ordering operator<=>(const Exact& a, const Exact& b) {
    return std::lexicographical_compare_three_way(std::rbegin(a.word_), std::rend(a.word_),
                                                  std::rbegin(b.word_), std::rend(b.word_));
  }

  // Drops digits until 96 bits and 28 places hold the rest. `more` says that a fraction was cut off
  // before. None when the number is too large.
  std::optional<Decimal> Fit(bool negative, bool more = false) {
    // Only the rest of the last division is weighed against half of unit; what earlier rounds of
    // the loop cut off lives on in more.
    std::uint64_t rest = 0, unit = 1;
    for (int bits = Bits(); bits > 96 || scale_ > kMaxScale; bits = Bits()) {
      // 3/10 is just below log10(2), so the estimate doesn't cut too many digits: 127 bits give 9,
      // and another round follows if that was too few. The divisor has to fit 64 bits, hence 19 at
      // most.
      int drop = std::max(scale_ - kMaxScale, bits > 96 ? std::max(1, (bits - 97) * 3 / 10) : 0);
      drop = std::min(drop, 19);
      more |= rest != 0;
      unit = kTens[drop];
      rest = DivideBy(unit);
      scale_ -= drop;
    }
    Wide mantissa = Wide{word_[1]} << 64 | word_[0];
    std::uint64_t half = unit / 2;
    // Half to even: 25 cut by one digit leaves 2 and rest 5, which stays 2, or becomes 3 if more
    // is set. Without the test for unit > 1, a number that lost nothing would have rest and half
    // both 0 and go up when odd.
    if (unit > 1 && (rest > half || (rest == half && (more || (mantissa & 1))))) ++mantissa;
    if (mantissa >> 96 != 0) {  // rounded up to 2^96, which ends in a 6
      mantissa = mantissa / 10 + 1;
      --scale_;
    }
    if (scale_ < 0) return std::nullopt;
    return Make(mantissa, scale_, negative);
  }

 private:
  int Bits() const {
    for (int i = 2; i >= 0; --i) {
      if (word_[i]) return 64 * i + static_cast<int>(std::bit_width(word_[i]));
    }
    return 0;
  }
  std::uint64_t DivideBy(std::uint64_t divisor) {
    Wide rest = 0;
    for (int i = 2; i >= 0; --i) {
      rest = rest << 64 | word_[i];
      word_[i] = rest / divisor;
      rest -= Wide{word_[i]} * divisor;
    }
    return rest;
  }

  std::uint64_t word_[3];  // the lowest first
  int scale_;
};

namespace {

Decimal OrThrow(const std::optional<Decimal>& result) {
  if (!result) throw std::overflow_error("Too large for a decimal");
  return *result;
}

}  // namespace

// Good for powers 0 to 38, as 10^38 is still below 2^128.
Decimal::Wide Decimal::Ten(int power) {
  return power < 20 ? Wide{kTens[power]} : Wide{kTens[19]} * kTens[power - 19];
}

// Shrinking steps find up to 31 zeros in five tries, and the scale never goes below 0: 1500 at
// scale 3 loses two and becomes 15 at scale 1. A zero ends at scale 0.
void Decimal::DropZeros(Wide& mantissa, int& scale) {
  auto drop = [&scale](auto number) {
    for (int zeros : {16, 8, 4, 2, 1}) {
      // A multiple of 10^n has n low bits clear.
      if (scale < zeros || (number & ((1u << zeros) - 1)) != 0) continue;
      auto rest = number / kTens[zeros];
      if (rest * kTens[zeros] != number) continue;
      number = rest;
      scale -= zeros;
    }
    return number;
  };
  mantissa = mantissa >> 64 ? drop(mantissa) : drop(static_cast<std::uint64_t>(mantissa));
}

Decimal Decimal::FromFloating(double value, int digits) {
  double size = std::abs(value);
  bool negative = value < 0;
  // Written this way round so that NaN throws too.
  if (!(size < 0x1p96)) throw std::overflow_error("Too large for a decimal");
  double limit = static_cast<double>(kTens[digits]);
  if (size < limit && size == std::trunc(size)) {
    return Make(static_cast<std::uint64_t>(size), 0, negative);
  }
  // Moves the point until the digits to keep stand before it. The power of ten below a power of two
  // may be one too low.
  auto scaled = [size](int scale) {
    return scale < 0 ? size / static_cast<double>(Ten(-scale))
                     : size * static_cast<double>(Ten(scale));
  };
  // For 0.1 and 15 digits ilogb gives -4, so scale starts at 16; 0.1 * 10^16 reaches the limit of
  // 10^15, and the next line corrects it to 15.
  int scale =
      std::min(digits - 1 - static_cast<int>(std::floor(std::ilogb(size) * 0.30103)), kMaxScale);
  if (scaled(scale) >= limit) --scale;
  Wide mantissa = static_cast<std::uint64_t>(std::nearbyint(scaled(scale)));
  if (scale < 0) {
    mantissa *= Ten(-scale);
    scale = 0;
  }
  DropZeros(mantissa, scale);
  return Make(mantissa, scale, negative);
}

Decimal::Decimal(float value) : Decimal(FromFloating(value, 7)) {}
Decimal::Decimal(double value) : Decimal(FromFloating(value, 15)) {}

std::optional<Decimal> Decimal::Parse(std::string_view text) {
  const char* at = text.data();
  const char* end = at + text.size();
  while (at != end && (*at == ' ' || *at == '\t' || *at == '\n' || *at == '\r')) ++at;
  while (at != end && (end[-1] == ' ' || end[-1] == '\t' || end[-1] == '\n' || end[-1] == '\r')) {
    --end;
  }
  bool negative = at != end && *at == '-';
  if (at != end && (*at == '-' || *at == '+')) ++at;

  // Digits beyond the 30th only matter to the rounding, and by their place.
  constexpr Wide kFull = Wide{kTens[19]} * kTens[11];
  Wide mantissa = 0;
  long long scale = 0;
  bool more = false, anyDigit = false, fraction = false;
  for (; at != end; ++at) {
    if (IsDigit(*at)) {
      anyDigit = true;
      if (mantissa < kFull) {
        mantissa = mantissa * 10 + static_cast<unsigned>(*at - '0');
        scale += fraction;
      } else {
        more |= *at != '0';
        scale -= !fraction;
      }
    } else if (*at == '.' && !fraction) {
      fraction = true;
    } else if (*at == ',' && !fraction && anyDigit && at + 1 != end && IsDigit(at[1])) {
      continue;
    } else {
      break;
    }
  }
  if (!anyDigit) return std::nullopt;
  if (at != end) {
    if (*at != 'e' && *at != 'E') return std::nullopt;
    // from_chars reads a minus but no plus, so the plus is skipped here, except in e+-5, which is
    // thereby refused.
    if (++at != end && *at == '+' && at + 1 != end && at[1] != '-') ++at;
    int exponent = 0;
    auto [stop, error] = std::from_chars(at, end, exponent);
    if (stop != end || error == std::errc::invalid_argument) return std::nullopt;
    if (error == std::errc::result_out_of_range) exponent = *at == '-' ? -1'000'000 : 1'000'000;
    scale -= exponent;
  }
  if (mantissa == 0) return Make(0, static_cast<int>(std::clamp(scale, 0LL, 28LL)), false);
  if (scale >= 0) {
    // What is smaller still rounds to nothing all the same.
    return Exact(mantissa, static_cast<int>(std::min(scale, 100LL))).Fit(negative, more);
  }
  if (scale < -kMaxScale || mantissa >> 96 != 0) return std::nullopt;
  return Exact(mantissa, Ten(static_cast<int>(-scale)), 0).Fit(negative);
}

Decimal Decimal::LongSum(const Decimal& a, const Decimal& b) {
  int scale = std::max(a.Scale(), b.Scale());
  Exact x(a.Mantissa(), Ten(scale - a.Scale()), scale);
  Exact y(b.Mantissa(), Ten(scale - b.Scale()), scale);
  if (a.IsNegative() == b.IsNegative()) {
    x.Add(y);
    return OrThrow(x.Fit(b.IsNegative()));
  }
  if (x >= y) {
    x.Subtract(y);
    return OrThrow(x.Fit(a.IsNegative()));
  }
  y.Subtract(x);
  return OrThrow(y.Fit(b.IsNegative()));
}

Decimal Decimal::LongProduct(const Decimal& a, const Decimal& b) {
  return OrThrow(Exact(a.Mantissa(), b.Mantissa(), a.Scale() + b.Scale())
                     .Fit(a.IsNegative() != b.IsNegative()));
}

std::strong_ordering Decimal::LongCompareSizes(const Decimal& a, const Decimal& b) {
  int scale = std::max(a.Scale(), b.Scale());
  return Exact(a.Mantissa(), Ten(scale - a.Scale()), scale) <=>
         Exact(b.Mantissa(), Ten(scale - b.Scale()), scale);
}

Decimal& Decimal::operator/=(const Decimal& other) {
  if (other.IsZero()) throw std::domain_error("Division by zero");
  // The quotient of the mantissas, then further digits as long as something is left over: a few at
  // first, as most quotients end soon, then as many as 128 bits hold.
  Wide divisor = other.Mantissa();
  Wide quotient = Mantissa() / divisor;
  Wide rest = Mantissa() - quotient * divisor;
  int scale = Scale() - other.Scale();
  // Mantissas that divide evenly keep the scale that results: 3.00 / 1.5 is 300 / 15 = 20 at scale
  // 1, or 2.0. Other quotients lose their closing zeros below.
  bool whole = rest == 0;
  int atOnce = 4;
  // A negative scale must be brought up to 0 even when nothing is left over: 6 / 0.2 starts as 3
  // at scale -1 and becomes 30.
  while (quotient >> 96 == 0 && (scale < 0 || (rest != 0 && scale < kMaxScale))) {
    int room = std::countl_zero(static_cast<std::uint64_t>(quotient >> 64)) - 32;
    if (quotient >> 64 == 0) room += std::countl_zero(static_cast<std::uint64_t>(quotient));
    int digits = std::clamp(room * 3 / 10, 1, atOnce);
    digits = std::min(digits, rest == 0 ? -scale : kMaxScale - scale);
    rest *= kTens[digits];
    Wide next = rest / divisor;
    rest -= next * divisor;
    quotient = quotient * kTens[digits] + next;
    scale += digits;
    // rest is below divisor, so 64 bits times 10^19 or 96 bits times 10^9 stay within 128.
    atOnce = other.High() == 0 ? 19 : 9;
  }
  bool negative = IsNegative() != other.IsNegative();
  if (rest != 0 && quotient >> 96 == 0) {
    Wide twice = rest * 2;
    quotient += twice > divisor || (twice == divisor && (quotient & 1));
    // Already rounded in; Fit mustn't count it again if that gave 2^96.
    rest = 0;
  }
  if (quotient >> 96 != 0) {  // the last digit was one too many
    Decimal result = OrThrow(Exact(quotient, scale).Fit(negative, rest != 0));
    quotient = result.Mantissa();
    scale = result.Scale();
  }
  if (!whole) DropZeros(quotient, scale);
  return *this = Make(quotient, scale, negative);
}

Decimal& Decimal::operator%=(const Decimal& other) {
  if (other.IsZero()) throw std::domain_error("Division by zero");
  if (CompareSizes(*this, other) < 0) return *this;
  Wide divisor = other.Mantissa();
  int scale = std::max(Scale(), other.Scale());
  // Not larger than this number, so it fits.
  if (scale > other.Scale()) divisor *= Ten(scale - other.Scale());
  Wide rest = Mantissa() % divisor;
  // rest * 10^9 stays below 2^126, and taking the remainder after each step doesn't change the
  // outcome: 5 % 0.3 starts with 5 % 3 = 2, then 20 % 3 = 2, which is 0.2.
  for (int more = scale - Scale(); more > 0; more -= 9) {
    rest = rest * kTens[std::min(more, 9)] % divisor;
  }
  return *this = Make(rest, scale, IsNegative());
}

Decimal Decimal::Round(int places, Rounding rounding) const {
  int drop = Scale() - std::max(places, 0);
  if (drop <= 0) return *this;
  auto rounded = [rounding](auto mantissa, auto unit) {
    auto whole = mantissa / unit;
    auto rest = mantissa - whole * unit;
    auto half = unit / 2;
    // 2.5 becomes 2 to even and 3 away from zero; the sign plays no part here, so -2.5 gives -3
    // away from zero.
    bool up = rest > half || (rest == half && (rounding == Rounding::AwayFromZero || (whole & 1)));
    return whole + (up && rounding != Rounding::TowardZero);
  };
  Wide whole =
      High() == 0 && drop < 20 ? rounded(low_, kTens[drop]) : rounded(Mantissa(), Ten(drop));
  return Make(whole, Scale() - drop, IsNegative());
}

Decimal Decimal::Floor() const {
  Decimal whole = Truncate();
  // Truncating -1.5 gives -1, which is above it, so one more is taken off.
  return whole > *this ? whole - 1 : whole;
}

Decimal Decimal::Ceiling() const {
  Decimal whole = Truncate();
  return whole < *this ? whole + 1 : whole;
}

std::int64_t Decimal::ToInt64() const {
  Decimal whole = Truncate();
  // One more is allowed below zero, for -2^63.
  if (whole.High() != 0 || whole.low_ > INT64_MAX + std::uint64_t{IsNegative()}) {
    throw std::overflow_error("Too large for a 64-bit integer");
  }
  return static_cast<std::int64_t>(IsNegative() ? 0 - whole.low_ : whole.low_);
}

int Decimal::ToInt() const {
  std::int64_t value = ToInt64();
  if (value != static_cast<int>(value)) throw std::overflow_error("Too large for an integer");
  return static_cast<int>(value);
}

double Decimal::ToDouble() const {
  double size = static_cast<double>(Mantissa()) / static_cast<double>(Ten(Scale()));
  return IsNegative() ? -size : size;
}

char* Decimal::ToChars(char* out) const {
  char digits[32];
  char* end = digits;
  Wide upper = Mantissa() / kTens[19];
  std::uint64_t lower = Mantissa() % kTens[19];
  if (upper != 0) end = std::to_chars(end, std::end(digits), static_cast<std::uint64_t>(upper)).ptr;
  char* lowerEnd = std::to_chars(end, std::end(digits), lower).ptr;
  if (upper != 0) {
    // The lower part needs its leading zeros: 10^19 + 5 is written as 1 and 5, and the 5 moves up
    // behind 18 zeros.
    auto zeros = 19 - (lowerEnd - end);
    std::copy_backward(end, lowerEnd, lowerEnd + zeros);
    std::fill_n(end, zeros, '0');
    lowerEnd += zeros;
  }
  end = lowerEnd;

  if (IsNegative()) *out++ = '-';
  // How many digits stand before the point; 5 at scale 3 gives -2, hence two zeros after the
  // point: 0.005.
  auto whole = end - digits - Scale();
  if (whole > 0) {
    out = std::copy_n(digits, whole, out);
  } else {
    *out++ = '0';
  }
  if (Scale() == 0) return out;
  *out++ = '.';
  for (; whole < 0; ++whole) *out++ = '0';
  return std::copy(digits + whole, end, out);
}

std::string Decimal::ToText() const {
  char text[32];
  return std::string(text, ToChars(text));
}

std::size_t Decimal::Hash() const {
  Wide mantissa = Mantissa();  // equal numbers differ in their zeros
  int scale = Scale();
  DropZeros(mantissa, scale);
  return std::hash<std::uint64_t>()((static_cast<std::uint64_t>(mantissa) ^
                                     static_cast<std::uint64_t>(mantissa >> 64) << 32 ^
                                     static_cast<std::uint64_t>(scale) << 1 ^ IsNegative()) *
                                    0x9E3779B97F4A7C15u);
}

#pragma once
// Exact money. A base-10 number with a 96-bit mantissa, a sign and a scale of 0 to 28 digits.
//
// The scale is kept and shows in the text: 1.50 + 1 is "2.50", and 1.50 == 1.5 all the same.
// What doesn't fit is rounded half to even; what is too large throws std::overflow_error,
// a division by zero std::domain_error. Never allocates.
//
// Sums, products and comparisons of everyday amounts stand here, to be inlined; the long way for
// the others is in Decimal.cpp.
#include <array>
#include <compare>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

enum class Rounding { ToEven, AwayFromZero, TowardZero };

class Decimal {
 public:
  static constexpr int kMaxScale = 28;

  constexpr Decimal() = default;
  template <std::integral T>
  constexpr Decimal(T value) : low_(static_cast<std::uint64_t>(value)) {
    if constexpr (std::signed_integral<T>) {
      if (value < 0) {
        low_ = 0 - low_;
        rest_ = kNegative;
      }
    }
  }
  // Floats keep seven significant digits, doubles fifteen.
  explicit Decimal(float value);
  explicit Decimal(double value);

  // Digits with an optional sign, point and exponent; thousands may be separated by commas.
  static std::optional<Decimal> Parse(std::string_view text);
  static Decimal ParseOr(std::string_view text, Decimal fallback) {
    return Parse(text).value_or(fallback);
  }
  static constexpr Decimal FromParts(std::uint64_t low, std::uint32_t high, bool negative,
                                     int scale) {
    return Make(Wide{high} << 64 | low, scale, negative);
  }
  static constexpr Decimal Max() { return FromParts(~0ull, ~0u, false, 0); }

  constexpr Decimal& operator+=(const Decimal& other) { return *this = Sum(*this, other); }
  constexpr Decimal& operator-=(const Decimal& other) {
    return *this = Sum(*this, Decimal(other.low_, other.rest_ ^ kNegative));
  }
  constexpr Decimal& operator*=(const Decimal& other) { return *this = Product(*this, other); }
  Decimal& operator/=(const Decimal& other);
  Decimal& operator%=(const Decimal& other);  // keeps the sign of the dividend
  constexpr Decimal operator-() const {
    return IsZero() ? *this : Decimal(low_, rest_ ^ kNegative);
  }

  friend constexpr Decimal operator+(Decimal a, const Decimal& b) { return a += b; }
  friend constexpr Decimal operator-(Decimal a, const Decimal& b) { return a -= b; }
  friend constexpr Decimal operator*(Decimal a, const Decimal& b) { return a *= b; }
  friend Decimal operator/(Decimal a, const Decimal& b) { return a /= b; }
  friend Decimal operator%(Decimal a, const Decimal& b) { return a %= b; }
  // By value: the scale doesn't count.
  friend constexpr bool operator==(const Decimal& a, const Decimal& b) {
    return a.rest_ == b.rest_ ? a.low_ == b.low_ : (a <=> b) == 0;
  }
  friend constexpr std::strong_ordering operator<=>(const Decimal& a, const Decimal& b) {
    if ((a.rest_ | b.rest_) == 0) return a.low_ <=> b.low_;
    if (a.IsNegative() != b.IsNegative()) return b.IsNegative() <=> a.IsNegative();
    return a.IsNegative() ? CompareSizes(b, a) : CompareSizes(a, b);
  }

  Decimal Round(int places = 0, Rounding rounding = Rounding::ToEven) const;
  Decimal Truncate() const { return Round(0, Rounding::TowardZero); }
  Decimal Floor() const;
  Decimal Ceiling() const;
  constexpr Decimal Abs() const { return Decimal(low_, rest_ & ~kNegative); }
  constexpr int Sign() const { return IsNegative() ? -1 : !IsZero(); }  // -1, 0 or 1
  constexpr bool IsZero() const { return low_ == 0 && High() == 0; }
  constexpr int Scale() const { return static_cast<int>(rest_ >> 32 & 0xFF); }

  // Toward zero; throws std::overflow_error when the type is too small.
  int ToInt() const;
  std::int64_t ToInt64() const;
  float ToFloat() const { return static_cast<float>(ToDouble()); }
  double ToDouble() const;
  std::string ToText() const;
  // The same text without a string: writes at most 31 characters and returns their end.
  char* ToChars(char* out) const;
  std::size_t Hash() const;

 private:
  using Wide = unsigned __int128;

  static constexpr auto kTens = [] {
    std::array<std::uint64_t, 20> tens{1};
    for (std::size_t i = 1; i < tens.size(); ++i) tens[i] = tens[i - 1] * 10;
    return tens;
  }();
  static constexpr std::uint64_t kNegative = 1ull << 63;

  constexpr Decimal(std::uint64_t low, std::uint64_t rest) : low_(low), rest_(rest) {}
  static constexpr Decimal Make(Wide mantissa, int scale, bool negative) {
    negative = negative && mantissa != 0;  // there is one zero only
    return Decimal(static_cast<std::uint64_t>(mantissa),
                   static_cast<std::uint64_t>(mantissa >> 64) |
                       static_cast<std::uint64_t>(scale) << 32 | std::uint64_t{negative} << 63);
  }
  constexpr std::uint32_t High() const { return static_cast<std::uint32_t>(rest_); }
  constexpr Wide Mantissa() const { return Wide{High()} << 64 | low_; }
  constexpr bool IsNegative() const { return rest_ >> 63 != 0; }
  // The lower word in two's complement.
  constexpr std::uint64_t Signed() const {
    std::uint64_t flip = 0 - (rest_ >> 63);
    return (low_ ^ flip) - flip;
  }

  static constexpr Decimal Sum(const Decimal& a, const Decimal& b) {
    // Of one scale and below 2^62: as plain integers, and without a branch on the signs.
    if ((a.rest_ ^ b.rest_) << 1 == 0 && a.High() == 0 && (a.low_ | b.low_) >> 62 == 0) {
      std::uint64_t sum = a.Signed() + b.Signed();
      std::uint64_t flip = 0 - (sum >> 63);
      return Decimal((sum ^ flip) - flip, (a.rest_ & ~kNegative) | (sum & kNegative));
    }
    int more = a.Scale() - b.Scale();
    if ((a.High() | b.High()) == 0 && more >= -18 && more <= 18) {
      __int128 x = a.low_, y = b.low_;
      if (more < 0) x *= kTens[-more];
      if (more > 0) y *= kTens[more];
      __int128 sum = (a.IsNegative() ? -x : x) + (b.IsNegative() ? -y : y);
      Wide size = sum < 0 ? -sum : sum;
      if (size >> 96 == 0) return Make(size, more < 0 ? b.Scale() : a.Scale(), sum < 0);
    }
    return LongSum(a, b);
  }

  static constexpr Decimal Product(const Decimal& a, const Decimal& b) {
    int scale = a.Scale() + b.Scale();
    if ((a.High() | b.High()) == 0 && scale <= kMaxScale) {
      Wide product = Wide{a.low_} * b.low_;
      if (product >> 96 == 0) return Make(product, scale, a.IsNegative() != b.IsNegative());
    }
    return LongProduct(a, b);
  }

  static constexpr std::strong_ordering CompareSizes(const Decimal& a, const Decimal& b) {
    int more = a.Scale() - b.Scale();
    if (more == 0) return a.Mantissa() <=> b.Mantissa();
    if ((a.High() | b.High()) == 0 && more >= -19 && more <= 19) {
      return more < 0 ? Wide{a.low_} * kTens[-more] <=> Wide{b.low_}
                      : Wide{a.low_} <=> Wide{b.low_} * kTens[more];
    }
    return LongCompareSizes(a, b);
  }

  static Decimal LongSum(const Decimal& a, const Decimal& b);
  static Decimal LongProduct(const Decimal& a, const Decimal& b);
  static std::strong_ordering LongCompareSizes(const Decimal& a, const Decimal& b);
  static Wide Ten(int power);
  static Decimal FromFloating(double value, int digits);
  // Drops the zeros at the end of the fraction.
  static void DropZeros(Wide& mantissa, int& scale);
  class Exact;  // a result before it is rounded

  // Two whole words, which the compiler keeps in registers.
  std::uint64_t low_ = 0;   // of the mantissa
  std::uint64_t rest_ = 0;  // 32 bits of the mantissa, 8 of the scale, and on top the sign
};

// 0.95_d, 1000_d: read at compile time, the scale as written.
consteval Decimal operator""_d(const char* digits) {
  unsigned __int128 mantissa = 0;
  int scale = 0;
  bool fraction = false;
  for (; *digits; ++digits) {
    if (*digits == '\'') continue;
    if (*digits == '.') {
      fraction = true;
      continue;
    }
    if (*digits < '0' || *digits > '9') throw "A decimal has digits and a point";
    mantissa = mantissa * 10 + static_cast<unsigned>(*digits - '0');
    scale += fraction;
    if (mantissa >> 96 != 0 || scale > Decimal::kMaxScale) throw "Too many digits for a decimal";
  }
  return Decimal::FromParts(static_cast<std::uint64_t>(mantissa),
                            static_cast<std::uint32_t>(mantissa >> 64), false, scale);
}

template <>
struct std::hash<Decimal> {
  std::size_t operator()(const Decimal& value) const { return value.Hash(); }
};

#pragma once
// Exact money. A base-10 number with a 96-bit mantissa, a sign and a scale of 0 to 28 digits.
//
// The scale is kept and shows in the text: 1.50 + 1 is "2.50", and 1.50 == 1.5 all the same.
// What doesn't fit is rounded half to even; what is too large throws std::overflow_error,
// a division by zero std::domain_error. Never allocates.
#include <compare>
#include <concepts>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

enum class Rounding { ToEven, AwayFromZero, TowardZero };

class Decimal {
 public:
  static constexpr int kMaxScale = 28;

  constexpr Decimal() = default;
  template <std::integral T>
  constexpr Decimal(T value);
  // Floats keep seven significant digits, doubles fifteen.
  explicit Decimal(float value);
  explicit Decimal(double value);

  // Digits with an optional sign, point and exponent; thousands may be parted by commas.
  static std::optional<Decimal> Parse(std::string_view text);
  static Decimal ParseOr(std::string_view text, Decimal fallback) {
    return Parse(text).value_or(fallback);
  }
  static constexpr Decimal FromParts(std::uint64_t low, std::uint32_t high, bool negative,
                                     int scale);
  static Decimal Max();  // 79228162514264337593543950335

  Decimal& operator+=(const Decimal& other);
  Decimal& operator-=(const Decimal& other);
  Decimal& operator*=(const Decimal& other);
  Decimal& operator/=(const Decimal& other);
  Decimal& operator%=(const Decimal& other);  // keeps the sign of the dividend
  Decimal operator-() const;

  friend Decimal operator+(Decimal a, const Decimal& b) { return a += b; }
  friend Decimal operator-(Decimal a, const Decimal& b) { return a -= b; }
  friend Decimal operator*(Decimal a, const Decimal& b) { return a *= b; }
  friend Decimal operator/(Decimal a, const Decimal& b) { return a /= b; }
  friend Decimal operator%(Decimal a, const Decimal& b) { return a %= b; }
  // By value: the scale doesn't count.
  friend bool operator==(const Decimal& a, const Decimal& b);
  friend std::strong_ordering operator<=>(const Decimal& a, const Decimal& b);

  Decimal Round(int places = 0, Rounding rounding = Rounding::ToEven) const;
  Decimal Truncate() const;
  Decimal Floor() const;
  Decimal Ceiling() const;
  Decimal Abs() const;
  int Sign() const;  // -1, 0 or 1
  bool IsZero() const { return low_ == 0 && high_ == 0; }
  int Scale() const { return scale_; }

  // Toward zero; throws std::overflow_error when the type is too small.
  int ToInt() const;
  std::int64_t ToInt64() const;
  float ToFloat() const;
  double ToDouble() const;
  std::string ToText() const;
  std::size_t Hash() const;

 private:
  std::uint64_t low_ = 0;
  std::uint32_t high_ = 0;
  std::uint8_t scale_ = 0;
  bool negative_ = false;
};

// 0.95_d, 1000_d: read at compile time, the scale as written.
consteval Decimal operator""_d(const char* digits);

template <>
struct std::hash<Decimal> {
  std::size_t operator()(const Decimal& value) const { return value.Hash(); }
};

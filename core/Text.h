#pragma once
// Text in one fixed culture: joining, splitting, and numbers by pattern.
#include <charconv>
#include <concepts>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "core/Decimal.h"

// Appends one piece; Str("found ", 3, " of ", name) joins any number of them.
void AppendPiece(std::string& out, std::string_view piece);
void AppendPiece(std::string& out, const Decimal& piece);
void AppendPiece(std::string& out, float piece);
void AppendPiece(std::string& out, double piece);
inline void AppendPiece(std::string& out, const char* piece) {
  AppendPiece(out, std::string_view(piece ? piece : ""));
}
inline void AppendPiece(std::string& out, const std::string& piece) { out += piece; }
inline void AppendPiece(std::string& out, char piece) { out += piece; }
inline void AppendPiece(std::string& out, bool piece) { out += piece ? "True" : "False"; }
template <class T>
  requires(std::is_integral_v<T>)
void AppendPiece(std::string& out, T piece) {
  char digits[24];
  out.append(digits, std::to_chars(digits, digits + sizeof digits, piece).ptr);
}

template <class... Pieces>
std::string Str(const Pieces&... pieces) {
  std::string out;
  (AppendPiece(out, pieces), ...);
  return out;
}

std::string_view Trim(std::string_view text);
std::vector<std::string_view> Split(std::string_view text, char separator);
std::string Join(const std::vector<std::string>& pieces, std::string_view separator);
std::string Replace(std::string_view text, std::string_view from, std::string_view to);
std::string ToLower(std::string_view text);  // ASCII
std::string ToUpper(std::string_view text);
bool Contains(std::string_view text, std::string_view part);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);

// The whole text must be a number.
std::optional<int> ParseInt(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);
std::optional<bool> ParseBool(std::string_view text);  // true, True, 1, false, False, 0

// A number by pattern: "#,##0", "#,##0.00", "0.##", "###", "##,##", "00", "n0", "N2", "0%", "c",
// sections "positive;negative;zero", quoted and literal text. Halves go away from zero.
std::string FormatNumber(const Decimal& value, std::string_view pattern);

// A value that Format can place.
class FormatValue {
 public:
  FormatValue(const Decimal& value) : value_(value) {}
  template <std::integral T>
  FormatValue(T value) : value_(Decimal(value)) {}
  template <std::floating_point T>
  FormatValue(T value) {
    if (value > T(-7e28) && value < T(7e28))
      value_ = Decimal(value);
    else
      value_ = static_cast<double>(value);
  }
  FormatValue(bool value) : value_(std::string_view(value ? "True" : "False")) {}
  FormatValue(char) = delete;  // would show as a number; give a text
  FormatValue(std::string_view text) : value_(text) {}
  FormatValue(const std::string& text) : value_(std::string_view(text)) {}
  FormatValue(const char* text) : value_(std::string_view(text ? text : "")) {}
  std::string ToText(std::string_view pattern) const;

 private:
  std::variant<Decimal, double, std::string_view> value_;  // a double only beyond all decimals
};

// "{0:#,##0} of {1}", with "{{" and "}}" for braces. A placeholder without a value stays as it is.
std::string Format(std::string_view pattern, std::initializer_list<FormatValue> values);

constexpr bool IsDigit(char c) { return c >= '0' && c <= '9'; }

#pragma once
// The code of a reel symbol: two characters, digits or small letters, packed in a number.
// "01", "02", ... are line symbols; letters name the special ones. Codes sort as their texts do.
#include <array>
#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

class Symbol {
 public:
  static constexpr int kCodes = 37 * 37;  // every code is below this

  constexpr Symbol() = default;  // no symbol
  // Read at compile time; a text that is no code doesn't compile.
  consteval Symbol(const char (&text)[3]) : code_(Pack(text[0], text[1])) {
    if (Digit(text[0]) == 0 || Digit(text[1]) == 0)
      throw "a symbol has two digits or small letters";
  }
  // No symbol where the text is no code.
  static constexpr Symbol Parse(std::string_view text) {
    Symbol symbol;
    if (text.size() == 2 && Digit(text[0]) != 0 && Digit(text[1]) != 0) {
      symbol.code_ = Pack(text[0], text[1]);
    }
    return symbol;
  }

  constexpr int Code() const { return code_; }
  constexpr bool IsNumber() const { return code_ != 0 && code_ / 37 <= 10 && code_ % 37 <= 10; }
  constexpr explicit operator bool() const { return code_ != 0; }
  constexpr auto operator<=>(const Symbol&) const = default;
  std::string ToText() const {
    return code_ == 0 ? std::string() : std::string{Letter(code_ / 37), Letter(code_ % 37)};
  }

 private:
  static constexpr int Digit(char c) {
    if (c >= '0' && c <= '9') return c - '0' + 1;
    if (c >= 'a' && c <= 'z') return c - 'a' + 11;
    return 0;
  }
  static constexpr char Letter(int digit) {
    return static_cast<char>(digit <= 10 ? '0' + digit - 1 : 'a' + digit - 11);
  }
  static constexpr std::uint16_t Pack(char first, char second) {
    return static_cast<std::uint16_t>(Digit(first) * 37 + Digit(second));
  }

  std::uint16_t code_ = 0;
};

inline void AppendPiece(std::string& out, Symbol symbol) { out += symbol.ToText(); }

// One value for each code.
template <class T>
class SymbolTable {
 public:
  T& operator[](Symbol symbol) { return values_[symbol.Code()]; }
  const T& operator[](Symbol symbol) const { return values_[symbol.Code()]; }
  void Fill(const T& value) { values_.fill(value); }
  auto begin() { return values_.begin(); }
  auto end() { return values_.end(); }
  auto begin() const { return values_.begin(); }
  auto end() const { return values_.end(); }

 private:
  std::array<T, Symbol::kCodes> values_{};
};

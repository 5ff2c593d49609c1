#pragma once
// A JSON document. Maps keep the order of their keys.
//
// Numbers follow the rules that stored records and remote settings rely on: without a point an int,
// or a Decimal when it doesn't fit in 32 bits; with a point or exponent a float.
// Reads never fail: a missing key gives none, a value of another kind is converted where that makes
// sense ("12" reads as 12), else the fallback comes back.
#include <concepts>
#include <cstddef>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

#include "core/Decimal.h"

class Json {
 public:
  enum class Kind { None, Bool, Int, Float, Decimal, Text, List, Map };
  using List = std::vector<Json>;
  using Entry = std::pair<std::string, Json>;

  // What a document may hold before it is refused.
  struct Limits {
    std::size_t bytes = 64u << 20;
    int depth = 200;
  };

  Json() = default;
  // A flag, or a whole number: an int where it fits, else a Decimal.
  template <std::integral T>
  Json(T value) {
    if constexpr (std::same_as<T, bool>)
      Put(value);
    else if (std::in_range<int>(value))
      Put(static_cast<int>(value));
    else
      Put(::Decimal(value));
  }
  Json(float value);
  Json(double value) : Json(static_cast<float>(value)) {}
  Json(const ::Decimal& value);
  Json(const char* value);  // none for a null pointer
  Json(std::string value);
  Json(std::string_view value);
  Json(List value);
  Json(const Json& other);
  Json(Json&& other) noexcept;
  Json& operator=(const Json& other);
  Json& operator=(Json&& other) noexcept;
  ~Json();
  static Json MakeMap(std::initializer_list<Entry> entries = {});
  static Json MakeList(std::initializer_list<Json> items = {});

  // None for a bad document; `error` then says what is wrong and where, and is empty otherwise. Of
  // two entries with one key the later value counts, in the place of the first.
  static Json Parse(std::string_view text, std::string* error = nullptr);
  static Json Parse(std::string_view text, std::string* error, const Limits& limits);
  std::string Write() const;        // on one line, as it is sent and stored
  std::string WritePretty() const;  // indented, for people to read

  Kind GetKind() const { return static_cast<Kind>(value_.index()); }
  bool IsNone() const { return GetKind() == Kind::None; }
  bool IsNumber() const;
  bool IsText() const { return GetKind() == Kind::Text; }
  bool IsList() const { return GetKind() == Kind::List; }
  bool IsMap() const { return GetKind() == Kind::Map; }

  bool AsBool(bool fallback = false) const;
  int AsInt(int fallback = 0) const;
  float AsFloat(float fallback = 0) const;
  ::Decimal AsDecimal(::Decimal fallback = {}) const;
  std::string AsText(std::string_view fallback = {}) const;

  // Lists and maps. Size() of anything else is 0.
  std::size_t Size() const;
  const Json& operator[](std::size_t index) const;  // none beyond the end
  const Json& operator[](int index) const { return (*this)[static_cast<std::size_t>(index)]; }
  const Json& operator[](std::string_view key) const;  // none when missing
  const Json& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
  bool Has(std::string_view key) const { return Find(key) != nullptr; }
  const Json* Find(std::string_view key) const;
  // Turns anything else into a map first. A new key goes to the end.
  Json& Set(std::string_view key, Json value);
  bool Remove(std::string_view key);
  // Turns anything else into a list first.
  Json& Add(Json value);

  const List& Items() const;                  // empty unless a list
  const std::vector<Entry>& Entries() const;  // empty unless a map
  List& EditItems();
  std::vector<Entry>& EditEntries();
  // Maps are joined key by key, all the way down; anything else is replaced.
  void Merge(const Json& other);

  // Numbers by value, whatever their kind; maps with the order of their keys.
  friend bool operator==(const Json& a, const Json& b);

 private:
  void Put(bool value);
  void Put(int value);
  void Put(const ::Decimal& value);
  void WriteTo(std::string& out, int indent) const;

  std::variant<std::monostate, bool, int, float, ::Decimal, std::string, List, std::vector<Entry>>
      value_;
};

// Compiled once, in Json.cpp.
extern template class std::vector<Json>;
extern template class std::vector<Json::Entry>;

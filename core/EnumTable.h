#pragma once
// A value for each member of an enumeration that counts from 0 without a gap. Every row names its
// member, and a table that lacks one, or has them in another order, doesn't compile:
//
//   constexpr EnumTable<Metal, const char*> kIcons{{Metal::Gold, "gold"}, {Metal::Tin, "tin"}};
//   icon->SetPicture(kIcons[metal]);
#include <array>
#include <cstddef>
#include <initializer_list>
#include <string_view>
#include <utility>

// The compiler writes a value that no member has as "(Metal)2".
template <auto value>
consteval bool IsMember() {
  return std::string_view(__PRETTY_FUNCTION__).find("value = (") == std::string_view::npos;
}

template <class Enum, int count = 0>
consteval std::size_t MembersOf() {
  if constexpr (IsMember<static_cast<Enum>(count)>()) {
    return MembersOf<Enum, count + 1>();
  } else {
    return count;
  }
}

template <class Enum, class Value>
class EnumTable {
 public:
  struct Row {
    Enum member;
    Value value;
  };
  consteval EnumTable(std::initializer_list<Row> rows)
      : EnumTable(rows, std::make_index_sequence<MembersOf<Enum>()>()) {}

  constexpr const Value& operator[](Enum member) const {
    return values_[static_cast<std::size_t>(member)];
  }
  constexpr auto begin() const { return values_.begin(); }
  constexpr auto end() const { return values_.end(); }

 private:
  template <std::size_t... index>
  consteval EnumTable(std::initializer_list<Row> rows, std::index_sequence<index...>)
      : values_{RowOf(rows, index).value...} {
    if (rows.size() != sizeof...(index)) throw "a row too many";
  }
  static consteval const Row& RowOf(std::initializer_list<Row> rows, std::size_t index) {
    if (index >= rows.size() || static_cast<std::size_t>(rows.begin()[index].member) != index) {
      throw "a member is missing, or not in its place";
    }
    return rows.begin()[index];
  }

  std::array<Value, MembersOf<Enum>()> values_;
};

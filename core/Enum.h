/*
 * Declares an enumeration and, from the same list of members turned into text, the table of its
 * names. The table is a static inside NamesOf, so it is built at the first call and shared from
 * then on. EnumName and ParseEnum reach it by the type T and convert between T and long long.
 */
#pragma once
// Enumerations that know the names of their members.
//
//   NAMED_ENUM(SpinType, NONE, NORMAL, BONUS, FREESPIN = 8)
//
//   EnumName(SpinType::BONUS)          "BONUS"
//   ParseEnum<SpinType>("FREESPIN")    SpinType::FREESPIN
//
// Members take whole numbers only. NAMED_FLAGS adds |, &, ~ and Has; texts join flags with ", ".
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

class EnumNames {
 public:
  EnumNames(std::string_view members, bool flags);

  std::string Name(long long value) const;                      // the number where no member has it
  std::optional<long long> Value(std::string_view name) const;  // also reads a number
  const std::vector<std::pair<std::string, long long>>& Members() const { return members_; }

 private:
  std::vector<std::pair<std::string, long long>> members_;
  bool flags_;
};

// The # keeps the list as written, so a value after = must be a number that ParseInt can read, not
// an expression or another member.
#define NAMED_ENUM(Type, ...)                          \
  enum class Type { __VA_ARGS__ };                     \
  inline const EnumNames& NamesOf(Type) {              \
    static const EnumNames names(#__VA_ARGS__, false); \
    return names;                                      \
  }

#define NAMED_FLAGS(Type, ...)                                               \
  enum class Type { __VA_ARGS__ };                                           \
  inline const EnumNames& NamesOf(Type) {                                    \
    static const EnumNames names(#__VA_ARGS__, true);                        \
    return names;                                                            \
  }                                                                          \
  constexpr Type operator|(Type a, Type b) { return Type(int(a) | int(b)); } \
  constexpr Type operator&(Type a, Type b) { return Type(int(a) & int(b)); } \
  constexpr Type operator~(Type a) { return Type(~int(a)); }                 \
  constexpr Type& operator|=(Type& a, Type b) { return a = a | b; }          \
  constexpr Type& operator&=(Type& a, Type b) { return a = a & b; }          \
  constexpr bool Has(Type set, Type flag) { return (int(set) & int(flag)) != 0; }

// NamesOf is found through the namespace of T, so the macros belong at namespace scope, not in a
// class.
template <class T>
concept NamedEnum = std::is_enum_v<T> && requires(T value) { NamesOf(value); };

template <NamedEnum T>
std::string EnumName(T value) {
  return NamesOf(value).Name(static_cast<long long>(value));
}

template <NamedEnum T>
std::optional<T> ParseEnum(std::string_view name) {
  // T{} only picks the overload of NamesOf. A number that no member has is cast to T as well, so
  // callers must expect values outside the list.
  if (auto value = NamesOf(T{}).Value(name)) return static_cast<T>(*value);
  return std::nullopt;
}

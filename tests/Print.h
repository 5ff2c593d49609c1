#pragma once
// Failing tests show values as the game writes them, and not their bytes. Each test's file begins
// with this (CMakeLists.txt), so that all of them agree.
#include <ostream>
#include <ranges>

#include "core/Convert.h"
#include "core/Json.h"

template <class T>
concept KnowsItsText =
    !std::ranges::range<T> &&
    (requires(const T& v) { v.ToText(); } || requires(const T& v) { TextForm<T>::Write(v); });

template <class T>
  requires(KnowsItsText<T> || std::is_enum_v<T>)
void PrintTo(const T& value, std::ostream* out) {
  if constexpr (!KnowsItsText<T>)
    *out << static_cast<long long>(value);  // an enumeration without names
  else if constexpr (requires { value.ToText(); })
    *out << value.ToText();
  else
    *out << TextForm<T>::Write(value);
}

inline void PrintTo(const Json& value, std::ostream* out) { *out << value.Write(); }

#pragma once
// Loosely typed values on their way to a typed field or parameter: attributes of templates, data of
// messages, arguments of buttons. To<int>(value) takes an int, a float, "12", a Json number ...
#include <any>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "core/Decimal.h"
#include "core/Enum.h"

// How a type is written as text. A type of your own joins by a specialisation with
//   static std::optional<T> Read(std::string_view);  static std::string Write(const T&);
template <class T>
struct TextForm;

// What any number, text, flag or Json holds.
std::optional<Decimal> NumberIn(const std::any& value);
std::optional<bool> FlagIn(const std::any& value);
std::optional<std::string> TextIn(const std::any& value);

template <class T>
std::optional<T> To(const std::any& value) {
  if (auto* same = std::any_cast<T>(&value)) return *same;
  if constexpr (std::is_same_v<T, bool>) {
    return FlagIn(value);
  } else if constexpr (std::is_same_v<T, std::string>) {
    return TextIn(value);
  } else if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, Decimal>) {
    auto number = NumberIn(value);
    if (!number) return std::nullopt;
    if constexpr (std::is_same_v<T, Decimal>)
      return number;
    else if constexpr (std::is_floating_point_v<T>)
      return static_cast<T>(number->ToDouble());
    else if (*number < std::numeric_limits<T>::min())
      return std::nullopt;  // doesn't fit
    else if (*number > std::numeric_limits<T>::max())
      return std::nullopt;
    else
      return static_cast<T>(number->ToInt64());
  } else if constexpr (requires { TextForm<T>::From(value); }) {
    return TextForm<T>::From(value);  // more than text: references to objects, say
  } else {
    auto text = TextIn(value);
    return text ? TextForm<T>::Read(*text) : std::nullopt;
  }
}

template <class T>
std::string WriteText(const T& value) {
  if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, Decimal> ||
                std::is_same_v<T, std::string>) {
    return *TextIn(std::any(value));
  } else {
    return TextForm<T>::Write(value);
  }
}

template <NamedEnum T>
struct TextForm<T> {
  static std::optional<T> Read(std::string_view text) { return ParseEnum<T>(text); }
  static std::string Write(const T& value) { return EnumName(value); }
};

// "a, b, c"; a ";" parts items that hold commas themselves.
std::vector<std::string> SplitItems(std::string_view text);

template <class T>
struct TextForm<std::vector<T>> {
  static std::optional<std::vector<T>> Read(std::string_view text) {
    std::vector<T> items;
    for (const std::string& part : SplitItems(text)) {
      auto item = To<T>(std::any(part));
      if (!item) return std::nullopt;
      items.push_back(*std::move(item));
    }
    return items;
  }
  static std::string Write(const std::vector<T>& items) {
    std::string text;
    for (const T& item : items) text += (text.empty() ? "" : "; ") + WriteText<T>(item);
    return text;
  }
};

#pragma once
// Small helpers for data that people write or read.
#include <algorithm>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Enum.h"
#include "core/Json.h"
#include "core/Text.h"

namespace PrettyPrint {
// For the log: one value a line, indented by tabs. `types` names the kind of each number and flag.
std::string printJSON(const Json& value, bool types = false, bool singleLineOutput = false);
}  // namespace PrettyPrint

namespace Objectionable {
bool Valid(std::string_view words);  // none of assets/data/objectionables.txt is in them
}

namespace EnumUtil {
// Like ::ParseEnum, in any letter case.
template <NamedEnum T>
std::optional<T> ParseEnum(std::string_view text) {
  for (const auto& [name, value] : NamesOf(T{}).Members()) {
    if (EqualsIgnoreCase(name, text)) return static_cast<T>(value);
  }
  return ::ParseEnum<T>(text);
}
}  // namespace EnumUtil

// Lists of pairs, where a map would lose the order in which they were written.
template <class K, class V>
struct SerializedKeyValuePair {
  K Key{};
  V Value{};
};
template <class K, class V>
using SerializableKeyValuePair = SerializedKeyValuePair<K, V>;

template <class Pair>
void AddKVP(std::vector<Pair>& pairs, decltype(Pair::Key) key, decltype(Pair::Value) value) {
  pairs.push_back({std::move(key), std::move(value)});
}
template <class Pair>
bool ContainsKVP(const std::vector<Pair>& pairs, const decltype(Pair::Key)& key) {
  return std::ranges::find(pairs, key, &Pair::Key) != pairs.end();
}

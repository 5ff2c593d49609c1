#pragma once
// Writes the fields of a record to the preferences and reads them back, by the class table: a
// field's marker is its key. Lists and maps are kept as JSON.
#include <array>
#include <map>
#include <string>
#include <vector>

#include "core/Convert.h"
#include "core/Json.h"

class ClassInfo;

namespace StoredFields {
// Keys that begin with `except` are left as they are.
void Save(const ClassInfo* info, const void* record, std::string_view except = {});
// A field whose key is missing, or whose text can't be read, keeps its value.
void Load(const ClassInfo* info, void* record);
}  // namespace StoredFields

// A whole number stays one; a fraction is kept as text, as JSON numbers would lose digits of it.
inline Json ExactJson(const Decimal& value) {
  return value.Scale() == 0 ? Json(value) : Json(value.ToText());
}

template <class T>
T FromJson(const Json& json) {
  return To<T>(std::any(json)).value_or(T());
}
template <class T>
Json ToJson(const T& value) {
  if constexpr (std::is_same_v<T, Decimal>)
    return ExactJson(value);
  else
    return Json(value);
}

template <class T>
struct JsonList : std::vector<T> {
  using std::vector<T>::vector;
};

template <class T>
struct TextForm<JsonList<T>> {
  static std::optional<JsonList<T>> Read(std::string_view text) {
    Json json = Json::Parse(text);
    if (!json.IsList()) return std::nullopt;
    JsonList<T> list;
    for (const Json& item : json.Items()) list.push_back(FromJson<T>(item));
    return list;
  }
  static std::string Write(const JsonList<T>& list) {
    Json json = Json::MakeList();
    for (const T& item : list) json.Add(ToJson(item));
    return json.Write();
  }
};

template <class T>
struct TextForm<std::map<std::string, T>> {
  static std::optional<std::map<std::string, T>> Read(std::string_view text) {
    Json json = Json::Parse(text);
    if (!json.IsMap()) return std::nullopt;
    std::map<std::string, T> map;
    for (const auto& [key, value] : json.Entries()) map[key] = FromJson<T>(value);
    return map;
  }
  static std::string Write(const std::map<std::string, T>& map) {
    Json json = Json::MakeMap();
    for (const auto& [key, value] : map) json.Set(key, ToJson(value));
    return json.Write();
  }
};

#pragma once
// Records that a class table describes, as JSON: each field under its name, those of its bases too.
#include <string>
#include <string_view>

#include "core/Json.h"

class ClassInfo;

namespace JsonRecord {
// What the map lacks, or gives in a form that doesn't fit, stays as it is; the latter is logged.
void Read(const ClassInfo* type, void* record, const Json& map);
void ReadText(const ClassInfo* type, void* record, std::string_view text);  // logs what is no map
Json Write(const ClassInfo* type, const void* record);
const ClassInfo* TypeOf(const std::type_info& type);

template <class T>
void Read(T& record, const Json& map) {
  Read(TypeOf(typeid(T)), &record, map);
}
template <class T>
Json Write(const T& record) {
  return Write(TypeOf(typeid(T)), &record);
}
}  // namespace JsonRecord

// The base of records that are kept as JSON text.
template <class T>
struct JsonSerializable {
  std::string Serialize(bool indented = false) const {
    Json json = JsonRecord::Write(static_cast<const T&>(*this));
    return indented ? json.WritePretty() : json.Write();
  }
  static T Deserialize(std::string_view text) {
    T record;
    JsonRecord::ReadText(JsonRecord::TypeOf(typeid(T)), &record, text);
    return record;
  }
};

// Its class table marks the fields that take part; one with a setter reads itself in its own way.
template <class T>
using CustomSerializedClass = JsonSerializable<T>;

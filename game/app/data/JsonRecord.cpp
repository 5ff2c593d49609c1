#include "game/app/data/JsonRecord.h"

#include "core/ClassTable.h"
#include "core/Log.h"
#include "core/Text.h"

namespace {

Json ToJson(const FieldInfo& field, const void* record) {
  std::any value = field.get(record);
  if (auto* flag = std::any_cast<bool>(&value)) return *flag;
  if (auto* number = std::any_cast<int>(&value)) return *number;
  if (auto* number = std::any_cast<float>(&value)) return *number;
  if (auto* number = std::any_cast<Decimal>(&value)) return *number;
  if (auto* texts = std::any_cast<std::vector<std::string>>(&value)) {
    return Json::List(texts->begin(), texts->end());
  }
  return field.text(record);
}

std::any FromJson(const Json& value) {
  if (!value.IsList()) return value;
  std::vector<std::string> items;
  for (const Json& item : value.Items()) items.push_back(item.AsText());
  return items;
}

}  // namespace

const ClassInfo* JsonRecord::TypeOf(const std::type_info& type) { return ClassInfo::Of(type); }

void JsonRecord::Read(const ClassInfo* type, void* record, const Json& map) {
  for (; type; type = type->base) {
    for (const FieldInfo& field : type->Fields()) {
      const Json* value = map.Find(field.name);
      if (!value || value->IsNone()) continue;
      // Lists of texts fit as they are, others by their text form.
      std::any typed = FromJson(*value);
      if (field.set(record, typed)) continue;
      auto* items = std::any_cast<std::vector<std::string>>(&typed);
      if (items && field.set(record, Join(*items, "; "))) continue;
      Log::Warning(Str(type->name, ".", field.name, " can't be ", value->Write()));
    }
  }
}

void JsonRecord::ReadText(const ClassInfo* type, void* record, std::string_view text) {
  Json map = Json::Parse(text);
  if (type && !map.IsMap() && !text.empty()) {
    Log::Error(Str(type->name, ".Deserialize() :: Error de-serializing:\n", text));
  }
  Read(type, record, map);
}

Json JsonRecord::Write(const ClassInfo* type, const void* record) {
  Json map = type && type->base ? Write(type->base, record) : Json::MakeMap();
  if (!type) return map;
  for (const FieldInfo& field : type->Fields()) map.Set(field.name, ToJson(field, record));
  return map;
}

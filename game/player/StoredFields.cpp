#include "game/player/StoredFields.h"

#include <exception>

#include "core/ClassTable.h"
#include "core/Log.h"
#include "core/Text.h"
#include "runtime/Preferences.h"

void StoredFields::Save(const ClassInfo* info, const void* record, std::string_view except) {
  for (const FieldInfo& field : info->Fields()) {
    if (field.marker.empty() || (!except.empty() && field.marker.starts_with(except))) continue;
    std::any value = field.get(record);
    if (auto* whole = std::any_cast<int>(&value))
      Preferences::Set(field.marker, *whole);
    else if (auto* number = std::any_cast<float>(&value))
      Preferences::Set(field.marker, *number);
    else
      Preferences::Set(field.marker, field.text(record));
  }
}

void StoredFields::Load(const ClassInfo* info, void* record) {
  for (const FieldInfo& field : info->Fields()) {
    if (field.marker.empty() || !Preferences::Has(field.marker)) continue;
    std::string text = Preferences::GetText(field.marker);
    if (field.get(record).type() == typeid(bool)) text = ToLower(text);
    if (!field.set(record, std::any(text))) {
      Log::Warning(Str("Can't read ", field.marker, ": ", text));
    }
  }
}

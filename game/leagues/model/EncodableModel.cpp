/*
 * Reads JSON values into the kinds of field that a model may have, with one overload for each.
 * EncodableModel::Decode picks the overload by the field's type and throws when it returns false,
 * which makes From drop the record.
 */
#include "game/leagues/model/EncodableModel.h"

#include "core/Log.h"
#include "core/Text.h"

static bool IsOfKindOrNone(const Json& value, Json::Kind kind) {
  return value.IsNone() || value.GetKind() == kind;
}

bool KeyedField::Read(const Json& value, int& field) {
  if (!IsOfKindOrNone(value, Json::Kind::Int)) return false;
  field = value.AsInt();
  return true;
}

bool KeyedField::Read(const Json& value, bool& field) {
  if (!IsOfKindOrNone(value, Json::Kind::Bool)) return false;
  field = value.AsBool();
  return true;
}

bool KeyedField::Read(const Json& value, std::string& field) {
  if (!IsOfKindOrNone(value, Json::Kind::Text)) return false;
  field = value.AsText();
  return true;
}

bool KeyedField::Read(const Json& value, PlainText& field) {
  if (!IsOfKindOrNone(value, Json::Kind::Text)) return false;
  field = PlainText(value.AsText());
  return true;
}

bool KeyedField::Read(const Json& value, Decimal& field) {
  // Takes a number or its text, so 12 and " 12 " give the same. Text that can't be read leaves the
  // field untouched.
  const std::optional<Decimal> read =
      value.IsNumber() ? value.AsDecimal() : Decimal::Parse(Trim(value.AsText()));
  if (read) field = *read;
  return read.has_value();
}

bool KeyedField::Read(const Json& value, Json& map) {
  // Anything but a map empties the field instead of failing, so it can't cost the whole record.
  map = value.IsMap() ? value : Json();
  return true;
}

void KeyedField::LogSkipped(const std::exception& error) {
  Log::Warning(Str("A record was skipped: ", error.what()));
}

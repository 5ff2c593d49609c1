#include "game/app/data/JsonDictionary.h"

#include <algorithm>
#include <limits>

#include "core/Log.h"
#include "core/Text.h"

JsonDictionary::JsonDictionary(Json map)
    : map_(std::make_shared<const Json>(map.IsMap() ? std::move(map) : Json::MakeMap())) {}

const Json& JsonDictionary::getData() const {
  static const Json empty = Json::MakeMap();
  return map_ ? *map_ : empty;
}

bool JsonDictionary::Add(std::string_view key, Json value) {
  if (Contains(key)) return false;
  Json map = getData();
  map.Set(key, std::move(value));
  setData(std::move(map));
  return true;
}

std::vector<std::string> JsonDictionary::getKeys() const {
  std::vector<std::string> keys;
  for (const auto& [key, value] : getData().Entries()) keys.push_back(key);
  return keys;
}

std::string JsonDictionary::ToString() const { return map_ ? map_->Write() : "{empty}"; }

template <class T>
T JsonDictionary::Read(std::string_view key, T defaultValue,
                       std::optional<T> (*read)(const Json&)) const {
  const Json* value = getData().Find(key);
  if (!value) return defaultValue;
  if (std::optional<T> typed = read(*value)) return *std::move(typed);
  Log::Info(Str("Error trying to get property ", key));
  return defaultValue;
}

std::string JsonDictionary::getString(std::string_view key, std::string_view defaultValue) const {
  return Read<std::string>(key, std::string(defaultValue), [](const Json& value) {
    return value.IsNone() ? std::nullopt : std::optional(value.AsText());
  });
}

std::string JsonDictionary::getSafeString(std::string_view key,
                                          std::string_view defaultValue) const {
  std::string text = getData()[key].AsText();
  return text.empty() ? std::string(defaultValue) : text;
}

int JsonDictionary::getInt(std::string_view key, int defaultValue) const {
  if (getData()[key].IsNone()) return defaultValue;
  return Read<int>(key, defaultValue,
                   [](const Json& value) { return ParseInt(Trim(value.AsText())); });
}

bool JsonDictionary::getBool(std::string_view key) const {
  return Read<bool>(key, false, [](const Json& value) -> std::optional<bool> {
    if (!value.IsText()) return value.AsBool();
    std::string text = ToLower(Trim(value.AsText()));
    if (text == "true" || text == "false") return text == "true";
    return std::nullopt;
  });
}

float JsonDictionary::getFloat(std::string_view key, float defaultValue) const {
  return Read<float>(key, defaultValue,
                     [](const Json& value) { return ParseFloat(Trim(value.AsText())); });
}

Decimal JsonDictionary::getDecimal(std::string_view key, Decimal defaultValue) const {
  return Read<Decimal>(key, defaultValue, [](const Json& value) -> std::optional<Decimal> {
    std::string text = value.AsText();
    std::string_view number = Trim(text);
    if (number.starts_with('(') && number.ends_with(')')) {  // as accountants write a debt
      auto debt = Decimal::Parse(number.substr(1, number.size() - 2));
      return debt ? std::optional(-*debt) : std::nullopt;
    }
    return Decimal::Parse(number);
  });
}

DateTime JsonDictionary::getDate(std::string_view key) const {
  return Read<DateTime>(key, DateTime(),
                        [](const Json& value) { return DateTime::Parse(value.AsText()); });
}

DateTime JsonDictionary::getEpochInUTC(std::string_view key) const {
  return ConvertToUTC(getDecimal(key));
}

const Json& JsonDictionary::getList(std::string_view key) const {
  static const Json none;
  const Json& value = getData()[key];
  return value.IsList() ? value : none;
}

const Json& JsonDictionary::getDictionary(std::string_view key) const {
  static const Json none;
  const Json& value = getData()[key];
  return value.IsMap() ? value : none;
}

JsonDictionary JsonDictionary::getJsonDictionary(std::string_view key) const {
  const Json* value = getData().Find(key);
  if (!value) return {};
  if (!value->IsMap()) return Json::MakeMap();
  JsonDictionary part;
  part.map_ = std::shared_ptr<const Json>(map_, value);
  return part;
}

DateTime JsonDictionary::ConvertToUTC(const Decimal& seconds) {
  return DateTime::FromUnix(seconds.ToDouble());
}
DateTime JsonDictionary::ConvertToUTCMilliseconds(const Decimal& milliseconds) {
  return DateTime::FromUnix(milliseconds.ToDouble() / 1000);
}
int JsonDictionary::TotalSeconds(DateTime utc) {
  using Limits = std::numeric_limits<int>;
  return static_cast<int>(std::clamp<std::int64_t>((utc - UnixTimeZero()).Ticks() / 10'000'000,
                                                   Limits::min(), Limits::max()));
}

#pragma once
// One JSON object, read by typed getters that never fail: what is missing gives the default, what
// is of the wrong kind is logged and gives the default too. Copies and parts share one document.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/DateTime.h"
#include "core/Decimal.h"
#include "core/Json.h"

class JsonDictionary {
 public:
  JsonDictionary() = default;  // none; reads like an empty one
  JsonDictionary(Json map);    // an empty one for what is no map

  bool IsNone() const { return !map_; }
  const Json& getData() const;
  void setData(Json map) { *this = std::move(map); }
  bool Add(std::string_view key, Json value);  // to this one alone; false when the key is taken
  std::vector<std::string> getKeys() const;
  bool Contains(std::string_view key) const { return getData().Has(key); }
  std::string ToString() const;  // "{empty}" for none

  std::string getString(std::string_view key, std::string_view defaultValue = {}) const;
  // The default also stands for an empty text; never logs.
  std::string getSafeString(std::string_view key, std::string_view defaultValue = {}) const;
  int getInt(std::string_view key, int defaultValue = 0) const;  // 12.0 and "12" read, 12.5 doesn't
  bool getBool(std::string_view key) const;
  float getFloat(std::string_view key, float defaultValue = 0) const;
  Decimal getDecimal(std::string_view key, Decimal defaultValue = {}) const;
  DateTime getDate(std::string_view key) const;                  // the earliest date by default
  DateTime getEpochInUTC(std::string_view key) const;            // from Unix seconds
  const Json& getList(std::string_view key) const;               // none unless a list
  const Json& getDictionary(std::string_view key) const;         // none unless a map
  JsonDictionary getJsonDictionary(std::string_view key) const;  // none when missing

  static DateTime UnixTimeZero() { return DateTime(1970, 1, 1); }
  static DateTime ConvertToUTC(const Decimal& seconds);
  static DateTime ConvertToUTCMilliseconds(const Decimal& milliseconds);
  static int TotalSeconds(DateTime utc);  // since 1970, toward zero

 private:
  template <class T>
  T Read(std::string_view key, T defaultValue, std::optional<T> (*read)(const Json&)) const;

  std::shared_ptr<const Json> map_;
};

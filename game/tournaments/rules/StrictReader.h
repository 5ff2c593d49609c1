#pragma once
// Reads a record's values into fields, and remembers whether any was not what its field wants.
// Numbers may come as texts; a date is a moment.
#include <string>
#include <vector>

#include "core/Json.h"
#include "core/Text.h"
#include "game/storage/DaysAndMoments.h"

class StrictReader {
 public:
  template <class T>
  StrictReader& Required(const Json& value, T& field) {
    isSound_ = Read(value, field) && isSound_;
    return *this;
  }
  template <class T>
  StrictReader& Optional(const Json& value, T& field) {  // the field stays when it is missing
    return value.IsNone() ? *this : Required(value, field);
  }
  bool IsSound() const { return isSound_; }

 private:
  template <class T>
  static bool Take(const std::optional<T>& read, T& field) {
    if (read) field = *read;
    return read.has_value();
  }
  static bool Read(const Json& v, int& field) { return Take(ParseInt(v.AsText()), field); }
  static bool Read(const Json& v, bool& field) {
    return Take(ParseBool(ToLower(v.AsText())), field);
  }
  static bool Read(const Json& v, Decimal& field) {
    return Take(Decimal::Parse(v.AsText()), field);
  }
  static bool Read(const Json& v, DateTime& field) {
    return Take(Moment::Parse(v.AsText()), field);
  }
  static bool Read(const Json& v, std::string& field) {
    if (v.IsText()) field = v.AsText();
    return v.IsText();
  }
  template <class T>
  static bool Read(const Json& list, std::vector<T>& field) {
    field.clear();
    for (const Json& item : list.Items()) {
      if (!Read(item, field.emplace_back())) return false;
    }
    return list.IsList();
  }

  bool isSound_ = true;
};

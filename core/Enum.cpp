/*
 * Rebuilds the members of an enumeration from the text of their declaration, then searches that
 * list both ways, from number to name and back.
 */
#include "core/Enum.h"

#include "core/Text.h"

EnumNames::EnumNames(std::string_view members, bool flags) : flags_(flags) {
  long long next = 0;
  for (std::string_view member : Split(members, ',')) {
    std::string_view name = Trim(member);
    if (name.empty()) continue;  // a comma after the last member
    if (auto equals = name.find('='); equals != name.npos) {
      // A value that can't be read is passed over and the counting goes on.
      next = ParseInt(Trim(name.substr(equals + 1))).value_or(static_cast<int>(next));
      name = Trim(name.substr(0, equals));
    }
    members_.emplace_back(name, next++);
  }
}

std::string EnumNames::Name(long long value) const {
  for (const auto& [name, number] : members_) {
    if (number == value) return name;
  }
  std::string set;
  if (flags_) {
    long long left = value;
    for (const auto& [name, number] : members_) {
      // A member of 0 would match every value. Bits are taken off as names are found, and any left
      // over turn the whole text into a number.
      if (number == 0 || (left & number) != number) continue;
      left &= ~number;
      set += (set.empty() ? "" : ", ") + name;
    }
    if (left != 0) set.clear();
  }
  return set.empty() ? Str(value) : set;
}

std::optional<long long> EnumNames::Value(std::string_view text) const {
  if (flags_ && text.find(',') != text.npos) {
    long long set = 0;
    for (std::string_view part : Split(text, ',')) {
      auto value = Value(Trim(part));
      if (!value) return std::nullopt;
      set |= *value;
    }
    return set;
  }
  for (const auto& [name, number] : members_) {
    if (name == text) return number;
  }
  return ParseInt(text);
}

/*
 * Draws a number, a flag or a text out of a loosely typed value. A std::any yields only the exact
 * type it holds, so each reader tries the plain types, the text types and Json in an order of its
 * own, and returns nothing when none fits.
 */
#include "core/Convert.h"

#include "core/Json.h"
#include "core/Text.h"

namespace {

template <class T>
const T* In(const std::any& value) {
  // The pointer form of any_cast gives null for another type, where the reference form would
  // throw.
  return std::any_cast<T>(&value);
}

// Texts come as any of three types.
std::optional<std::string_view> AnyText(const std::any& value) {
  // The view points into the value, which must outlive it.
  if (auto* text = In<std::string>(value)) return *text;
  if (auto* text = In<const char*>(value)) return *text;
  if (auto* text = In<std::string_view>(value)) return *text;
  return std::nullopt;
}

template <class... Types, class Use>
bool TryTypes(const std::any& value, Use use) {
  // Stops at the first type that matches; the comma makes that a success whatever use returns.
  return ((In<Types>(value) ? (use(*In<Types>(value)), true) : false) || ...);
}

}  // namespace

std::optional<Decimal> NumberIn(const std::any& value) {
  std::optional<Decimal> number;
  if (TryTypes<int, Decimal, float, double, long, long long, unsigned, unsigned long, bool>(
          value, [&](auto v) { number = Decimal(v); })) {
    return number;
  }
  if (auto text = AnyText(value)) return Decimal::Parse(*text);
  if (auto* json = In<Json>(value); json && (json->IsNumber() || json->IsText())) {
    return json->IsText() ? Decimal::Parse(json->AsText()) : json->AsDecimal();
  }
  return std::nullopt;
}

std::optional<bool> FlagIn(const std::any& value) {
  if (auto* flag = In<bool>(value)) return *flag;
  // Text is settled here and never reaches NumberIn. The last step thus serves plain numbers: 0 is
  // false, 2 is true.
  if (auto text = AnyText(value)) return ParseBool(*text);
  if (auto* json = In<Json>(value); json && !json->IsNone()) return json->AsBool();
  if (auto number = NumberIn(value)) return !number->IsZero();
  return std::nullopt;
}

std::optional<std::string> TextIn(const std::any& value) {
  if (auto text = AnyText(value)) return std::string(*text);
  std::optional<std::string> out;
  // WriteText dereferences the result unchecked, so the number types it is used with must stay in
  // this list.
  if (TryTypes<int, Decimal, float, double, long, long long, unsigned, unsigned long, bool>(
          value, [&](auto v) { out = Str(v); })) {
    return out;
  }
  if (auto* json = In<Json>(value)) return json->AsText();
  return std::nullopt;
}

std::vector<std::string> SplitItems(std::string_view text) {
  std::vector<std::string> items;
  if (Trim(text).empty()) return items;
  // One semicolon anywhere switches the separator: "a, b; c" gives "a, b" and "c". Blank text has
  // already returned as an empty list.
  for (std::string_view item : Split(text, text.find(';') != text.npos ? ';' : ',')) {
    items.emplace_back(Trim(item));
  }
  return items;
}

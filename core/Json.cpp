#include "core/Json.h"

#include <rapidjson/error/en.h>
#include <rapidjson/memorystream.h>
#include <rapidjson/reader.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>
#include <unordered_map>

#include "core/Text.h"

namespace {

const Json kNone;

// The last value of a key counts, in the key's first place.
void JoinRepeatedKeys(std::vector<Json::Entry>& entries) {
  const bool few = entries.size() <= 16;  // these are compared sooner than hashed
  std::unordered_map<std::string_view, std::size_t> places;
  if (!few) places.reserve(entries.size());
  std::vector<std::size_t> repeated;
  for (std::size_t i = 0; i < entries.size(); i++) {
    std::size_t first = 0;
    if (few) {
      while (entries[first].first != entries[i].first) first++;
    } else {
      first = places.try_emplace(entries[i].first, i).first->second;
    }
    if (first == i) continue;
    entries[first].second = std::move(entries[i].second);
    repeated.push_back(i);
  }
  if (repeated.empty()) return;
  std::size_t i = 0;
  auto next = repeated.begin();
  std::erase_if(entries, [&](const Json::Entry&) {
    const bool drop = next != repeated.end() && *next == i++;
    if (drop) ++next;
    return drop;
  });
}

// Builds the value from what the reader reports.
class Builder {
 public:
  explicit Builder(int depth) : depth_(depth) {}

  bool Null() { return Put({}); }
  bool Bool(bool value) { return Put(value); }
  bool String(const char* text, rapidjson::SizeType size, bool) {
    return Put(std::string(text, size));
  }
  bool RawNumber(const char* text, rapidjson::SizeType size, bool) {
    std::string_view digits(text, size);
    if (digits.find_first_of(".eE") == digits.npos) {
      int whole = 0;
      auto read = std::from_chars(text, text + size, whole);
      if (read.ec == std::errc()) return Put(whole);
      if (auto large = Decimal::Parse(digits)) return Put(*large);
    }
    float value = 0;
    if (std::from_chars(text, text + size, value).ec == std::errc()) return Put(value);
    // Too small a number is 0, too large a one has no value.
    double wide = 0;
    if (std::from_chars(text, text + size, wide).ec == std::errc() && std::abs(wide) < 1) {
      return Put(0.0f);
    }
    return Refuse("The number is too large.");
  }
  bool Key(const char* text, rapidjson::SizeType size, bool) {
    key_.assign(text, size);
    return true;
  }
  bool StartObject() { return Open(Json::MakeMap()); }
  bool StartArray() { return Open(Json::MakeList()); }
  bool EndObject(rapidjson::SizeType) {
    JoinRepeatedKeys(open_.back()->EditEntries());
    open_.pop_back();
    return true;
  }
  bool EndArray(rapidjson::SizeType) {
    open_.pop_back();
    return true;
  }
  // The reader asks for these, but numbers come raw.
  bool Int(int) { return false; }
  bool Uint(unsigned) { return false; }
  bool Int64(std::int64_t) { return false; }
  bool Uint64(std::uint64_t) { return false; }
  bool Double(double) { return false; }

  Json root;
  const char* refusal = nullptr;

 private:
  bool Put(Json value) {
    Place(std::move(value));
    return true;
  }
  Json& Place(Json value) {
    if (open_.empty()) return root = std::move(value);
    Json& parent = *open_.back();
    if (parent.IsList()) return parent.EditItems().emplace_back(std::move(value));
    return parent.EditEntries().emplace_back(std::move(key_), std::move(value)).second;
  }
  bool Open(Json empty) {
    if (static_cast<int>(open_.size()) >= depth_) return Refuse("The document is nested too deep.");
    open_.push_back(&Place(std::move(empty)));
    return true;
  }
  bool Refuse(const char* why) {
    refusal = why;
    return false;
  }

  int depth_;
  std::string key_;
  // Lists and maps not yet closed. Only the last one grows, so that none of them moves.
  std::vector<Json*> open_;
};

std::string Where(std::string_view text, std::size_t offset) {
  std::string_view before = text.substr(0, std::min(offset, text.size()));
  auto line = std::count(before.begin(), before.end(), '\n') + 1;
  return Str("line ", line, ", column ", before.size() - (before.rfind('\n') + 1) + 1, ": ");
}

void WriteQuoted(std::string& out, std::string_view text) {
  out += '"';
  std::size_t plain = 0;  // start of what can be copied as it is
  for (std::size_t i = 0; i < text.size(); i++) {
    const auto c = static_cast<unsigned char>(text[i]);
    if (c >= ' ' && c != '"' && c != '\\') continue;
    out.append(text, plain, i - plain);
    plain = i + 1;
    out += '\\';
    switch (c) {
      case '\n':
        out += 'n';
        break;
      case '\t':
        out += 't';
        break;
      case '\r':
        out += 'r';
        break;
      case '"':
      case '\\':
        out += static_cast<char>(c);
        break;
      default:
        out += "u00";
        out += "01"[c >> 4];
        out += "0123456789abcdef"[c & 15];
    }
  }
  out.append(text, plain);
  out += '"';
}

void NewLine(std::string& out, int indent) {
  if (indent < 0) return;
  out += '\n';
  out.append(static_cast<std::size_t>(indent) * 2, ' ');
}

}  // namespace

template class std::vector<Json>;
template class std::vector<Json::Entry>;

Json::Json(float value) : value_(value) {}
Json::Json(const ::Decimal& value) : value_(value) {}
Json::Json(const char* value) {
  if (value) value_ = std::string(value);
}
Json::Json(std::string value) : value_(std::move(value)) {}
Json::Json(std::string_view value) : value_(std::string(value)) {}
Json::Json(List value) : value_(std::move(value)) {}
Json::Json(const Json& other) = default;
Json::Json(Json&& other) noexcept = default;
// Through a third, as the other may be a part of this one: json = json["data"].
Json& Json::operator=(const Json& other) { return *this = Json(other); }
Json& Json::operator=(Json&& other) noexcept {
  Json taken(std::move(other));
  value_ = std::move(taken.value_);
  return *this;
}
Json::~Json() = default;

void Json::Put(bool value) { value_ = value; }
void Json::Put(int value) { value_ = value; }
void Json::Put(const ::Decimal& value) { value_ = value; }

Json Json::MakeMap(std::initializer_list<Entry> entries) {
  Json map;
  map.value_ = std::vector<Entry>(entries);
  return map;
}

Json Json::MakeList(std::initializer_list<Json> items) { return List(items); }

Json Json::Parse(std::string_view text, std::string* error) { return Parse(text, error, Limits()); }

Json Json::Parse(std::string_view text, std::string* error, const Limits& limits) {
  if (error) error->clear();
  auto refuse = [&](std::string why) {
    if (error) *error = std::move(why);
    return Json();
  };
  if (text.size() > limits.bytes) return refuse("The document is too large.");
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);  // the mark of some editors

  Builder builder(limits.depth);
  rapidjson::Reader reader;
  rapidjson::MemoryStream stream(text.data(), text.size());
  // Iterative: the document's depth can't use up the stack.
  constexpr unsigned kFlags =
      rapidjson::kParseIterativeFlag | rapidjson::kParseNumbersAsStringsFlag;
  if (auto result = reader.Parse<kFlags>(stream, builder); !result) {
    const char* why = builder.refusal ? builder.refusal : GetParseError_En(result.Code());
    return refuse(Where(text, result.Offset()) + why);
  }
  // The reader takes a zero byte for the end.
  if (stream.Tell() != text.size()) return refuse(Where(text, stream.Tell()) + "A zero byte.");
  return std::move(builder.root);
}

std::string Json::Write() const {
  std::string out;
  WriteTo(out, -1);
  return out;
}

std::string Json::WritePretty() const {
  std::string out;
  WriteTo(out, 0);
  return out;
}

// An indent below 0 keeps all on one line.
void Json::WriteTo(std::string& out, int indent) const {
  const int inner = indent < 0 ? indent : indent + 1;
  char digits[32];
  switch (GetKind()) {
    case Kind::None:
      out += "null";
      break;
    case Kind::Bool:
      out += std::get<bool>(value_) ? "true" : "false";
      break;
    case Kind::Int:
      out.append(digits, std::to_chars(digits, std::end(digits), std::get<int>(value_)).ptr);
      break;
    case Kind::Float: {
      const float value = std::get<float>(value_);
      // The shortest text that reads back as the same float.
      if (!std::isfinite(value))
        out += "null";
      else
        out.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
      break;
    }
    case Kind::Decimal:
      out += std::get<::Decimal>(value_).ToText();
      break;
    case Kind::Text:
      WriteQuoted(out, std::get<std::string>(value_));
      break;
    case Kind::List: {
      const char* separator = "[";
      for (const Json& item : Items()) {
        out += separator;
        separator = ",";
        NewLine(out, inner);
        item.WriteTo(out, inner);
      }
      if (Size() == 0)
        out += '[';
      else
        NewLine(out, indent);
      out += ']';
      break;
    }
    case Kind::Map: {
      const char* separator = "{";
      for (const auto& [key, value] : Entries()) {
        out += separator;
        separator = ",";
        NewLine(out, inner);
        WriteQuoted(out, key);
        out += indent < 0 ? ":" : ": ";
        value.WriteTo(out, inner);
      }
      if (Size() == 0)
        out += '{';
      else
        NewLine(out, indent);
      out += '}';
      break;
    }
  }
}

bool Json::IsNumber() const {
  return GetKind() == Kind::Int || GetKind() == Kind::Float || GetKind() == Kind::Decimal;
}

bool Json::AsBool(bool fallback) const {
  if (auto* flag = std::get_if<bool>(&value_)) return *flag;
  if (auto* text = std::get_if<std::string>(&value_)) return ParseBool(*text).value_or(fallback);
  if (auto* number = std::get_if<float>(&value_)) return *number != 0;
  return IsNumber() ? !AsDecimal().IsZero() : fallback;
}

int Json::AsInt(int fallback) const {
  if (auto* number = std::get_if<int>(&value_)) return *number;
  try {
    return AsDecimal(fallback).ToInt();
  } catch (const std::overflow_error&) {
    return fallback;
  }
}

float Json::AsFloat(float fallback) const {
  if (auto* number = std::get_if<float>(&value_)) return *number;
  if (auto* text = std::get_if<std::string>(&value_)) return ParseFloat(*text).value_or(fallback);
  return IsNumber() || GetKind() == Kind::Bool ? AsDecimal().ToFloat() : fallback;
}

::Decimal Json::AsDecimal(::Decimal fallback) const {
  if (auto* number = std::get_if<int>(&value_)) return *number;
  if (auto* number = std::get_if<::Decimal>(&value_)) return *number;
  if (auto* text = std::get_if<std::string>(&value_)) return Decimal::ParseOr(*text, fallback);
  if (auto* flag = std::get_if<bool>(&value_)) return *flag ? 1 : 0;
  if (auto* number = std::get_if<float>(&value_)) {
    try {
      return ::Decimal(*number);
    } catch (const std::overflow_error&) {
      return fallback;
    }
  }
  return fallback;
}

std::string Json::AsText(std::string_view fallback) const {
  switch (GetKind()) {
    case Kind::Text:
      return std::get<std::string>(value_);
    case Kind::Bool:
      return Str(std::get<bool>(value_));
    case Kind::Int:
      return Str(std::get<int>(value_));
    case Kind::Float:
      return Str(std::get<float>(value_));
    case Kind::Decimal:
      return std::get<::Decimal>(value_).ToText();
    default:
      return std::string(fallback);
  }
}

std::size_t Json::Size() const { return IsMap() ? Entries().size() : Items().size(); }

const Json& Json::operator[](std::size_t index) const {
  return index < Items().size() ? Items()[index] : kNone;
}

const Json& Json::operator[](std::string_view key) const {
  const Json* value = Find(key);
  return value ? *value : kNone;
}

const Json* Json::Find(std::string_view key) const {
  for (const auto& [name, value] : Entries()) {
    if (name == key) return &value;
  }
  return nullptr;
}

Json& Json::Set(std::string_view key, Json value) {
  for (auto& [name, old] : EditEntries()) {
    if (name == key) return old = std::move(value);
  }
  return EditEntries().emplace_back(key, std::move(value)).second;
}

bool Json::Remove(std::string_view key) {
  return IsMap() &&
         std::erase_if(EditEntries(), [&](const Entry& e) { return e.first == key; }) > 0;
}

Json& Json::Add(Json value) { return EditItems().emplace_back(std::move(value)); }

const Json::List& Json::Items() const {
  static const List kEmpty;
  auto* items = std::get_if<List>(&value_);
  return items ? *items : kEmpty;
}

const std::vector<Json::Entry>& Json::Entries() const {
  static const std::vector<Entry> kEmpty;
  auto* entries = std::get_if<std::vector<Entry>>(&value_);
  return entries ? *entries : kEmpty;
}

Json::List& Json::EditItems() {
  if (!IsList()) value_ = List();
  return std::get<List>(value_);
}

std::vector<Json::Entry>& Json::EditEntries() {
  if (!IsMap()) value_ = std::vector<Entry>();
  return std::get<std::vector<Entry>>(value_);
}

bool operator==(const Json& a, const Json& b) {
  if (a.GetKind() != b.GetKind() && a.IsNumber() && b.IsNumber()) {
    return a.AsDecimal() == b.AsDecimal();
  }
  return a.value_ == b.value_;
}

void Json::Merge(const Json& other) {
  if (!IsMap() || !other.IsMap()) {
    *this = other;
    return;
  }
  const Json over = other;  // it may be a part of this one
  for (const auto& [key, value] : over.Entries()) {
    Json joined = (*this)[key];
    joined.Merge(value);
    Set(key, std::move(joined));
  }
}

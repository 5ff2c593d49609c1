#include "game/app/data/DataUtilities.h"

#include "runtime/Resources.h"

namespace {

std::string Printed(const Json& value, std::size_t level, bool types, char separator) {
  if (value.IsNone()) return "null";
  if (value.IsText()) return Str('"', value.AsText(), '"');
  if (!value.IsList() && !value.IsMap()) {
    constexpr const char* kKinds[] = {"", " (bool)", " (int)", " (float)", " (Decimal)"};
    return value.AsText() + (types ? kKinds[static_cast<int>(value.GetKind())] : "");
  }
  const std::string indent = separator + std::string(level, '\t');
  std::vector<std::string> lines;
  auto add = [&](const std::string& name, const Json& part) {
    lines.push_back(Str(indent, '\t', name, Printed(part, level + 1, types, separator)));
  };
  for (const Json& item : value.Items()) add("", item);
  for (const auto& [key, item] : value.Entries()) add(Str('"', key, "\" : "), item);
  return Str(value.IsList() ? '[' : '{', Join(lines, ","), indent, value.IsList() ? ']' : '}');
}

}  // namespace

std::string PrettyPrint::printJSON(const Json& value, bool types, bool singleLineOutput) {
  return Printed(value, 0, types, singleLineOutput ? ' ' : '\n');
}

bool Objectionable::Valid(std::string_view words) {
  static const std::string list = Resources::ReadText("data/objectionables.txt").value_or("");
  const std::string lower = ToLower(words);
  return std::ranges::none_of(Split(list, '\n'), [&](std::string_view entry) {
    return !Trim(entry).empty() && Contains(lower, Trim(entry));
  });
}

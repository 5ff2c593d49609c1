/*
 * Runs one action over an object's direct children, counts its descendants at every depth, and
 * reads float-only types from bracketed text.
 */
#include "game/ui/transforms/TransformExtensions.h"

#include <array>
#include <tuple>

#include "core/Text.h"

// A list of its own, since the work changes the parent's.
static void ForEachChildOf(const Object* parent, auto work) {
  std::vector<Ref<Object>> children(parent->Children().begin(), parent->Children().end());
  for (Object* child : children) {
    // The work on one child may have destroyed a later one, whose Ref is then null.
    if (child) work(child);
  }
}

void DestroyChildren(const Object* parent) {
  ForEachChildOf(parent, [](Object* child) { child->Destroy(); });
}

void DestroyChildrenImmediate(const Object* parent) {
  ForEachChildOf(parent, [](Object* child) { child->DestroyNow(); });
}

void SetActiveChildren(const Object* parent, bool state) {
  ForEachChildOf(parent, [state](Object* child) { child->SetActive(state); });
}

int GetChildCountRecursively(const Object* parent) {
  int count = 0;
  // The parent itself is not counted: two children, one with three of its own, give (1 + 3) + (1 +
  // 0) = 5.
  for (const Object* child : parent->Children()) count += 1 + GetChildCountRecursively(child);
  return count;
}

template <class T>
std::optional<T> Parse(std::string_view text) {
  std::size_t open = text.find('(');
  if (open == text.npos || !text.ends_with(')')) return std::nullopt;
  auto parts = Split(text.substr(open + 1, text.size() - open - 2), ',');
  // The size of T sets how many numbers are needed, three for a Vec3, so T must hold floats and
  // nothing else.
  std::array<float, sizeof(T) / sizeof(float)> numbers;
  for (std::size_t i = 0; i < numbers.size(); ++i) {
    auto number = i < parts.size() ? ParseFloat(Trim(parts[i])) : std::nullopt;
    if (!number) return std::nullopt;
    numbers[i] = *number;
  }
  return std::make_from_tuple<T>(numbers);
}
// The template's body is not in the header, so a further type needs its own line here to link.
template std::optional<Vec2> Parse(std::string_view);
template std::optional<Vec3> Parse(std::string_view);
template std::optional<Rect> Parse(std::string_view);
template std::optional<Colour> Parse(std::string_view);

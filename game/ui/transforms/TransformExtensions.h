#pragma once
// Small things to do with an object's children, and with the text forms of vectors and colours.
#include <optional>
#include <string_view>

#include "runtime/scene/Component.h"

template <class T>
T* GetOrAddComponent(const Component* child) {
  return child->Owner()->GetOrAdd<T>();
}

void DestroyChildren(const Object* parent);  // at the end of the frame
void DestroyChildrenImmediate(const Object* parent);
void SetActiveChildren(const Object* parent, bool state);
int GetChildCountRecursively(const Object* parent);

// "(1.5, -2, 3)" and "RGBA(1, 0, 0, 1)", as a Vec2, Vec3, Rect or Colour. Numbers too many are
// passed over; with too few there is none.
template <class T>
std::optional<T> Parse(std::string_view text);

/*
 * Finds components by their C++ type with dynamic_cast, so derived types match as well, in one
 * object, upwards or downwards. Destroyed components are passed over.
 */
#pragma once
// The typed look-ups of Object.
#include "runtime/scene/Object.h"

template <class T>
T* Object::Get() const {
  for (const auto& component : components_) {
    if (T* found = dynamic_cast<T*>(component.get()); found && !component->IsDestroyed()) {
      return found;
    }
  }
  return nullptr;
}

template <class T>
T* Object::GetAbove() const {
  // Activity is not asked about here, so inactive objects count too.
  for (const Object* object = this; object; object = object->parent_) {
    if (T* found = object->Get<T>()) return found;
  }
  return nullptr;
}

// Goes depth first: all below the first child comes before the second child. With Skip, an
// inactive object ends the search in its branch.
template <class T>
T* Object::GetBelow(Inactive inactive) const {
  if (inactive == Inactive::Skip && !active_) return nullptr;
  if (T* found = Get<T>()) return found;
  for (Object* child : children_) {
    if (T* found = child->GetBelow<T>(inactive)) return found;
  }
  return nullptr;
}

template <class T>
std::vector<T*> Object::GetAllBelow(Inactive inactive) const {
  std::vector<T*> all;
  // The lambda gets itself as an argument so that it can recurse; parents are listed before their
  // children.
  auto visit = [&](auto& self, const Object* object) -> void {
    if (inactive == Inactive::Skip && !object->active_) return;
    for (const auto& component : object->components_) {
      if (T* found = dynamic_cast<T*>(component.get()); found && !component->IsDestroyed()) {
        all.push_back(found);
      }
    }
    for (Object* child : object->children_) self(self, child);
  };
  visit(visit, this);
  return all;
}

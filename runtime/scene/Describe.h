/*
 * Teaches the class tables to handle references, lists of them and events. Values travel in a
 * std::any that holds Ref<Object>, whatever component type the field wants: From looks the
 * component up on that object, Lend goes back to the owner, and Write gives the path as text. The
 * registration macro adds which frame hooks a class overrides.
 */
#pragma once
// For the .cpp of a component: its class table, with references to other objects and events.
#include "core/ClassTable.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

template <class T>
inline constexpr FieldKind kFieldKind<Ref<T>> = FieldKind::Reference;
template <class T>
inline constexpr FieldKind kFieldKind<std::vector<Ref<T>>> = FieldKind::ReferenceList;
template <>
inline constexpr FieldKind kFieldKind<Event> = FieldKind::Event;

template <class T>
struct TextForm<Ref<T>> {
  // An object stands for its component of the wanted type.
  static std::optional<Ref<T>> From(const std::any& value) {
    // any_cast converts nothing: the value must hold exactly a Ref<Object>, or it is refused.
    auto* object = std::any_cast<Ref<Object>>(&value);
    if (!object) return std::nullopt;
    // An empty reference is a valid value and clears the field; nullopt is kept for values that do
    // not fit, such as an object without the wanted component.
    if (!*object) return Ref<T>();
    if constexpr (std::is_same_v<T, Object>) {
      return *object;
    } else {
      T* component = (*object)->template Get<T>();
      return component ? std::optional(Ref<T>(component)) : std::nullopt;
    }
  }
  static std::any Lend(const Ref<T>& ref) {
    if constexpr (std::is_same_v<T, Object>)
      return ref;
    else
      return Ref<Object>(ref ? ref->Owner() : nullptr);
  }
  static std::string Write(const Ref<T>& ref) {
    if (!ref) return "";
    if constexpr (std::is_same_v<T, Object>)
      return "#" + ref->Path();
    else
      return "#" + ref->Owner()->Path();
  }
};

template <class T>
struct TextForm<std::vector<Ref<T>>> {
  static std::optional<std::vector<Ref<T>>> From(const std::any& value) {
    auto* objects = std::any_cast<std::vector<Ref<Object>>>(&value);
    if (!objects) return std::nullopt;
    std::vector<Ref<T>> refs;
    for (const Ref<Object>& object : *objects) {
      auto ref = TextForm<Ref<T>>::From(object);
      // One object that does not fit refuses the whole list, so a field is not left half filled.
      if (!ref) return std::nullopt;
      refs.push_back(*ref);
    }
    return refs;
  }
  static std::any Lend(const std::vector<Ref<T>>& refs) {
    std::vector<Ref<Object>> objects;
    for (const Ref<T>& ref : refs) {
      // The cast holds for every T, since Lend puts a Ref<Object> into the any in both of its
      // branches.
      objects.push_back(std::any_cast<Ref<Object>>(TextForm<Ref<T>>::Lend(ref)));
    }
    return objects;
  }
  static std::string Write(const std::vector<Ref<T>>& refs) {
    std::string text;
    for (const auto& ref : refs) text += (text.empty() ? "" : " ") + TextForm<Ref<T>>::Write(ref);
    return text;
  }
};

template <>
struct TextForm<Event> {
  static std::optional<Event> From(const std::any& value);
  static std::any Lend(const Event& event) { return event.Bindings(); }
  static std::string Write(const Event& event);
};

// The hooks that a class overrides, so that the frame calls no empty ones.
inline constexpr unsigned kFrameHook = 1, kLateFrameHook = 2, kFixedTickHook = 4;

template <class T>
constexpr unsigned HooksOf() {
  using Hook = void (Component::*)();
  // The type of &T::OnFrame names the class that declares it, so it equals Hook just when nothing
  // below Component overrides it. Overriding OnFrame and OnFixedTick gives 1 | 4 = 5. An override
  // must be accessible and not overloaded, or this does not compile.
  return (std::is_same_v<decltype(&T::OnFrame), Hook> ? 0u : kFrameHook) |
         (std::is_same_v<decltype(&T::OnLateFrame), Hook> ? 0u : kLateFrameHook) |
         (std::is_same_v<decltype(&T::OnFixedTick), Hook> ? 0u : kFixedTickHook);
}

#define REGISTER_COMPONENT(Type, Base)           \
  static const ClassRegistrar registered##Type = \
      ClassRegistrar::Make<Type, Base>(#Type, HooksOf<Type>());

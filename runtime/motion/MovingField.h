#pragma once
// One thing about an object that time can move, found by name: its place ("at", "turn", "scale"),
// its switch ("active"), or a field that one of its components describes: "alpha" is that of the
// first component which has one, "Label.alpha" the label's.
#include <array>
#include <optional>
#include <string_view>

#include "runtime/scene/Component.h"

struct FieldInfo;

class MovingField {
 public:
  // What a number, a vector or a colour consists of; unused ones are 0.
  using Numbers = std::array<float, 4>;

  MovingField() = default;
  MovingField(Object* object, std::string_view name);
  MovingField(Component* component, std::string_view name);

  // The same, with a word in the log when there is no such field.
  static MovingField Need(Object* object, std::string_view name);
  static MovingField Need(Component* component, std::string_view name);

  explicit operator bool() const { return object_ && (!info_ || component_); }
  bool IsSmooth() const;  // a switch or a text only jumps from value to value
  Numbers Get() const;
  void Set(const Numbers& value) const;
  // A value as a template writes it; none or false when the field can't have it.
  std::optional<Numbers> Read(std::string_view text) const;
  bool SetText(std::string_view text) const;

 private:
  enum class Kind { At, Turn, Scale, Active, Bool, Int, Float, Vec2, Vec3, Colour, Rect, Text };
  void Take(Component* component, const FieldInfo* info);

  Ref<Object> object_;
  Ref<Component> component_;
  const FieldInfo* info_ = nullptr;
  Kind kind_ = Kind::Text;
};

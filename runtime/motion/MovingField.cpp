/*
 * Finds what a name stands for, then carries its value as four floats whatever its type. The
 * constructors settle on a Kind, with Take handling the fields of components; Get, Set and Read
 * all switch on that Kind and so agree on which number means what. SetText is Read followed by
 * Set, except for texts, which bypass the numbers. Get, Set and SetText test the field first, so
 * one that found nothing gives zeros and ignores writes.
 */
#include "runtime/motion/MovingField.h"

#include <cmath>

#include "core/ClassTable.h"
#include "core/Log.h"
#include "core/Text.h"

namespace {

MovingField::Numbers ToNumbers(Vec3 v) { return {v.x, v.y, v.z, 0}; }
Vec3 ToVec3(const MovingField::Numbers& n) { return {n[0], n[1], n[2]}; }

}  // namespace

MovingField::MovingField(Object* object, std::string_view name) : object_(object) {
  if (!object) return;
  // These four names come first, so a component's field called "scale" is reached only with its
  // class in front, as "Label.scale".
  if (name == "at")
    kind_ = Kind::At;
  else if (name == "turn")
    kind_ = Kind::Turn;
  else if (name == "scale")
    kind_ = Kind::Scale;
  else if (name == "active")
    kind_ = Kind::Active;
  else {
    std::size_t dot = name.find('.');
    // Without a dot `wanted` stays null and is not consulted below; components of every class then
    // qualify.
    const ClassInfo* wanted = dot == name.npos ? nullptr : ClassInfo::Find(name.substr(0, dot));
    std::string_view field = dot == name.npos ? name : name.substr(dot + 1);
    for (const auto& component : object->Components()) {
      const ClassInfo* type = component->Class();
      if (!type || component->IsDestroyed() || (dot != name.npos && !type->Is(wanted))) continue;
      const FieldInfo* info = type->FindField(field);
      // A component of the right class without such a field doesn't end the search; a later one
      // may have it.
      if (!info) continue;
      Take(component.get(), info);
      return;
    }
    // With no info_, an object alone would pass for one of the four built-in names, so it has to
    // be cleared for the field to read as false.
    object_ = nullptr;
  }
}

MovingField::MovingField(Component* component, std::string_view name) {
  if (!component || !component->Class()) return;
  // When nothing is found, object_ stays empty and the field reads as false.
  if (const FieldInfo* info = component->Class()->FindField(name)) Take(component, info);
}

template <class Target>
static MovingField FindOrWarn(Target* target, std::string_view name) {
  MovingField field(target, name);
  if (!field) Log::WarnOnce(Str("Nothing on ", target->Name(), " has a field ", name, " to move"));
  return field;
}
MovingField MovingField::Need(Object* object, std::string_view name) {
  return FindOrWarn(object, name);
}
MovingField MovingField::Need(Component* component, std::string_view name) {
  return FindOrWarn(component, name);
}

void MovingField::Take(Component* component, const FieldInfo* info) {
  object_ = component->Owner();
  component_ = component;
  info_ = info;
  // The type is learned from the value the getter gives now. Types outside the list below count as
  // Text: Get reports zeros for them, Set leaves them alone, and only SetText reaches them.
  std::any value = info->get(component);
  const std::type_info& type = value.type();
  kind_ = type == typeid(float)      ? Kind::Float
          : type == typeid(int)      ? Kind::Int
          : type == typeid(bool)     ? Kind::Bool
          : type == typeid(::Vec2)   ? Kind::Vec2
          : type == typeid(::Vec3)   ? Kind::Vec3
          : type == typeid(::Colour) ? Kind::Colour
          : type == typeid(::Rect)   ? Kind::Rect
                                     : Kind::Text;
}

MovingField::Numbers MovingField::Get() const {
  if (!*this) return {};
  switch (kind_) {
    case Kind::At:
      return ToNumbers(object_->Position());
    case Kind::Turn:
      return ToNumbers(object_->Turn());
    case Kind::Scale:
      return ToNumbers(object_->Scale());
    case Kind::Active:
      return {object_->IsOn() ? 1.f : 0.f};
    default:
      break;
  }
  // Only fields of components come this far. The casts below rely on the getter still giving the
  // type that Take saw.
  std::any value = info_->get(component_.Get());
  switch (kind_) {
    case Kind::Float:
      return {*std::any_cast<float>(&value)};
    case Kind::Int:
      return {static_cast<float>(*std::any_cast<int>(&value))};
    case Kind::Bool:
      return {*std::any_cast<bool>(&value) ? 1.f : 0.f};
    case Kind::Vec2:
      return ToNumbers(*std::any_cast<::Vec2>(&value));
    case Kind::Vec3:
      return ToNumbers(*std::any_cast<::Vec3>(&value));
    case Kind::Colour: {
      auto& c = *std::any_cast<::Colour>(&value);
      return {c.r, c.g, c.b, c.a};
    }
    case Kind::Rect: {
      auto& r = *std::any_cast<::Rect>(&value);
      return {r.x, r.y, r.width, r.height};
    }
    default:
      return {};
  }
}

void MovingField::Set(const Numbers& n) const {
  if (!*this) return;
  auto give = [this](const std::any& value) { info_->set(component_.Get(), value); };
  switch (kind_) {
    case Kind::At:
      return object_->SetPosition(ToVec3(n));
    case Kind::Turn:
      return object_->SetTurn(ToVec3(n));
    case Kind::Scale:
      return object_->SetScale(ToVec3(n));
    case Kind::Active:
      // A movement passes through the values between, so the switch flips halfway: 0.49 is off,
      // 0.5 is on.
      return object_->SetActive(n[0] >= 0.5f);
    case Kind::Bool:
      return give(n[0] >= 0.5f);
    case Kind::Int:
      // Rounds to the nearest whole number, so that 2.999 gives 3 where a plain cast would give 2.
      return give(static_cast<int>(std::lround(n[0])));
    case Kind::Float:
      return give(n[0]);
    case Kind::Vec2:
      return give(::Vec2{n[0], n[1]});
    case Kind::Vec3:
      return give(ToVec3(n));
    case Kind::Colour:
      return give(::Colour{n[0], n[1], n[2], n[3]});
    case Kind::Rect:
      return give(::Rect{n[0], n[1], n[2], n[3]});
    case Kind::Text:
      return;
  }
}

std::optional<MovingField::Numbers> MovingField::Read(std::string_view text) const {
  text = Trim(text);
  switch (kind_) {
    case Kind::Active:
    case Kind::Bool:
      if (auto flag = ParseBool(text)) return Numbers{*flag ? 1.f : 0.f};
      return std::nullopt;
    case Kind::Int:
    case Kind::Float:
      if (auto number = ParseFloat(text)) return Numbers{*number};
      return std::nullopt;
    case Kind::Turn:  // one number turns in the picture's plane
      // "30" becomes {0, 0, 30}. What isn't a single number goes on to be read as a vector below.
      if (auto number = ParseFloat(text)) return Numbers{0, 0, *number};
      break;
    case Kind::Colour:
      if (auto c = TextForm<::Colour>::Read(text)) return Numbers{c->r, c->g, c->b, c->a};
      return std::nullopt;
    case Kind::Rect:
      if (auto r = TextForm<::Rect>::Read(text)) return Numbers{r->x, r->y, r->width, r->height};
      return std::nullopt;
    case Kind::Text:
      // Numbers can't hold a text; zeros only say that the field accepts one.
      return Numbers{};
    default:
      break;
  }
  // Places, scales, both vector kinds and a turn given as a vector end here. A Vec2 goes through
  // Vec3 too, and Set then drops z.
  auto vector = TextForm<::Vec3>::Read(text);
  return vector ? std::optional(ToNumbers(*vector)) : std::nullopt;
}

bool MovingField::SetText(std::string_view text) const {
  if (!*this) return false;
  // The string goes straight to the field's setter, whose answer is returned.
  if (kind_ == Kind::Text) return info_->set(component_.Get(), std::string(text));
  auto numbers = Read(text);
  // Text that can't be read leaves the field as it was.
  if (numbers) Set(*numbers);
  return numbers.has_value();
}

bool MovingField::IsSmooth() const {
  return kind_ != Kind::Active && kind_ != Kind::Bool && kind_ != Kind::Text;
}

/*
 * Passes the four channels of the "colour" field to and from a Colour, in the order r, g, b, a,
 * without clamping any of them.
 */
#include "runtime/motion/TweenColour.h"

#include "runtime/motion/MovingField.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(TweenColour, Tweener)
void TweenColour::Describe(ClassTable<TweenColour>& t) {
  t.Field("from", &TweenColour::from).Field("to", &TweenColour::to);
}

Colour TweenColour::Value() const {
  auto [r, g, b, a] = MovingField(Owner(), "colour").Get();
  return {r, g, b, a};
}

void TweenColour::SetValue(const Colour& value) {
  MovingField::Need(Owner(), "colour").Set({value.r, value.g, value.b, value.a});
}

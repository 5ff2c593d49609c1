/*
 * Fades by reading and writing the described "alpha" of the owner. An ease that overshoots is
 * clamped, so 1.2 is written as 1.
 */
#include "runtime/motion/TweenAlpha.h"

#include <algorithm>

#include "runtime/motion/MovingField.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(TweenAlpha, Tweener)
void TweenAlpha::Describe(ClassTable<TweenAlpha>& t) {
  t.Field("from", &TweenAlpha::from).Field("to", &TweenAlpha::to);
}

float TweenAlpha::Value() const { return MovingField(Owner(), "alpha").Get()[0]; }

void TweenAlpha::SetValue(const float& value) {
  MovingField::Need(Owner(), "alpha").Set({std::clamp(value, 0.f, 1.f)});
}

/*
 * Keeps the last number shown, so Value() answers without a field too; a named field on the owner
 * receives the same number.
 */
#include "runtime/motion/TweenValue.h"

#include "runtime/motion/MovingField.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(TweenValue, Tweener)
void TweenValue::Describe(ClassTable<TweenValue>& t) {
  t.Field("from", &TweenValue::from).Field("to", &TweenValue::to);
  t.Field("field", &TweenValue::field);
}

void TweenValue::SetValue(const float& value) {
  value_ = value;
  if (!field.empty()) MovingField::Need(Owner(), field).Set({value});
}

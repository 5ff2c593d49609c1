/*
 * Registers the tween and describes its two ends, which rest at 1.
 */
#include "runtime/motion/TweenScale.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(TweenScale, Tweener)
void TweenScale::Describe(ClassTable<TweenScale>& t) {
  t.Field("from", &TweenScale::from).Field("to", &TweenScale::to);
}

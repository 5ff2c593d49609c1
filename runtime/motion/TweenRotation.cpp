/*
 * Registers the tween and describes its two ends as plain degrees per axis.
 */
#include "runtime/motion/TweenRotation.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(TweenRotation, Tweener)
void TweenRotation::Describe(ClassTable<TweenRotation>& t) {
  t.Field("from", &TweenRotation::from).Field("to", &TweenRotation::to);
}

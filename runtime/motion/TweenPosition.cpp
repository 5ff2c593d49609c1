/*
 * Registers the tween and describes its two ends; the moving is done inline.
 */
#include "runtime/motion/TweenPosition.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(TweenPosition, Tweener)
void TweenPosition::Describe(ClassTable<TweenPosition>& t) {
  t.Field("from", &TweenPosition::from).Field("to", &TweenPosition::to);
}

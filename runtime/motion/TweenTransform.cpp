/*
 * Blends the owner between two poses that are read afresh at each Show, so the ends may move
 * meanwhile. Places are in world space, turns and scales are the objects' own.
 */
#include "runtime/motion/TweenTransform.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(TweenTransform, Tweener)
void TweenTransform::Describe(ClassTable<TweenTransform>& t) {
  t.Field("from", &TweenTransform::from).Field("to", &TweenTransform::to);
}

TweenTransform::Pose TweenTransform::Of(const Object* object) {
  return {object->WorldPosition(), object->Turn(), object->Scale()};
}

void TweenTransform::Show(float amount) {
  if (!to) return;
  // Taken once, before the first change; later calls would read a pose already moved.
  if (!std::exchange(started_, true)) start_ = Of(Owner());
  Pose a = from ? Of(from) : start_, b = Of(to);
  Owner()->SetWorldPosition(Lerp(a.position, b.position, amount));
  Owner()->SetTurn(Lerp(a.turn, b.turn, amount));
  Owner()->SetScale(Lerp(a.scale, b.scale, amount));
}

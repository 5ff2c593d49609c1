/*
 * Looks up two named places and hands them to the FlyToTarget and TweenPosition on the same
 * object. This happens on enabling, and it has to come before those components start to move. A
 * place that isn't found leaves the matching end as it was.
 */
#include "game/shelf/places/AssignFlyingPositions.h"

#include "game/reels/effects/FlyToTarget.h"
#include "game/reels/places/TransformPositionManager.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(AssignFlyingPositions, Component)

void AssignFlyingPositions::Describe(ClassTable<AssignFlyingPositions>& t) {
  t.Field("from", &AssignFlyingPositions::from).Field("to", &AssignFlyingPositions::to);
}

void AssignFlyingPositions::OnEnabled() {
  auto* places = TransformPositionManager::Instance();
  // A place once found is kept; a missing one is looked up again at the next enabling.
  if (!posFrom_) posFrom_ = places->GetPosition(from);
  if (!posTo_) posTo_ = places->GetPosition(to);
  HandleFlyTo();
  HandleTweenPosition();
}

void AssignFlyingPositions::HandleFlyTo() {
  auto* flight = Get<FlyToTarget>();
  if (!flight) return;
  // Makes room for both ends; a longer path keeps its further points.
  if (flight->transformPath.size() < 2) flight->transformPath.assign(2, {});
  if (posFrom_) flight->transformPath[0] = posFrom_;
  if (posTo_) flight->transformPath[1] = posTo_;
}

void AssignFlyingPositions::HandleTweenPosition() {
  auto* tween = Get<TweenPosition>();
  if (!tween) return;
  auto placeOf = [this](const Object& anchor) {
    Vec3 at = anchor.WorldPosition();
    if (Object* parent = Owner()->Parent()) at = parent->ToLocal(at);
    return Vec3(at.XY(), Owner()->Position().z);
  };
  if (posFrom_) {
    tween->from = placeOf(*posFrom_);
    Owner()->SetPosition(tween->from);
  }
  if (posTo_) tween->to = placeOf(*posTo_);
}

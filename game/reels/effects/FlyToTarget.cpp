/*
 * Moves its object along world points with a tween and reports the arrival. Enabling puts the
 * object back at its start and may build a path from anchors and launch a flight; Fly can also be
 * called directly with a finished path. Both ways end in TweenComplete, while disabling kills the
 * tween, so that no arrival is reported.
 */
#include "game/reels/effects/FlyToTarget.h"

#include "core/Random.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/reels/flights/Arrivals.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(FlyToTarget, Component)

void FlyToTarget::Describe(ClassTable<FlyToTarget>& t) {
  t.Field("flyOnEnable", &FlyToTarget::flyOnEnable).Field("flyDelay", &FlyToTarget::flyDelay);
  t.Field("transformPath", &FlyToTarget::transformPath);
  t.Field("randomizePathPoint", &FlyToTarget::randomizePathPoint);
  t.Field("flyInZ", &FlyToTarget::flyInZ).Field("flyEaseType", &FlyToTarget::flyEaseType);
  t.Field("time", &FlyToTarget::time).Field("ignoreTimeScale", &FlyToTarget::ignoreTimeScale);
  t.Field("destinationReachedTarget", &FlyToTarget::destinationReachedTarget);
  t.Field("reachedMessage", &FlyToTarget::reachedMessage);
  t.Field("postNotificationOnReached", &FlyToTarget::postNotificationOnReached, "notice");
  t.Field("setAlphaToZeroOnComplete", &FlyToTarget::setAlphaToZeroOnComplete);
  t.Field("disableSelf", &FlyToTarget::disableSelf).Field("onReached", &FlyToTarget::onReached);
}

void FlyToTarget::OnCreated() { originalPos_ = Owner()->Position(); }

void FlyToTarget::OnEnabled() {
  Owner()->SetPosition(originalPos_);
  // With flyOnEnable the path is built again at each showing, so its random offsets differ.
  // Without it the anchors only fill an empty list.
  if (!transformPath.empty() && (targets.empty() || flyOnEnable)) SetFlyPath(transformPath);
  if (setAlphaToZeroOnComplete) {
    if (auto* sprite = Owner()->GetBelow<Sprite>(Inactive::Include)) sprite->colour = {};
  }
  if (!flyOnEnable) return;
  StopAll();
  Start(FlyLater());
}

// The flight itself waits that long too.
Routine FlyToTarget::FlyLater() {
  if (flyDelay > 0) co_await Seconds(flyDelay);
  Fly(targets);
}

void FlyToTarget::SetFlyPath(const std::vector<Ref<Object>>& anchors) {
  Random& random = Random::Looks();
  targets.clear();
  for (std::size_t i = 0; i < anchors.size(); ++i) {
    if (!anchors[i]) continue;
    Vec3 point = anchors[i]->WorldPosition();
    if (!flyInZ) point.z = Owner()->WorldPosition().z;
    // The first and last anchors stay exact: of four, just the second and third are shifted. A
    // null anchor is left out but still counts as a position here.
    if (i > 0 && i + 1 < anchors.size()) {
      point.x += random.Range(0, randomizePathPoint.x);
      point.y += random.Range(0, randomizePathPoint.y);
      if (flyInZ) point.z += random.Range(0, randomizePathPoint.z);
    }
    targets.push_back(point);
  }
}

void FlyToTarget::Fly(std::vector<Vec3> path, Object* receiver) {
  // The path comes by value, so FlyLater can pass targets itself: it is copied before it is moved
  // back.
  targets = std::move(path);
  // Comes before the check for an empty path, so flying nowhere still ends the current flight.
  CleanUp();
  if (targets.empty()) return;
  Ref<Object> told = receiver ? receiver : destinationReachedTarget.Get();
  flight_ = Tween::PathInWorld(Owner(), targets, time).Ease(flyEaseType).Delay(flyDelay);
  if (ignoreTimeScale) flight_.RealTime();
  flight_.OnComplete(this, [this, told] { TweenComplete(told); });
}

// Without any receiver the message goes to the owner. Hiding comes last, after the notice, the
// message and the event have gone out.
void FlyToTarget::TweenComplete(Ref<Object> receiver) {
  if (!postNotificationOnReached.empty()) {
    NotificationCenter::PostNotification({nullptr, postNotificationOnReached, {}});
  }
  (receiver ? receiver.Get() : Owner())->Send(reachedMessage);
  onReached.Fire();
  if (!disableSelf) return;
  auto* disableEffect = Get<PlayCoinHighlight>();
  disableEffect ? disableEffect->Play() : SetActive(false);
}

/*
 * Moves its owner to where anchorTo is seen, converting the point from the world camera to the
 * screen camera. Init finds the cameras that were left unset, and OnLateFrame decides when Anchor
 * runs. Each Anchor notes its time, from which the next repeat is counted.
 */
#include "game/ui/layout/WorldToScreenSpaceAnchor.h"

#include <utility>

#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Camera.h"

REGISTER_COMPONENT(WorldToScreenSpaceAnchor, Component)
void WorldToScreenSpaceAnchor::Describe(ClassTable<WorldToScreenSpaceAnchor>& t) {
  using Self = WorldToScreenSpaceAnchor;
  t.Field("anchorTo", &Self::anchorTo).Field("doOnce", &Self::doOnce);
  t.Field("lateUpdateOnce", &Self::lateUpdateOnce).Field("ignoreZ", &Self::ignoreZ);
  t.Field("repeat", &Self::repeat).Field("repeatInterval", &Self::repeatInterval);
  t.Field("screenCamera", &Self::screenCamera).Field("worldCamera", &Self::worldCamera);
  t.Call("Anchor", &Self::Anchor);
}

Camera* WorldToScreenSpaceAnchor::FindCameraInHierarchy(const Object* object) {
  if (!object) return nullptr;
  Camera* above = object->GetAbove<Camera>();
  return above ? above : Camera::For(object);
}

void WorldToScreenSpaceAnchor::Init() {
  if (!anchorTo) return;
  if (!screenCamera) screenCamera = FindCameraInHierarchy(Owner());
  if (!worldCamera) worldCamera = FindCameraInHierarchy(anchorTo);
}

void WorldToScreenSpaceAnchor::Anchor() {
  lastAnchorTime_ = Time::Now();
  if (!anchorTo) return;
  // Again here, because Init returns early in OnStart if anchorTo is set only later.
  Init();
  float z = Owner()->Position().z;
  Owner()->SetWorldPosition(Camera::Convert(anchorTo->WorldPosition(), worldCamera, screenCamera));
  if (ignoreZ) Owner()->SetPosition(Vec3(Owner()->Position().XY(), z));
}

void WorldToScreenSpaceAnchor::OnLateFrame() {
  if (doOnce || !done) Anchor();
  // If doOnce starts true, the first late frame anchors and sets done. If it starts false, done
  // stays false and the owner follows in every frame until doOnce is set.
  done |= std::exchange(doOnce, false);
  if (std::exchange(lateUpdateOnce, false)) CallLater("Anchor", 0.2f);
  if (repeat && Time::Now() > lastAnchorTime_ + repeatInterval) Anchor();
}

/*
 * Puts the corners of the reels' window where the machine's look has them, and keeps other objects
 * in step with it. A corner is set when the reels are built, or in OnStart if they already stand.
 * The followers run from UpdateLogic, which finds both corners by name and only then calls Adjust
 * of the derived class.
 */
#include "game/reels/layout/ReelViewport.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/places/TransformPositionManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Describe.h"

// --- ReelViewportAdapter

REGISTER_COMPONENT(ReelViewportAdapter, Component)
void ReelViewportAdapter::Describe(ClassTable<ReelViewportAdapter>& t) {
  t.Field("topLeft", &ReelViewportAdapter::topLeft)
      .Field("bottomRight", &ReelViewportAdapter::bottomRight)
      .Field("onlyX", &ReelViewportAdapter::onlyX)
      .Field("useMachineOffset", &ReelViewportAdapter::useMachineOffset)
      .Field("xOffset", &ReelViewportAdapter::xOffset)
      .Call(kReelsBuilt, &ReelViewportAdapter::OnReelsBuilt);
}

void ReelViewportAdapter::OnCreated() { NotificationCenter::AddObserver(this, kReelsBuilt); }

void ReelViewportAdapter::OnStart() {
  if (ReelsManager::Instance() && !ReelsManager::Instance()->reels().empty()) OnReelsBuilt();
}

void ReelViewportAdapter::OnReelsBuilt() {
  // An adapter marked as neither corner stays where it is; one marked as both counts as the top
  // left.
  if (!topLeft && !bottomRight) return;
  const MachineLook& look = MachineLook::Current();
  Vec3 corner = topLeft ? look.viewportTopLeft : look.viewportBottomRight;
  int own = topLeft ? look.overrideLeftOffset : look.overrideRightOffset;
  // The machine's offset replaces xOffset and isn't added to it. An offset of 0 counts as none: 12
  // gives 12, but 0 gives xOffset.
  corner.x += useMachineOffset && own != 0 ? static_cast<float>(own) : xOffset;
  Vec3 at = Owner()->Position();
  Owner()->SetPosition(onlyX ? Vec3(corner.x, at.y, at.z) : corner);
}

// --- AdjustToReelDifference

REGISTER_COMPONENT(PositionToReelDifference, FrameSkipper)
REGISTER_COMPONENT(ScaleToReelDifference, FrameSkipper)

void AdjustToReelDifference::UpdateLogic() {
  // Asks again on each update until both are found, then keeps them.
  if (!viewportTopLeft || !viewportBottomRight) {
    const auto* places = TransformPositionManager::Instance();
    viewportTopLeft = places->GetPosition("TopLeft");
    viewportBottomRight = places->GetPosition("BottomRight");
  }
  if (viewportTopLeft && viewportBottomRight) Adjust();
}

void PositionToReelDifference::Adjust() {
  Vec3 at = Owner()->WorldPosition();
  // Corners at heights 300 and -100 give 100. The object's x and z are left alone.
  at.y = (viewportTopLeft->WorldPosition().y + viewportBottomRight->WorldPosition().y) / 2;
  Owner()->SetWorldPosition(at);
}

void ScaleToReelDifference::Adjust() {
  const ReelsManager* reels = ReelsManager::Instance();
  if (!reels || !reels->reelFX()) return;
  const Object* parent = Owner()->Parent();
  // Divides out the parent's scale, so that the object ends up at the world scale of the effects:
  // 3 for them under a parent at 2 gives 1.5. A parent at 0 can't be divided by, so the scale then
  // stays as it was.
  float around = parent ? parent->WorldScale().y : 1;
  if (around != 0) Owner()->SetScale(reels->reelFX()->Owner()->WorldScale().y / around);
}

/*
 * Scales its object to the window size of the played machine, when the reels are built or in
 * OnStart if they already stand. Running twice does no harm, as the scale is set and not
 * multiplied.
 */
#include "game/reels/layout/ScaleWidthToMatchReelGridWidth.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ScaleWidthToMatchReelGridWidth, Component)

void ScaleWidthToMatchReelGridWidth::Describe(ClassTable<ScaleWidthToMatchReelGridWidth>& t) {
  t.Call(kReelsBuilt, &ScaleWidthToMatchReelGridWidth::OnReelsBuilt);
}

void ScaleWidthToMatchReelGridWidth::OnCreated() {
  NotificationCenter::AddObserver(this, kReelsBuilt);
}

void ScaleWidthToMatchReelGridWidth::OnStart() {
  if (ReelsManager::Instance() && !ReelsManager::Instance()->reels().empty()) OnReelsBuilt();
}

void ScaleWidthToMatchReelGridWidth::OnReelsBuilt() {
  const MachineLook& look = MachineLook::Current();
  Vec2 size = look.WindowSize(PlayedMachine());
  // This is a local scale, so the size is right only while the parents are at scale 1.
  Owner()->SetScale(Vec3(size, 1));
}

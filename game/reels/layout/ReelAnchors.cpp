/*
 * Puts an object on a cell or on the centre of a reel, or scales it like the symbols. AnchorDown
 * moves it on demand, and OnLateFrame calls that once, or on every frame when doOnce is off.
 * Neither does anything until SymbolPositionManager is ready.
 */
#include "game/reels/layout/ReelAnchors.h"

#include "game/reels/view/MachineLook.h"
#include "runtime/scene/Describe.h"

// --- AnchorToSymbolPosition2D

REGISTER_COMPONENT(AnchorToSymbolPosition2D, Component)
void AnchorToSymbolPosition2D::Describe(ClassTable<AnchorToSymbolPosition2D>& t) {
  t.Field("cameraSpace", &AnchorToSymbolPosition2D::cameraSpace)
      .Field("reel", &AnchorToSymbolPosition2D::reel)
      .Field("pointIndex", &AnchorToSymbolPosition2D::pointIndex)
      .Field("anchorToCenterOfReel", &AnchorToSymbolPosition2D::anchorToCenterOfReel)
      .Field("offset", &AnchorToSymbolPosition2D::offset)
      .Field("doOnce", &AnchorToSymbolPosition2D::doOnce)
      .Field("x", &AnchorToSymbolPosition2D::x)
      .Field("y", &AnchorToSymbolPosition2D::y)
      .Field("z", &AnchorToSymbolPosition2D::z)
      .Call("AnchorDown", &AnchorToSymbolPosition2D::AnchorDown);
}

// Moves at once, whatever doOnce says. If the places aren't ready yet, the new cell is only
// stored, and the first late frame that finds them ready uses it.
void AnchorToSymbolPosition2D::SetParams(int reelIndex, int rowIndex) {
  reel = reelIndex;
  pointIndex = rowIndex;
  AnchorDown();
}

void AnchorToSymbolPosition2D::AnchorDown() {
  const SymbolPositionManager* places = SymbolPositionManager::Instance();
  if (!places || !places->IsReady()) return;
  Vec3 at = anchorToCenterOfReel ? places->GetCenterOfReelPosition(cameraSpace, reel)
                                 : places->GetPosition(cameraSpace, reel, pointIndex);
  Vec3 own = Owner()->WorldPosition();
  Owner()->SetWorldPosition(Vec3(x ? at.x : own.x, y ? at.y : own.y, z ? at.z : own.z) + offset);
}

void AnchorToSymbolPosition2D::OnLateFrame() {
  const SymbolPositionManager* places = SymbolPositionManager::Instance();
  if (!places || !places->IsReady() || (doOnce && ranOnce_)) return;
  // Set only once the places are ready, so that frames before that don't use up the single run.
  ranOnce_ = true;
  AnchorDown();
}

// --- as large as a symbol

REGISTER_COMPONENT(ScaleToSymbolAspect, Component)

void ScaleToSymbolAspect::OnStart() { Owner()->SetScale(MachineLook::Current().symbolScale); }

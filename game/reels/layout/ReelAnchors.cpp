#include "game/reels/layout/ReelAnchors.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXType.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Describe.h"

// --- AnchorToReel

REGISTER_COMPONENT(AnchorToReel, Component)
void AnchorToReel::Describe(ClassTable<AnchorToReel>& t) {
  t.Field("targetReel", &AnchorToReel::targetReel)
      .Field("anchorPoint", &AnchorToReel::anchorPoint)
      .Field("runOnce", &AnchorToReel::runOnce)
      .Call("Anchor", &AnchorToReel::Anchor)
      .Call("SetTargetReel", &AnchorToReel::SetTargetReel);
}

void AnchorToReel::SetTargetReel(int reel) { targetReel = ReelsManager::Instance()->GetReel(reel); }

void AnchorToReel::Anchor() {
  if (!targetReel) return;
  Vec3 at = targetReel->GetAnchorPoint(anchorPoint);
  Owner()->SetWorldPosition(Vec3(at.XY(), Owner()->WorldPosition().z));
}

void AnchorToReel::OnFrame() {
  if (runOnce && ranAlready_) return;
  if (!targetReel) targetReel = Owner()->GetAbove<Reel>();
  if (auto* effect = Owner()->GetAbove<ReelFXType>(); !targetReel && effect) {
    SetTargetReel(effect->reelNumber);
  }
  if (!targetReel) {
    Log::Error(Str("AnchorToReelPosition: ", Owner()->Path(),
                   " - Reel not found, needs to be a child of a Reel or targetReel must be set "
                   "manually, through code."));
    return SetEnabled(false);
  }
  ranAlready_ = true;
  Anchor();
}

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
  ranOnce_ = true;
  AnchorDown();
}

// --- as large as a symbol

REGISTER_COMPONENT(ScaleToSymbolAspect, Component)
REGISTER_COMPONENT(ScaleToSymbolDimensions, Component)

void ScaleToSymbolAspect::OnStart() { Owner()->SetScale(MachineLook::Current().symbolScale); }

void ScaleToSymbolDimensions::Describe(ClassTable<ScaleToSymbolDimensions>& t) {
  t.Field("includeLockedSymbolExtraScale", &ScaleToSymbolDimensions::includeLockedSymbolExtraScale);
}

void ScaleToSymbolDimensions::OnStart() {
  const MachineLook& look = MachineLook::Current();
  float extra = includeLockedSymbolExtraScale ? look.lockedSymbolScale : 1;
  Owner()->SetScale({look.CellWidth() * extra, look.CellHeight() * extra, 1});
}

// --- StretchToReel

REGISTER_COMPONENT(StretchToReel, Component)
void StretchToReel::Describe(ClassTable<StretchToReel>& t) {
  t.Field("horizontal", &StretchToReel::horizontal)
      .Field("vertical", &StretchToReel::vertical)
      .Call("Stretch", &StretchToReel::Stretch);
}

void StretchToReel::Stretch() {
  const SlotMachine* machine = SlotsEngine::Instance()->machine();
  if (!machine) return;
  const MachineLook& look = MachineLook::Current();
  Vec3 scale = Owner()->Scale();
  if (horizontal) scale.x = look.gridColumnWidth;
  if (vertical) scale.y = look.symbolSpacing * static_cast<float>(machine->numberOfRows);
  Owner()->SetScale(Vec3(scale.XY(), 1));
}

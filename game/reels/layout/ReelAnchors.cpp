#include "game/reels/layout/ReelAnchors.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXType.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

// The reel above the object, or that of the effect above it.
static Reel* ReelAround(const Object* object) {
  if (auto* reel = object->GetAbove<Reel>()) return reel;
  const auto* effect = object->GetAbove<ReelFXType>();
  return effect ? ReelsManager::Instance()->GetReel(effect->reelNumber) : nullptr;
}

static void GiveUpWithoutReel(Component* component) {
  Log::Error(Str("AnchorToReelPosition: ", component->Owner()->Path(),
                 " - Reel not found, needs to be a child of a Reel or targetReel must be set "
                 "manually, through code."));
  component->SetEnabled(false);
}

// --- AnchorToReel

REGISTER_COMPONENT(AnchorToReel, Component)
void AnchorToReel::Describe(ClassTable<AnchorToReel>& t) {
  t.Field("targetReel", &AnchorToReel::targetReel)
      .Field("anchorPoint", &AnchorToReel::anchorPoint)
      .Field("runOnce", &AnchorToReel::runOnce)
      .Field("anchorThroughCamera", &AnchorToReel::anchorThroughCamera)
      .Call("Anchor", &AnchorToReel::Anchor)
      .Call("SetTargetReel", &AnchorToReel::SetTargetReel);
}

void AnchorToReel::SetTargetReel(int reel) { targetReel = ReelsManager::Instance()->GetReel(reel); }

void AnchorToReel::Anchor() {
  if (!targetReel) return;
  Vec3 at = targetReel->GetAnchorPoint(anchorPoint);
  if (anchorThroughCamera == AnchorCamera::OtherCamera) {
    at = Camera::Convert(at, ReelsManager::Instance()->reelsCamera(), Owner()->GetAbove<Camera>());
  }
  Owner()->SetWorldPosition(Vec3(at.XY(), Owner()->WorldPosition().z));
}

void AnchorToReel::OnFrame() {
  if (runOnce && ranAlready_) return;
  if (!targetReel) targetReel = ReelAround(Owner());
  if (!targetReel) return GiveUpWithoutReel(this);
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
  t.Field("includeSymbolScale", &ScaleToSymbolDimensions::includeSymbolScale);
  t.Field("useSpriteSize", &ScaleToSymbolDimensions::useSpriteSize);
}

void ScaleToSymbolDimensions::OnStart() {
  const MachineLook& look = MachineLook::Current();
  Vec2 size{static_cast<float>(look.symbolWidth), static_cast<float>(look.symbolHeight)};
  if (auto* sprite = Get<Sprite>(); useSpriteSize && sprite && sprite->Shown())
    size = sprite->NaturalSize();
  if (includeSymbolScale) size = size * look.symbolScale;
  if (includeLockedSymbolExtraScale) size = size * look.lockedSymbolScale;
  Owner()->SetScale(Vec3(size, 1));
}

// --- StretchToReel

REGISTER_COMPONENT(StretchToReel, Component)
void StretchToReel::Describe(ClassTable<StretchToReel>& t) {
  t.Field("targetReel", &StretchToReel::targetReel)
      .Field("clipPanel", &StretchToReel::clipPanel)
      .Field("stretchToDimensions", &StretchToReel::stretchToDimensions)
      .Field("useReelColumnHeight", &StretchToReel::useReelColumnHeight)
      .Field("useWithoutReel", &StretchToReel::useWithoutReel)
      .Call("SetTargetReel", &StretchToReel::SetTargetReel)
      .Call("Stretch", &StretchToReel::Stretch);
}

void StretchToReel::SetTargetReel(int reel) {
  targetReel = ReelsManager::Instance()->GetReel(reel);
}

void StretchToReel::OnStart() {
  for (const Object* above = Owner(); above && !clipPanel; above = above->Parent()) {
    if (auto* panel = above->Get<Panel>(); panel && panel->clips) clipPanel = panel;
  }
  if (!targetReel) targetReel = ReelAround(Owner());
  if (!targetReel && !useWithoutReel) return GiveUpWithoutReel(this);
  Stretch();
}

void StretchToReel::Stretch() {
  const SlotMachine* machine = SlotsEngine::Instance()->machine();
  if (!machine) return;
  const MachineLook& look = MachineLook::Current();
  float height = look.symbolSpacing * static_cast<float>(machine->numberOfRows);
  if (useReelColumnHeight || look.reelsPerLine > 0) {
    height = look.reelColumnBGHeight;
  } else if (clipPanel && clipPanel->clip.height > 0) {
    height = clipPanel->clip.height;
  }
  Vec3 scale = Owner()->Scale();
  if (stretchToDimensions != StretchDimensions::Vertical) scale.x = look.reelColumnBGWidth;
  if (stretchToDimensions != StretchDimensions::Horizontal) scale.y = height;
  Owner()->SetScale(Vec3(scale.XY(), 1));
}

// Keep to a reel or a symbol, whatever the machine's window and the screen. What takes a size here
// is sized by its scale.
#include "core/Enum.h"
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
#include "runtime/widgets/Pin.h"
#include "runtime/widgets/Sprite.h"

NAMED_ENUM(AnchorCamera, ReelsCamera, OtherCamera)  // that shows the anchored object
NAMED_ENUM(StretchDimensions, Both, Horizontal, Vertical)

// What they share: the reel above them in the tree, or that of the effect above, unless told
// otherwise.
class ByReel : public Component {
 public:
  static void Describe(ClassTable<ByReel>& t) {
    t.Field("targetReel", &ByReel::targetReel).Call("SetTargetReel", &ByReel::SetTargetReel);
  }
  Ref<Reel> targetReel;

  void SetTargetReel(int reel) { targetReel = ReelsManager::Instance()->GetReel(reel); }

 protected:
  // Tries a reel already set first, then the nearest Reel above, then the reel number of the
  // effect above. The result stays in targetReel, so later calls return at once and don't notice a
  // move to another reel.
  bool FindReel() {
    if (!targetReel) targetReel = Owner()->GetAbove<Reel>();
    if (targetReel) return true;
    const auto* effect = Owner()->GetAbove<ReelFXType>();
    if (effect) SetTargetReel(effect->reelNumber);
    return targetReel;
  }
  // Switching itself off keeps the same error from being logged again in every frame.
  void GiveUp() {
    Log::Error(Str("AnchorToReelPosition: ", Owner()->Path(),
                   " - Reel not found, needs to be a child of a Reel or targetReel must be set "
                   "manually, through code."));
    SetEnabled(false);
  }
};
REGISTER_COMPONENT(ByReel, Component)

// At a side of the reel.
class AnchorToReel : public ByReel {
 public:
  static void Describe(ClassTable<AnchorToReel>& t) {
    t.Field("anchorPoint", &AnchorToReel::anchorPoint).Field("runOnce", &AnchorToReel::runOnce);
    t.Field("anchorThroughCamera", &AnchorToReel::anchorThroughCamera);
    t.Call("Anchor", &AnchorToReel::Anchor);
  }
  Side anchorPoint = Side::Centre;
  bool runOnce = true;
  AnchorCamera anchorThroughCamera = AnchorCamera::ReelsCamera;

  // Doesn't search for a reel itself: called from outside before one is known, it does nothing.
  void Anchor() {
    if (!targetReel) return;
    Vec3 at = targetReel->GetAnchorPoint(anchorPoint);
    if (anchorThroughCamera == AnchorCamera::OtherCamera) {
      // The point was found for the reels' camera. An object under another camera needs it
      // converted, so that it lies over the same spot of the screen.
      at =
          Camera::Convert(at, ReelsManager::Instance()->reelsCamera(), Owner()->GetAbove<Camera>());
    }
    Owner()->SetWorldPosition(Vec3(at.XY(), Owner()->WorldPosition().z));
  }
  void OnFrame() override {
    if (runOnce && ranAlready_) return;
    // The search waits for the first frame, so a reel given through SetTargetReel before then is
    // used and no error is logged.
    if (!FindReel()) return GiveUp();
    // Marked only once a reel is found, so a component that gave up tries again when it is enabled
    // anew.
    ranAlready_ = true;
    Anchor();
  }

 private:
  bool ranAlready_ = false;
};
REGISTER_COMPONENT(AnchorToReel, ByReel)

// As large as the ground of the reel.
class StretchToReel : public ByReel {
 public:
  static void Describe(ClassTable<StretchToReel>& t) {
    t.Field("clipPanel", &StretchToReel::clipPanel);
    t.Field("stretchToDimensions", &StretchToReel::stretchToDimensions);
    t.Field("useReelColumnHeight", &StretchToReel::useReelColumnHeight);
    t.Field("useWithoutReel", &StretchToReel::useWithoutReel);
    t.Call("Stretch", &StretchToReel::Stretch);
  }
  Ref<Panel> clipPanel;  // gives the height; the nearest above that clips, unless told otherwise
  StretchDimensions stretchToDimensions = StretchDimensions::Both;
  bool useReelColumnHeight = false;  // instead
  bool useWithoutReel = false;

  void Stretch() {
    const MachineFront* machine = SlotsEngine::Instance()->machine();
    // Without a machine there is no number of rows, so the scale stays as it is.
    if (!machine) return;
    const MachineLook& look = MachineLook::Current();
    // The fallback height: a spacing of 100 with 3 rows gives 300. The reel column's height goes
    // before everything else when it is asked for or when reelsPerLine is set; after it comes a
    // clip panel with a height above 0.
    float height = look.symbolSpacing * static_cast<float>(machine->numberOfRows);
    if (useReelColumnHeight || look.reelsPerLine > 0) {
      height = look.reelColumnBGHeight;
    } else if (clipPanel && clipPanel->clip.height > 0) {
      height = clipPanel->clip.height;
    }
    Vec3 scale = Owner()->Scale();
    // Each single choice excludes the other axis: Horizontal changes x and keeps y, Vertical the
    // reverse, and Both changes the two. z becomes 1 in every case.
    if (stretchToDimensions != StretchDimensions::Vertical) scale.x = look.reelColumnBGWidth;
    if (stretchToDimensions != StretchDimensions::Horizontal) scale.y = height;
    Owner()->SetScale(Vec3(scale.XY(), 1));
  }
  void OnStart() override {
    // Climbs from the object itself upwards and stops at the first panel that clips; a clipPanel
    // that was set beforehand skips the search.
    for (const Object* above = Owner(); above && !clipPanel; above = above->Parent()) {
      if (auto* panel = above->Get<Panel>(); panel && panel->clips) clipPanel = panel;
    }
    // Stretch() takes its sizes from the look and the clip panel, not from the reel, which is why
    // useWithoutReel can go on without one. FindReel still runs first and fills targetReel where
    // it can.
    if (!FindReel() && !useWithoutReel) return GiveUp();
    Stretch();
  }
};
REGISTER_COMPONENT(StretchToReel, ByReel)

// The same for all reels alike.
class ScaleToReelColumnBG : public Component {
 public:
  void OnStart() override { MatchReelColumnBGScale(); }
  void MatchReelColumnBGScale() {
    const MachineLook& look = MachineLook::Current();
    Owner()->SetScale(Vec3(look.reelColumnBGWidth, look.reelColumnBGHeight, 1));
  }
};
REGISTER_COMPONENT(ScaleToReelColumnBG, Component)

// As large as a symbol.
class ScaleToSymbolDimensions : public Component {
 public:
  static void Describe(ClassTable<ScaleToSymbolDimensions>& t) {
    using Self = ScaleToSymbolDimensions;
    t.Field("includeLockedSymbolExtraScale", &Self::includeLockedSymbolExtraScale);
    t.Field("includeSymbolScale", &Self::includeSymbolScale);
    t.Field("useSpriteSize", &Self::useSpriteSize);
  }
  bool includeSymbolScale = true, includeLockedSymbolExtraScale = false;
  bool useSpriteSize = false;  // of its own sprite's picture, in place of the machine's symbols

  void OnStart() override {
    const MachineLook& look = MachineLook::Current();
    Vec2 size{static_cast<float>(look.symbolWidth), static_cast<float>(look.symbolHeight)};
    // The sprite's size counts only when it shows a picture; otherwise the symbol size from above
    // stays.
    if (auto* sprite = Get<Sprite>(); useSpriteSize && sprite && sprite->Shown())
      size = sprite->NaturalSize();
    // The factors multiply, and they apply to a sprite's size as well: a width of 100 with a
    // symbolScale of 1.2 and a lockedSymbolScale of 1.5 gives 180.
    if (includeSymbolScale) size = size * look.symbolScale;
    if (includeLockedSymbolExtraScale) size = size * look.lockedSymbolScale;
    Owner()->SetScale(Vec3(size, 1));
  }
};
REGISTER_COMPONENT(ScaleToSymbolDimensions, Component)

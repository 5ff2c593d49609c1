// What adjusts the anchor beside it, and one more anchor.
#include <algorithm>

#include "core/Log.h"
#include "game/app/config/GameNames.h"
#include "game/ui/layout/UIAnchor.h"
#include "game/ui/layout/WorldToScreenSpaceAnchor.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/Widget.h"

// What adjusts it when the anchor has moved.
class AnchorMod : public Component {
 public:
  void OnCreated() override { OnAwake(); }

 protected:
  // Runs from OnCreated and subscribes OnAnchor to the anchor beside it. An override has to call
  // this version too, or its OnAnchor is not subscribed.
  virtual void OnAwake();
  virtual void OnAnchor() {}
};

// Sets its object on the upper edge of the widget tagged "BottomBar".
class AnchorToFrameBottom : public AnchorMod {
  void OnAwake() override;
};

REGISTER_COMPONENT(AnchorMod, Component)
REGISTER_COMPONENT(AnchorToFrameBottom, AnchorMod)

void AnchorMod::OnAwake() {
  if (auto* anchor = Get<UIAnchor>()) anchor->onAnchor.Add(this, [this] { OnAnchor(); });
}

void AnchorToFrameBottom::OnAwake() {
  Object* bar = Scenes::FindTag("BottomBar");
  // Both the anchor and a tagged object with a Widget are needed; otherwise the anchor keeps the
  // container and side it already has.
  if (auto* anchor = Get<UIAnchor>(); anchor && bar && bar->Get<Widget>()) {
    anchor->widgetContainer = bar->Get<Widget>();
    anchor->side = Side::Top;
  }
  AnchorMod::OnAwake();
}

// Tells the WorldToScreenSpaceAnchor beside it of things in other templates.
class WorldToScreenSpaceAnchorByTag : public Component {
 public:
  static void Describe(ClassTable<WorldToScreenSpaceAnchorByTag>& t) {
    t.Field("objectTag", &WorldToScreenSpaceAnchorByTag::objectTag)
        .Field("worldCameraTag", &WorldToScreenSpaceAnchorByTag::worldCameraTag)
        .Field("screenCameraTag", &WorldToScreenSpaceAnchorByTag::screenCameraTag);
  }
  std::string objectTag, worldCameraTag, screenCameraTag;

  void OnStart() override {
    auto* anchor = Get<WorldToScreenSpaceAnchor>();
    if (!anchor || objectTag.empty()) return;
    anchor->anchorTo = Scenes::FindTag(objectTag);
    if (!anchor->anchorTo) {
      Log::Error("WorldToScreenSpaceAnchorByTag: Coudn't find object with tag " + objectTag);
    }
    // The cameras are taken before Anchor() runs, so that it works with the tagged ones from its
    // first call.
    TakeCamera(worldCameraTag, anchor->worldCamera);
    TakeCamera(screenCameraTag, anchor->screenCamera);
    anchor->Anchor();
  }

 private:
  static void TakeCamera(const std::string& tag, Ref<Camera>& camera) {
    // An empty or unmatched tag leaves the camera that the anchor already has.
    if (Object* tagged = tag.empty() ? nullptr : Scenes::FindTag(tag)) {
      camera = tagged->Get<Camera>();
    }
  }
};
REGISTER_COMPONENT(WorldToScreenSpaceAnchorByTag, Component)

// At a side of the screen, some pixels off; in other variants than those allowed at its parent.
class AnchorToCamera : public Component {
 public:
  static void Describe(ClassTable<AnchorToCamera>& t) {
    t.Field("conditionalAnchor", &AnchorToCamera::conditionalAnchor)
        .Field("gamesAllowed", &AnchorToCamera::gamesAllowed)
        .Field("side", &AnchorToCamera::side)
        .Field("runOnlyOnce", &AnchorToCamera::runOnlyOnce)
        .Field("relativeOffset", &AnchorToCamera::relativeOffset)
        .Field("pixelPerfect", &AnchorToCamera::pixelPerfect);
  }
  bool conditionalAnchor = false;
  std::vector<GlobalGameNames::GameNames> gamesAllowed;
  Side side = Side::Centre;
  bool runOnlyOnce = false;
  Vec2 relativeOffset;
  bool pixelPerfect = false;

  bool ContainsGame() const {
    return std::ranges::count(gamesAllowed, GlobalGameNames::currentGame) > 0;
  }
  void OnStart() override {
    camera_ = Camera::For(Owner());
    // Places the object at start rather than a frame later. The camera has to be found first, as
    // the pixel calculation uses it; with runOnlyOnce the component may already be destroyed here.
    OnLateFrame();
  }
  void OnLateFrame() override {
    // In a variant that isn't listed, the object is held at its parent's origin. This returns
    // before the runOnlyOnce check, so the component lives on and tests again in the next late
    // frame.
    if (conditionalAnchor && !ContainsGame()) return Owner()->SetPosition(Vec3());
    // While a clip moves the object, its position is left alone, and a runOnlyOnce component waits
    // instead of using up its one run.
    if (UIAnchor::IsMovedByClip(Owner())) return;
    // The offset is added in pixels, before the conversion to world space, and pixelPerfect rounds
    // the sum, not the side's point alone. The object's own world z is kept, so anchoring doesn't
    // change its depth.
    Vec2 pixel = PointAt(UIAnchor::PixelsOf(camera_), side) + relativeOffset;
    Vec3 world(UIAnchor::WorldAtPixel(camera_, pixelPerfect ? UIAnchor::WholeUnits(pixel) : pixel),
               Owner()->WorldPosition().z);
    // Writes only when the place differs, so an object that stands still isn't set anew in each
    // late frame.
    if (world != Owner()->WorldPosition()) Owner()->SetWorldPosition(world);
    if (runOnlyOnce) Destroy();
  }

 private:
  Ref<Camera> camera_;
};
REGISTER_COMPONENT(AnchorToCamera, Component)

/*
 * Works out a point at a side of a container or of the camera's picture and moves the object
 * there. Anchor drives it all: it gets a world point from WorldPoint, turns it into the parent's
 * space, then applies the locked depth and the limits. It runs in each frame unless runOnce is
 * set, and also after a delay on enabling and when the root's scale changes.
 */
#include "game/ui/layout/UIAnchor.h"

#include <algorithm>
#include <cmath>

#include "game/ui/layout/UIRoot.h"
#include "runtime/motion/ClipPlayer.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/SceneView.h"

static View ViewThrough(const Camera* camera) {
  return camera ? camera->CurrentView() : View{SceneView::Size()};
}

// The viewport is in shares of the window: an x of 0.5 in a window 1920 wide starts at pixel 960.
Rect UIAnchor::PixelsOf(const Camera* camera) {
  View view = ViewThrough(camera);
  return {view.viewport.x * view.window.x, view.viewport.y * view.window.y,
          view.viewport.width * view.window.x, view.viewport.height * view.window.y};
}

Vec2 UIAnchor::WorldAtPixel(const Camera* camera, Vec2 pixel) {
  View view = ViewThrough(camera);
  // Turns the height round, as pixels count from below here: 100 in a window 1080 high becomes
  // 980.
  return view.ToWorld({pixel.x, view.window.y - pixel.y});
}

Vec2 UIAnchor::WholeUnits(Vec2 at) { return {std::nearbyint(at.x), std::nearbyint(at.y)}; }

bool UIAnchor::IsMovedByClip(const Object* object) {
  const auto* clips = object->Get<ClipPlayer>();
  return clips && clips->IsOn() && clips->IsPlaying();
}

REGISTER_COMPONENT(UIAnchor, Component)
void UIAnchor::Describe(ClassTable<UIAnchor>& t) {
  t.Field("side", &UIAnchor::side)
      .Field("panelContainer", &UIAnchor::panelContainer)
      .Field("widgetContainer", &UIAnchor::widgetContainer)
      .Field("transformObject", &UIAnchor::transformObject)
      .Field("uiCamera", &UIAnchor::uiCamera)
      .Field("ForceParentCamera", &UIAnchor::ForceParentCamera)
      .Field("relativeOffset", &UIAnchor::relativeOffset)
      .Field("pixelOffset", &UIAnchor::pixelOffset)
      .Field("pixelPerfect", &UIAnchor::pixelPerfect)
      .Field("runOnce", &UIAnchor::runOnce)
      .Field("lockZ", &UIAnchor::lockZ)
      .Field("limited", &UIAnchor::limited)
      .Field("minimum", &UIAnchor::minimum)
      .Field("maximum", &UIAnchor::maximum)
      .Call("Anchor", &UIAnchor::Anchor);
}

// Called again by each Anchor until a root is found, so an object that gets its root later still
// finds it. The early return keeps the signal from being connected twice.
void UIAnchor::FindRoot() {
  if (root_) return;
  root_ = Owner()->GetAbove<UIRoot>();
  if (root_) root_->onScaleChanged.Add(this, [this] { Anchor(); });
}

void UIAnchor::OnStart() {
  if (lockZ) UpdateLockZ();
  if (!uiCamera) uiCamera = Camera::For(Owner());
  // A camera that isn't above the object is replaced by the nearest one that is, or by none.
  if (ForceParentCamera && !(uiCamera && Owner()->IsBelow(uiCamera->Owner()))) {
    uiCamera = Owner()->GetAbove<Camera>();
  }
  OnFrame();
}

void UIAnchor::OnFrame() {
  if (!runOnce) Anchor();
}

void UIAnchor::InactiveInitialize() {
  OnCreated();
  OnStart();
  Anchor();
}

void UIAnchor::UpdateLockZ() {
  lockedZPosition_ = Owner()->Position().z;
  // Anchor compares this with lockZ, so switching the lock on later takes the depth of that
  // moment.
  wasLockZ_ = lockZ;
}

std::optional<UIAnchor::Container> UIAnchor::FindContainer() const {
  auto shifted = [this](Vec2 low, Vec2 size) {
    return Rect{low.x + pixelOffset.x, low.y + pixelOffset.y, size.x, size.y};
  };
  if (panelContainer && panelContainer->clips) {
    const Rect& clip = panelContainer->clip;
    return Container{shifted({clip.x, clip.y}, {clip.width, clip.height}), panelContainer->Owner()};
  }
  // A panel that doesn't clip stands for the whole visible area in the root's units: 1920 by 1080
  // seen with an active height of 720 gives 1280 by 720 around the centre. pixelOffset isn't added
  // here, so it counts once.
  if (panelContainer) {
    Rect seen = SceneView::Visible();
    Vec2 size = Vec2{seen.width, seen.height} * (root_ ? root_->activeHeight() / seen.height : 1);
    return Container{{-size.x / 2, -size.y / 2, size.x, size.y}, panelContainer->Owner()};
  }
  const Object* object = widgetContainer ? widgetContainer->Owner() : transformObject.Get();
  if (!object) return std::nullopt;
  // An object at 100, 50 with a scale of 200, 40 gives a box from 100 to 300 across and from 10 to
  // 50 up. The box is in the space of the object's parent, which is why that is returned with it.
  Rect area = widgetContainer ? widgetContainer->Area() : Rect{0, -1, 1, 1};
  Vec3 at = object->Position(), scale = object->Scale();
  return Container{shifted({at.x + area.x * scale.x, at.y + area.y * scale.y},
                           {area.width * scale.x, area.height * scale.y}),
                   object->Parent()};
}

Vec2 UIAnchor::PointIn(const Rect& box) const {
  Vec2 at = PointAt(box, side) + pixelOffset +
            Vec2{box.width * relativeOffset.x, box.height * relativeOffset.y};
  // Rounds in the container's own units, or in pixels for the screen, before any change to world
  // space.
  return pixelPerfect ? WholeUnits(at) : at;
}

Vec2 UIAnchor::WorldPoint() const {
  if (std::optional<Container> container = FindContainer()) {
    Vec2 at = PointIn(container->box);
    return container->space ? container->space->ToWorld(at).XY() : at;
  }
  return WorldAtPixel(uiCamera, PointIn(PixelsOf(uiCamera)));
}

void UIAnchor::Anchor() {
  if (!IsOn()) return;
  FindRoot();
  // The clip has the say over the position while it plays; onAnchor stays silent too.
  if (IsMovedByClip(Owner())) return;
  if (lockZ != wasLockZ_) UpdateLockZ();

  // Keeps the object's own world depth, since the container settles only x and y.
  Vec3 world(WorldPoint(), Owner()->WorldPosition().z);
  Vec3 at = Owner()->Parent() ? Owner()->Parent()->ToLocal(world) : world;
  if (lockZ) at.z = lockedZPosition_;
  if (limited) {
    // If the limits are crossed, the minimum wins.
    at.x = std::max(minimum.x, std::min(at.x, maximum.x));
    at.y = std::max(minimum.y, std::min(at.y, maximum.y));
  }
  if (at != Owner()->Position()) Owner()->SetPosition(at);
  // Sent after each pass, even if the object didn't have to move.
  onAnchor.Emit();
}

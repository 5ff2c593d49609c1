/*
 * Places a camera's picture between two markers in the window and sets its zoom to match, anew in
 * each late frame. UIViewport does the arithmetic from its public fields, and the helpers below
 * only write to those fields. One finds the markers at the start, one keeps fullSize in step with
 * the reel frame's scale, and one turns on sizing by width for chosen games. Nothing is placed
 * until there is a camera, both markers and a positive fullSize.
 */
#include "game/shelf/machine/ReelsCamera.h"

#include <algorithm>
#include <string>
#include <vector>

#include "core/Log.h"
#include "game/app/config/GameNames.h"
#include "game/shelf/places/Placement.h"
#include "game/ui/layout/SavedLayouts.h"
#include "game/ui/layout/UIRoot.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(UIViewport, Component)
void UIViewport::Describe(ClassTable<UIViewport>& t) {
  t.Field("sourceCamera", &UIViewport::sourceCamera)
      .Field("topLeft", &UIViewport::topLeft)
      .Field("bottomRight", &UIViewport::bottomRight)
      .Field("fullSize", &UIViewport::fullSize)
      .Field("sizeByWidth", &UIViewport::sizeByWidth);
}

void UIViewport::OnLateFrame() {
  constexpr float kLeast = 0.01f;
  auto* camera = Get<Camera>();
  if (!camera || !topLeft || !bottomRight || fullSize <= 0) return;
  View whole{SceneView::Size()};
  View source = sourceCamera ? sourceCamera->CurrentView() : whole;
  // Gives a marker's place as fractions of the window. The vertical one is turned round to count
  // from the bottom: pixel 270 of 1080 becomes 0.75.
  auto inWindow = [&](const Object* marker) {
    Vec2 pixel = source.ToWindow(marker->WorldPosition().XY());
    return Vec2{pixel.x / whole.window.x, 1 - pixel.y / whole.window.y};
  };
  Vec2 high = inWindow(topLeft), low = inWindow(bottomRight);
  // Corners at (0.1, 0.9) and (0.9, 0.3) give a part at (0.1, 0.3), 0.8 wide and 0.6 high. The
  // limits keep its start at or below 0.99 and its size at or above 0.01, so markers that meet or
  // cross can't lead to a division by zero below.
  Rect part{std::min(high.x, 1 - kLeast), std::min(low.y, 1 - kLeast),
            std::max(low.x - high.x, kLeast), std::max(high.y - low.y, kLeast)};
  camera->viewport = part;
  // A fullSize of 2 halves the scale. By width, the part of 0.8 by 0.6 multiplies it by 0.75. The
  // zoom is then the ratio of this scale to the one that the part has by itself.
  float scale = whole.Scale() / fullSize * (sizeByWidth ? part.height / part.width : 1);
  camera->zoom = scale / View{whole.window, part}.Scale();
}

// --- what sets up the viewport beside it

namespace {

// Finds the markers by their tags.
class ReelViewportFindTopLeftAndBottomRight : public Component {
 public:
  void OnStart() override {
    auto* viewport = Get<UIViewport>();
    // Markers that are both set are kept; if one is missing, both are looked up. They are assigned
    // together or not at all.
    if (!viewport || (viewport->topLeft && viewport->bottomRight)) return;
    Object* topLeft = FindMarker("ViewportTopLeft");
    Object* bottomRight = topLeft ? FindMarker("ViewportBottomRight") : nullptr;
    if (!bottomRight) return;
    viewport->topLeft = topLeft;
    viewport->bottomRight = bottomRight;
  }

 private:
  static Object* FindMarker(const std::string& tag) {
    std::vector<Object*> found = Scenes::FindAllTag(tag);
    // Several markers with one tag are logged as an error, but the first is still used.
    if (found.size() != 1) Log::Error((found.empty() ? "Couldn't find " : "Found multiple ") + tag);
    return found.empty() ? nullptr : found.front();
  }
};

// The reels grow with their frame.
class ViewportMatchReelFrame : public Component {
 public:
  static void Describe(ClassTable<ViewportMatchReelFrame>& t) {
    t.Field("reelFrame", &ViewportMatchReelFrame::reelFrame)
        .Field("matchTag", &ViewportMatchReelFrame::matchTag);
  }
  Ref<ScaleBasedOnAspectRatio> reelFrame;  // when none has the tag
  std::string matchTag = "ReelFrame";

  void OnStart() override {
    auto frames = Scenes::FindAll<ScaleBasedOnAspectRatio>();
    auto tagged =
        std::ranges::find(frames, matchTag, [](auto* frame) { return frame->Owner()->Tag(); });
    // A tagged frame takes precedence over the one assigned. With neither, the component turns
    // itself off and fullSize stays as it was set.
    if (tagged != frames.end()) reelFrame = *tagged;
    if (!reelFrame) return SetEnabled(false);
    frame_ = reelFrame->Owner();
  }
  void OnLateFrame() override {
    // The inverse makes the reels follow the frame: at a scale of 1.25 fullSize is 0.8, which
    // draws them 1.25 times as large. Any other value put into fullSize is overwritten here.
    if (auto* viewport = Get<UIViewport>(); viewport && frame_)
      viewport->fullSize = 1 / frame_->Scale().x;
  }

 private:
  Ref<Object> frame_;  // outlasts a component that scales only once
};

// For the variants that are played upright.
class UseSizeByWidthBasedOnGame : public Component {
 public:
  static void Describe(ClassTable<UseSizeByWidthBasedOnGame>& t) {
    t.Field("games", &UseSizeByWidthBasedOnGame::games)
        .Field("forceFixedManualHeight", &UseSizeByWidthBasedOnGame::forceFixedManualHeight)
        .Field("manualHeight", &UseSizeByWidthBasedOnGame::manualHeight);
  }
  std::vector<GlobalGameNames::GameNames> games;
  bool forceFixedManualHeight = true;
  int manualHeight = 1080;

  void OnStart() override {
    // An empty list matches no game, so nothing is changed.
    if (std::ranges::count(games, GlobalGameNames::currentGame) == 0) return;
    if (auto* viewport = Get<UIViewport>()) viewport->sizeByWidth = true;
    auto* root = Owner()->GetAbove<UIRoot>();
    // Sizing by width is already on at this point; the fixed height also needs a root above and
    // the flag. The root's saved layout component is destroyed once the height is set.
    if (!root || !forceFixedManualHeight) return;
    root->manualHeight = manualHeight;
    if (auto* saved = root->Get<UISavedLayoutUIRoot>()) saved->Destroy();
  }
};

}  // namespace

REGISTER_COMPONENT(ReelViewportFindTopLeftAndBottomRight, Component)
REGISTER_COMPONENT(ViewportMatchReelFrame, Component)
REGISTER_COMPONENT(UseSizeByWidthBasedOnGame, Component)

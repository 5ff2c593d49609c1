/*
 * Changes its object when the banner appears and puts it back when the banner goes. Initialize
 * waits for the adverts' controller, notes the starting scale, place, offset and height,
 * subscribes, and applies the present state at once. Most reactions are worked out from those
 * starting values, so repeated notices don't add up.
 */
#include "game/ui/layout/UIReactToBanner.h"

#include <cmath>

#include "game/ads/AdsUIController.h"
#include "game/ui/layout/SavedLayouts.h"
#include "game/ui/layout/UIAnchor.h"
#include "game/ui/layout/UIRoot.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(UIReactToBanner, Component)
void UIReactToBanner::Describe(ClassTable<UIReactToBanner>& t) {
  using C = UIReactToBanner;
  t.Field("currentMode", &C::currentMode).Field("offset", &C::offset);
  t.Field("xOffsetPercentage", &C::xOffsetPercentage);
  t.Field("yOffsetPercentage", &C::yOffsetPercentage);
  t.Field("scalingFactor", &C::scalingFactor).Field("RunOnStart", &C::RunOnStart);
  t.Call("Initialize", &C::Initialize);
}

void UIReactToBanner::OnCreated() { RunOnStart ? Initialize() : CallLater("Initialize", 1); }

void UIReactToBanner::Initialize() {
  if (initialized) return;
  AdsUIController* ads = AdsUIController::Instance();
  // Tries again every two seconds until the controller exists; initialized stays false until then.
  if (!ads) return CallLater("Initialize", 2);
  initialized = true;
  initialScale = Owner()->Scale().x;
  initialLocalPosition = Owner()->Position().XY();
  if (auto* anchor = Get<UIAnchor>()) initialAnchorOffset = anchor->relativeOffset;
  // CanvasOffsetTop needs the widget's height here, so a UIRoot on the same object takes
  // precedence over it.
  if (auto* root = Get<UIRoot>())
    initialHeight = static_cast<float>(root->manualHeight);
  else if (auto* widget = Get<Widget>())
    initialHeight = widget->Size().y;
  ads->SubscribeToBannerChanged(this, [this](bool shown) { OnBannerChangedState(shown); });
  OnBannerChangedState(ads->BannerShowing());
}

void UIReactToBanner::OnBannerChangedState(bool shown) {
  float factor = shown ? scalingFactor : 0;
  Vec2 share = shown ? Vec2{xOffsetPercentage, yOffsetPercentage} : Vec2{};
  switch (currentMode) {
    case ComponentMode::UIRoot:
      if (auto* root = Get<UIRoot>()) {
        // A height of 800 with a factor of 0.25 becomes 1000, and 800 again without the banner.
        root->manualHeight = static_cast<int>(initialHeight * (1 + factor));
      }
      // It would set the height back at the window's next change.
      if (auto* saved = Get<UISavedLayoutUIRoot>()) saved->AdjustSize(factor);
      break;
    case ComponentMode::AnchoredUI:
      if (auto* anchor = Get<UIAnchor>()) {
        // Replaces the old offset instead of adding to it. The object moves only when the anchor
        // next runs.
        anchor->relativeOffset = shown ? offset : initialAnchorOffset;
      }
      break;
    case ComponentMode::YOffset:
      // Positive shares move it left and down by whole units: 0.05 of 1024 is 51.2, cut to 51.
      Owner()->SetPosition(initialLocalPosition - Vec2{std::trunc(share.x * SceneView::Size().x),
                                                       std::trunc(share.y * 1024)});
      break;
    case ComponentMode::ScaleDown:
      // Both axes start from the first x scale: 2 with a factor of 0.25 goes to 1.5.
      Tween::Scale(Owner(), Vec3{initialScale * (1 - factor), initialScale * (1 - factor), 1},
                   0.1f);
      break;
    case ComponentMode::CanvasScaler:
      // Sets the scale at once and without regard to the starting one, so it returns to 1.
      Owner()->SetScale(Vec3{1 - factor, 1 - factor, 1});
      break;
    case ComponentMode::CanvasOffsetTop:
      if (auto* widget = Get<Widget>()) {
        float cut = share.y * initialHeight;  // from the top alone
        widget->size.y = initialHeight - cut;
        // Moving by the pivot's share keeps the lower edge still: with a height of 400, a share of
        // 0.1 and a pivot of 0.5, the widget becomes 360 high and moves down 20.
        Owner()->SetPosition(initialLocalPosition - Vec2{0, cut * widget->pivot.y});
      }
      break;
    case ComponentMode::None:
    case ComponentMode::XOffset:
      break;
  }
}

/*
 * Turns the window's safe fraction into pixels and narrows a panel's clipping to it from left to
 * right. On start the full window height is passed along, so the scale from pixels to layout units
 * comes from the whole height.
 */
#include "game/shelf/places/SafeAreas.h"

#include <cmath>

#include "core/Log.h"
#include "core/Text.h"
#include "game/ui/layout/UIRoot.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(UISafeArea, Component)
REGISTER_COMPONENT(UICameraSafeArea, Component)

Rect UISafeArea::GetSafeArea() {
  Rect part = SceneView::SafePart();
  Vec2 window = SceneView::Size();
  return {part.x * window.x, part.y * window.y, part.width * window.x, part.height * window.y};
}

void UISafeArea::OnStart() {
  Rect safe = GetSafeArea();
  Log::Info(Str("Safearea: ", safe.x, " ", safe.y, " ", safe.width, " ", safe.height,
                " Screen:", SceneView::Size().x));
  ApplySafeArea({safe.x, 0, safe.width, SceneView::Size().y});
}

void UISafeArea::ApplySafeArea(const Rect& pixels) {
  Panel* panel = Get<Panel>();
  if (!panel || pixels.height <= 1) return;
  const UIRoot* root = Owner()->GetAbove<UIRoot>();
  float scale = (root ? root->activeHeight() : SceneView::Visible().height) / pixels.height;
  // Measured from the window's middle. At 0.5 units a pixel, a safe left edge at 100 in a window
  // 2000 wide gives (100 - 1000) * 0.5 = -450.
  panel->clip.x = (pixels.x - SceneView::Size().x / 2) * scale;
  panel->clip.width = pixels.width * scale;
}

bool UICameraSafeArea::UseFixedViewport() {
  // The safe height is a fraction multiplied back into pixels, so it is rounded to keep a tiny
  // float error from counting as a band.
  return SceneView::Size().y != std::nearbyint(UISafeArea::GetSafeArea().height);
}

/*
 * Lays a widget over the safe part of the window, scaled so that manualHeight units take up the
 * reference height. Fit does this in each late frame and emits onScaleChanged only if the size or
 * the pixels per unit have changed.
 */
#include "game/ui/layout/UIRoot.h"

#include <algorithm>
#include <utility>

#include "runtime/scene/Describe.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(UIRoot, Widget)
void UIRoot::Describe(ClassTable<UIRoot>& t) { t.Field("manualHeight", &UIRoot::manualHeight); }

float UIRoot::Shrink() const {
  // At least 1, so that a zero or negative manualHeight cannot divide by zero.
  return View::kReference.y / static_cast<float>(std::max(manualHeight, 1));
}

float UIRoot::activeHeight() const { return SceneView::Visible().height / Shrink(); }

void UIRoot::Fit() {
  Rect seen = SceneView::Visible(), safe = SceneView::SafePart();
  float shrink = Shrink();
  // With manualHeight at twice the reference, shrink is 0.5: the room is half the safe height, and
  // the division below gives back the full height in units, but twice the width.
  Rect room{seen.x + safe.x * seen.width, seen.y + safe.y * seen.height, safe.width * seen.width,
            safe.height * seen.height * std::min(shrink, 1.f)};
  if (Owner()->Position().XY() != room.Centre()) Owner()->SetPosition(room.Centre());
  if (Owner()->Scale().x != shrink) Owner()->SetScale(shrink);
  Vec2 before = std::exchange(size, Vec2{room.width, room.height} / shrink);
  float pixels = SceneView::Size().y / activeHeight();
  if (std::exchange(pixelsPerUnit_, pixels) != pixels || size != before) onScaleChanged.Emit();
}

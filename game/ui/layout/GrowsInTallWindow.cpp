/*
 * Scales its object up in tall windows, on enabling and again each late frame, so it follows a
 * window that changes size.
 */
#include "game/ui/layout/GrowsInTallWindow.h"

#include <algorithm>

#include "runtime/draw/View.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(GrowsInTallWindow, Component)

void GrowsInTallWindow::Describe(ClassTable<GrowsInTallWindow>& t) {
  t.Field("reach", &GrowsInTallWindow::reach);
}

float GrowsInTallWindow::By(float reach) {
  const Rect seen = SceneView::Visible();
  // The smaller ratio wins, but never less than 1: 1.5 times the reference height and 1.2 times
  // the reach give 1.2.
  return std::max(1.f, std::min(seen.height / View::kReference.y, seen.width / reach));
}

void GrowsInTallWindow::Grow() {
  const float size = By(reach);
  if (Owner()->Scale().x != size) Owner()->SetScale(size);
}

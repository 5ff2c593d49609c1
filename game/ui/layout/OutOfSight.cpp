/*
 * Works out, from the part of the scene now visible, where something must wait to be unseen.
 */
#include "game/ui/layout/OutOfSight.h"

#include <algorithm>

#include "runtime/motion/TweenPosition.h"
#include "runtime/scene/Object.h"
#include "runtime/widgets/SceneView.h"

float AboveWindow(const Object* parent, float reach) {
  return parent->ToLocal(Vec2{0, SceneView::Visible().Top()}).y + reach;
}

void BeginBelowWindow(Tweener* rise, float reach) {
  float& start = rise->Get<TweenPosition>()->from.y;
  // The start is only ever lowered: with the lower edge at -600 and a reach of 200, -700 becomes
  // -800, while -900 stays.
  start = std::min(start, SceneView::Visible().y - reach);
}

/*
 * Moves a ScrollView by arrows and brings it to rest on pages. The arrows take the first and last
 * child of the strip in Init, then compare their edges with the visible area in each frame; a tap
 * springs the view by one step. The snapping half waits until a press inside the view ends, then
 * springs to the nearest page. Both reckon with an x that falls as the view scrolls on, and turn
 * its sign for Offset and SpringTo.
 */
#include "game/shelf/controls/ScrollHelpers.h"

#include <algorithm>
#include <cmath>

#include "core/ClassTableFwd.h"
#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "runtime/input/Pointer.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/ScrollView.h"

REGISTER_COMPONENT(DragPanelScrollArrows, Component)
REGISTER_COMPONENT(DragPanelSnap, Component)

void DragPanelScrollArrows::Describe(ClassTable<DragPanelScrollArrows>& t) {
  using Arrows = DragPanelScrollArrows;
  t.Field("draggablePanel", &Arrows::draggablePanel);
  t.Field("leftButton", &Arrows::leftButton).Field("rightButton", &Arrows::rightButton);
  t.Field("left", &Arrows::left).Field("right", &Arrows::right);
  t.Field("scrollAmount", &Arrows::scrollAmount).Field("momentumAmount", &Arrows::momentumAmount);
  t.Field("startingXOffset", &Arrows::startingXOffset);
  t.Call("ScrollLeft", &Arrows::ScrollLeft).Call("ScrollRight", &Arrows::ScrollRight);
  // The observers added in OnCreated name no method, so the notices find theirs by these entries.
  t.Call(kMachinesCreated, &Arrows::Init).Call(kLevelLoadingSoon, &Arrows::HideArrows);
}

void DragPanelScrollArrows::OnCreated() {
  NotificationCenter::AddObserver(this, kMachinesCreated);
  NotificationCenter::AddObserver(this, kLevelLoadingSoon);
}

void DragPanelScrollArrows::OnEnabled() { screenWidth = SceneView::Size().x; }

// A strip that its template has filled needs no notice.
void DragPanelScrollArrows::OnStart() {
  // An empty strip may still be filled before the notice comes, and Init would log an error for
  // it.
  if (draggablePanel->content && !draggablePanel->content->Children().empty()) Init();
}

void DragPanelScrollArrows::Init() {
  Object* strip = draggablePanel->content;
  if (!strip || strip->Children().empty()) {
    return Log::Error("CS:: Having trouble finding children for drag panel scroll arrows.");
  }
  // Both are kept until the next Init, so a strip whose ends change needs another call.
  firstItem = strip->Children().front();
  lastItem = strip->Children().back();
  showLeft(false);
  showRight(true);
  if (draggablePanel->snaps) draggablePanel->ScrollToChild(draggablePanel->Nearest());
}

void DragPanelScrollArrows::showLeft(bool state) {
  // The tween plays only when the state changes; otherwise OnFrame would start it again in each
  // frame.
  if (std::exchange(showingLeft, state) != state && left) left->Play(state);
}

void DragPanelScrollArrows::showRight(bool state) {
  if (std::exchange(showingRight, state) != state && right) right->Play(state);
}

// By the view's own edges, which are the screen's for a strip across it.
void DragPanelScrollArrows::OnFrame() {
  // Slack for rounding: an item 0.4 beyond the edge brings up no arrow, one 0.6 beyond does.
  constexpr float kHair = 0.5f;
  const Object* space = draggablePanel->Owner();
  Rect seen = draggablePanel->Area();
  showLeft(!firstItem || Widget::Bounds(firstItem, space).x < seen.x - kHair);
  showRight(firstItem && lastItem &&
            Widget::Bounds(lastItem, space).Right() > seen.Right() + kHair);
  if (std::exchange(screenWidth, SceneView::Size().x) != SceneView::Size().x) onChangeAspect();
}

void DragPanelScrollArrows::onChangeAspect() {
  Object* strip = draggablePanel->content;
  if (!strip || strip->Children().size() < 2) return;
  // Goes to the middle child, index 2 of five and also of four.
  draggablePanel->ScrollToChild(strip->Children()[strip->Children().size() / 2]);
}

float DragPanelScrollArrows::GetNearest(float num, float nearest) {
  // The remainder has the sign of num, so -1200 by 500 gives -1000 and 1200 gives 1000. The
  // divisor must not be 0.
  return num - std::fmod(num, nearest);
}

void DragPanelScrollArrows::ScrollBy(float step) {
  // At offset 700 with steps of 500, scrolling right makes -1200, cut to -1000, and springs to
  // 1000. Scrolling left makes -200, cut to 0, and springs to the start.
  float x = startingXOffset + GetNearest(step - draggablePanel->Offset(), std::abs(step));
  draggablePanel->SpringTo(-x, momentumAmount);
}

void DragPanelScrollArrows::HideArrows() {
  for (Object* button : {leftButton.Get(), rightButton.Get()}) {
    // Switches off the objects themselves, where showLeft and showRight play tweens. Init doesn't
    // switch them on again.
    if (button) button->SetActive(false);
  }
}

void DragPanelSnap::Describe(ClassTable<DragPanelSnap>& t) {
  t.Field("dragPanel", &DragPanelSnap::dragPanel).Field("snapSize", &DragPanelSnap::snapSize);
  t.Field("snapOffset", &DragPanelSnap::snapOffset).Field("minPage", &DragPanelSnap::minPage);
  t.Field("maxPage", &DragPanelSnap::maxPage).Field("defaultPage", &DragPanelSnap::defaultPage);
  t.Field("snapMomentum", &DragPanelSnap::snapMomentum);
}

float DragPanelSnap::getPage(float position) const {
  // With pages of 320, x = -1000 is -3.125 pages and becomes page 3, so the result is -960. At x =
  // -100 page 0 is raised to a minPage of 2, which gives -640.
  int page = -static_cast<int>(std::nearbyint(position / snapSize));
  return static_cast<float>(-snapSize * std::max(minPage, std::min(page, maxPage)));
}

void DragPanelSnap::OnStart() {
  if (!dragPanel) dragPanel = Get<ScrollView>();
  // The default page is taken as it is, without the limits that getPage applies.
  if (dragPanel) dragPanel->SpringTo(-getPageCoords(defaultPage), snapMomentum);
}

void DragPanelSnap::OnPress(bool pressed) {
  if (pressed || !dragPanel) return;
  dragPanel->SpringTo(-(getPage(-dragPanel->Offset()) + snapOffset), snapMomentum);
}

// The finger may have come down on anything in the view.
void DragPanelSnap::OnFrame() {
  if (!dragPanel) return;
  Widget* pressed = Pointer::Pressed();
  if (Pointer::IsDown())
    held_ = held_ || (pressed && pressed->Owner()->IsBelow(dragPanel->Owner()));
  else if (std::exchange(held_, false))
    OnPress(false);
}

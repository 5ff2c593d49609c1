/*
 * Posts a notice when its window goes off, which moves the canvas queue on, and ties the window's
 * taps to its camera.
 */
#include "game/ui/windows/CanvasMonolithWindow.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/ui/controls/TapControl.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/Panel.h"

REGISTER_COMPONENT(CanvasMonolithWindow, Component)

void CanvasMonolithWindow::Describe(ClassTable<CanvasMonolithWindow>& t) {
  t.Call("CloseWindow", &CanvasMonolithWindow::CloseWindow);
}

void CanvasMonolithWindow::InitializeWindow() {
  auto* toggle = Owner()->GetOrAdd<RaycasterToggleBasedOnCamera>();
  toggle->raycaster = Owner()->GetOrAdd<Panel>();
  toggle->camera = Owner()->GetAbove<Camera>();
}

void CanvasMonolithWindow::CloseWindow() {
  if (!Owner()->IsOn()) return;
  // SetActive normally runs OnDisabled, which sets this again; clearing it first shows whether
  // that happened, so that one close posts one notice.
  told_ = false;
  SetActive(false);
  if (!told_) OnDisabled();  // it was closed before this component woke
}

void CanvasMonolithWindow::OnDisabled() {
  // A notice while quitting would make the manager open the next queued window.
  if (Frame::IsQuitting()) return;
  told_ = true;
  NotificationCenter::PostNotification(this, Canvas_Monolith_Window_Close);
}

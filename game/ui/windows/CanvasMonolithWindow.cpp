#include "game/ui/windows/CanvasMonolithWindow.h"

#include "game/app/bus/NotificationCenter.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"

REGISTER_COMPONENT(CanvasMonolithWindow, Component)

void CanvasMonolithWindow::Describe(ClassTable<CanvasMonolithWindow>& t) {
  t.Call("CloseWindow", &CanvasMonolithWindow::CloseWindow);
}

void CanvasMonolithWindow::CloseWindow() {
  if (!Owner()->IsOn()) return;
  told_ = false;
  SetActive(false);
  if (!told_) OnDisabled();  // it was closed before this component woke
}

void CanvasMonolithWindow::OnDisabled() {
  if (Frame::IsQuitting()) return;
  told_ = true;
  NotificationCenter::PostNotification(this, Canvas_Monolith_Window_Close);
}

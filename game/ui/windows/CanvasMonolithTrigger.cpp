/*
 * Asks the canvas manager for a window when it is enabled, or closes itself at once where there is
 * no manager, so that it doesn't hold its place for nothing.
 */
#include "game/ui/windows/CanvasMonolithTrigger.h"

#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(CanvasMonolithTrigger, Component)

void CanvasMonolithTrigger::Describe(ClassTable<CanvasMonolithTrigger>& t) {
  t.Call("CloseTrigger", &CanvasMonolithTrigger::CloseTrigger);
}

void CanvasMonolithTrigger::OnEnabled() {
  auto* manager = CanvasWindowManager::Instance();
  if (manager)
    manager->MonolithTriggerEnabled();
  else
    CloseTrigger();
}

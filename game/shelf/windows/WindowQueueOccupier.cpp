/*
 * Stays on only while the object given to SetProxyAndEnable is active; OnFrame switches it off
 * once that object is gone or inactive.
 */
#include "game/shelf/windows/WindowQueueOccupier.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(WindowQueueOccupier, Component)

void WindowQueueOccupier::Describe(ClassTable<WindowQueueOccupier>& t) {
  t.Field("myProxy", &WindowQueueOccupier::myProxy);
}

void WindowQueueOccupier::SetProxyAndEnable(Object* objectToProxy) {
  myProxy = objectToProxy;
  SetActive(true);
}

void WindowQueueOccupier::OnFrame() {
  if (!myProxy || !myProxy->IsActive()) SetActive(false);
}

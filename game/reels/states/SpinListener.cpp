#include "game/reels/states/SpinListener.h"

#include "game/app/bus/NotificationCenter.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(SpinListener, Component)
void SpinListener::Describe(ClassTable<SpinListener>& t) {
  t.Call("OnSpinStarted", &SpinListener::OnSpinStarted);
  t.Call("OnSpinEnded", &SpinListener::OnSpinEnded);
}

void SpinListener::OnCreated() {
  NotificationCenter::AddObserver(this, "OnSpinStarted");
  NotificationCenter::AddObserver(this, "OnSpinEnded");
}

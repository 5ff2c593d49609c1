/*
 * Subscribes each listener to the two spin notices and binds their names to virtual handlers,
 * which derived classes override.
 */
#include "game/reels/states/SpinListener.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(SpinListener, Component)
void SpinListener::Describe(ClassTable<SpinListener>& t) {
  t.Call(kSpinStarted, &SpinListener::OnSpinStarted);
  t.Call(kSpinEnded, &SpinListener::OnSpinEnded);
}

// An override must call this one, or it hears no spins.
void SpinListener::OnCreated() {
  NotificationCenter::AddObserver(this, kSpinStarted);
  NotificationCenter::AddObserver(this, kSpinEnded);
}

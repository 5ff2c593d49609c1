/*
 * Switches objects on and off for others: DisableRival keeps its rivals opposite to itself, and
 * DisableSelfTimer ends its own turn after a wait. Both work from the hooks that run when their
 * object is switched.
 */
#include "game/ui/behaviours/Activation.h"

#include <algorithm>

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(DisableRival, Component)
REGISTER_COMPONENT(DisableSelfTimer, Component)

void SetActiveAndWake(Object* object, bool on) {
  // A single child that is on leaves its siblings as they are; with no children the loop has
  // nothing to do.
  if (on && std::ranges::none_of(object->Children(), &Object::IsOn)) {
    // Walks a copy of the list, since waking a child may run code that changes the children.
    for (Ref<Object> child : ObjectList(object->Children().begin(), object->Children().end())) {
      if (child) SetActiveAndWake(child, true);
    }
  }
  object->SetActive(on);
}

void SetActiveAndWake(const ObjectList& objects, bool on) {
  for (const Ref<Object>& object : objects) {
    if (object) SetActiveAndWake(object, on);
  }
}

void DisableRival::Describe(ClassTable<DisableRival>& t) {
  t.Field("rivals", &DisableRival::rivals);
}
void DisableRival::OnEnabled() { SetActiveAndWake(rivals, false); }
// Rivals come on even if they were off before this object was enabled.
void DisableRival::OnDisabled() { SetActiveAndWake(rivals, true); }

void DisableSelfTimer::Describe(ClassTable<DisableSelfTimer>& t) {
  t.Field("time", &DisableSelfTimer::time);
  t.Call("DisableSelfDelayed", &DisableSelfTimer::DisableSelfDelayed);
}
void DisableSelfTimer::OnEnabled() {
  CancelCalls();
  CallLater("DisableSelfDelayed", time);
}

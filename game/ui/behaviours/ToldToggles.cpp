/*
 * Carries out simple orders that arrive as calls by name: switching a target on or off, and
 * replaying tweens. CallAfter lets EnableWhenTold use one path for both delayed and immediate
 * activation.
 */
#include "game/ui/behaviours/ToldToggles.h"

#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"

void CallAfter(Component* component, std::string_view operation, float delay) {
  // Zero and negative delays run the operation before CallAfter returns. The name must be one that
  // the component's Describe registers.
  if (delay > 0)
    component->CallLater(operation, delay);
  else
    component->Call(operation);
}

REGISTER_COMPONENT(EnableWhenTold, Component)
void EnableWhenTold::Describe(ClassTable<EnableWhenTold>& t) {
  t.Field("target", &EnableWhenTold::target).Field("delay", &EnableWhenTold::delay);
  t.Call("EnableTarget", &EnableWhenTold::EnableTarget);
  t.Call("Activate", &EnableWhenTold::Activate).Call("Deactivate", &EnableWhenTold::Deactivate);
}

void EnableWhenTold::Activate() {
  if (target) target->SetActive(true);
}

void EnableWhenTold::Deactivate() {
  if (target) target->SetActive(false);
}

REGISTER_COMPONENT(TweenRestarter, Component)
void TweenRestarter::Describe(ClassTable<TweenRestarter>& t) {
  t.Call("ResetAndPlay", &TweenRestarter::ResetAndPlay);
}

void TweenRestarter::ResetAndPlay() {
  // Tweeners on objects that are switched off are restarted as well.
  for (Tweener* tween : Owner()->GetAllBelow<Tweener>(Inactive::Include)) tween->Restart(true);
}

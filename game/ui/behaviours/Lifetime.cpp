/*
 * Destroys the owning object on one of three cues: it is switched off, a scene has loaded, or a
 * call by name asks for it, with or without a delay.
 */
#include "game/ui/behaviours/Lifetime.h"

#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(DestroyOnDisable, Component)
REGISTER_COMPONENT(DestroyOnLevelWasLoaded, Component)
REGISTER_COMPONENT(DestroySelfWhenTold2, Component)

void DestroyOnDisable::OnDisabled() {
  // Set before the quitting check, so IsSpent() holds even when nothing is destroyed.
  spent_ = true;
  if (!Frame::IsQuitting()) Owner()->Destroy();
}

void DestroyOnLevelWasLoaded::OnCreated() {
  Scenes::OnLoaded().Add(this, [this](const std::string&) { Owner()->Destroy(); });
}

void DestroySelfWhenTold2::Describe(ClassTable<DestroySelfWhenTold2>& t) {
  t.Field("delay", &DestroySelfWhenTold2::delay);
  t.Call("DestroySelf", &DestroySelfWhenTold2::DestroySelf);
  t.Call("DestroySelfNoDelay", &DestroySelfWhenTold2::DestroySelfNoDelay);
}

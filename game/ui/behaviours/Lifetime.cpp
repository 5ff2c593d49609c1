#include "game/ui/behaviours/Lifetime.h"

#include <map>

#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(DestroyOnDisable, Component)
REGISTER_COMPONENT(DestroyOnLevelWasLoaded, Component)
REGISTER_COMPONENT(DestroySelfWhenTold2, Component)
REGISTER_COMPONENT(PersistentObject, Component)

void DestroyOnDisable::OnDisabled() {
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

void PersistentObject::Describe(ClassTable<PersistentObject>& t) {
  t.Field("makeRootPersistent", &PersistentObject::makeRootPersistent);
}

void PersistentObject::OnCreated() {
  static std::map<std::string, Ref<Object>> persistentObjects;  // by path
  Object* target = Owner();
  while (makeRootPersistent && target->Parent()) target = target->Parent();
  Ref<Object>& first = persistentObjects[Owner()->Path()];
  if (first) {
    target->Destroy();
    return;
  }
  first = target;
  target->SetName(target->Name() + " (Persistent)");
  target->KeepAcrossLoads();
}

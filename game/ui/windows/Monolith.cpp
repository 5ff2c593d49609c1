#include "game/ui/windows/Monolith.h"

#include "game/ui/windows/SoundStateManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(Monolith, Component)

static Ref<Monolith> instance;

Monolith* Monolith::Instance() {
  if (!instance && !Frame::IsQuitting()) Template::Make("SlotsPersistentManagers");
  return instance;
}

void Monolith::OnCreated() {
  if (!instance) instance = this;
  Owner()->KeepAcrossLoads();
  SoundStateManager::Apply();
}

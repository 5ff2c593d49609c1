#include "game/reels/layout/MachineScenery.h"

#include "game/app/NotificationCenter.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

REGISTER_COMPONENT(MachineScenery, Component)

void MachineScenery::Describe(ClassTable<MachineScenery>& t) {
  t.Call("OnReelsBuilt", &MachineScenery::OnReelsBuilt);
}

void MachineScenery::OnCreated() { NotificationCenter::AddObserver(this, "OnReelsBuilt"); }

void MachineScenery::OnReelsBuilt() {
  const std::string& scenery = MachineLook::Current().scenery;
  if (!scenery.empty()) Template::Make(scenery, Owner());
}

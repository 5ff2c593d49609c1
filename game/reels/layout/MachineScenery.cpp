#include "game/reels/layout/MachineScenery.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/draw/Atlas.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(MachineScenery, Component)

void MachineScenery::Describe(ClassTable<MachineScenery>& t) {
  t.Field("background", &MachineScenery::background);
  t.Call("OnReelsBuilt", &MachineScenery::OnReelsBuilt);
}

void MachineScenery::OnCreated() { NotificationCenter::AddObserver(this, "OnReelsBuilt"); }

void MachineScenery::OnReelsBuilt() {
  const MachineLook& look = MachineLook::Current();
  const Atlas* art = Atlas::Find("machine");
  if (background && art && art->Has("background")) background->SetPicture("machine/background");
  std::string scenery = Str("machines/", look.levelName, "/Scenery");
  if (Template::Exists(scenery)) Template::Make(scenery, Owner());
}

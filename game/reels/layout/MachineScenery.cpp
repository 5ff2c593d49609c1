#include "game/reels/layout/MachineScenery.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/reels/view/MachineLook.h"
#include "game/ui/layout/ScreenPlace.h"
#include "runtime/draw/View.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(MachineScenery, Component)

void MachineScenery::Describe(ClassTable<MachineScenery>& t) {
  t.Field("sign", &MachineScenery::sign).Field("jackpot", &MachineScenery::jackpot);
  t.Call(kReelsBuilt, &MachineScenery::OnReelsBuilt);
}

void MachineScenery::OnCreated() { NotificationCenter::AddObserver(this, kReelsBuilt); }

void MachineScenery::OnLateFrame() {
  // What moves belongs to things in the background, which grows to cover the window.
  Rect seen = SceneView::Visible();
  float cover = std::max(seen.width / View::kReference.x, seen.height / View::kReference.y);
  if (Owner()->Scale().x != cover) Owner()->SetScale(cover);

  if (!sign || !jackpot) return;
  bool shared = jackpot->IsTaken();
  sign->SetScale(shared ? 0.66f : 1);
  sign->SetPosition(Vec2{0, shared ? 28.f : 0});
}

void MachineScenery::OnReelsBuilt() {
  const MachineLook& look = MachineLook::Current();
  std::string scenery = MachineFolder(look.levelName) + "/Scenery";
  if (Template::Exists(scenery)) Template::Make(scenery, Owner());
}

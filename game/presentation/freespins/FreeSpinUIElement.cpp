/*
 * Both components act at the moment their object is enabled: one switches it off again unless the
 * current machine's type is in its list, the other registers two places under fixed names for the
 * flying stars.
 */
#include "game/presentation/freespins/FreeSpinUIElement.h"

#include <algorithm>

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/places/TransformPositionManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(FreeSpinUIElement, Component)
REGISTER_COMPONENT(FreeSpinFlyingStarsPanel, Component)

void FreeSpinUIElement::Describe(ClassTable<FreeSpinUIElement>& t) {
  t.Field("machineType", &FreeSpinUIElement::machineType);
}

// False while no machine is set, so the object then hides as well.
bool FreeSpinUIElement::IsForMachine() const {
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  return machine && std::ranges::count(machineType, machine->type) > 0;
}

void FreeSpinUIElement::OnEnabled() {
  // Nothing here switches the object back on, so after a change of machine it must be enabled
  // again to be judged anew.
  if (!IsForMachine()) SetActive(false);
}

void FreeSpinFlyingStarsPanel::Describe(ClassTable<FreeSpinFlyingStarsPanel>& t) {
  t.Field("flyingStarMidPoint", &FreeSpinFlyingStarsPanel::flyingStarMidPoint);
}

void FreeSpinFlyingStarsPanel::OnEnabled() {
  TransformPositionManager::Instance()->RegisterPosition("FlyingStarParent", Owner());
  TransformPositionManager::Instance()->RegisterPosition("FlyingStarMidPoint", flyingStarMidPoint);
}

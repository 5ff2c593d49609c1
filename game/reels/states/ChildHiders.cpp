// When groups make way (ChildHider.h).
#include <algorithm>
#include <utility>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/LobbySlots.h"
#include "game/reels/states/ChildHider.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ChildHider, SpinListener)
void ChildHider::Describe(ClassTable<ChildHider>& t) {
  t.Field("ignoreChildren", &ChildHider::ignoreChildren);
  t.Field("reverseLogic", &ChildHider::reverseLogic).Call("Refresh", &ChildHider::Refresh);
}

void ChildHider::Refresh() {
  const SlotMachine* machine = SlotsEngine::Instance()->machine();
  std::optional<bool> shown = machine ? Shows(*machine) : std::nullopt;
  if (!shown) return;
  for (Object* child : std::vector(Owner()->Children())) {
    auto isChild = [&](const Ref<Object>& ignored) { return ignored.Get() == child; };
    if (std::ranges::none_of(ignoreChildren, isChild)) child->SetActive(*shown != reverseLogic);
  }
}

class HideChildrenDuringBetLock : public ChildHider {
 public:
  static void Describe(ClassTable<HideChildrenDuringBetLock>& t) {
    using Self = HideChildrenDuringBetLock;
    t.Field("invert", &Self::reverseLogic).Field("reelSetsIgnore", &Self::reelSetsIgnore);
    t.Field("checkForLarkholmChallengeLock", &Self::checkForLarkholmChallengeLock);
    t.Call(kBetLockRefresh, &Self::Refresh);
  }
  bool checkForLarkholmChallengeLock = false;
  std::vector<MachineType> reelSetsIgnore;

  void OnCreated() override {
    ChildHider::OnCreated();
    NotificationCenter::AddObserver(this, kBetLockRefresh);
  }
  void OnStart() override { Refresh(); }
  void OnEnabled() override {
    if (!std::exchange(firstEnable, false)) Refresh();
  }

 private:
  std::optional<bool> Shows(const SlotMachine& machine) const override {
    if (std::ranges::count(reelSetsIgnore, machine.type)) return std::nullopt;
    if (checkForLarkholmChallengeLock && LobbySlots::IsLarkholmBetLocked()) return false;
    return !SlotsEngine::Instance()->betSelectionLocked;
  }
  bool firstEnable = true;
};
REGISTER_COMPONENT(HideChildrenDuringBetLock, ChildHider)

class HideChildrenDuringFreeSpins : public ChildHider {
  std::optional<bool> Shows(const SlotMachine& machine) const override {
    return machine.NextToken() != SpinType::FREESPIN;
  }
};
REGISTER_COMPONENT(HideChildrenDuringFreeSpins, ChildHider)

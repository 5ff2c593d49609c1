// When groups make way (ChildHider.h).
#include <algorithm>

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/states/ChildHider.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ChildHider, SpinListener)
void ChildHider::Describe(ClassTable<ChildHider>& t) {
  t.Field("ignoreChildren", &ChildHider::ignoreChildren);
  t.Field("reverseLogic", &ChildHider::reverseLogic).Call("Refresh", &ChildHider::Refresh);
}

void ChildHider::Refresh() {
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  std::optional<bool> shown = machine ? Shows(*machine) : std::nullopt;
  if (!shown) return;
  // The loop runs over a copy, so it holds even if switching a child changes the list of children.
  for (Object* child : std::vector(Owner()->Children())) {
    auto isChild = [&](const Ref<Object>& ignored) { return ignored.Get() == child; };
    // With reverseLogic the answer turns round: shown true switches the children off.
    if (std::ranges::none_of(ignoreChildren, isChild)) child->SetActive(*shown != reverseLogic);
  }
}

class HideChildrenDuringFreeSpins : public ChildHider {
  std::optional<bool> Shows(const MachineFront& machine) const override {
    // Refresh runs on enabling and at a spin's end, not at its start, so the token that comes next
    // decides and not the spin just played.
    return machine.NextToken() != SpinType::FREESPIN;
  }
};
REGISTER_COMPONENT(HideChildrenDuringFreeSpins, ChildHider)

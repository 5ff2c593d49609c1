// Groups that make way while symbols stand for respins.
#include <algorithm>

#include "game/engine/machine/MachineFront.h"
#include "game/engine/machine/MachineType.h"
#include "game/machines/MachineValueSlots.h"
#include "game/reels/states/ChildHider.h"
#include "runtime/scene/Describe.h"

// Decides when groups of objects give way to respins, in two ways. This class answers from the
// respins left on one type of machine, with separate switches for free and main game; the other
// answers at the change into or out of a streak, for a list of machines. Both return no value when
// they have nothing to say.
class HideChildrenDuringRespinVuzuriZevazu : public ChildHider {
 public:
  static void Describe(ClassTable<HideChildrenDuringRespinVuzuriZevazu>& t) {
    using Self = HideChildrenDuringRespinVuzuriZevazu;
    t.Field("freeGame", &Self::freeGame).Field("mainGame", &Self::mainGame);
    t.Field("machineType", &Self::machineType);
  }
  bool freeGame = true, mainGame = true;
  MachineType machineType = MachineType::VuzuriZevazu;

 private:
  std::optional<bool> Shows(const MachineFront& machine) const override {
    bool acts = machine.NextToken() == SpinType::FREESPIN ? freeGame : mainGame;
    if (machine.type != machineType || !acts) return std::nullopt;
    return MachineValueSlots::respinFeatureSpins(machine) < 1;
  }
};
REGISTER_COMPONENT(HideChildrenDuringRespinVuzuriZevazu, ChildHider)

class HideChildrenDuringStackStreak : public ChildHider {
 public:
  static void Describe(ClassTable<HideChildrenDuringStackStreak>& t) {
    t.Field("machines", &HideChildrenDuringStackStreak::machines);
  }
  std::vector<MachineType> machines{MachineType::Brellwake, MachineType::Vazid,
                                    MachineType::VuzuriZevazu};
  // Replaces the base's step on enabling with nothing: the answer below depends on a change
  // between two spins.
  void OnEnabled() override {}

 private:
  // Only where a streak begins or ends.
  std::optional<bool> Shows(const MachineFront& machine) const override {
    bool was = machine.spinType == SpinType::RESPIN, will = machine.NextToken() == SpinType::RESPIN;
    if (was == will || !std::ranges::count(machines, machine.type)) return std::nullopt;
    // From NORMAL to RESPIN this is false and the group goes; from RESPIN to NORMAL it is true and
    // the group returns. A respin followed by another gives no answer.
    return was;
  }
};
REGISTER_COMPONENT(HideChildrenDuringStackStreak, ChildHider)

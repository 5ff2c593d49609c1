// Creaking Stair Manor
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "machines/CreakingStairManor/HauntedManorSlotMachine.h"
#include "runtime/scene/Describe.h"

// Either kind of symbol leaps when it has won free spins.
class HauntedManorReelsHandler : public MachineReelsHandler {
  bool IsFreeSpinTrigger(int reel, int row) const override {
    return machine.scatterWinningSymbols.Has(reel, row);
  }
};
REGISTER_REELS_HANDLER(HauntedManor, HauntedManorReelsHandler)

// Names the kind of free spins while they run, and haunts the house accordingly.
class HauntedManorModeBanner : public Component {
 public:
  static void Describe(ClassTable<HauntedManorModeBanner>& t) {
    t.Field("items", &HauntedManorModeBanner::items);
    t.Field("spirits", &HauntedManorModeBanner::spirits);
  }
  Ref<Object> items, spirits;

  void OnFrame() override {
    using Mode = HauntedManorSlotMachine::FeatureMode;
    const auto* manor = dynamic_cast<HauntedManorSlotMachine*>(&PlayedMachine());
    const bool runs = manor && FreeSpinSlots::Status() != FreeSpinStatus::Disabled;
    items->SetActive(runs && manor->featureMode == Mode::ItemCollect);
    spirits->SetActive(runs && manor->featureMode == Mode::SpiritCollect);
  }
};
REGISTER_COMPONENT(HauntedManorModeBanner, Component)

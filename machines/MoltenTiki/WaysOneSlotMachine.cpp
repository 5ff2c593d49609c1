// Molten Tiki
#include "game/engine/machine/SlotMachine.h"

// Pays 243 ways. The symbols on reels 1, 3 and 5 start 10, 15 or 20 free spins, by chance.
class WaysOneSlotMachine : public SlotMachine {
 protected:
  void TallyFreespinFeature() override {
    SlotMachine::TallyFreespinFeature();
    if (freespinsGained > 0) freespinsGained = 5 * RandomSet::singleInRange(2, 4);
  }
  void SetNearHit() override {
    ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                  [](int reel, int) { return 2.5f * static_cast<float>(reel); });
  }
};
REGISTER_MACHINE(WaysOne, WaysOneSlotMachine)

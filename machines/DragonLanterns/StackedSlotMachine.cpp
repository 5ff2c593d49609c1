// Dragon Lanterns
#include "game/engine/machine/SlotMachine.h"

// Every reel carries a stack of three wilds.
class StackedSlotMachine : public SlotMachine {
 protected:
  void SetNearHit() override {
    ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger);
    ExciteTrigger(SYMBOL_MINIGAME, minigameSymbolsToTrigger, data().miniGame.reels);
  }
};
REGISTER_MACHINE(Stacked, StackedSlotMachine)

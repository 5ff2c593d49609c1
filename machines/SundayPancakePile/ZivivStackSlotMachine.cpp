// Sunday Pancake Pile. Jackpot stacks on 243 ways, with 10, 15 or 20 free spins by chance.
#include "game/machines/jackpots/JackpotStacksSlotMachine.h"

class ZivivStackSlotMachine : public JackpotStacksSlotMachine {
  void TallyFreespinFeature() override {
    SlotMachine::TallyFreespinFeature();
    if (freespinsGained > 0) freespinsGained = 5 * RandomSet::singleInRange(2, 4);
  }

  void SetNearHit() override {
    ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                  [](int reel, int) { return 2.5f * static_cast<float>(reel); });
  }

  void OnPaid() override { jackpots.ResetJackpot(numScatterSymbols); }
};
REGISTER_MACHINE(ZivivStack, ZivivStackSlotMachine)

// Wool Basket Kittens. Three reels on which every choice of rows is a line.
#include "game/engine/machine/SlotMachine.h"
#include "game/machines/BeginnersHits.h"

class SoftieSlotMachine : public SlotMachine {
  // Every win is over all reels here, and nothing to celebrate.
  void TallyLines() override {
    SlotMachine::TallyLines();
    fullWinningLines.clear();
  }

  SpinControl runFTUX() override { return DesireBeginnersHit(*this, bias_); }
};
REGISTER_MACHINE(Softie, SoftieSlotMachine)

#pragma once
// Aurora Wolves. The machine of the first visit. Its free spins collect the symbols that started
// them: every few more bring extra spins and a higher multiplier.
#include "game/engine/machine/SlotMachine.h"

class RerudUveSlotMachine : public SlotMachine {
 public:
  int accumulatedFreespinSymbols = 0;  // in this set of free spins, 0 to 13

  void RetryFreespins() override;

 protected:
  void TallyFreespinFeature() override;
  void SetMultiplier() override;
  void SetNearHit() override;
  void ActuateResults() override;
};

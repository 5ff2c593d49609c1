#pragma once
// Firefly Hollow. Pays 243 ways. In free spins all wins are multiplied, by one more every five
// spins, up to the number of symbols that started them.
#include "game/engine/machine/SlotMachine.h"

class ZadideRorSlotMachine : public SlotMachine {
 public:
  int freespinMaxMult = 0;
  int freespinNumber = 0;  // of the current free spin, from 1; 0 on other spins
  int FreeSpinMultiplier() const;

  void SetFreespinNearMiss() override;
  void RetryFreespins() override;

 protected:
  void OneTimeSpinPrep() override;
  void TallyFreespinFeature() override;
  void SetMultiplier() override;
  void SetNearHit() override;
};

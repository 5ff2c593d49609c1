#pragma once
// Lacquer Firebird. A bonus symbol on every reel starts free spins. Each of them that wins raises
// the multiplier of those that follow: 1, 2, 3, 5, 8.
#include "game/engine/machine/SlotMachine.h"

class ZozuvuvUvazuzoSlotMachine : public SlotMachine {
 public:
  void RetryFreespins() override;

 protected:
  virtual int MultiplierAfter(int multiplier) const;

  void SetMultiplier() override;
  void SetNearHit() override;
  void ActuateResults() override;
  void SetFinalPayout() override;

 private:
  int currentFreespinMult_ = 1;  // of the next free spin
};

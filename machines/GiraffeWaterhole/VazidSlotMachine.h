#pragma once
// Giraffe Waterhole. The top symbol all over the first reel holds it for two respins, in which top
// symbols and wilds lock. Only the last of the three spins pays.
#include "game/machines/locks/LockingSlotMachine.h"

class VazidSlotMachine : public LockingSlotMachine {
 public:
  static constexpr Symbol respinFeatureSymbol{"10"};
  int respinFeatureSpins = 0;  // still to be paid, this one included

  void AddMinigameScatter() override;

 protected:
  void AddNearMisses() override;
  void SetNearHit() override;
  void ActuateResults() override;
  void SetFinalPayout() override;
};

#pragma once
// Blue Wall Geckos. Scatters stick for the next five spins, which are paid as any other, at a bet
// that its screen keeps from changing. Ten or more win a prize and come off.
#include <vector>

#include "game/machines/locks/LockingSlotMachine.h"

class ZiraderSlotMachine : public LockingSlotMachine {
 public:
  int spinsTilUnlock = 0;           // sticky spins to come
  std::vector<int> scatterPayouts;  // in bets: for the fewest that pay, one more, ...

  void AddMinigameScatter() override;
  void AddFreespinScatter() override {}

 protected:
  void InitMachineData() override;
  void TallyMinigameFeature() override;
  void ActuateResults() override;
};

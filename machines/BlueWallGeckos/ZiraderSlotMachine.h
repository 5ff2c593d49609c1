#pragma once
// Blue Wall Geckos. Scatters stick for the next five spins, which are paid as any other, at a bet
// that its screen keeps from changing. Ten or more win a prize and come off.
#include <vector>

#include "game/engine/machine/CarriesOver.h"
#include "game/machines/locks/LockingSlotMachine.h"

class ZiraderSlotMachine : public LockingSlotMachine, public CarriesOver {
 public:
  int spinsTilUnlock = 0;           // sticky spins to come
  std::vector<int> scatterPayouts;  // in bets: for the fewest that pay, one more, ...

  void AddMinigameScatter() override;
  void AddFreespinScatter() override {}
  void CarryOver(Luggage& each) override { each(spinsTilUnlock).LockedCells(*this); }

 protected:
  void InitMachineData() override;
  void TallyMinigameFeature() override;
  void ActuateResults() override;
};

#pragma once
// Orbital Hive. Bee wilds arrive after the reels have stopped: now and then on a spin that won
// nothing, and on the third, fifth and seventh free spin. In free spins every wild stays to the
// last of them.
#include "game/engine/machine/SlotMachine.h"

class BeesSlotMachine : public SlotMachine {
 public:
  bool beeWildsTriggered = false;
  CellSet beeWilds;  // they stand in the grid already, and the lines count them

  void AddMinigameScatter() override { debugForceBeeWilds = true; }

 private:
  void InitMachineData() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void SetNearHit() override;
  void ActuateResults() override;
  void LogSample() override;

  void PlayNoWinBonus();
  void PlayFreeSpinWilds();
  void AddBeeWilds(RandomSet& roller);

  RandomSet mainGameWildRoller, freeGameWildRoller;  // how many come to one reel
  bool debugForceBeeWilds = false;
};

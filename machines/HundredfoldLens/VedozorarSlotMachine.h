#pragma once
// Hundredfold Lens. Free spins pay ten times. Their trigger, won again in them, puts five super
// spins that pay a hundred times before those that are left. Each stage has its strips, with stacks
// of a higher symbol.
#include "game/engine/machine/SlotMachine.h"

class VedozorarSlotMachine : public SlotMachine {
 public:
  static constexpr int kSuperSpins = 5;

  bool superSpinEngaged = false;  // until the reels of the last super spin stop
  int superSpinCount = 0;         // still to start

  void AddFreespinScatter() override;
  void AddMinigameScatter() override {}

 protected:
  void OneTimeSpinPrep() override;
  void PrepMachine() override;
  void TallyFreespinFeature() override;
  void SetMultiplier() override { creditWinningsMult = vedozorarMultiplier_; }
  void SetNearHit() override;
  void ActuateResults() override;
  void LogSample() override;

 private:
  static constexpr int kFreeMultiplier = 10, kSuperMultiplier = 100, kSuperStrips = 2;

  bool freespinFeatureDoubleTriggered_ = false;
  int vedozorarMultiplier_ = 1;
};

#pragma once
// A machine whose free spins are a hot streak: respin after respin until its rules end it. The
// streak is summed as free spins are, but each of its respins is a win of its own.
#include "game/engine/machine/SlotMachine.h"

class HotStreakSlotMachine : public SlotMachine {
 public:
  bool hotStreak = false;

  void AddMinigameScatter() override {}
  void RetryFreespins() override;

 protected:
  void PrepMachine() override;
  void ActuateResults() override;
  void SetFinalPayout() override;
  void SetBigWin() override;

  virtual void AdvanceStreak() {}  // enough "bo" have landed
  void StartStreak();
};

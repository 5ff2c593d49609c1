#pragma once
// Vault of Ra. Wins lock in place and the reels spin again, as long as each spin adds a winning
// cell. Only the last spin of such a chain pays, with all that wins on its grid.
#include "game/engine/machine/SlotMachine.h"

class LockingWinsSlotMachine : public SlotMachine {
 public:
  bool respinContinue = false;    // this spin won with a cell that isn't locked yet
  bool isFreespinRespin = false;  // this free spin is a respin of the one before

  void AddMinigameScatter() override {}
  void AddFreespinScatter() override;

 protected:
  void OneTimeSpinPrep() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  Decimal GetLineValue(const Line& line, Line& winningSymbols) override;
  void TallyFreespinFeature() override;
  void ActuateResults() override;
  void LogSample() override;
};

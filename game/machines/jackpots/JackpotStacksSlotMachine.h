#pragma once
// Scatters stand in stacks of 1, 2, 3, 2 and 1. Three anywhere pay the bet back, and each number
// from four to nine has a pool of its own.
#include "game/machines/jackpots/LocalJackpotSlotMachine.h"

class JackpotStacksSlotMachine : public LocalJackpotSlotMachine {
 public:
  // A bet too small for the pools sees what the least sufficient one would win. -1 for a number of
  // symbols that pays nothing.
  Decimal GetJackpotValue(int numSymbols, bool isFreeTime = false) const override;
  Decimal GetJackpotAward(int numSymbols) const;
  std::optional<int> WonPool() const override;
  void AddMinigameScatter() override;

 protected:
  void TallyScatter() override;
  void TallyMinigameFeature() override {}
};

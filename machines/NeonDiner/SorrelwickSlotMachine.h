#pragma once
// Neon Diner
#include "game/engine/machine/SlotMachine.h"

// A classic of three reels and one line. The wild on the last reel doubles what it completes.
class SorrelwickSlotMachine : public SlotMachine {
 public:
  // What staff force here as the mini-game is the wild.
  void AddMinigameScatter() override { SetSymbol(2, 1, SYMBOL_WILD); }
  void AddFreespinScatter() override {}

 protected:
  void AnalyzeRNGControl() override {
    SlotMachine::AnalyzeRNGControl();
    GuaranteeBeginnersHit();
  }
  void SetNearHit() override {
    if (IsWild(slotResults[2][1])) excitedSymbols.Add(2, 1);
  }
  void AddJackpotSymbols(int count, bool) override { AddJackpotSymbolsOnMiddleRow(count); }
};

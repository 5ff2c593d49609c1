#pragma once
// Potion Strength Dial. All magic symbols of a spin turn into one symbol when the reels stand. The
// player chooses how they are stacked: from twelve in a row at level 0 to six pairs at level 4, a
// set of strips each.
#include "game/engine/machine/SlotMachine.h"

class VolatilitySliderSlotMachine : public SlotMachine {
 public:
  static constexpr Symbol SYMBOL_MAGIC{"ms"};
  static constexpr int kLevels = 5;

  int volatilitySetpoint() const { return volatilitySetpoint_; }
  void SetVolatilityLevel(int level);  // from the next paid spin on

  Symbol currentMagicSymbol{"01"};
  CellSet flippingSymbols;

  Symbol GetSymbol(int reel, int row) const override;
  Symbol GetBlurSymbol(int reel, int row) const override;
  void SetSymbol(int reel, int row, Symbol symbol) override;
  void AddMinigameScatter() override {}
  void AddFreespinScatter() override {}

 private:
  void InitMachineData() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void CalcReelSpinModifiers() override { InitReelSpinModifiers(); }  // no suspense, ever
  void ActuateResults() override;
  void LogSample() override;

  int volatilitySetpoint_ = 0;
  bool magicSymbolsFlipped = true;
  std::vector<Symbol> stackRollSymbols;
  RandomSet stackRollerMain, stackRollerFree;
};

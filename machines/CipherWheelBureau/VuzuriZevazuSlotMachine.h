#pragma once
// Cipher Wheel Bureau. Stacks of secret symbols all turn into the one symbol that the spin drew.
// Three top symbols on the first reel fill and lock the outer reels for respins, which pay once, at
// their end. Two wheels draw the number of free spins and their multiplier.
#include <vector>

#include "game/engine/machine/SlotMachine.h"

class VuzuriZevazuSlotMachine : public SlotMachine {
 public:
  static constexpr Symbol SYMBOL_RESPIN{"10"};
  static constexpr Symbol SYMBOL_MYSTERY{"ms"};
  static constexpr int kRespins = 3;

  // Respins that may follow this spin: 0 in the last of them, -1 outside the feature.
  int respinFeatureSpins = -1;
  Symbol mysterySymbolValue = SYMBOL_RESPIN;  // none: the strips without secret stacks are played
  CellSet flippingSymbols;                    // that landed as secret symbols

  std::vector<int> freeGameSpinsWheel, freeGameMultWheel;  // what their wedges say
  int freeGameSpinsWheelIndex = 0, freeGameMultWheelIndex = 0;

  bool IsRespinning() const { return respinFeatureSpins >= 0; }
  int FreeGameMultiplier() const {
    return IsRespinning() ? 1 : freeGameMultWheel[freeGameMultWheelIndex];
  }

  Symbol GetSymbol(int reel, int row) const override;
  Symbol GetBlurSymbol(int reel, int row) const override;
  void SetSymbol(int reel, int row, Symbol symbol) override;
  void AddMinigameScatter() override;
  void AddFreespinScatter() override;

 private:
  void InitMachineData() override;
  void OneTimeSpinPrep() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyFreespinFeature() override;
  void TallyMinigameFeature() override;
  void SetMultiplier() override;
  void SetNearHit() override;
  void ActuateResults() override;
  void SetFinalPayout() override;
  void LogSample() override;

  Symbol AsSeen(int reel, int row, Symbol symbol) const;
  CellSet RespinCells() const;
  void TurnWheels();
  void StartRespins();
  void HoldWinsBack();

  std::vector<Symbol> mysterySymbolTable;
  RandomSet mysterySymbolRoller, mysterySymbolFreespinRoller, fgCountRoller, fgMultRoller;
  bool mysterySymbolsFlipped = false;
  bool freeGamesDelayedTrigger = false;  // won together with the respins, and waiting for their end
};

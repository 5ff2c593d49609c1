#pragma once
// The two machines of mystery stacks. Half of every strip is "ms", and each draw rolls what that
// stands for: one symbol on all reels, or another on one odd reel.
#include "game/engine/machine/OwnOpponents.h"
#include "game/engine/machine/SlotMachine.h"

// Whispering Book Stacks: the stacks show their symbol from the start.
class DerazudIdudazSlotMachine : public SlotMachine, public ScoresOpponents {
 public:
  static constexpr Symbol SYMBOL_MYSTERY{"ms"};
  PerReel<Symbol> mysterySymbols = Unpack(kBeforeFirstSpin);
  CellSet mysteryCells;  // of this draw

  // A roll is a number: bits 0 to 3 the stacks' symbol, 4 to 6 the odd reel (5: none), and above
  // them the odd reel's symbol. Symbols count from 1 for "01" to 11 for the wild.
  static PerReel<Symbol> Unpack(int roll);

  Symbol GetSymbol(int reel, int row) const override;
  Symbol GetBlurSymbol(int reel, int row) const override;
  void SetSymbol(int reel, int row, Symbol symbol) override;
  int OpponentLinePays(SymbolGrid grid) override;

 protected:
  void InitMachineData() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void SetNearHit() override { ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger); }

 private:
  static constexpr int kBeforeFirstSpin = 5 << 4 | 1;
  CellSet Reveal(SymbolGrid& grid, const PerReel<Symbol>& symbols) const;  // answers the cells

  RandomSet mysterySymbolRoller, mysterySymbolFreespinRoller;
};

// Conjurer's Top Hat: the stacks land face down, and turn over when all reels have stopped.
class DerazudIdudaz2SlotMachine : public DerazudIdudazSlotMachine {
 public:
  bool mysterySymbolsFlipped = false;
  const CellSet& flippingSymbols() const { return mysteryCells; }

  Symbol GetSymbol(int reel, int row) const override;
  Symbol GetBlurSymbol(int reel, int row) const override;

 protected:
  void PrepMachine() override;
  // A reel that spun longer would give the cards away.
  void CalcReelSpinModifiers() override { InitReelSpinModifiers(); }
  void ActuateResults() override;

 private:
  bool IsFaceDown(int reel, int row) const;
};

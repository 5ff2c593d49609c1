#pragma once
// Floating Fruit Boats. Nine reels of one cell, three by three; a line names the three reels that
// it crosses. Sevens pay anywhere, and so do nine of a kind. A bonus symbol turns into another as
// the reels stop; two of them earn a respin, and in a respin one does.
#include "game/engine/machine/OwnOpponents.h"
#include "game/engine/machine/SlotMachine.h"

class RivAdidiSlotMachine : public SlotMachine, public ScoresOpponents {
 public:
  static constexpr Symbol SYMBOL_SEVEN{"10"};

  SymbolTable<Symbol> specialFamilies;  // of the whole grid: "af" the fruits, "ab" the bars
  PerReel<bool> bonusSymbols{};         // their cells already hold what they turn into
  bool respinTriggered = false;

  Symbol GetSymbolSimilar() const;  // the symbol or family of all cells, or none
  int GridPay(Symbol similar) const { return gridPays_[similar]; }  // in prices of a spin

  Symbol GetSymbol(int reel, int row) const override;
  void RunJackpotSystem() override;
  void SetLoss() override;
  void AddMinigameScatter() override;
  void AddFreespinScatter() override {}

 private:
  static constexpr int kLineLength = 3;

  void InitMachineData() override;
  // The last spin's jackpot must not cancel this one's respin.
  void OneTimeSpinPrep() override { jackpotHit = false; }
  void AnalyzeRNGControl() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  Decimal GetLineValue(const Line& line, Line& winningSymbols) override;
  void TallyFreespinFeature() override;
  void TallyMinigameFeature() override;
  Decimal PotentialLinePayout(int) override { return 0; }
  void ActuateResults() override;
  void AddJackpotSymbols(int count, bool onLine) override;
  int OpponentLinePays(SymbolGrid grid) override;

  LineRun ReadAcross(const SymbolGrid& grid, const Line& line) const;
  void ReplaceBonus(int reel);
  int RollJackpotSymbols();

  RandomSet bonusSymbolRoller;  // of lineSymbols
  bool bonusSymbolsFlipped = true;
  SymbolTable<int> gridPays_;
  std::vector<int> sevensPays_;  // from one on
  int shownJackpotSymbols_ = 0;  // while staff step through their counts
};

#pragma once
// Penguin Thaw: a game of three cells and one line, in a window of fifteen that lies under ice.
// Each "bo" in an open cell melts a block; the last block starts free spins on the whole window,
// with lines and pays of their own. The thaw is lost when the player leaves.
#include "game/engine/machine/CarriesOver.h"
#include "game/engine/machine/CoveredCells.h"
#include "game/engine/machine/OwnAnswers.h"
#include "game/engine/machine/OwnOpponents.h"
#include "game/engine/machine/SlotMachine.h"

class ReverAvuveSlotMachine : public SlotMachine,
                              public ScoresOpponents,
                              public CoversCells,
                              public OwnAnswers,
                              public CarriesOver {
 public:
  static constexpr Symbol SYMBOL_CHERRY{"02"};
  static constexpr int meltedSymbolTargetCount = 12;

  PayTable payoutDataFreespins;
  CellSet frozenSymbols;
  CellSet meltedSymbols;  // in this spin
  int meltedSymbolCount() const { return meltedSymbolTargetCount - frozenSymbols.Count(); }

  void AddMinigameScatter() override {}
  void AddFreespinScatter() override;
  int JackpotReels(const MachineFront&) const override { return 3; }  // the open ones
  void RunJackpotSystem() override;
  int OpponentLinePays(SymbolGrid grid) override { return ReadShortLine(grid).pay; }
  CellSet CoveredCells() const override;
  void CarryOver(Luggage& each) override;

 protected:
  void InitMachineData() override;
  void InitFocusPageInfo() override;
  void PrepMachine() override;
  void TallyLines() override;
  Decimal GetLineValue(const Line& line, Line& winningSymbols) override;
  void TallyFreespinFeature() override;
  Decimal PotentialLinePayout(int beforeReel) override;
  void ActuateResults() override;
  void AddJackpotSymbols(int count, bool onLine) override;

 private:
  struct ShortWin {
    int pay = 0;
    CellSet cells;
  };
  LineRun ReadOpenCells(const SymbolGrid& grid, int count) const;
  ShortWin ReadShortLine(const SymbolGrid& grid) const;
  Decimal GetShortLineValue(Line& winningSymbols);
  Decimal PotentialLinePayoutFreespins(int beforeReel) const;
  void ResetFreeze();
  void Melt(int cell);
  void AwardFreeSpins();

  RandomSet rollers[3];  // the frozen cells of each open one, as row * 5 + reel
  Decimal accumBet;      // the bets of all melts so far
};

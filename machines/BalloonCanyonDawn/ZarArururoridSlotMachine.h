#pragma once
// Balloon Canyon Dawn. Five rows, of which paid spins show the middle three. Every jackpot symbol
// carries a pool of its own; six of them open the whole board for respins, and the last respin pays
// them all.
#include <bitset>

#include "game/engine/machine/HiddenRows.h"
#include "game/machines/jackpots/HoldAndRespinSlotMachine.h"

class ZarArururoridSlotMachine : public HoldAndRespinSlotMachine, public HidesRows {
 public:
  // The pools before these are plain prizes.
  static constexpr int kMinor = 9, kMega = 10, kGrand = 11, kUltimate = 12;
  static constexpr int kNone = -1;
  static constexpr int kOuterRows = 1;  // at each end

  Grid<int> jackpotIndexes{};      // the pool that each cell carries, or kNone
  Grid<Decimal> JackpotRewardsUI;  // what it was worth when it locked, or kNone
  Decimal jackpotRunningTotal;     // of those

  // On a cell with a pool. A bet that can't win what has gathered is not shown it.
  Decimal ShownPrize(int reel, int row) const;

  int HiddenRows() const override { return spinType == SpinType::RESPIN ? 0 : kOuterRows; }
  CellSet FeatureCells() const override;
  Decimal RespinTotal() const override { return jackpotRunningTotal; }

  void SetSymbol(int reel, int row, Symbol symbol) override;
  void AddMinigameScatter() override;
  void AddFreespinScatter() override { ForceJackpot(kMinor); }
  void AddFeature3() override { ForceJackpot(kMega); }
  void AddFeature4() override { ForceJackpot(kGrand); }
  void AddFeature5() override { ForceJackpot(kUltimate); }
  void ResetHackerData() { forced_.reset(); }  // staff may force each jackpot again

 protected:
  void InitMachineData() override;
  void PrepMachine() override;

  CellSet outerCells_;

 private:
  using Pools = std::bitset<kUltimate + 1>;

  void SetSlotResults(const std::vector<int>* debugResults) override;
  bool OnEnoughSymbols(CellSet) override { return true; }
  void LockSymbols() override;
  void PayJackpots() override;
  int NoteOfCell(int reel, int row) const override;
  void RestoreNote(int reel, int row, int pool) override;

  void ClearFeature();
  void ForceJackpot(int pool);

  RandomSet jackpotIndexRoller;
  Pools jackpotRunningList;    // whose gathered part a locked symbol has taken
  CellSet spinJackpotIndexes;  // the cells that drew their pool in this spin
  Pools forced_;               // by staff, since the last paid spin
};

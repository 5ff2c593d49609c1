#pragma once
// Clinging Koalas. A high symbol or "bo" on both outer reels drops a symbol between them, which
// clings to its cell for three more spins. While three cling, every spin is followed by a respin.
#include "game/engine/machine/CarriesOver.h"
#include "game/machines/progress/HotStreakSlotMachine.h"

class ZovuvaVivividaSlotMachine : public HotStreakSlotMachine, public CarriesOver {
 public:
  static constexpr int kClingingSpins = 3, kLocksForStreak = 3;

  CellSet featureThisSpin;  // the pairs, and what they have dropped
  Grid<int> locks{};        // spins that a cell still stays
  SymbolGrid restore{};     // as the streak began
  Grid<int> restoreLocks{};

  bool IsOuterReel(int reel) const { return reel == 0 || reel == numberOfReels - 1; }

  void AddFreespinScatter() override;
  void RetryFreespins() override;
  void CarryOver(Luggage& each) override { each(locks).LockedCells(*this); }

 protected:
  void InitMachineData() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyFreespinFeature() override {}
  void SetNearHit() override;
  void ActuateResults() override;
  void SetBigWin() override { SlotMachine::SetBigWin(); }  // of the respins together

 private:
  void SetLock(int reel, int row, int spins);
  void CountDown();
  void DropForPairs();

  SymbolTable<Symbol> scatterSymbols;  // what a pair drops
  RandomSet scatterRoller;             // the cells between the outer reels, row after row
};

#pragma once
// Bayou Paddle Wheels. A second set of strips spins over the reels of paid spins. Where it fills
// the window with "jp", an outer wheel pays credits or starts an inner one, which wins one of four
// shared jackpots. "bo" on three or more reels from the left each carry a number of free spins.
#include <array>
#include <vector>

#include "game/engine/machine/SlotMachine.h"
#include "game/machines/jackpots/PrizeDisplay.h"

class MossaloonSlotMachine : public SlotMachine {
 public:
  static constexpr int JP_REELS_INDEX = 2;  // the set of the overlay's strips

  Grid<int> fgSymbolValues{};  // free spins on each "bo" that counts
  PerReel<int> jpStops{};
  SymbolGrid jpSlotResults{};
  std::vector<int> outerWheelValues;  // in bets of a line; 0 starts the inner wheel
  std::vector<int> innerWheelValues;  // jackpots, from 0 for the mini to 3 for the grand
  int outerWheelResultIndex = 0, innerWheelResultIndex = 0;
  PrizeDisplay mossaloonPrizeDisplay = PrizeDisplay::NOTHING;

  virtual Symbol GetJPReelSymbol(int reel, int row) const;  // beyond the window: the strip
  Decimal JackpotValue(int jackpot) const;  // without its pool, a multiple of the spin's bet
  int WonJackpot() const;                   // -1 for none

  void RunMachineReelsSpinning() override;
  void AddMinigameScatter() override { ForceWheels(false); }
  void AddFreespinScatter() override;
  void AddFeature3() override { ForceWheels(true); }
  void AddFeature4() override;

 protected:
  void InitMachineData() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyFreespinFeature() override;
  void ActuateResults() override;
  void LogSample() override;

 private:
  Symbol OverlayStripSymbol(int reel, int row) const;
  void FillOverlay(Symbol symbol);
  void RunWheels(bool toJackpot);
  void ForceWheels(bool toJackpot);
  void StrewFreespinSymbols();

  std::vector<int> fgSymbolValueWeightTable_;  // which table, for 3, 4, ... symbols
  std::array<std::array<RandomSet, 6>, 3> fgSymbolValueRollers_;  // by group and table
  RandomSet outerWheelRoller_, innerWheelRoller_;
};

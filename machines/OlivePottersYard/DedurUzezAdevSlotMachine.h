#pragma once
// Olive Potter's Yard. Three reels that pay by ways. A wild counts for as many cells as a wheel
// says, which is drawn with every tally. Stops have weights, other ones in free spins.
#include "game/engine/machine/SlotMachine.h"

class DedurUzezAdevSlotMachine : public SlotMachine {
 public:
  std::vector<int> GetWildValues() const { return wildValues; }  // wedge after wedge
  int wildIndex = 0;                                             // the wedge that was won

  void AddMinigameScatter() override;

 private:
  void InitMachineData() override;
  void InitLinePageInfo() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyWays() override;
  int WaysOfCell(int reel, int row, Symbol symbol) const override;
  void TallyMinigameFeature() override {}
  Decimal PotentialLinePayout(int) override { return 0; }
  void SetNearHit() override;
  void LogSample() override;

  std::vector<RandomSet> reelWeightRollers;  // one for each strip
  std::vector<int> wildValues;
  RandomSet wildValueRoller;
};

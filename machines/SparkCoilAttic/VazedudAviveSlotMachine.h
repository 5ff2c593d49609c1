#pragma once
// Spark Coil Attic. Each "mg" carries a value. Six lock and are respun for, three times after every
// new one; then all values are paid. In free spins stacks of one symbol that touch a win merge into
// blocks, and a line through a block pays once for each of its cells.
#include <vector>

#include "game/machines/locks/LockingSlotMachine.h"

class VazedudAviveSlotMachine : public LockingSlotMachine {
 public:
  static constexpr int kRespins = 3;
  static constexpr int kFullGridAward = 1000;  // bets

  Decimal currentRespinValue;  // of the locked symbols
  Grid<int> scatterValues{};   // in bets
  Grid<Decimal> scatterDisplayValues{};
  Grid<int> oversizedBlocks{};  // the number of a cell's block, from 1; 0 in none
  Grid<int> blockMultipliers{};
  std::vector<int> freespinLineMultipliers;

  bool ExistMergingSymbol() const { return oversizedBlocks != Grid<int>{}; }

  void SetSymbol(int reel, int row, Symbol symbol) override;
  void AddFreespinScatter() override;
  void AddMinigameScatter() override;
  void AddFeature3() override;  // more free spins
  void AddFeature4() override;  // a block
  void AddFeature5() override;  // a full grid

 protected:
  void InitMachineData() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void SetNearHit() override;
  void ActuateResults() override;

 private:
  void SetValue(int reel, int row, int value);
  void RunRespins();
  bool LockNewValues();  // false if there are none
  void MergeBlocks();
  bool MergeFrom(int reel, int row, int number);
  void MultiplyLines();
  void FillCorner(int width, int height, Symbol symbol);

  RandomSet reelPicker, scatterValueRoller;
};

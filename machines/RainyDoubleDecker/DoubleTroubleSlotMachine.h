#pragma once
// Rainy Double Decker: two sets of five reels by three rows, one on top of the other. In a paid
// spin each has its own stops, lines and "bo". In all others they are one window of six rows, and
// free spins have lines that cross from deck to deck.
#include <vector>

#include "game/engine/machine/SlotMachine.h"

class DoubleTroubleSlotMachine : public SlotMachine {
 public:
  static constexpr int FIRST_BOTTOM_ROW = 3;

  bool IsFused() const { return spinType != SpinType::NORMAL; }
  std::vector<Line> freespinLineStrings;
  // Of the bottom set, while it has its own. The base's stops and counts are then the top set's.
  PerReel<int> stopsBottom{};
  int numWildSymbolsBottom = 0, numFreespinSymbolsBottom = 0;

  std::span<const Line> PlayedLines() const override {
    return spinType == SpinType::FREESPIN ? freespinLineStrings : lineStrings;
  }
  Symbol GetSymbol(int reel, int row) const override;
  // A cell of one set, by its row in the whole window; beyond the set its own strip goes on.
  Symbol GetTopSymbol(int reel, int row) const;
  Symbol GetBotSymbol(int reel, int row) const;
  void AddFreespinScatter() override;

 protected:
  void InitMachineData() override;
  void PrepMachine() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyLines() override;
  void TallyFreespinFeature() override;
  void SetNearHit() override;
  void LogSample() override;

 private:
  bool IsInBottomSet(int row) const { return !IsFused() && row >= FIRST_BOTTOM_ROW; }
  void CountSets();
};

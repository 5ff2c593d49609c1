#pragma once
// Rising Tide. The reels change their height from spin to spin, three to seven rows, and the pay
// lines with them.
#include "game/engine/machine/SlotMachine.h"

class VaveVirizSlotMachine : public SlotMachine {
 public:
  int currentReelsHeight = 3;

  int VisibleRows(int) const override { return currentReelsHeight; }
  std::span<const Line> PlayedLines() const override { return linesByHeight_[currentReelsHeight]; }
  void AddMinigameScatter() override {}

 protected:
  void InitMachineData() override;
  void PrepMachine() override;
  void SetNearHit() override;
  void LogSample() override;

 private:
  RandomSet baseGameHeightRoller_, bonusGameHeightRoller_;
  std::array<std::vector<Line>, kMaxRows + 1> linesByHeight_;
};

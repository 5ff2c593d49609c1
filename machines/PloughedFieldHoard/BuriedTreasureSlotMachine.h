#pragma once
// Ploughed Field Hoard. Each coin ("sc") has a value. A collector ("mg") on the last reel pays all
// of them at once.
#include "game/engine/machine/SlotMachine.h"

class BuriedTreasureSlotMachine : public SlotMachine {
 public:
  Grid<Decimal> coinResults{};  // in credits, collected or not; 0 without a coin

  void AddFreespinScatter() override {}
  void AddMinigameScatter() override {}

 private:
  void InitMachineData() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyScatter() override { scatterCreditValue = 0; }
  void TallyMinigameFeature() override;
  void SetNearHit() override;

  RandomSet coinValueRoller;  // in bets
};

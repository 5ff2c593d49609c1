#pragma once
// Three Candle Party. Five cakes start free spins, and the player chooses among three sets: the
// fewer the spins, the higher the multipliers, one of which is drawn for each free spin that shows
// two wilds or more.
#include <vector>

#include "game/engine/machine/SlotMachine.h"

class BirthdaySlotMachine : public SlotMachine {
 public:
  // By feature set.
  std::vector<int> spinCounts;
  std::vector<std::vector<int>> wildMultipliersValues;  // ascending
  std::vector<RandomSet> wildMultipliers;

  // Drawn at the trigger. A choice counts until the payout, which queues the spins.
  int selectedFeatureSet = 0;
  void SelectFeatureSet(int num);

  void AddMinigameScatter() override {}

 private:
  void InitMachineData() override;
  void TallyFreespinFeature() override;
  void SetMultiplier() override;
  void SetNearHit() override;
  void ActuateResults() override {}
  void SetFinalPayout() override;

  int LastSet() const { return static_cast<int>(spinCounts.size()) - 1; }
};

#pragma once
// Creaking Stair Manor. Two kinds of free spins, each on strips of its own: three "mg" start the
// item collect, whose wins are tripled, and three "bo" the spirit collect.
#include "game/engine/machine/SlotMachine.h"

class HauntedManorSlotMachine : public SlotMachine {
 public:
  // Also the number of its strips. No trigger leads to the last.
  enum class FeatureMode { Main, ItemCollect, SpiritCollect, CompletionBonus };
  FeatureMode featureMode = FeatureMode::Main;  // stays until the next trigger

  void AddMinigameScatter() override;
  void AddFreespinScatter() override;

 private:
  void PrepMachine() override;
  void SetMultiplier() override;
  void SetNearHit() override;
  void ActuateResults() override;
};

#pragma once
// Henhouse Morning. Each free spin pays once more than the one before, up to ten times.
#include <vector>

#include "game/engine/machine/SlotMachine.h"

class ChickenSlotMachine : public SlotMachine {
 public:
  static constexpr int kHighestMult = 10;

  int freegameMult = 0;  // of the next free spin, once the reels stand
  // A prize out of a chest. The screens can show one, but no spin of this machine wins it.
  bool bonusPrizeTriggered = false;
  Decimal bonusPrize;
  std::vector<Decimal> bonusOtherPrizes;  // one for each choice that was not picked

  void RetryFreespins() override;
  void AddMinigameScatter() override;
  void SetFreespinNearMiss() override;

 protected:
  void InitMachineData() override;
  void TallyMinigameFeature() override;
  void SetMultiplier() override;
  void SetNearHit() override;
  void ActuateResults() override;
  void SetFinalPayout() override;

 private:
  RandomSet bonusPrizeRoller_;
};

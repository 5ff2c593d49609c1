#pragma once
// Pier End Wheel: three reels whose stops have weights, and a symbol on the last that wins a prize
// of the bonus wheel. The prize is drawn with the spin and paid with it; the wheel only shows it.
#include <vector>

#include "game/engine/machine/OwnAnswers.h"
#include "game/engine/machine/SlotMachine.h"

class RovuzuduvIvozaSlotMachine : public SlotMachine, public OwnAnswers {
 public:
  std::vector<int> wheelValues;  // in their order on the wheel
  Decimal wheelValueMult;        // what one of their units is worth in this spin
  bool wheelMinigameHit = false;
  int wheelRow = 0;  // where the symbol last stood

  std::vector<Decimal> WheelPrizes() const;  // of this spin, in coins
  bool IsPrizeASecret() const override { return minigameHitCreditValue.Sign() > 0; }

 protected:
  void InitMachineData() override;
  void SetSlotResults(const std::vector<int>* debugResults) override;
  void TallyMinigameFeature() override;
  void SetFinalPayout() override;
  SpinControl runFTUX() override;

 private:
  std::vector<RandomSet> reelsWeights;
  RandomSet wheelRoller;
};

#pragma once
// Bedtime Star Jar. Each wild triples its line, by rows of the pay table. Free spins start with a
// prize and collect stars, and the last of them pays one bet for each.
#include <array>

#include "game/engine/machine/SlotMachine.h"

class DudazazoSlotMachine : public SlotMachine {
 public:
  int totalFreespinBonusSymbols = 0;  // the stars so far
  Decimal finalFreespinExtraBonus;    // their pay, in the last free spin only
  Decimal freegamePrize;
  std::array<Decimal, 3> freegameOtherPrizes{};  // drawn beside it, and not paid

  void RetryFreespins() override;
  Decimal GetBigWinPayoutValue(bool treatRespinAsFreespin) const override;
  void AddMinigameScatter() override;

  bool IsLastFreeSpin() const {
    return spinType == SpinType::FREESPIN && NextToken() != SpinType::FREESPIN;
  }

 protected:
  void InitMachineData() override;
  void PrepMachine() override;
  void TallyMinigameFeature() override;
  void SetNearHit() override;
  void ActuateResults() override;
  void SetFinalPayout() override;
  void SetBigWin() override;

 private:
  Decimal TotalBet() const { return spinBetLevel * scatterPayoutMult(); }
  Decimal PayoutWithoutStars() const { return finalCreditPayout - finalFreespinExtraBonus; }

  RandomSet freegamePrizeMultRoller_;
};

#pragma once
// Bulging Pinata Yard. Each bet has a jackpot that grows with every spin at that bet, and pays when
// it reaches a value that was drawn in secret. Now and then wilds are strewn over the reels after
// they have stopped.
#include <vector>

#include "game/engine/machine/SlotMachine.h"

class MustHitByJackpotSlotMachine : public SlotMachine {
 public:
  CellSet wildScatter;  // turn wild in this spin
  int wildCount = 0;    // as rolled; fewer find room on a grid that is full of wilds

  Decimal GetJackpotValueForCurrentBet();
  Decimal GetJackpotWinnings();  // of the spin's bet
  bool IsJackpotHit();
  // What no jackpot passes, in bets.
  Decimal JackpotRangeEnd() const;

  void AddMinigameScatter() override {}
  void AddFreespinScatter() override {}  // that switch forces the wilds

 protected:
  void InitMachineData() override;
  void OneTimeSpinPrep() override { AccumulateJackpot(); }
  void TallyScatter() override;
  void TallyMinigameFeature() override;
  void ActuateResults() override;
  void SetFinalPayout() override;
  void LogSample() override;

 private:
  struct Jackpot {
    Decimal betLevel, mustHitBy, value;
  };

  Jackpot& JackpotForBet(const Decimal& betLevel);  // set up on first use
  void SetUpJackpot(Jackpot& jackpot);
  void AccumulateJackpot();
  void ResetJackpot() { SetUpJackpot(JackpotForBet(spinBetLevel)); }
  void LoadJackpots();
  void SaveJackpots() const;

  std::vector<Jackpot> jackpotsProgress_;
  std::vector<Jackpot> sampledJackpots_;  // stand in for them while it is sampled
  Decimal rangeStart_, increase_;         // in bets
  int wildAppearChance_ = 1;              // one spin in so many
  RandomSet jackpotMustHitRoller_{true};  // after how many steps a jackpot pays
  RandomSet wildCountRoller_, wildScatterRoller_;
};

#pragma once
// Free Matinee. The machine of the video jackpot. A spin costs no coins and pays as if one fixed
// bet had been made: scatters by their number, and each other symbol its own pool when it shows on
// all reels.
#include <vector>

#include "game/machines/jackpots/LocalJackpotSlotMachine.h"

class RurIdedazaSlotMachine : public LocalJackpotSlotMachine {
 public:
  static constexpr Symbol kScatter{"10"};
  static constexpr Symbol kPoolSymbols[] = {kScatter, "09", "08", "07", "06", "05", "04"};
  static constexpr int kAllScatters = 15;

  static Decimal fixedTotalBet();
  static Decimal GetJackpotCurrentAmount(int pool);  // as stored, to ask without a machine

  using LocalJackpotSlotMachine::GetJackpotValue;
  Decimal GetJackpotValue(Symbol symbol) const;  // 0 for one without a pool
  Decimal getScatterPayoutForCount(int numScatters) const;
  bool noCharge() const override { return true; }

  // Their pools keep what they pay until the reels have stopped.
  std::vector<Symbol> winningJackpots;
  bool UltJackpotWon = false;  // by any spin of this visit

 private:
  void InitMachineData() override;
  void TallyWays() override;
  void TallyScatter() override;
  void TallyFreespinFeature() override {}
  void TallyMinigameFeature() override {}
  void SetNearHit() override;
  void ActuateResults() override;
  void SetBigWin() override { bigWin = false; }
  void LogSample() override;
  void PrintSampling() override;

  void AddFreespinScatter() override {}
  void AddMinigameScatter() override {}
  void AddFeature3() override;
  void AddFeature4() override { PlantJackpot(kScatter, 6, kAllScatters - 1); }
  void AddFeature5() override { PlantJackpot(kScatter, kAllScatters, kAllScatters); }

  std::vector<Decimal> scatterPayouts_;  // in coins, by number
};

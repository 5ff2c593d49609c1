#pragma once
// Pinwheel Kite Hill. Reels in the shape of a diamond. Three "bo" spin a wheel of free spins,
// credits and a second wheel of four jackpots. Each bet has jackpots of its own, and a boost: the
// longer it goes without the wheel, the more "bo" its strips carry.
#include <array>
#include <vector>

#include "game/engine/machine/SlotMachine.h"

class BoostedBonusSlotMachine : public SlotMachine {
 public:
  enum class Jackpot { Mini, Major, Mega, Ultimate };
  struct Wedge {
    enum class Kind { FreeSpins, Credits, JackpotWheel };
    Kind kind = Kind::JackpotWheel;
    int value = 0;  // spins, or bets
  };
  static constexpr int kSpinsPerBoost = 10, kMostBoosts = 7;
  static inline const Decimal StrongBonusMinBet = 0;  // smaller total bets lack the best wedge

  std::vector<Wedge> bonusWheelWedges;
  std::vector<Jackpot> jackpotWheelWedges;
  int bonusWheelRolledIndex = 0, jackpotWheelRolledIndex = 0;  // by the latest trigger

  Decimal WedgeCredits(const Wedge& wedge) const;  // at the spin's bet
  Decimal GetJackpotValueForCurrentBet(Jackpot jackpot);
  Decimal GetJackpotWinnings(Jackpot jackpot);  // at the spin's bet
  // As far as they boost: they count no further than the last set of strips.
  int GetSpinsSinceBonus(const Decimal& betLevel);

  int ReelHeight(int reel) const override { return rowsOnReel_[reel]; }
  void AddFreespinScatter() override;

 protected:
  void InitMachineData() override;
  void OneTimeSpinPrep() override { AccumulateJackpot(); }
  void PrepMachine() override;
  void TallyFreespinFeature() override;
  void TallyMinigameFeature() override {}  // the jackpot wheel comes of the bonus wheel
  void SetNearHit() override;
  void SetFinalPayout() override;
  void LogSample() override;

 private:
  struct BetRecord {
    Decimal betLevel, spinsSinceBonus;
    std::array<Decimal, 4> jackpots;
  };

  BetRecord& RecordForBet(const Decimal& betLevel);  // set up on first use
  void SetUpJackpot(BetRecord& record, int jackpot) const;
  void AccumulateJackpot();
  void LoadFeatures();
  void SaveFeatures() const;

  std::vector<BetRecord> featureProgress_;
  std::vector<BetRecord> sampledProgress_;  // stands in for it while the machine is sampled
  PerReel<int> rowsOnReel_{};
  Decimal jackpotIncrease_;  // a spin, in bets
  RandomSet bonusWheelRoller_, bonusWheelWeakRoller_, jackpotWheelRoller_;
};

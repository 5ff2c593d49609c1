#pragma once
// Progressive pools that a machine keeps on the device. Each grows by a share of every paid spin
// whose price reaches a minimum, and pays a multiple of the bet plus what has gathered. While the
// machine is sampled, pools of its own stand in for the player's.
//
// The machine contributes once a spin, awards in its tally, and after the payout resets what was
// won and saves.
#include <string>
#include <vector>

#include "core/Decimal.h"

class SlotMachine;

class LocalJackpots {
 public:
  struct Pool {
    Decimal base;          // paid in any case, in bets
    Decimal contribution;  // share of a bet
  };

  // The key is that of the stored values, the tier an index into the bet ladder.
  LocalJackpots(const SlotMachine& machine, std::string key, int minBetLevelTier,
                std::vector<Pool> pools);

  Decimal MinJackpotBet() const;
  void MakeJackpotContrib();
  // As displays show it, at the selected bet. 0 for a pool that doesn't exist.
  Decimal GetJackpotValue(int pool) const;
  // What it pays in this spin. A pool that the same payout awards again gives only its base.
  Decimal GetJackpotAward(int pool, int previousOfThisNum = 0) const;
  void ResetJackpot(int pool);
  void LoadJackpot();
  void SaveJackpot() const;

 private:
  bool Has(int pool) const { return pool >= 0 && pool < static_cast<int>(pools_.size()); }
  bool Qualifies() const;
  std::vector<Decimal>& Values();
  const std::vector<Decimal>& Values() const;

  const SlotMachine& machine_;
  std::string key_;
  int minBetLevelTier_;
  std::vector<Pool> pools_;
  std::vector<Decimal> values_, sampledValues_;
};

#pragma once
// Progressive pools that a machine keeps on the device. Each grows by a share of the paid spins,
// and pays a multiple of the bet plus what has gathered; the latter only to a spin whose price
// reaches a minimum. While the machine is sampled, pools of its own stand in for the player's.
//
// The machine contributes once a spin, awards in its tally, resets what was won, and saves after
// the payout. What its pools are like is data:
//
//   key             of the stored values
//   base            what each pool pays in any case, in bets; or a symbol, whose pays these are
//                   from `first` of a kind on
//   contribution    each pool's share of a bet, or one share for all
//   first           the number of the first pool; 0 unless given
//   minBetTier      the step of the bet ladder from which pools are won; any bet unless given
//   minBetLines     what that step is multiplied by, unless it is the price of a spin
//   minBet          or a total bet in place of that
//   everyBetFeeds   true: smaller bets contribute too
//   fixedBet        a total bet that counts in place of the player's
//   lagging         true: a pool that was reset shows and pays as before until more comes in
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/Decimal.h"

class Json;
class SlotMachine;

class LocalJackpots {
 public:
  explicit LocalJackpots(const SlotMachine& machine) : machine_(machine) {}
  LocalJackpots(const LocalJackpots&) = default;
  LocalJackpots& operator=(const LocalJackpots& other) {  // of the same machine
    players_ = other.players_;
    sampled_ = other.sampled_;
    return *this;
  }
  void Init(const Json& rules);  // and loads

  // A stored list of amounts, with points or commas. What is no amount reads as 0.
  static std::vector<Decimal> ReadAmounts(std::string_view stored);
  static std::string WriteAmounts(const std::vector<Decimal>& amounts);

  std::optional<int> minBetLevelTier;
  Decimal MinJackpotBet() const;  // a total bet

  // A pool that doesn't exist is worth 0.
  bool Has(int pool) const { return pool >= first_ && pool - first_ < std::ssize(pools_); }
  Decimal BaseValue(int pool) const;        // in bets
  Decimal GetJackpotValue(int pool) const;  // as displays show it, at the selected bet
  Decimal GetJackpotValue(int pool, const Decimal& totalBet) const;
  // What it pays in this spin. A pool that the same payout awards again gives only its base.
  Decimal GetJackpotAward(int pool, int previousOfThisNum = 0) const;

  void MakeJackpotContrib();
  void ResetJackpot(int pool);
  void LoadJackpot();
  void SaveJackpot() const;

 private:
  struct Pool {
    Decimal base, contribution;
  };
  struct Amounts {
    std::vector<Decimal> gathered, lagging;
  };

  bool Qualifies() const;
  Decimal SpinBet() const;
  const Decimal& Progressive(int pool) const;
  Amounts& InPlay();

  const SlotMachine& machine_;
  std::string key_;
  std::vector<Pool> pools_;
  int first_ = 0;
  bool everyBetFeeds_ = false, lagging_ = false;
  Decimal minBet_, minBetLines_;
  std::optional<Decimal> fixedBet_;
  Amounts players_, sampled_;
};

#include "game/engine/machine/LocalJackpots.h"

#include <algorithm>

#include "core/Json.h"
#include "core/Text.h"
#include "game/engine/machine/SlotMachine.h"

void LocalJackpots::Init(const Json& rules) {
  key_ = rules["key"].AsText();
  first_ = rules["first"].AsInt();
  everyBetFeeds_ = rules["everyBetFeeds"].AsBool();
  lagging_ = rules["lagging"].AsBool();
  if (rules.Has("minBetTier")) minBetLevelTier = rules["minBetTier"].AsInt();
  minBet_ = rules["minBet"].AsDecimal();
  minBetLines_ = rules["minBetLines"].AsDecimal();
  if (rules.Has("fixedBet")) fixedBet_ = rules["fixedBet"].AsDecimal();

  pools_.clear();
  auto add = [this, &share = rules["contribution"]](const Decimal& base) {
    pools_.push_back({base, (share.IsList() ? share[pools_.size()] : share).AsDecimal()});
  };
  const Json& base = rules["base"];
  for (const Json& bets : base.Items()) add(bets.AsDecimal());
  if (const PayTable::Entry* row = machine_.payoutData.Find(base.AsText())) {
    for (int count = first_; count - 2 < std::ssize(row->pays); ++count) {
      add(machine_.payoutData.Pay(Symbol::Parse(row->key), count));
    }
  }

  const std::vector<Decimal> empty(pools_.size());
  players_ = sampled_ = {empty, empty};
  LoadJackpot();
}

LocalJackpots::Amounts& LocalJackpots::InPlay() { return machine_.sampling ? sampled_ : players_; }

const Decimal& LocalJackpots::Progressive(int pool) const {
  const Amounts& amounts = machine_.sampling ? sampled_ : players_;
  return (lagging_ ? amounts.lagging : amounts.gathered)[pool - first_];
}

Decimal LocalJackpots::MinJackpotBet() const {
  if (!minBetLevelTier) return minBet_;
  const Decimal bet = machine_.host().getBet(*minBetLevelTier);
  return minBetLines_.IsZero() ? machine_.PlayPriceForBetLevel(bet) : bet * minBetLines_;
}

bool LocalJackpots::Qualifies() const {
  return machine_.PlayPriceForBetLevel(machine_.spinBetLevel) >= MinJackpotBet();
}

Decimal LocalJackpots::SpinBet() const {
  if (fixedBet_) return *fixedBet_;
  // Ways have no lines to count.
  return machine_.spinBetLevel *
         (machine_.waysPay ? machine_.betBaseMult() : machine_.scatterPayoutMult());
}

Decimal LocalJackpots::BaseValue(int pool) const {
  return Has(pool) ? pools_[pool - first_].base : Decimal();
}

Decimal LocalJackpots::GetJackpotValue(int pool) const {
  return GetJackpotValue(pool, fixedBet_ ? *fixedBet_ : machine_.currentPlayPrice());
}

Decimal LocalJackpots::GetJackpotValue(int pool, const Decimal& totalBet) const {
  return Has(pool) ? Progressive(pool) + BaseValue(pool) * totalBet : Decimal();
}

Decimal LocalJackpots::GetJackpotAward(int pool, int previousOfThisNum) const {
  if (!Has(pool)) return 0;
  const Decimal base = BaseValue(pool) * SpinBet();
  return previousOfThisNum < 1 && Qualifies() ? base + Progressive(pool) : base;
}

void LocalJackpots::MakeJackpotContrib() {
  if (!everyBetFeeds_ && !Qualifies()) return;
  Amounts& amounts = InPlay();
  const Decimal bet = SpinBet();
  for (std::size_t i = 0; i < pools_.size(); ++i) {
    if (!pools_[i].contribution.IsZero()) amounts.gathered[i] += pools_[i].contribution * bet;
  }
  if (lagging_) amounts.lagging = amounts.gathered;
}

void LocalJackpots::ResetJackpot(int pool) {
  if (Has(pool) && Qualifies()) InPlay().gathered[pool - first_] = 0;
}

std::vector<Decimal> LocalJackpots::ReadAmounts(std::string_view stored) {
  std::vector<Decimal> amounts;
  const Json list = Json::Parse(stored);
  for (const Json& text : list.Items()) {
    const Decimal amount = Decimal::ParseOr(Replace(text.AsText(), ",", "."), text.AsDecimal());
    amounts.push_back(std::max(amount, Decimal()));
  }
  return amounts;
}

std::string LocalJackpots::WriteAmounts(const std::vector<Decimal>& amounts) {
  Json list = Json::MakeList();
  for (const Decimal& amount : amounts) list.Add(amount.ToText());
  return list.Write();
}

void LocalJackpots::LoadJackpot() {
  const std::vector<Decimal> stored = ReadAmounts(machine_.host().GetText(key_, "[]"));
  std::copy_n(stored.begin(), std::min(stored.size(), pools_.size()), players_.gathered.begin());
  players_.lagging = players_.gathered;
}

void LocalJackpots::SaveJackpot() const {
  if (!machine_.sampling) machine_.host().SetText(key_, WriteAmounts(players_.gathered));
}

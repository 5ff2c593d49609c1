#include "game/engine/machine/LocalJackpots.h"

#include <algorithm>
#include <utility>

#include "core/Json.h"
#include "game/engine/machine/SlotMachine.h"

LocalJackpots::LocalJackpots(const SlotMachine& machine, std::string key, int minBetLevelTier,
                             std::vector<Pool> pools)
    : machine_(machine),
      key_(std::move(key)),
      minBetLevelTier_(minBetLevelTier),
      pools_(std::move(pools)),
      values_(pools_.size()),
      sampledValues_(pools_.size()) {}

std::vector<Decimal>& LocalJackpots::Values() {
  return machine_.sampling ? sampledValues_ : values_;
}

const std::vector<Decimal>& LocalJackpots::Values() const {
  return machine_.sampling ? sampledValues_ : values_;
}

Decimal LocalJackpots::MinJackpotBet() const {
  return machine_.PlayPriceForBetLevel(machine_.host().getBet(minBetLevelTier_));
}

bool LocalJackpots::Qualifies() const {
  return machine_.PlayPriceForBetLevel(machine_.spinBetLevel) >= MinJackpotBet();
}

void LocalJackpots::MakeJackpotContrib() {
  if (!Qualifies()) return;
  const Decimal bet = machine_.spinBetLevel * machine_.scatterPayoutMult();
  for (std::size_t i = 0; i < pools_.size(); ++i) Values()[i] += pools_[i].contribution * bet;
}

Decimal LocalJackpots::GetJackpotValue(int pool) const {
  return Has(pool) ? Values()[pool] + pools_[pool].base * machine_.currentPlayPrice() : Decimal();
}

Decimal LocalJackpots::GetJackpotAward(int pool, int previousOfThisNum) const {
  if (!Has(pool)) return 0;
  const Decimal base = pools_[pool].base * machine_.spinBetLevel * machine_.scatterPayoutMult();
  return previousOfThisNum < 1 && Qualifies() ? base + Values()[pool] : base;
}

void LocalJackpots::ResetJackpot(int pool) {
  if (Has(pool) && Qualifies()) Values()[pool] = 0;
}

void LocalJackpots::LoadJackpot() {
  const Json stored = Json::Parse(machine_.host().GetText(key_, "[]"));
  for (std::size_t i = 0; i < std::min(values_.size(), stored.Size()); ++i) {
    values_[i] = std::max(stored[i].AsDecimal(), Decimal());
  }
}

void LocalJackpots::SaveJackpot() const {
  if (machine_.sampling) return;
  Json list = Json::MakeList();
  for (const Decimal& value : values_) list.Add(value.ToText());
  machine_.host().SetText(key_, list.Write());
}

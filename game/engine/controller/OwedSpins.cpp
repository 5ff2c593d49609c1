#include "game/engine/controller/OwedSpins.h"

#include "core/Json.h"
#include "game/player/Player.h"
#include "game/tracking/Events.h"
#include "runtime/Preferences.h"

static constexpr const char* kOwedSpins = "owed_spins";
static constexpr const char* kEmptiedPools = "owed_spins_pools";

void OwedSpins::Keep() const {
  Json stored = Json::MakeMap(), pools = Json::MakeList();
  for (const auto& [key, text] : texts) stored.Set(key, text);
  for (JackpotPool pool : emptiedPools) pools.Add(EnumName(pool));
  Preferences::Set(kOwedSpins, Json::MakeMap({{"credits", credits.ToText()},
                                              {"texts", std::move(stored)},
                                              {"pools", std::move(pools)}})
                                   .Write());
}

void OwedSpins::Forget() { Preferences::Remove(kOwedSpins); }

void OwedSpins::Pay() {
  paidAtStart = 0;
  if (!Preferences::Has(kOwedSpins)) return;
  const Json owed = Json::Parse(Preferences::GetText(kOwedSpins));
  Forget();
  for (const auto& [key, text] : owed["texts"].Entries()) Preferences::Set(key, text.AsText());
  if (owed["pools"].Size() > 0) Preferences::Set(kEmptiedPools, owed["pools"].Write());
  paidAtStart = owed["credits"].AsDecimal();
  if (paidAtStart.Sign() > 0) Player::Instance().AddCredits(paidAtStart, Events::FREE_SPIN_WIN);
  Player::Instance().properties.total_won += paidAtStart;
  Player::Instance().SaveState(true);
}

std::set<JackpotPool> OwedSpins::TakeEmptiedPools() {
  std::set<JackpotPool> pools;
  const Json names = Json::Parse(Preferences::GetText(kEmptiedPools));
  for (const Json& name : names.Items()) {
    if (const auto pool = ParseEnum<JackpotPool>(name.AsText())) pools.insert(*pool);
  }
  Preferences::Remove(kEmptiedPools);
  return pools;
}

#include "game/jackpots/ProgressiveJackpot.h"

#include <algorithm>

#include "core/Random.h"
#include "core/Text.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/ui/hud/HudSlots.h"
#include "runtime/Resources.h"
#include "runtime/scene/Time.h"

namespace {

// Their own: how often a pool is looked at must change neither a spin nor an effect.
Random& PoolDice() {
  static Random dice(Random::SeedFromClock());
  return dice;
}

Decimal Between(const Decimal& low, const Decimal& high) {
  return low + (high - low) * Decimal(PoolDice().NextDouble());
}

// At that machine's price, whichever is played now.
Decimal LowestBetOn(const std::string& machine) {
  if (Economy::usingPercentageBets) return Economy::getBet(0);
  const LevelDefinition* level = LevelManager::getLevelDefinition(machine);
  return Economy::getBet(0) / EngineSlots::machinePrice() * Decimal(level ? level->price : 1.f);
}

}  // namespace

std::array<ProgressiveJackpot, ProgressiveJackpot::kPools>& ProgressiveJackpot::Jackpots() {
  static auto pools = [] {
    std::array<ProgressiveJackpot, kPools> all;
    for (int i = 0; i < kPools; ++i) all[i].jackpotName_ = static_cast<JackpotPool>(i);
    return all;
  }();
  return pools;
}

bool ProgressiveJackpot::IsInitialized() {
  // All their terms are measured in packs.
  if (!initialized_ && Game::base199CreditPackSize().Sign() > 0) LoadJackpots();
  return initialized_;
}

bool ProgressiveJackpot::IsAvailableForTotalBet(const Decimal& totalBet) {
  return HudSlots::IsJackpotOpenToAllBets() || totalBet * 4 > Game::base199CreditPackSize();
}

std::string ProgressiveJackpot::Key() const { return ToLower(EnumName(jackpotName_)); }

void ProgressiveJackpot::SetDefaults() {
  const Json terms = Resources::ReadJson("economy/jackpot_pools.json")[Key()];
  auto term = [&](const char* key) { return terms[key].AsDecimal(); };
  const Decimal pack = Game::base199CreditPackSize();
  LastWinName = LastWinMachine = {};
  LastWinFbId = LastWinMemberId = "";
  LastWinValue = LastWinTime = 0;
  LastWinImage = IsTier() ? 1 : 0;
  if (IsTier()) {
    defaultValueFactor_ = term("default");
    incMinFactor_ = term("inc_min");
    incMaxFactor_ = term("inc_max");
    maxValueFactor_ = term("max");
    baseValue_ = (Between(defaultValueFactor_, term("first_max")) * pack).Round();
    return;
  }
  const Decimal bet = LowestBetOn(terms["machine"].AsText());
  defaultValueFactor_ = term("BaseValue") * bet / pack;
  incMinFactor_ = term("Contrib") * bet / pack;
  incMaxFactor_ = incMinFactor_ * 10;
  maxValueFactor_ = term("ValueLimit") * bet / pack;
  baseValue_ = (term("BaseValue") * bet * PoolDice().Next(10, 31) / 10).Round();
}

// --- growth

Decimal ProgressiveJackpot::TotalValue() {
  RequestRecalc();
  return totalValue_;
}

std::string ProgressiveJackpot::TotalText() {
  RequestRecalc();
  return totalText_;
}

void ProgressiveJackpot::RestartTicks(float rate) {
  if (rate >= Time::kStep) incRate_ = rate;  // else catching up might never end
  nextIncTime_ = Time::Now() + incRate_;
}

void ProgressiveJackpot::RequestRecalc() {
  if (nextIncTime_ >= Time::Now()) return;
  const Decimal pack = Game::base199CreditPackSize();
  for (; nextIncTime_ < Time::Now(); nextIncTime_ += incRate_) {
    for (ProgressiveJackpot& pool : Jackpots()) pool.IncJackpot(pack);
  }
  for (ProgressiveJackpot& pool : Jackpots()) pool.CalcJackpot();
}

void ProgressiveJackpot::IncJackpot(const Decimal& pack) {
  baseValue_ += (Between(incMinFactor_, incMaxFactor_) * pack).Round();
}

void ProgressiveJackpot::CalcJackpot() {
  const Decimal pack = Game::base199CreditPackSize();
  if (baseValue_ > maxValueFactor_ * pack) baseValue_ = (defaultValueFactor_ * pack).Round();
  Decimal shown = baseValue_, offers = 1;
  if (IsTier()) {
    shown = (shown * Game::getJackpotLevelMultiplier()).Round();  // the purse holds whole coins
    offers = std::max(Economy::idolBonusMult, Decimal(1)) *
             (JackpotSlots::IsFiveTimesSaleActive() ? 5 : 1);
  }
  totalText_ = offers > 1 ? Str("(", offers.ToText(), "x) ") : "";
  totalText_ += FormatNumber(shown, Game::numberFormatInt);
  totalValue_ = shown * offers;
}

Decimal ProgressiveJackpot::ClaimJackpot() {
  const Decimal amount = TotalValue();
  Player::Instance().properties.SyncJackpot = ClaimedTotalValue = amount;
  baseValue_ = (defaultValueFactor_ * Game::base199CreditPackSize()).Round();
  CalcJackpot();
  SendClaim(amount);
  return amount;
}

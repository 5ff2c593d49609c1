// Outcome control: what a spin should give this player, and whether a draw does.
#include <algorithm>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/machine/SlotMachine.h"

namespace {

// A machine that can't win, or can't lose, would be drawn for ever.
constexpr int kMostForcedDraws = 20000;

constexpr int kRescueDraws = 1000;

constexpr std::size_t kHitrateFresh = 10;
constexpr int kHitrateWindow = 35;

void Age(std::vector<int>& ages, const Decimal& window) {
  for (int& age : ages) ++age;
  std::erase_if(ages, [&](int age) { return age >= window; });
}

}  // namespace

void SlotMachine::ChooseControl() {
  if (!sampling) {
    // The control has dice of its own, so that the same draws follow whatever it says.
    const Random dice = Random::Rules();
    Random::Rules().Seed(Random::Rules().Bits());
    bias_ = host().TakeBias();
    AnalyzeRNGControl();
    host().ReturnBias(bias_);
    Random::Rules() = dice;
  } else {
    AnalyzeSampleRNGControl();
  }
  if (steeredBefore_) steering.givesFeature = steeredBefore_->givesFeature;
}

void SlotMachine::AnalyzeRNGControl() {
  const DebugSwitches& debug = host().Debug();
  control = SpinControl::NATURAL;
  lastSpinRetried = false;
  rngRetriesLeft = -1;
  if (debug.debugForceFixed) return;

  if (spinType == SpinType::FREESPIN) {
    if (bias_.desiresFTUXHits) control |= runFreespinFtuxControl();
  } else if (spinType == SpinType::NORMAL) {
    rngRetriesLeft = 1;
    // All of them, so that each counts down its spins. A later one replaces the target.
    control |= checkEarlySessionControl();
    control |= runFTUX();
    control |= runRNGBoost();
    control |= runBigWin();
    if (debug.debugForceLoss) control = SpinControl::FORCE_LOSS;
  }
  control |= runDebugOverrides();
  if (debug.IsAnyForced()) return;

  if (control == SpinControl::NATURAL && spinType == SpinType::NORMAL) {
    const Decimal rich = host().base199CreditPackSize() * bias_.negativeRNGThreshold;
    const int chance = host().credits() >= rich ? bias_.negativeRNGPercent
                       : bias_.npnrngInEffect   ? bias_.npnrngNRNGMax
                                                : 0;
    if (chance > 0 && RandomSet::singleInRange(0, 99) < chance) {
      rngRetriesLeft = 1;
      control = SpinControl::DESIRE_MISS;
    }
  }
  if (!bias_.isActive) control = SpinControl::NATURAL;
}

void SlotMachine::AnalyzeSampleRNGControl() {
  control = SpinControl::NATURAL;
  rngRetriesLeft = -1;
  if (spinType != SpinType::NORMAL) return;
  if (sampleWithNegRNG) {
    if (RandomSet::singleInRange(0, 99) >= host_->TakeBias().negativeRNGPercent) return;
    control = SpinControl::DESIRE_MISS;
  } else if (sampleWithFTUX) {
    control = SpinControl::DESIRE_HIT;
  } else {
    return;
  }
  rngRetriesLeft = 1;
}

SpinControl SlotMachine::Target(const Decimal& low, const Decimal& high, int draws) {
  rngTargetRangeLow = low;
  rngTargetRangeHigh = high;
  rngRetriesLeft = draws;
  return SpinControl::TARGET_RANGE;
}

// Early in a session a player who can't afford the lowest bet wins enough for it.
SpinControl SlotMachine::checkEarlySessionControl() {
  if (bias_.earlySessionSpins <= 0) return SpinControl::NATURAL;
  --bias_.earlySessionSpins;
  const Decimal lowest = PlayPriceForBetLevel(host().getBet(0));
  const Decimal shortfall = lowest - host().credits();
  if (shortfall.Sign() <= 0) return SpinControl::NATURAL;
  return Target(shortfall, std::max(2 * currentPlayPrice(), 100 * lowest), kRescueDraws);
}

// New players hit often and don't run dry.
SpinControl SlotMachine::runFTUX() {
  if (!bias_.isInFTUX && !bias_.isInFTUXDropoff) return SpinControl::NATURAL;
  if (bias_.extraFTUXSpins > 0) --bias_.extraFTUXSpins;
  const Decimal credits = host().credits();
  if (credits >= 2 * host().initialCredits()) return SpinControl::NATURAL;

  const Decimal price = currentPlayPrice();
  if (bias_.isInFTUX && credits < price) {
    const Decimal lowest = PlayPriceForBetLevel(host().getBet(0));
    const int generosity = price <= lowest                                   ? 3
                           : price <= PlayPriceForBetLevel(host().getBet(2)) ? 2
                                                                             : 1;
    return Target(generosity * lowest, 1000 * price, 3000 * generosity);
  }
  if (!bias_.desiresFTUXHits) return SpinControl::NATURAL;
  if (host().level() >= 7 && RandomSet::singleInRange(1, 100) > bias_.getFTUXHitrateBoost) {
    return SpinControl::NATURAL;
  }
  return SpinControl::DESIRE_HIT;
}

SpinControl SlotMachine::runRNGBoost() {
  bool fifth = false;
  if (bias_.fifthBoostedSpins > 0 || bias_.winTargetRunning) {
    --bias_.fifthBoostedSpins;
    fifth = RandomSet::singleInRange(0, 4) == 0;
  }
  if (bias_.boostedSpins < 1 && !fifth && bias_.luckySpins <= 0) return SpinControl::NATURAL;
  if (bias_.boostedSpins > 0) {
    --bias_.boostedSpins;
  } else if (bias_.luckySpins > 0) {
    --bias_.luckySpins;
  }
  const Decimal price = currentPlayPrice();
  if (host().credits() >= price) return SpinControl::DESIRE_HIT;
  return Target(PlayPriceForBetLevel(host().getBet(0)), 1000 * price, kRescueDraws);
}

SpinControl SlotMachine::runBigWin() {
  if (!bias_.engagementBigWin || bias_.engagementBigWinSpins-- > 1) return SpinControl::NATURAL;
  bias_.engagementBigWin = false;
  const Decimal low = currentPlayPrice() * bigWinSmallFactor;
  return Target(low, 1000 * low, kRescueDraws);
}

SpinControl SlotMachine::runDebugOverrides() {
  if (!host().Debug().debugGetBigWins) return SpinControl::NATURAL;
  const Decimal low = currentPlayPrice() * bigWinSmallFactor;
  return Target(low, 100000 * low, kRescueDraws);
}

// Paces a set of free spins toward ten times the price.
SpinControl SlotMachine::runFreespinFtuxControl() {
  const bool firstRetry = freespinRetryCount > 0 && host().GetInt("got_retry_bonus", 0) == 0;
  if (!bias_.isInFTUX && !firstRetry && !bias_.engagement10XFreespin) return SpinControl::NATURAL;
  const Decimal price = currentPlayPrice();
  const Decimal target = 10 * std::max(price, Decimal(1));
  const Decimal missing = target - totalFreespinPayout;
  const Decimal left = Decimal(GetTokenCount(SpinType::FREESPIN)) /
                       (startingFreespinCount == 0 ? 10 : startingFreespinCount);
  const Decimal need = missing / target;
  if (left.IsZero()) bias_.engagement10XFreespin = false;
  if (left >= need) return SpinControl::NATURAL;
  return Target((need - left) * missing, 1000 * price, kRescueDraws);
}

void SlotMachine::TestRNGControl() {
  ++steering.draws;
  if (steeredBefore_) {
    rngRetriesLeft = steeredBefore_->draws - steering.draws - 1;
    return;
  }
  if (control == SpinControl::NATURAL) {
    rngRetriesLeft = -1;
    lastSpinControl = "NATURAL";
    return;
  }
  if (rngRetriesLeft < 0) return;
  const Decimal payout = CalcPayout();
  const bool miss = payout.Sign() <= 0 && !anyFeatureHit;
  if (Has(control, SpinControl::TARGET_RANGE)) {
    lastSpinControl = "TARGET_RANGE";
    if (payout >= rngTargetRangeLow && payout <= rngTargetRangeHigh) rngRetriesLeft = 0;
  } else if (Has(control, SpinControl::GUARANTEE_HIT)) {
    lastSpinControl = "GUARANTEE_HIT";
    rngRetriesLeft = miss ? rngRetriesLeft + 1 : 0;
  } else if (Has(control, SpinControl::DESIRE_MISS)) {
    lastSpinControl = "DESIRE_MISS";
    if (miss) rngRetriesLeft = 0;
  } else if (Has(control, SpinControl::DESIRE_HIT)) {
    lastSpinControl = "DESIRE_HIT";
    if (!miss) rngRetriesLeft = 0;
  }
  if (Has(control, SpinControl::FORCE_LOSS)) {
    lastSpinControl = "FORCE_LOSS";
    if (!miss) ++rngRetriesLeft;
  }
  if (rngRetriesLeft > 0) lastSpinRetried = true;
  --rngRetriesLeft;
  if (steering.draws >= kMostForcedDraws && rngRetriesLeft >= 0) {
    Log::Warning(
        Str(EnumName(type), " met no ", lastSpinControl, " in ", steering.draws, " draws"));
    rngRetriesLeft = -1;
  }
}

void SlotMachine::GuaranteeBeginnersHit() {
  if (host().level() > 2) return;
  if (++bias_.sorrelwickFTUX < RandomSet::singleInRange(3, 6)) return;
  bias_.sorrelwickFTUX = -8;
  control |= SpinControl::GUARANTEE_HIT;
}

void SlotMachine::advanceHistories() {
  if (historyFresh_ > 0) --historyFresh_;
  const Decimal stretch = 1.5_d;
  Age(freespinHistory_, bias_.isInFTUX ? Decimal(30) : stretch * freespinHitrate);
  Age(minigameHistory_, bias_.isInFTUX ? Decimal(30) : stretch * minigameHitrate);
}

void SlotMachine::hitrateAdd(bool didhit) {
  if (spinLineLevel < numberOfLines()) return;
  Age(hitrateHits_, kHitrateWindow);
  Age(hitrateMisses_, kHitrateWindow);
  (didhit ? hitrateHits_ : hitrateMisses_).push_back(0);
}

SpinControl SlotMachine::hitrateNext() const {
  const std::size_t spins = hitrateHits_.size() + hitrateMisses_.size();
  if (spinLineLevel < numberOfLines() || spins < kHitrateFresh) return SpinControl::NATURAL;
  const Decimal rate = Decimal(hitrateHits_.size()) / Decimal(spins);
  if (rate > hitrateAvg * 1.2_d) return SpinControl::DESIRE_MISS;
  if (rate < hitrateAvg * 0.85_d) return SpinControl::DESIRE_HIT;
  return SpinControl::NATURAL;
}

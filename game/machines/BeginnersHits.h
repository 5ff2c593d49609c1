#pragma once
// How machines help new players along.
#include <optional>

#include "game/engine/machine/SlotMachine.h"

// From level 7 on the help grows rarer, and after level 12 it comes always.
inline bool HelpsAtLevel(int level) {
  const int chance = level < 7 || level > 12 ? 100 : level < 9 ? 70 : level < 11 ? 40 : 20;
  return RandomSet::singleInRange(1, 100) <= chance;
}

// runFTUX of the machines at which new players hit often, but nobody is rescued.
inline SpinControl DesireBeginnersHit(const SlotMachine& machine, OutcomeBias& bias) {
  if (!bias.isInFTUX && !bias.isInFTUXDropoff) return SpinControl::NATURAL;
  if (bias.extraFTUXSpins > 0) --bias.extraFTUXSpins;
  const MachineHost& host = machine.host();
  const bool isRich = host.credits() + machine.currentPlayPrice() >= 2 * host.initialCredits();
  if (isRich || !bias.desiresFTUXHits) return SpinControl::NATURAL;
  return HelpsAtLevel(host.level()) ? SpinControl::DESIRE_HIT : SpinControl::NATURAL;
}

// A beginner who is nearly out of coins gets the machine's feature on a low bet, else a win. None
// for the others, whom the machine may help in its own way.
inline std::optional<SpinControl> RescueBeginner(SlotMachine& machine, OutcomeBias& bias) {
  if (!bias.isInFTUX && !bias.isInFTUXDropoff) return SpinControl::NATURAL;
  if (bias.extraFTUXSpins > 0) --bias.extraFTUXSpins;
  const MachineHost& host = machine.host();
  if (host.credits() >= 2 * host.initialCredits()) return SpinControl::NATURAL;

  const Decimal lowest = machine.PlayPriceForBetLevel(host.getBet(0));
  const bool isPaid = machine.spinType == SpinType::NORMAL;
  if (!bias.isInFTUX || host.credits() >= 5 * lowest ||
      (!isPaid && machine.spinType != SpinType::RESPIN)) {
    return std::nullopt;
  }
  machine.steering.givesFeature =
      isPaid && machine.currentPlayPrice() <= machine.PlayPriceForBetLevel(host.getBet(2));
  if (machine.steering.givesFeature) return SpinControl::NATURAL;
  machine.rngTargetRangeLow = lowest;
  machine.rngTargetRangeHigh = 1000 * machine.currentPlayPrice();
  machine.rngRetriesLeft = 3000;
  return SpinControl::TARGET_RANGE;
}

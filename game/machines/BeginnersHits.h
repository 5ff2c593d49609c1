#pragma once
#include "game/engine/machine/SlotMachine.h"

// runFTUX of the machines at which new players hit often, but nobody is rescued.
inline SpinControl DesireBeginnersHit(const SlotMachine& machine, OutcomeBias& bias) {
  if (!bias.isInFTUX && !bias.isInFTUXDropoff) return SpinControl::NATURAL;
  if (bias.extraFTUXSpins > 0) --bias.extraFTUXSpins;
  const MachineHost& host = machine.host();
  const bool isRich = host.credits() + machine.currentPlayPrice() >= 2 * host.initialCredits();
  if (isRich || !bias.desiresFTUXHits) return SpinControl::NATURAL;
  const int level = host.level();
  const int chance = level < 7 || level > 12 ? 100 : level < 9 ? 70 : level < 11 ? 40 : 20;
  return RandomSet::singleInRange(1, 100) <= chance ? SpinControl::DESIRE_HIT
                                                    : SpinControl::NATURAL;
}

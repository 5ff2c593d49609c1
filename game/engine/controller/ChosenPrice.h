#pragma once
// What the player chose to pay for a spin. It goes with him from machine to machine in place of the
// bet level, which costs a hundred times as much on one machine as on another.
#include "core/Decimal.h"

class MachineFront;

namespace ChosenPrice {

void Remember(const MachineFront& machine, const Decimal& bet);
// 0 before the first paid spin. Where no bet has just that price, a lower one; that is no choice of
// his, and isn't remembered.
Decimal BetFor(const MachineFront& machine);

}  // namespace ChosenPrice

// The highest bet of the ladder whose spin costs no more, or the lowest of all.
Decimal HighestBetWithin(const MachineFront& machine, const Decimal& price);

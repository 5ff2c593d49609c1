#pragma once
// What the player chose to pay for a spin. It goes with him from machine to machine in place of the
// bet level, which costs a hundred times as much on one machine as on another.
#include "core/Decimal.h"

class MachineFront;

namespace ChosenPrice {

// Whether the bet is still the one that BetFor took for him. That is no choice of his: else each
// visit to a machine without just that price would lower it.
inline bool isTaken = false;

// A spin at the selected bet was paid, or several were bought.
void Remember(const MachineFront& machine, const Decimal& bet);
// 0 before the first paid spin.
Decimal BetFor(const MachineFront& machine);

}  // namespace ChosenPrice

// The highest bet of the ladder whose spin costs no more, or the lowest of all.
Decimal HighestBetWithin(const MachineFront& machine, const Decimal& price);

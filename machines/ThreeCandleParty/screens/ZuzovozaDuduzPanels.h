#pragma once
// Three Candle Party. The choice among three presents, and the multipliers of the chosen one in the
// free spins.
#include "game/app/bus/Notice.h"
#include "runtime/scene/Routine.h"

// Ends when the light has stopped on the spin's multiplier; at once where none is rolled.
Routine AwaitPartyMultiplier();

inline constexpr Notice<> kWildRevealed{"wildRevealed"};

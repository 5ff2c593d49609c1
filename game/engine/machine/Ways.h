#pragma once
#include "game/engine/machine/SlotMachine.h"

// How many ways lead from left to right through the rows that are in play.
inline long CountWays(const SlotMachine& machine) {
  long ways = 1;
  for (int reel = 0; reel < machine.numberOfReels; ++reel) ways *= machine.VisibleRows(reel);
  return ways;
}

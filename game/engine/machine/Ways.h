#pragma once
#include "game/engine/machine/MachineFront.h"

// How many ways lead from left to right through the rows that are in play.
inline long CountWays(const MachineFront& machine) {
  long ways = 1;
  for (int reel = 0; reel < machine.numberOfReels; ++reel) ways *= machine.VisibleRows(reel);
  return ways;
}

// Also where each way has a line of its own, which the help then doesn't draw.
inline bool PaysByWays(const MachineFront& machine) {
  if (machine.waysPay) return true;
  const auto& pages = machine.paytableLineInfo;
  return machine.numberOfRows > 1 && !pages.empty() && pages.front().maxLineCount == 0 &&
         machine.numberOfLines() == CountWays(machine);
}

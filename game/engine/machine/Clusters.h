#pragma once
#include "game/engine/machine/MachineFront.h"

// Only in a cluster does a symbol pay for filling the whole window.
inline bool PaysByClusters(const MachineFront& machine) {
  const int cells = machine.numberOfReels * machine.numberOfRows;
  return machine.numberOfRows > 1 && !machine.lineSymbols.empty() &&
         machine.payoutData.Pay(machine.lineSymbols.front(), cells) > 0;
}

#pragma once
// Symbols that pay wherever they stand on a line, as the cherries of the classic machines do.
#include "game/engine/machine/SlotMachine.h"

inline int CountOnLine(const SlotMachine& machine, const Line& line, Symbol symbol) {
  int count = 0;
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    count += machine.slotResults[reel][line[reel]] == symbol;
  }
  return count;
}

// Marks the cells that show the symbol, or its helper, as the line's win.
inline void MarkOnLine(SlotMachine& machine, const Line& line, Line& winningSymbols, Symbol symbol,
                       Symbol helper = {}) {
  winningSymbols.fill(-1);
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    const Symbol shown = machine.slotResults[reel][line[reel]];
    if (shown != symbol && shown != helper) continue;
    machine.slotWinningSymbols.Add(reel, line[reel]);
    winningSymbols[reel] = line[reel];
  }
}

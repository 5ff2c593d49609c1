#include "game/machines/locks/LockingSlotMachine.h"

#include <algorithm>

void LockingSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    FillReel(reel, DrawStop(reel, debugResults), Keep::LockedReelsAndCells);
  }
  CountSymbols();
}

void LockingSlotMachine::LockSymbols(Symbol symb) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < VisibleRows(reel); ++row) {
      if (slotResults[reel][row] == symb) symbolsLocked.Add(reel, row);
    }
  }
}

void LockingSlotMachine::UnlockSymbols() {
  symbolsLocked.Clear();
  reelsLocked = {};
}

bool LockingSlotMachine::IsStacked(int reel, Symbol symbol) const {
  const auto top = slotResults[reel].begin();
  return std::count(top, top + VisibleRows(reel), symbol) == VisibleRows(reel);
}

void LockingSlotMachine::Stack(int reel, Symbol symbol) {
  for (int row = 0; row < VisibleRows(reel); ++row) SetSymbol(reel, row, symbol);
}

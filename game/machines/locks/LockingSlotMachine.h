#pragma once
// What machines share that hold cells or whole reels from one spin to the next.
#include "game/engine/machine/SlotMachine.h"

class LockingSlotMachine : public SlotMachine {
 public:
  void LockSymbols(Symbol symb);  // wherever it shows; other locks stay
  void UnlockSymbols();           // all cells and reels

 protected:
  void SetSlotResults(const std::vector<int>* debugResults) override;

  bool IsStacked(int reel, Symbol symbol) const;  // in all its rows
  void Stack(int reel, Symbol symbol);
};

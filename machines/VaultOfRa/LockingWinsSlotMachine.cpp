#include "machines/VaultOfRa/LockingWinsSlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(LockingWins, LockingWinsSlotMachine)

void LockingWinsSlotMachine::OneTimeSpinPrep() {
  isFreespinRespin = spinType == SpinType::FREESPIN && respinContinue;
}

void LockingWinsSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  respinContinue = false;
}

void LockingWinsSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    FillReel(reel, DrawStop(reel, debugResults), Keep::LockedCells);
  }
  CountSymbols();
  numRubySymbols = 0;  // one that locked with a win has been paid for
}

// Not in a respin, where it could land on a locked cell.
void LockingWinsSlotMachine::AddFreespinScatter() {
  if (spinType == SpinType::NORMAL) SlotMachine::AddFreespinScatter();
}

Decimal LockingWinsSlotMachine::GetLineValue(const Line& line, Line& winningSymbols) {
  const Decimal value = SlotMachine::GetLineValue(line, winningSymbols);
  for (int reel = 0; reel < numberOfReels && winningSymbols[reel] >= 0; ++reel) {
    respinContinue |= !symbolsLocked.Has(reel, winningSymbols[reel]);
  }
  return value;
}

void LockingWinsSlotMachine::TallyFreespinFeature() {
  SlotMachine::TallyFreespinFeature();
  anyFeatureHit = false;  // outcome control judges a spin by its pay alone
}

void LockingWinsSlotMachine::ActuateResults() {
  if (respinContinue) {
    // The symbols of a trigger lock too, and trigger again when the chain ends.
    symbolsLocked |= slotWinningSymbols;
    std::ranges::fill(lineCreditValues, Decimal());
    freespinFeatureTriggered = false;
    freespinsGained = 0;
    InsertToken(spinType == SpinType::FREESPIN ? SpinType::FREESPIN : SpinType::RESPIN,
                spinBetLevel, 1);
  } else {
    symbolsLocked.Clear();
  }
  SlotMachine::ActuateResults();
}

void LockingWinsSlotMachine::LogSample() {
  SlotMachine::LogSample();
  if (isFreespinRespin) {
    sample.Count("respins of free spins", finalCreditPayout);
  } else if (respinContinue && spinType != SpinType::RESPIN) {
    sample.Count(spinType == SpinType::FREESPIN ? "chains in free spins" : "chains");
  }
}

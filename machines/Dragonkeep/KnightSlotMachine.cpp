/*
 * Draws the multiplier of the free spins when they are won, and turns whole reels wild while they
 * run. ActuateResults keeps the draw in freegameMult and SetMultiplier applies it on each free
 * spin. It has to last through all of them, so SetSlotResults puts it back to 1 only on other
 * spins.
 */
#include "machines/Dragonkeep/KnightSlotMachine.h"

REGISTER_MACHINE(Knight, KnightSlotMachine)

void KnightSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  freegameMultRoller_ = data().Weights("multipliers", false);
  // The roll is used as an index into wildReels_, so the weights and the rows read below need the
  // same order and number.
  wildReelsRoller_ = data().Weights("wildReels");
  for (const Json& reels : data().Table("wildReels").Items()) {
    wildReels_.emplace_back();
    for (const Json& reel : reels.Items()) wildReels_.back().push_back(reel.AsInt());
  }
}

void KnightSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) FillReel(reel, DrawStop(reel, debugResults));
  if (spinType == SpinType::FREESPIN) {
    for (int reel : wildReels_[wildReelsRoller_.roll()]) FillReel(reel, SYMBOL_WILD);
  } else {
    freegameMult = 1;
    freegamePrize = 0;
  }
  // Counted last, so that the reels just turned wild are included.
  CountSymbols();
}

void KnightSlotMachine::SetMultiplier() {
  SlotMachine::SetMultiplier();
  if (spinType == SpinType::FREESPIN) creditWinningsMult = freegameMult;
}

void KnightSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  if (!freespinFeatureTriggered) return;
  freegameMultRoller_.reset();
  freegameMult = freegameMultRoller_.roll();
  for (int& other : freegameOtherMults) other = freegameMultRoller_.roll();
}

void KnightSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return 5.0f * static_cast<float>(reel); });
}

/*
 * Runs the two stages of the free game on one count of super spins. Winning the trigger again in a
 * free spin sets the count to 5 in ActuateResults; OneTimeSpinPrep takes one off as each super
 * spin begins, and the multiplier it sets then decides both the strips and the pay.
 */
#include "machines/HundredfoldLens/VedozorarSlotMachine.h"

REGISTER_MACHINE(Vedozorar, VedozorarSlotMachine)

void VedozorarSlotMachine::OneTimeSpinPrep() {
  if (spinType != SpinType::FREESPIN) {
    vedozorarMultiplier_ = 1;
  } else if (superSpinEngaged) {
    vedozorarMultiplier_ = kSuperMultiplier;
    --superSpinCount;
  } else {
    vedozorarMultiplier_ = kFreeMultiplier;
  }
}

void VedozorarSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  if (vedozorarMultiplier_ == kSuperMultiplier) currentReelData = kSuperStrips;
}

void VedozorarSlotMachine::TallyFreespinFeature() {
  SlotMachine::TallyFreespinFeature();
  freespinFeatureDoubleTriggered_ = spinType == SpinType::FREESPIN && freespinsGained > 0;
  if (freespinFeatureDoubleTriggered_) freespinsGained = kSuperSpins;
}

void VedozorarSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return reel == 1 ? 2.0f : 10.0f; });
}

void VedozorarSlotMachine::ActuateResults() {
  if (freespinFeatureDoubleTriggered_) superSpinCount = freespinsGained;
  // The last super spin has already brought the count to 0 when it began, yet it stays engaged
  // until this line.
  superSpinEngaged = superSpinCount > 0;
  SlotMachine::ActuateResults();
}

// Super spins are reported as the respins of the free game.
void VedozorarSlotMachine::LogSample() {
  const bool isSuper = vedozorarMultiplier_ == kSuperMultiplier;
  // What the base class adds to sample.fg now lands in fgRespins, and the second swap puts both
  // back in place.
  if (isSuper) std::swap(sample.fg, sample.fgRespins);
  SlotMachine::LogSample();
  if (isSuper) std::swap(sample.fg, sample.fgRespins);
}

// Only in one free spin of five, or they would never end.
void VedozorarSlotMachine::AddFreespinScatter() {
  if (vedozorarMultiplier_ == kSuperMultiplier) return;
  if (spinType == SpinType::FREESPIN && RandomSet::singleInRange(0, 4) != 0) return;
  PlantSymbols(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels);
}

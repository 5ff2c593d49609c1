/*
 * Opens more reels and lines as free spins go on. cannonSets holds the stage: PrepMachine copies
 * it to currentReelData and locks the reels beyond it, and ActuateResults sets it for the next
 * spin. The two can therefore differ once a spin has been worked out.
 */
#include "machines/CoconutCatapult/ZuvivivaSlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(Zuviviva, ZuvivivaSlotMachine)

namespace {

constexpr struct {
  int reels, lines;
} kCannonStages[] = {{3, 5}, {3, 5}, {4, 10}, {5, 20}};

}  // namespace

int ZuvivivaSlotMachine::numberOfLines() const { return kCannonStages[cannonSets].lines; }

// By the strips that were drawn: when its wins are shown, the stage may have moved on.
std::span<const Line> ZuvivivaSlotMachine::PlayedLines() const {
  return std::span(lineStrings).first(kCannonStages[currentReelData].lines);
}

void ZuvivivaSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  if (spinType != SpinType::FREESPIN) cannonSets = 0;
  currentReelData = cannonSets;
  lineRules.maxLength = kCannonStages[cannonSets].reels;
  // At stage 2 reels 0 to 3 turn, and those from 4 on are locked.
  for (int reel = 0; reel < numberOfReels; ++reel) reelsLocked[reel] = reel >= lineRules.maxLength;
}

// The stage says how many lines play, whatever the player's token says.
void ZuvivivaSlotMachine::TallyLines() {
  spinLineLevel = numberOfLines();
  SlotMachine::TallyLines();
}

void ZuvivivaSlotMachine::TallyFreespinFeature() {
  SlotMachine::TallyFreespinFeature();
  if (!freespinFeatureTriggered) freespinsGained = 0;  // a reel opens instead
}

void ZuvivivaSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return reel == 1 ? 2.f : 10.f; });
}

void ZuvivivaSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  // The base has run first, so the next token already reflects any free spins just won: a trigger
  // in stage 0 leads to stage 1.
  if (NextToken() != SpinType::FREESPIN) {
    cannonSets = 0;
  } else if (numFreespinSymbols >= freespinSymbolsToTrigger) {
    cannonSets = std::min(cannonSets + 1, kLastSet);
  }
}

void ZuvivivaSlotMachine::RetryFreespins() {
  if (freespinRetryCount > 0) return;
  SlotMachine::RetryFreespins();
  cannonSets = 1;
}

void ZuvivivaSlotMachine::AddFreespinScatter() {
  // In the last stage there is no further reel to open.
  if (cannonSets == kLastSet) return;
  PlantSymbols(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels);
}

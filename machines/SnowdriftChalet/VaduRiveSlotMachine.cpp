/*
 * Keeps one signed pile counter per reel and turns it into wild reels. Before the draw a full pile
 * flips to its negative, the draw covers each reel below zero with wilds, and ActuateResults then
 * adds the landed snow or counts one wild spin off. While free spins run, the piles of the paid
 * spins wait in storedWildReelTokens and come back after the last payout.
 */
#include "machines/SnowdriftChalet/VaduRiveSlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(VaduRive, VaduRiveSlotMachine)

int VaduRiveSlotMachine::TokensOf(Symbol symbol) {
  if (symbol == SYMBOL_SPECIAL1) return 1;
  if (symbol == SYMBOL_SPECIAL2) return 2;
  return symbol == SYMBOL_SPECIAL3 ? 3 : 0;
}

int VaduRiveSlotMachine::TokensOn(int reel) const {
  int count = 0;
  for (int row = 0; row < numberOfRows; ++row) count += TokensOf(slotResults[reel][row]);
  return count;
}

void VaduRiveSlotMachine::OneTimeSpinPrep() {
  wildReelsIndex = 0;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    // A pile of 3 becomes -3, and ActuateResults raises it by one per spin, to -2, -1 and 0, so
    // the reel is wild for three spins.
    if (wildReelTokens[reel] >= kFullPile) wildReelTokens[reel] = -kFullPile;
    if (wildReelTokens[reel] < 0) wildReelsIndex |= 1 << reel;
  }
}

void VaduRiveSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    FillReel(reel, DrawStop(reel, debugResults));
    // The wilds overwrite the drawn stop and carry no tokens.
    if (wildReelTokens[reel] < 0) FillReel(reel, SYMBOL_WILD);
  }
  CountSymbols();
}

void VaduRiveSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return 2.0f * static_cast<float>(reel); });
}

void VaduRiveSlotMachine::ActuateResults() {
  bool staysWild = false;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    int& pile = wildReelTokens[reel];
    // Capped, so a pile of 2 and a three make 3 and the surplus is lost.
    pile = std::min(pile + TokensOn(reel), kFullPile);
    if (pile < 0 && ++pile < 0) staysWild = true;
  }
  if (freespinFeatureTriggered) {
    // Saved after the loop, so the snow of the triggering spin still counts for the paid spins.
    storedWildReelTokens = wildReelTokens;
    StartFreeSpinPiles();
  }
  SlotMachine::ActuateResults();
  // With one more free spin to come FreeSpinsRanOut is false again, so RunMachinePayout does not
  // restore the paid piles yet.
  if (FreeSpinsRanOut() && staysWild) InsertToken(SpinType::FREESPIN, spinBetLevel, 1);
}

void VaduRiveSlotMachine::RunMachinePayout() {
  SlotMachine::RunMachinePayout();
  if (FreeSpinsRanOut()) wildReelTokens = storedWildReelTokens;
}

void VaduRiveSlotMachine::RetryFreespins() {
  SlotMachine::RetryFreespins();
  if (NextToken() == SpinType::FREESPIN) StartFreeSpinPiles();
}

void VaduRiveSlotMachine::StartFreeSpinPiles() {
  // At 2, any one snow symbol fills the pile.
  std::fill_n(wildReelTokens.begin(), numberOfReels, kFullPile - 1);
}

bool VaduRiveSlotMachine::FreeSpinsRanOut() const {
  return spinType == SpinType::FREESPIN && NextToken() != SpinType::FREESPIN;
}

void VaduRiveSlotMachine::AddMinigameScatter() {
  if (spinType == SpinType::FREESPIN) return;
  constexpr Symbol kSnow[] = {SYMBOL_SPECIAL1, SYMBOL_SPECIAL2, SYMBOL_SPECIAL3};
  for (int reel = 0; reel < numberOfReels; ++reel) {
    // A roll of 1 leaves the reel as it is.
    if (TokensOn(reel) > 0 || RandomSet::singleInRange(1, 3) < 2) continue;
    const int row = RandomSet::singleInRange(0, numberOfRows - 1);
    SetSymbol(reel, row, kSnow[RandomSet::singleInRange(0, 2)]);
  }
}

void VaduRiveSlotMachine::LogSample() {
  SlotMachine::LogSample();
  std::string name = spinType == SpinType::FREESPIN ? "FG " : "MG ";
  // Bits 0 and 3, a value of 9, give w--w- on five reels.
  for (int reel = 0; reel < numberOfReels; ++reel) name += (wildReelsIndex >> reel & 1) ? 'w' : '-';
  sample.Count(name, finalCreditPayout);
}

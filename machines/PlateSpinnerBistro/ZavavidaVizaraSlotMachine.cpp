/*
 * Keeps a signed count for each reel and turns it into wild reels. The prep step drops the counts
 * if the bet has changed and turns full ones negative, the fill step covers the wild reels, and
 * ActuateResults then adds a token or uses up one wild spin. Free spins take their single wild
 * reel from freeSpinWildReel instead.
 */
#include "machines/PlateSpinnerBistro/ZavavidaVizaraSlotMachine.h"

#include "game/machines/WildReelsNote.h"

REGISTER_MACHINE(ZavavidaVizara, ZavavidaVizaraSlotMachine)

bool ZavavidaVizaraSlotMachine::IsWildReel(int reel) const {
  if (spinType == SpinType::FREESPIN) return reel == freeSpinWildReel;
  return spinType == SpinType::NORMAL && wildReelTokens[reel] < 0;
}

void ZavavidaVizaraSlotMachine::OneTimeSpinPrep() {
  const Decimal bet = spinBetLevel * spinLineLevel;
  if (bet != featureBet) wildReelTokens = {};
  featureBet = bet;
  wildReelsIndex = 0;
  if (spinType != SpinType::NORMAL) return;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    // A reel with two tokens goes from 2 to -2 here and is wild. ActuateResults raises it to -1,
    // so the next paid spin is wild too, and then to 0, where collecting starts again.
    if (wildReelTokens[reel] >= kTokensForWild) wildReelTokens[reel] = -kTokensForWild;
    if (IsWildReel(reel)) wildReelsIndex |= 1 << reel;
  }
}

void ZavavidaVizaraSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    FillReel(reel, DrawStop(reel, debugResults));
    // The wilds replace the stop just drawn, and must be in place before CountSymbols counts the
    // reels.
    if (IsWildReel(reel)) FillReel(reel, SYMBOL_WILD);
  }
  CountSymbols();
}

void ZavavidaVizaraSlotMachine::TallyFreespinFeature() {
  SlotMachine::TallyFreespinFeature();
  if (freespinFeatureTriggered) freeSpinWildReel = 0;
}

void ZavavidaVizaraSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return 5.0f * static_cast<float>(reel); });
}

void ZavavidaVizaraSlotMachine::ActuateResults() {
  // Moves on only after the spin has used the reel, and wraps from the last reel to the first.
  if (spinType == SpinType::FREESPIN) freeSpinWildReel = (freeSpinWildReel + 1) % numberOfReels;
  for (int reel = 0; reel < numberOfReels && spinType == SpinType::NORMAL; ++reel) {
    if (IsWildReel(reel) || HasSymbolInReel(SYMBOL_MINIGAME, reel)) ++wildReelTokens[reel];
  }
  SlotMachine::ActuateResults();
}

void ZavavidaVizaraSlotMachine::AddMinigameScatter() {
  if (spinType == SpinType::FREESPIN) return;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    if (HasSymbolInReel(SYMBOL_MINIGAME, reel) || RandomSet::singleInRange(1, 3) < 2) continue;
    SetSymbol(reel, RandomSet::singleInRange(0, numberOfRows - 1), SYMBOL_MINIGAME);
  }
}

void ZavavidaVizaraSlotMachine::LogSample() {
  SlotMachine::LogSample();
  if (spinType != SpinType::NORMAL) return;
  sample.Count(WildReelsNote("MG ", wildReelsIndex, numberOfReels), finalCreditPayout);
}

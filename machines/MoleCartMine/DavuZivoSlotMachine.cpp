#include "machines/MoleCartMine/DavuZivoSlotMachine.h"

#include <algorithm>

#include "core/Text.h"

REGISTER_MACHINE(DavuZivo, DavuZivoSlotMachine)

void DavuZivoSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  wildCountRoller = data().Weights("wildCountRoller");
  freespinWildCountRoller = data().Weights("freespinWildCountRoller");
  positionRoller.addIntRange(0, numberOfReels * numberOfRows - 1);
}

void DavuZivoSlotMachine::InitSymbols() {
  SlotMachine::InitSymbols();
  allSymbols.push_back(SYMBOL_WILD);  // it is on no strip
}

int DavuZivoSlotMachine::RollWildCount() {
  if (spinType != SpinType::NORMAL && spinType != SpinType::FREESPIN) return 0;
  if (host().Debug().debugForceMinigame) return RandomSet::singleInRange(6, 10);
  if (host().Debug().debugForceFeature3) return RandomSet::singleInRange(2, 5);
  return (spinType == SpinType::FREESPIN ? freespinWildCountRoller : wildCountRoller).roll();
}

void DavuZivoSlotMachine::TallyMinigameFeature() {
  wildLandings = {};
  wildCountRoll = RollWildCount();
  minigameFeatureTriggered = HasDrops() || spinType == SpinType::FREESPIN;
  positionRoller.reset();
  for (int i = 0; i < wildCountRoll; ++i) {
    const int cell = positionRoller.roll();
    Drop(cell % numberOfReels, cell / numberOfReels);
  }
}

// A splash goes over a plain wild, and a hit on TNT over both, whichever falls first.
void DavuZivoSlotMachine::Drop(int reel, int row) {
  if (slotResults[reel][row] != SYMBOL_TNT) {
    if (wildLandings[reel][row] == WildLanding::NoWild) wildLandings[reel][row] = WildLanding::Wild;
    return;
  }
  wildLandings[reel][row] = WildLanding::BigWild;
  for (int x = std::max(reel - 1, 0); x <= std::min(reel + 1, numberOfReels - 1); ++x) {
    for (int y = std::max(row - 1, 0); y <= std::min(row + 1, numberOfRows - 1); ++y) {
      WildLanding& near = wildLandings[x][y];
      if (near != WildLanding::BigWild) near = WildLanding::BigWildSplash;
    }
  }
}

void DavuZivoSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return reel == 2 ? 4.0f : 8.0f; });
}

// Only lines are tallied again: a bonus symbol under a wild has triggered all the same.
void DavuZivoSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  if (!HasDrops()) return;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (wildLandings[reel][row] != WildLanding::NoWild) SetSymbol(reel, row, SYMBOL_WILD);
    }
  }
  TallyLines();
}

void DavuZivoSlotMachine::LogSample() {
  SlotMachine::LogSample();
  sample.Count(Str(spinType == SpinType::FREESPIN ? "FG " : "MG ", wildCountRoll, " drops"),
               finalCreditPayout);
}

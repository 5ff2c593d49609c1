#include "machines/PrairieWireOffice/TelegraphSlotMachine.h"

#include <algorithm>

#include "core/Text.h"

REGISTER_MACHINE(Telegraph, TelegraphSlotMachine)

void TelegraphSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  wildReelRollerMG = data().Weights("wildReelRollerMG");
  wildReelRollerFG = data().Weights("wildReelRollerFG");
  for (const Json& set : data().Table("wildReelSets").Items()) {
    wildReelSets.emplace_back(set.AsText());
  }
}

PerReel<bool> TelegraphSlotMachine::DrawnWildReels() const {
  const std::string& set = wildReelSets.at(wildReelsIndex);
  PerReel<bool> wild{};
  for (int reel = 0; reel < numberOfReels; ++reel) wild[reel] = set.at(reel) == 'w';
  return wild;
}

PerReel<bool> TelegraphSlotMachine::ComingWildReels() const {
  const bool known = ShowTelegraph() && NextToken() != SpinType::FREESPIN;
  return known ? DrawnWildReels() : PerReel<bool>{};
}

void TelegraphSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  if (spinType == SpinType::FREESPIN) {
    wildReelsIndex = wildReelRollerFG.roll();
  } else if (spinType == SpinType::NORMAL && PlayPriceForBetLevel(spinBetLevel) != lastBet) {
    wildReelsIndex = wildReelRollerMG.roll();
  }
  wildReelsTelegraph = DrawnWildReels();
}

void TelegraphSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    FillReel(reel, DrawStop(reel, debugResults));
    if (wildReelsTelegraph[reel]) FillReel(reel, SYMBOL_WILD);
  }
  CountSymbols();
}

void TelegraphSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return 2.0f * static_cast<float>(reel); });
}

void TelegraphSlotMachine::RunMachinePayout() {
  SlotMachine::RunMachinePayout();
  if (spinType != SpinType::NORMAL) return;
  lastBet = PlayPriceForBetLevel(spinBetLevel);
  wildReelsIndex = wildReelRollerMG.roll();
}

void TelegraphSlotMachine::CarryOver(Luggage& each) {
  each(wildReelsIndex)(lastBet);
  wildReelsIndex = std::clamp(wildReelsIndex, 0, static_cast<int>(wildReelSets.size()) - 1);
}

void TelegraphSlotMachine::AddFreespinScatter() {
  PlantSymbols(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels);
}

void TelegraphSlotMachine::LogSample() {
  SlotMachine::LogSample();
  sample.Count(Str(spinType == SpinType::FREESPIN ? "FG " : "MG ", wildReelSets[wildReelsIndex]),
               finalCreditPayout);
}

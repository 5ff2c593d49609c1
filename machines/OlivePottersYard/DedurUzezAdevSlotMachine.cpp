/*
 * Draws each reel's stop from weighted strips and lets a wild count for as many ways as the wedge
 * drawn for it says. InitMachineData has to run first, since it fills the rollers and wedge values
 * that the later methods index. TallyWays rolls one wedge before the base class tallies, and
 * WaysOfCell answers with that wedge's value for a wild cell, so all wilds of one tally share it.
 */
#include "machines/OlivePottersYard/DedurUzezAdevSlotMachine.h"

#include "core/Text.h"
#include "game/engine/machine/Ways.h"

REGISTER_MACHINE(DedurUzezAdev, DedurUzezAdevSlotMachine)

void DedurUzezAdevSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  for (int strip = 0; strip < std::ssize(reelsData); ++strip) {
    // Pushed in the order of the strips, so a roller's index is its strip's number, which
    // SetSlotResults counts on.
    reelWeightRollers.push_back(data().Weights(Str("stops", strip)));
  }
  for (const Json& value : data().Table("wildValues").Items()) wildValues.push_back(value.AsInt());
  wildValueRoller = data().Weights("wildValueRoller");
}

void DedurUzezAdevSlotMachine::InitLinePageInfo() {
  const int ways = CountWays(*this);
  const std::string title = Format(host().Localize("ways_pay", {}), {ways});
  for (const Json& page : data().Table("waysPages").Items()) {
    paytableLineInfo.push_back(
        {0, 0, host().Localize(page["key"].AsText(), page["text"].AsText()), title});
  }
}

void DedurUzezAdevSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    // The strips lie set after set with one for each reel. With three reels, reel 2 of set 1 takes
    // roller 1 * 3 + 2 = 5.
    RandomSet& weights = reelWeightRollers[currentReelData * numberOfReels + reel];
    FillReel(reel, DrawStop(reel, debugResults, &weights));
  }
  CountSymbols();
}

void DedurUzezAdevSlotMachine::TallyWays() {
  wildIndex = wildValueRoller.roll();
  SlotMachine::TallyWays();
  fullWinningLines.clear();  // every win here is over all reels
}

int DedurUzezAdevSlotMachine::WaysOfCell(int reel, int row, Symbol symbol) const {
  if (IsWild(slotResults[reel][row])) return wildValues[wildIndex];
  return SlotMachine::WaysOfCell(reel, row, symbol);
}

void DedurUzezAdevSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, {},
                [](int reel, int) { return 2.0f * static_cast<float>(reel); });
}

void DedurUzezAdevSlotMachine::AddMinigameScatter() { PlantSymbols(SYMBOL_WILD, 1, {1}); }

void DedurUzezAdevSlotMachine::LogSample() {
  SlotMachine::LogSample();
  if (numWildSymbols == 0) return;
  sample.Count(spinType == SpinType::FREESPIN ? "FG wild feature" : "wild feature",
               finalCreditPayout);
}

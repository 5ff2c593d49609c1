#include "machines/RainyDoubleDecker/DoubleTroubleSlotMachine.h"

REGISTER_MACHINE(DoubleTrouble, DoubleTroubleSlotMachine)

static constexpr int kSpinsForASet = 10, kSpinsForARetrigger = 5;

void DoubleTroubleSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  // The second half of its lines are those of the free spins.
  const auto half = lineStrings.begin() + std::ssize(lineStrings) / 2;
  freespinLineStrings.assign(half, lineStrings.end());
  lineStrings.erase(half, lineStrings.end());
}

void DoubleTroubleSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  spinLineLevel = numberOfLines();  // the price is fixed, so all of them play
}

void DoubleTroubleSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    FillReel(reel, DrawStop(reel, debugResults));
    stopsBottom[reel] = DrawStop(reel, debugResults);
    for (int row = FIRST_BOTTOM_ROW; row < numberOfRows && !IsFused(); ++row) {
      slotResults[reel][row] = GetBlurSymbol(reel, stopsBottom[reel] + row - FIRST_BOTTOM_ROW);
    }
  }
  CountSymbols();
}

// Below the window the bottom set's strip goes on.
Symbol DoubleTroubleSlotMachine::GetSymbol(int reel, int row) const {
  if (IsFused()) return SlotMachine::GetSymbol(reel, row);
  return row < FIRST_BOTTOM_ROW ? GetTopSymbol(reel, row) : GetBotSymbol(reel, row);
}

Symbol DoubleTroubleSlotMachine::GetTopSymbol(int reel, int row) const {
  if (row >= 0 && row < FIRST_BOTTOM_ROW) return slotResults[reel][row];
  return GetBlurSymbol(reel, stops[reel] + row);
}

Symbol DoubleTroubleSlotMachine::GetBotSymbol(int reel, int row) const {
  if (row >= FIRST_BOTTOM_ROW && row < numberOfRows) return slotResults[reel][row];
  return GetBlurSymbol(reel, stopsBottom[reel] + row - FIRST_BOTTOM_ROW);
}

// At each tally, since an edit of the grid doesn't know the sets apart.
void DoubleTroubleSlotMachine::CountSets() {
  numWildSymbols = numWildSymbolsBottom = numFreespinSymbols = numFreespinSymbolsBottom = 0;
  for (int row = 0; row < numberOfRows; ++row) {
    int& wilds = IsInBottomSet(row) ? numWildSymbolsBottom : numWildSymbols;
    int& triggers = IsInBottomSet(row) ? numFreespinSymbolsBottom : numFreespinSymbols;
    for (int reel = 0; reel < numberOfReels; ++reel) {
      wilds += slotResults[reel][row] == SYMBOL_WILD;
      triggers += slotResults[reel][row] == SYMBOL_FREESPIN;
    }
  }
}

void DoubleTroubleSlotMachine::TallyLines() {
  SlotMachine::TallyLines();
  if (spinType == SpinType::FREESPIN) fullWinningLines.clear();  // paid, but not announced
}

void DoubleTroubleSlotMachine::TallyFreespinFeature() {
  CountSets();
  const bool top = numFreespinSymbols >= freespinSymbolsToTrigger;
  const bool bottom = numFreespinSymbolsBottom >= freespinSymbolsToTrigger;
  const bool isFree = spinType == SpinType::FREESPIN;
  freespinHitCreditValue = 0;
  freespinsGained = (top + bottom) * (isFree ? kSpinsForARetrigger : kSpinsForASet);
  freespinFeatureTriggered = freespinsGained > 0 && !isFree;
  anyFeatureHit |= freespinFeatureTriggered;
  for (int row = 0; row < numberOfRows; ++row) {
    if (!(IsInBottomSet(row) ? bottom : top)) continue;
    for (int reel = 0; reel < numberOfReels; ++reel) {
      if (slotResults[reel][row] != SYMBOL_FREESPIN) continue;
      slotWinningSymbols.Add(reel, row);
      scatterWinningSymbols.Add(reel, row);
    }
  }
}

// A reel spins longer for each set that lacks only its "bo".
void DoubleTroubleSlotMachine::SetNearHit() {
  if (IsFused()) return;
  int found[2] = {};
  for (int reel : data().freeSpins.reels) {
    for (int count : found) {
      if (count < freespinSymbolsToTrigger - 1) continue;
      ReelSpinModifier& modifier = reelSpinModifiers[reel];
      modifier.effect = ReelSpinEffect::FEATURE;
      modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
      modifier.timeMultiplier += static_cast<float>(count);
    }
    for (int row = 0; row < numberOfRows; ++row) {
      if (slotResults[reel][row] != SYMBOL_FREESPIN) continue;
      excitedSymbols.Add(reel, row);
      ++found[IsInBottomSet(row)];
    }
  }
}

void DoubleTroubleSlotMachine::AddFreespinScatter() {
  if (IsFused()) return;
  for (CountSets(); numFreespinSymbols < freespinSymbolsToTrigger;) {
    const int reel = RandomSet::singleInRange(data().freeSpins.reels);
    SetSymbol(reel, RandomSet::singleInRange(0, FIRST_BOTTOM_ROW - 1), SYMBOL_FREESPIN);
  }
}

void DoubleTroubleSlotMachine::LogSample() {
  SlotMachine::LogSample();
  if (freespinsGained <= kSpinsForASet) return;
  ++sample.mg.priTrigs;  // one for each set
  sample.Count("both sets at once");
}

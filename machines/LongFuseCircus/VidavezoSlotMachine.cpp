#include "machines/LongFuseCircus/VidavezoSlotMachine.h"

#include <algorithm>

#include "game/engine/machine/StaffGrid.h"

REGISTER_MACHINE(Vidavezo, VidavezoSlotMachine)

FILL_SLOTS { StaffGrid::Add("wildsAdded", &VidavezoSlotMachine::wildsAdded); }

namespace {

constexpr int kFirstFuseReel = 1;  // neither bonus symbols nor wilds come before it
constexpr int kWildsPerBonus = 2;
constexpr float kFuseSuspense = 5;

}  // namespace

void VidavezoSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  wildsAdded.Clear();
}

void VidavezoSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    FillReel(reel, DrawStop(reel, debugResults), Keep::LockedCells);
    for (int row = 0; row < numberOfRows; ++row) {
      if (symbolsLocked.Has(reel, row)) slotResults[reel][row] = SYMBOL_WILD;
    }
  }
  CountSymbols();
}

// Whether they trigger is known only when the reels stand.
void VidavezoSlotMachine::TallyFreespinFeature() {
  freespinsGained = 0;
  freespinHitCreditValue = 0;
  freespinFeatureTriggered = false;
  MarkScatters(SYMBOL_FREESPIN);
}

void VidavezoSlotMachine::SetNearHit() {
  if (spinType != SpinType::NORMAL) return;
  int seen = 0;
  for (int reel = kFirstFuseReel; reel < numberOfReels; ++reel) {
    if (seen >= FuseLeft()) {
      ReelSpinModifier& modifier = reelSpinModifiers[reel];
      modifier.effect = ReelSpinEffect::FEATURE;
      modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
      modifier.timeMultiplier += kFuseSuspense;
    }
    for (int row = 0; row < numberOfRows; ++row) {
      if (slotResults[reel][row] != SYMBOL_FREESPIN) continue;
      excitedSymbols.Add(reel, row);
      ++seen;
    }
  }
}

void VidavezoSlotMachine::ActuateResults() {
  if (spinType != SpinType::FREESPIN) return BurnFuse();
  AddWilds();
  if (NextToken() == SpinType::FREESPIN) return;
  fuseProgress = 0;
  symbolsLocked.Clear();
}

void VidavezoSlotMachine::BurnFuse() {
  wildsToAdd = 0;
  const int steps = std::min(numFreespinSymbols, FuseLeft());
  featurePaid += spinBetLevel * steps;
  fuseProgress += steps;
  if (FuseLeft() == 0) StartFreeSpins();
}

void VidavezoSlotMachine::StartFreeSpins() {
  freespinFeatureTriggered = anyFeatureHit = true;
  startingFreespinCount = freespinsGained = data().freeSpinAwards.front();
  freespinRetryCount = 0;
  wildsToAdd = kWildsPerBonus * numFreespinSymbols;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      symbolsLocked.Set(reel, row, slotResults[reel][row] == SYMBOL_FREESPIN);
    }
  }
  const Decimal average = featurePaid / fuseLength;
  featureBetLevel = average.Round(0);
  if (featureBetLevel.IsZero()) featureBetLevel = average;  // or small bets would win nothing
  featurePaid = 0;
  InsertToken(SpinType::FREESPIN, featureBetLevel, freespinsGained);
}

void VidavezoSlotMachine::AddWilds() {
  for (int i = 0; i < wildsToAdd; ++i) {
    const int reel = RandomSet::singleInRange(kFirstFuseReel, numberOfReels - 1);
    const int row = RandomSet::singleInRange(0, numberOfRows - 1);
    SetSymbol(reel, row, SYMBOL_WILD);
    wildsAdded.Add(reel, row);
  }
  TallyLines();
}

// As many wilds stay as the first time, in new places.
void VidavezoSlotMachine::RetryFreespins() {
  if (freespinRetryCount > 0) return;
  SlotMachine::RetryFreespins();
  fuseProgress = fuseLength;
  RandomSet reels;
  reels.addIntRange(kFirstFuseReel, numberOfReels - 1);
  for (int reel : reels.stream(wildsToAdd / kWildsPerBonus)) {
    const int row = RandomSet::singleInRange(0, numberOfRows - 1);
    symbolsLocked.Add(reel, row);
    SetSymbol(reel, row, SYMBOL_FREESPIN);
  }
}

// What is planted burns like any other, but never the last step.
void VidavezoSlotMachine::SetFreespinNearMiss() {
  if (spinType == SpinType::FREESPIN) return;
  PlantSymbols(SYMBOL_FREESPIN, FuseLeft() - 1, data().freeSpins.reels);
}

void VidavezoSlotMachine::AddFreespinScatter() {
  if (spinType == SpinType::FREESPIN) return;
  featurePaid = spinBetLevel * fuseLength;
  fuseProgress = fuseLength;
  std::vector<int> reels = data().freeSpins.reels;
  reels.resize(RandomSet::singleInRange(3, 4));
  PlantSymbols(SYMBOL_FREESPIN, numberOfReels, reels);
}

void VidavezoSlotMachine::InsertSessionData(Json& summary) const {
  summary.Set("Vidavezo fuse progress", Decimal(fuseProgress) / fuseLength);
}

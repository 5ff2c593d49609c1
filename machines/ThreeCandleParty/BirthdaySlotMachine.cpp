/*
 * Reads the feature sets, draws one of them when free spins are triggered, and rolls that set's
 * multiplier for free spins with two wilds or more. The count of spins stays at 0 from the tally
 * until SetFinalPayout, so SelectFeatureSet can replace the drawn set in between.
 */
#include "machines/ThreeCandleParty/BirthdaySlotMachine.h"

#include <algorithm>

#include "game/engine/machine/SamplersChoice.h"

REGISTER_MACHINE(ZuzovozaDuduz, BirthdaySlotMachine)

void BirthdaySlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  for (const Json& set : data().Table("featureSets").Items()) {
    spinCounts.push_back(set["spins"].AsInt());
    std::vector<int>& values = wildMultipliersValues.emplace_back();
    RandomSet& roller = wildMultipliers.emplace_back(true);
    for (const Json& multiplier : set["multipliers"].Items()) {
      values.push_back(multiplier["times"].AsInt());
      roller.add(values.back(), multiplier["weight"].AsInt());
    }
  }
}

void BirthdaySlotMachine::SelectFeatureSet(int num) {
  selectedFeatureSet = std::clamp(num, 0, LastSet());
}

void BirthdaySlotMachine::TallyFreespinFeature() {
  SlotMachine::TallyFreespinFeature();
  if (freespinFeatureTriggered) {
    // The draw stands unless SelectFeatureSet overrules it before the payout.
    selectedFeatureSet =
        sampling ? SamplersChoice::Of(LastSet() + 1) : RandomSet::singleInRange(0, LastSet());
    freespinsGained = 0;  // not known before the choice
  } else if (freespinsGained > 0) {
    // Spins won without a new trigger take the count of the set in play, not the base class's
    // number.
    freespinsGained = spinCounts[selectedFeatureSet];
  }
}

void BirthdaySlotMachine::SetMultiplier() {
  const bool isMultiplied = spinType == SpinType::FREESPIN && numWildSymbols >= 2;
  creditWinningsMult = isMultiplied ? wildMultipliers[selectedFeatureSet].roll() : 1;
}

void BirthdaySlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, {},
                [](int reel, int) { return 2.0f * static_cast<float>(reel); });
}

void BirthdaySlotMachine::SetFinalPayout() {
  // The count must be set before the results are actuated, which happens here because the
  // ActuateResults override is empty.
  if (freespinFeatureTriggered) freespinsGained = spinCounts[selectedFeatureSet];
  SlotMachine::ActuateResults();
  SlotMachine::SetFinalPayout();
}

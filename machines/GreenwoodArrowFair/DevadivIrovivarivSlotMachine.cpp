/*
 * Settles stacked scatters and the multiplier that grows over a set of free spins. PrepMachine
 * puts freespinScatterMult back to 1 on any spin that isn't free. In a free spin ActuateResults
 * raises it and applies it to scatterCreditValue, which TallyScatter must have set by then.
 */
#include "machines/GreenwoodArrowFair/DevadivIrovivarivSlotMachine.h"

#include "core/Random.h"

REGISTER_MACHINE(DevadivIrovivariv, DevadivIrovivarivSlotMachine)

auto DevadivIrovivarivSlotMachine::GetMultiplierUpSymbols() const -> std::vector<SymbolIndex> {
  std::vector<SymbolIndex> found;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (slotResults[reel][row] == SYMBOL_MINIGAME) found.push_back({reel, row});
    }
  }
  return found;
}

void DevadivIrovivarivSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  if (spinType != SpinType::FREESPIN) freespinScatterMult = 1;
}

// Three pay half a bet, which a table of whole numbers can't hold.
void DevadivIrovivarivSlotMachine::TallyScatter() {
  if (numScatterSymbols != 3) return SlotMachine::TallyScatter();
  // A bet level of 10 with a payout multiplier of 1 pays 5. The base tally is skipped here, so the
  // scatters are marked by hand.
  scatterCreditValue = spinBetLevel * scatterPayoutMult() / 2;
  MarkScatters(SYMBOL_SCATTER);
}

void DevadivIrovivarivSlotMachine::SetNearHit() {
  if (spinType == SpinType::FREESPIN) return;
  int found = 0;
  // Reels 0 to 3 are always looked at. Reel 4 needs one bonus symbol found before it, otherwise
  // the loop ends there.
  for (int reel = 0; reel < numberOfReels && found >= reel - 3; ++reel) {
    if (found >= 2) {
      ReelSpinModifier& modifier = reelSpinModifiers[reel];
      modifier.effect = ReelSpinEffect::FEATURE;
      modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
      // Two found add 10, three add 15.
      modifier.timeMultiplier += 5.f * static_cast<float>(found);
    }
    for (int row = 0; row < numberOfRows; ++row) {
      if (slotResults[reel][row] != SYMBOL_FREESPIN) continue;
      excitedSymbols.Add(reel, row);
      ++found;
    }
  }
}

void DevadivIrovivarivSlotMachine::ActuateResults() {
  if (spinType == SpinType::FREESPIN) {
    if (numFreespinSymbols == 2) {
      freespinsGained = 1;
      MarkScatters(SYMBOL_FREESPIN);
      if (sampling) sample.Count("one more free spin");
    }
    // Raised before it is applied, so this spin's own symbols count: from 2, three symbols make 5,
    // and a pay of 10 becomes 50.
    freespinScatterMult += numMinigameSymbols;
    scatterCreditValue *= freespinScatterMult;
  }
  SlotMachine::ActuateResults();
}

void DevadivIrovivarivSlotMachine::RetryFreespins() {
  if (freespinRetryCount < 1) freespinScatterMult = 1;
  SlotMachine::RetryFreespins();
}

// Two or three bonus symbols in a free spin.
void DevadivIrovivarivSlotMachine::AddFeature3() {
  if (spinType != SpinType::FREESPIN) return;
  PlantSymbols(SYMBOL_FREESPIN, numberOfReels,
               Random::Looks().Next(2) == 0 ? std::vector{1, 2} : std::vector{1, 2, 3});
}

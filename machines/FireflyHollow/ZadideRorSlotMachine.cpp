/*
 * Makes the multiplier grow in the course of a set of free spins. OneTimeSpinPrep counts the
 * spins, and SetMultiplier turns the count into the multiplier. A trigger sets the cap from the
 * number of its symbols and starts the count again.
 */
#include "machines/FireflyHollow/ZadideRorSlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(ZadideRor, ZadideRorSlotMachine)

void ZadideRorSlotMachine::OneTimeSpinPrep() {
  freespinNumber = spinType == SpinType::FREESPIN ? freespinNumber + 1 : 0;
}

void ZadideRorSlotMachine::TallyFreespinFeature() {
  SlotMachine::TallyFreespinFeature();
  if (!freespinFeatureTriggered) return;
  freespinMaxMult = numFreespinSymbols;
  freespinNumber = 0;
}

void ZadideRorSlotMachine::SetMultiplier() {
  SlotMachine::SetMultiplier();
  if (spinType != SpinType::FREESPIN) return;
  creditWinningsMult = FreeSpinMultiplier();
}

int ZadideRorSlotMachine::FreeSpinMultiplier() const {
  // Integer division makes the steps: spins 1 to 5 give 2, as (5 + 9) / 5 is 2, and spin 6 gives
  // 15 / 5 = 3.
  return std::min((freespinNumber + 9) / 5, freespinMaxMult);
}

void ZadideRorSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, {},
                [](int, int found) { return 2.0f * static_cast<float>(found); });
}

void ZadideRorSlotMachine::SetFreespinNearMiss() {
  if (spinType == SpinType::FREESPIN) return;
  PlantSymbols(SYMBOL_FREESPIN, freespinSymbolsToTrigger - 1, {0, 1, 2, 3, 4});
}

void ZadideRorSlotMachine::RetryFreespins() {
  SlotMachine::RetryFreespins();
  freespinNumber = 0;
}

/*
 * Rules of a machine whose scatters stay locked from spin to spin. The tally turns the number of
 * scatters into a prize, and ActuateResults then moves the countdown that decides whether they
 * stay locked.
 */
#include "machines/BlueWallGeckos/ZiraderSlotMachine.h"

REGISTER_MACHINE(Zirader, ZiraderSlotMachine)

void ZiraderSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  for (const Json& prize : data().Table("scatterPayouts").Items()) {
    scatterPayouts.push_back(prize.AsInt());
  }
}

void ZiraderSlotMachine::AddMinigameScatter() {
  for (int i = 0; i < 2; ++i) {
    const int reel = RandomSet::singleInRange(0, numberOfReels - 1);
    SetSymbol(reel, RandomSet::singleInRange(0, numberOfRows - 1), SYMBOL_MINIGAME);
  }
}

// A prize, not a feature: outcome control judges the spin by its pay alone.
void ZiraderSlotMachine::TallyMinigameFeature() {
  minigameHitCreditValue = 0;
  const int beyond = numMinigameSymbols - minigameSymbolsToTrigger;
  if (beyond < 0) return;
  minigameHitCreditValue = spinBetLevel * scatterPayouts.at(beyond) * scatterPayoutMult();
  MarkScatters(SYMBOL_MINIGAME);
}

void ZiraderSlotMachine::ActuateResults() {
  constexpr int kStickySpins = 5;
  SlotMachine::ActuateResults();
  if (numMinigameSymbols >= minigameSymbolsToTrigger) {
    spinsTilUnlock = 0;
  } else if (spinsTilUnlock > 0) {
    --spinsTilUnlock;
  } else if (numMinigameSymbols > 0) {
    // The spin that starts the hold isn't counted: it sets 5, the next five go 4, 3, 2, 1, 0
    // unless a win ends it sooner, and at 0 the cells come free. Scatters showing on that last
    // spin start no new hold.
    spinsTilUnlock = kStickySpins;
  }
  UnlockSymbols();
  if (spinsTilUnlock > 0) LockSymbols(SYMBOL_MINIGAME);
}

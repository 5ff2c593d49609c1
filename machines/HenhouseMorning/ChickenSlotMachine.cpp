/*
 * Keeps the multiplier that grows through the free spins. SetMultiplier applies freegameMult to a
 * free spin, and ActuateResults then raises it for the next, so the value a spin pays with must be
 * taken before its results are actuated.
 */
#include "machines/HenhouseMorning/ChickenSlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(Chicken, ChickenSlotMachine)

void ChickenSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  bonusPrizeRoller_ = data().Weights("prizes", false);
  bonusOtherPrizes.resize(bonusPrizeRoller_.count() - 1);
}

void ChickenSlotMachine::TallyMinigameFeature() {
  bonusPrizeTriggered = minigameFeatureTriggered = false;
  bonusPrize = minigameHitCreditValue = minigameCreditValue = 0;
}

void ChickenSlotMachine::SetMultiplier() {
  creditWinningsMult = spinType == SpinType::FREESPIN ? freegameMult : 1;
}

void ChickenSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return 5.0f * static_cast<float>(reel); });
}

void ChickenSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  // A trigger in the base game leaves 1; the free spins then pay 1, 2, 3 and so on, and 10 from
  // the tenth on, as long as no new trigger sets it back.
  if (freespinFeatureTriggered) freegameMult = 1;
  if (spinType == SpinType::FREESPIN) freegameMult = std::min(freegameMult + 1, kHighestMult);
}

void ChickenSlotMachine::SetFinalPayout() {
  minigameFeatureTriggered = bonusPrizeTriggered;
  SlotMachine::SetFinalPayout();
}

void ChickenSlotMachine::RetryFreespins() {
  // A retry after the first keeps the multiplier that has been reached.
  if (freespinRetryCount < 1) freegameMult = 1;
  SlotMachine::RetryFreespins();
}

void ChickenSlotMachine::AddMinigameScatter() {
  if (spinType != SpinType::FREESPIN)
    PlantSymbols(SYMBOL_FREESPIN, freespinSymbolsToTrigger, {0, 1});
}

void ChickenSlotMachine::SetFreespinNearMiss() {
  if (spinType == SpinType::FREESPIN) return;
  // One symbol short of the trigger.
  PlantSymbols(SYMBOL_FREESPIN, freespinSymbolsToTrigger - 1, {2, 0});
}

/*
 * Rolls a value for each coin and pays their sum when a collector shows with them. The tally
 * stores the values in coinResults, from which the reels handler labels the coins, so the figures
 * on screen are the ones that were added up. The roller must be set up by InitMachineData before
 * the first tally.
 */
#include "machines/PloughedFieldHoard/BuriedTreasureSlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(BuriedTreasure, BuriedTreasureSlotMachine)

void BuriedTreasureSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  coinValueRoller = data().Weights("coinValues");
}

// A coin has its value from a spin, so the machine opens without any.
void BuriedTreasureSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  SlotMachine::SetSlotResults(debugResults);
  if (spinType != SpinType::NONE) return;
  for (auto& reel : slotResults) std::ranges::replace(reel, SYMBOL_SCATTER, lineSymbols.front());
}

void BuriedTreasureSlotMachine::TallyMinigameFeature() {
  const Decimal bet = spinBetLevel * scatterPayoutMult();
  Decimal sum;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      // Every cell is cleared first, so no value survives from the previous spin.
      Decimal& value = coinResults[reel][row] = 0;
      if (slotResults[reel][row] != SYMBOL_SCATTER) continue;
      // If the bet works out at 50 credits and the roll gives 3, the coin is worth 150.
      value = bet * coinValueRoller.roll();
      sum += value;
    }
  }
  minigameFeatureTriggered =
      numMinigameSymbols >= minigameSymbolsToTrigger && numScatterSymbols > 0;
  minigameCreditValue = 0;
  // Without a collector the sum pays nothing, but the values stay in coinResults for display.
  minigameHitCreditValue = minigameFeatureTriggered ? sum : 0;
  if (!minigameFeatureTriggered) return;
  MarkScatters(SYMBOL_SCATTER);
  MarkScatters(SYMBOL_MINIGAME);
  anyFeatureHit = true;
}

void BuriedTreasureSlotMachine::SetNearHit() {
  constexpr int kCoinsWorthWaitingFor = 4;
  if (numScatterSymbols < kCoinsWorthWaitingFor) return;
  ReelSpinModifier& last = reelSpinModifiers[numberOfReels - 1];
  last.effect = ReelSpinEffect::FEATURE;
  last.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
  last.timeMultiplier += 5;
}

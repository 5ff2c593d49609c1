/*
 * Runs free spins that gather further free-spin symbols. TallyFreespinFeature marks the symbols,
 * ActuateResults adds them to accumulatedFreespinSymbols and grants spins, and SetMultiplier reads
 * the multiplier from that count.
 */
#include "machines/AuroraWolves/RerudUveSlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(RerudUve, RerudUveSlotMachine)

namespace {

constexpr int kThresholds[] = {3, 8, 13};  // each adds spins
constexpr int kSpinsAdded = 2;

}  // namespace

void RerudUveSlotMachine::TallyFreespinFeature() {
  if (spinType == SpinType::NORMAL || spinType == SpinType::BONUS) {
    accumulatedFreespinSymbols = 0;
    SlotMachine::TallyFreespinFeature();
    return;
  }
  // ActuateResults adds to freespinsGained, so the last spin's gain has to be cleared first.
  freespinsGained = 0;
  freespinHitCreditValue = 0;
  freespinFeatureTriggered = false;
  MarkScatters(SYMBOL_FREESPIN);  // collected
}

void RerudUveSlotMachine::ActuateResults() {
  if (spinType == SpinType::FREESPIN) {
    const int before = accumulatedFreespinSymbols;
    const int after = before + numFreespinSymbols;
    for (int threshold : kThresholds) {
      // Looks at both sides, so a threshold pays once: from 2 to 9 passes 3 and 8 and adds 4
      // spins.
      if (before < threshold && after >= threshold) freespinsGained += kSpinsAdded;
    }
    accumulatedFreespinSymbols = std::min(after, kThresholds[2]);
  }
  SlotMachine::ActuateResults();
}

void RerudUveSlotMachine::SetMultiplier() {
  SlotMachine::SetMultiplier();
  if (spinType != SpinType::FREESPIN) return;
  // 0 to 2 gives 1, 3 to 7 gives 2, and 8 or more gives 3. These limits repeat the first two of
  // kThresholds.
  creditWinningsMult = accumulatedFreespinSymbols < 3 ? 1 : accumulatedFreespinSymbols < 8 ? 2 : 3;
}

void RerudUveSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger);
  ExciteTrigger(SYMBOL_MINIGAME, minigameSymbolsToTrigger, data().miniGame.reels);
}

void RerudUveSlotMachine::RetryFreespins() {
  SlotMachine::RetryFreespins();
  accumulatedFreespinSymbols = 0;
}

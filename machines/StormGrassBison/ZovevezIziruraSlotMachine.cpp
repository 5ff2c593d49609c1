#include "machines/StormGrassBison/ZovevezIziruraSlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(ZovevezIzirura, ZovevezIziruraSlotMachine)

void ZovevezIziruraSlotMachine::SetMultiplier() {
  SlotMachine::SetMultiplier();
  if (spinType != SpinType::FREESPIN) return;
  for (int wild = 0; wild < numWildSymbols; ++wild) IncreaseMultiplier(kWildFactor);
}

void ZovevezIziruraSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int, int found) { return 5.0f * static_cast<float>(found); });
}

bool ZovevezIziruraSlotMachine::IsMiss() const {
  return (spinType == SpinType::NORMAL || spinType == SpinType::BONUS) &&
         !freespinFeatureTriggered && jackpotCreditValue.IsZero() &&
         std::ranges::all_of(lineCreditValues, &Decimal::IsZero);
}

// The payback doesn't end the run.
void ZovevezIziruraSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  if (spinBetLevel != missBetLevel) numMisses = 0;
  missBetLevel = spinBetLevel;
  numMisses = IsMiss() ? numMisses + 1 : 0;
  if (numMisses >= kMissesForPayback) {
    minigameHitCreditValue = kPaybackPrices * PlayPriceForBetLevel(spinBetLevel);
  }
}

void ZovevezIziruraSlotMachine::LogSample() {
  minigameFeatureTriggered = minigameHitCreditValue.Sign() > 0;
  SlotMachine::LogSample();
}

void ZovevezIziruraSlotMachine::AddMinigameScatter() {
  if (spinType != SpinType::FREESPIN) SetLoss();
}

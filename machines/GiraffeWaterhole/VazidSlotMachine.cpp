#include "machines/GiraffeWaterhole/VazidSlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(Vazid, VazidSlotMachine)

void VazidSlotMachine::AddMinigameScatter() {
  if (respinFeatureSpins < 1) Stack(0, respinFeatureSymbol);
}

// A planted symbol must not break the stack, nor what looks like the start of one.
void VazidSlotMachine::AddNearMisses() {
  const auto& first = slotResults[0];
  if (first[0] == respinFeatureSymbol || first[numberOfRows - 1] == respinFeatureSymbol) return;
  SlotMachine::AddNearMisses();
}

void VazidSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return 5.0f * static_cast<float>(reel); });
}

void VazidSlotMachine::ActuateResults() {
  constexpr int kRespins = 2;
  if (respinFeatureSpins < 1 && IsStacked(0, respinFeatureSymbol)) {
    reelsLocked[0] = true;
    respinFeatureSpins = 1 + kRespins;
    if (spinType == SpinType::NORMAL || spinType == SpinType::BONUS) {
      lastWin = 0;
      InsertToken(SpinType::RESPIN, spinBetLevel, kRespins);
    }
  }
  if (respinFeatureSpins > 1) {
    LockSymbols(respinFeatureSymbol);
    LockSymbols(SYMBOL_WILD);
    slotWinningSymbols.Clear();
    scatterWinningSymbols.Clear();
    fullWinningLines.clear();
    std::ranges::fill(lineCreditValues, Decimal());
    freespinFeatureTriggered = false;
    freespinsGained = 0;
    freespinHitCreditValue = 0;
  }
  SlotMachine::ActuateResults();
}

void VazidSlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  if (respinFeatureSpins < 1) return;
  if (--respinFeatureSpins == 0) {
    UnlockSymbols();
  } else if (spinType == SpinType::FREESPIN) {
    InsertToken(SpinType::FREESPIN, spinBetLevel, 1);
  }
}

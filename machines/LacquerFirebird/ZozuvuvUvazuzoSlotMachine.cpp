#include "machines/LacquerFirebird/ZozuvuvUvazuzoSlotMachine.h"

REGISTER_MACHINE(ZozuvuvUvazuzo, ZozuvuvUvazuzoSlotMachine)

int ZozuvuvUvazuzoSlotMachine::MultiplierAfter(int multiplier) const {
  for (int step : {2, 3, 5, 8}) {
    if (step > multiplier) return step;
  }
  return multiplier;
}

void ZozuvuvUvazuzoSlotMachine::SetMultiplier() {
  creditWinningsMult = spinType == SpinType::FREESPIN ? currentFreespinMult_ : 1;
}

void ZozuvuvUvazuzoSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, {},
                [](int reel, int) { return 2.0f * static_cast<float>(reel); });
}

void ZozuvuvUvazuzoSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  if (freespinFeatureTriggered) currentFreespinMult_ = 1;
}

void ZozuvuvUvazuzoSlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  if (spinType == SpinType::FREESPIN && finalCreditPayout.Sign() > 0) {
    currentFreespinMult_ = MultiplierAfter(currentFreespinMult_);
  }
}

void ZozuvuvUvazuzoSlotMachine::RetryFreespins() {
  if (freespinRetryCount == 0) currentFreespinMult_ = 1;
  SlotMachine::RetryFreespins();
}

#include "game/machines/locks/RurirOvizuSlotMachine.h"

REGISTER_MACHINE(RurirOvizu, RurirOvizuSlotMachine)
REGISTER_MACHINE(DazirAdoved, DazirAdovedSlotMachine)

void RurirOvizuSlotMachine::PrepMachine() {
  constexpr int kRespinStrips = 1;
  SlotMachine::PrepMachine();
  if (spinType == SpinType::RESPIN) currentReelData = kRespinStrips;
}

void RurirOvizuSlotMachine::AddMinigameScatter() {
  if (spinType == SpinType::FREESPIN || spinType == SpinType::RESPIN) return;
  for (int reel : kWildReels) {
    if (WildsForRespin() == kBothReelsWild) {
      Stack(reel, SYMBOL_WILD);
    } else if (!HasSymbolInReel(SYMBOL_WILD, reel)) {
      SetSymbol(reel, RandomSet::singleInRange(0, numberOfRows - 1), SYMBOL_WILD);
    }
  }
}

void RurirOvizuSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, {},
                [](int reel, int) { return 3.0f * static_cast<float>(reel); });
}

void RurirOvizuSlotMachine::ActuateResults() {
  if (spinType == SpinType::NORMAL) {
    if (numWildSymbols >= WildsForRespin() && !freespinFeatureTriggered) {
      InsertToken(SpinType::RESPIN, spinBetLevel, 1);
      HoldWilds();
    }
  } else if (spinType == SpinType::RESPIN) {
    UnlockSymbols();
  } else if (spinType == SpinType::FREESPIN) {
    if (freespinRespins > 0) {
      if (--freespinRespins == 0) UnlockSymbols();
    } else if (numWildSymbols >= kBothReelsWild) {
      freespinRespins = kFreespinRespins;
      InsertToken(SpinType::FREESPIN, spinBetLevel, freespinRespins);
      HoldWilds();
    }
    freeGameRespin = freespinRespins > 0;
  }
  SlotMachine::ActuateResults();
}

void DazirAdovedSlotMachine::PrepMachine() {
  RurirOvizuSlotMachine::PrepMachine();
  reelsExpanding = {};
  isAnyReelExpanding = false;
}

void DazirAdovedSlotMachine::HoldWilds() {
  RurirOvizuSlotMachine::HoldWilds();
  isAnyReelExpanding = true;
  for (int reel : kWildReels) {
    reelsExpanding[reel] = true;
    rowToExpandFrom[reel] = numberOfRows - 1;
  }
}

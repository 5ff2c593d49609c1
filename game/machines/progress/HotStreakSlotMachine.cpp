#include "game/machines/progress/HotStreakSlotMachine.h"

void HotStreakSlotMachine::PrepMachine() {
  currentReelData = hotStreak ? 1 : 0;
  anyFeatureHit = false;
  finalCreditPayout = jackpotCreditValue = totalRespinPayout = 0;
  if (!hotStreak) totalFreespinPayout = 0;
}

void HotStreakSlotMachine::ActuateResults() {
  if (numFreespinSymbols >= freespinSymbolsToTrigger) AdvanceStreak();
  if (hotStreak) InsertToken(SpinType::RESPIN, spinBetLevel, 1);
}

void HotStreakSlotMachine::StartStreak() {
  hotStreak = anyFeatureHit = true;
  startingFreespinCount = 1;
  freespinRetryCount = 0;
  lastWin = 0;
}

void HotStreakSlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  if (hotStreak || spinType == SpinType::RESPIN) totalFreespinPayout += finalCreditPayout;
}

void HotStreakSlotMachine::SetBigWin() {
  const bool counts =
      spinType == SpinType::NORMAL || spinType == SpinType::BONUS || spinType == SpinType::RESPIN;
  bigWin = counts && !jackpotHit &&
           finalCreditPayout >= bigWinSmallFactor * PlayPriceForBetLevel(spinBetLevel);
}

void HotStreakSlotMachine::RetryFreespins() {
  if (freespinRetryCount >= 1) return;
  ++freespinRetryCount;
  totalFreespinPayout = lastWin = 0;
  host().OnFreespinsRetried();
  hotStreak = true;
  InsertToken(SpinType::RESPIN, spinBetLevel, 1);
}

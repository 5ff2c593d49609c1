#include "game/machines/progress/WerewolfSlotMachine.h"

REGISTER_MACHINE(Duzozuda, WerewolfSlotMachine)
REGISTER_MACHINE(Zurevizi2, Zurevizi2SlotMachine)

void WerewolfSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  const auto& values = data().Table("hotStreakSymbolValues").Items();
  hotStreakSymbolValues = {values.at(0).AsInt(), values.at(1).AsInt()};
}

// The streak is summed as free spins are; each of its respins is a win of its own.
void WerewolfSlotMachine::PrepMachine() {
  currentReelData = hotStreak ? 1 : 0;
  anyFeatureHit = false;
  finalCreditPayout = jackpotCreditValue = totalRespinPayout = 0;
  if (!hotStreak) totalFreespinPayout = 0;
}

Decimal WerewolfSlotMachine::GetLineValue(const Line& line, Line& winningSymbols) {
  const Decimal value = SlotMachine::GetLineValue(line, winningSymbols);
  if (!hotStreak) return value;
  const LineRun run = ReadLine(line);
  if (run.length < 1 || run.length > 2 || !IsLineSymbol(run.symbol)) return value;
  MarkLine(line, run.length, winningSymbols);
  return spinBetLevel * hotStreakSymbolValues[run.length - 1];
}

void WerewolfSlotMachine::TallyFreespinFeature() {
  freespinFeatureTriggered = false;
  freespinsGained = 0;
  freespinHitCreditValue = 0;
  // Marked this early, so that no ruby or jackpot symbol is planted over them.
  if (numFreespinSymbols >= freespinSymbolsToTrigger) MarkScatters(SYMBOL_FREESPIN);
}

Decimal WerewolfSlotMachine::PotentialLinePayout(int beforeReel) {
  return spinType == SpinType::NORMAL ? SlotMachine::PotentialLinePayout(beforeReel) : Decimal();
}

void WerewolfSlotMachine::SetNearHit() {
  if (hotStreak) return;
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return reel == 3 ? 5.0f : 10.0f; });
}

void WerewolfSlotMachine::ActuateResults() {
  if (numFreespinSymbols >= freespinSymbolsToTrigger) AdvanceStreak();
  if (hotStreak) InsertToken(SpinType::RESPIN, spinBetLevel, 1);
}

void WerewolfSlotMachine::AdvanceStreak() {
  if (hotStreak) {
    hotStreak = locksBet = false;
    return;
  }
  if (locksBet || host().betSelectionLocked()) {
    hotStreak = anyFeatureHit = true;
    startingFreespinCount = 1;
    freespinRetryCount = 0;
    lastWin = 0;
  }
  locksBet = true;
}

void WerewolfSlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  if (hotStreak || spinType == SpinType::RESPIN) totalFreespinPayout += finalCreditPayout;
}

void WerewolfSlotMachine::SetBigWin() {
  const bool counts =
      spinType == SpinType::NORMAL || spinType == SpinType::BONUS || spinType == SpinType::RESPIN;
  bigWin = counts && !jackpotHit &&
           finalCreditPayout >= bigWinSmallFactor * PlayPriceForBetLevel(spinBetLevel);
}

void WerewolfSlotMachine::AddFreespinScatter() {
  if (!hotStreak) SlotMachine::AddFreespinScatter();
}

void WerewolfSlotMachine::RetryFreespins() {
  if (freespinRetryCount >= 1) return;
  ++freespinRetryCount;
  totalFreespinPayout = lastWin = 0;
  host().OnFreespinsRetried();
  hotStreak = locksBet = true;
  InsertToken(SpinType::RESPIN, spinBetLevel, 1);
}

#include "game/machines/progress/WerewolfSlotMachine.h"

REGISTER_MACHINE(Duzozuda, WerewolfSlotMachine)
REGISTER_MACHINE(Zurevizi2, Zurevizi2SlotMachine)

void WerewolfSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  const auto& values = data().Table("hotStreakSymbolValues").Items();
  hotStreakSymbolValues = {values.at(0).AsInt(), values.at(1).AsInt()};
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

void WerewolfSlotMachine::AdvanceStreak() {
  if (hotStreak) {
    hotStreak = locksBet = false;
    return;
  }
  if (locksBet || host().betSelectionLocked()) StartStreak();
  locksBet = true;
}

void WerewolfSlotMachine::AddFreespinScatter() {
  if (!hotStreak) SlotMachine::AddFreespinScatter();
}

void WerewolfSlotMachine::RetryFreespins() {
  HotStreakSlotMachine::RetryFreespins();
  locksBet |= hotStreak;
}

#include "game/machines/jackpots/JackpotStacksSlotMachine.h"

#include <algorithm>

Decimal JackpotStacksSlotMachine::GetJackpotValue(int numSymbols, bool isFreeTime) const {
  const Decimal bet = isFreeTime ? PlayPriceForBetLevel(spinBetLevel) : currentPlayPrice();
  if (jackpots.Has(numSymbols)) {
    return jackpots.GetJackpotValue(numSymbols, std::max(bet, MinJackpotBet()));
  }
  return numSymbols == minigameSymbolsToTrigger ? bet : Decimal(-1);
}

Decimal JackpotStacksSlotMachine::GetJackpotAward(int numSymbols) const {
  return numSymbols == minigameSymbolsToTrigger ? spinBetLevel * scatterPayoutMult()
                                                : jackpots.GetJackpotAward(numSymbols);
}

std::optional<int> JackpotStacksSlotMachine::WonPool() const {
  return jackpots.Has(numScatterSymbols) ? std::optional(numScatterSymbols) : std::nullopt;
}

void JackpotStacksSlotMachine::TallyScatter() {
  scatterCreditValue = 0;
  if (numScatterSymbols < minigameSymbolsToTrigger) return;
  scatterCreditValue = GetJackpotAward(numScatterSymbols);
  progressiveWin_ = scatterCreditValue - jackpots.GetJackpotAward(numScatterSymbols, 1);
  MarkScatters(SYMBOL_SCATTER);
}

void JackpotStacksSlotMachine::AddMinigameScatter() { PlantJackpot(SYMBOL_SCATTER, 3, 9); }

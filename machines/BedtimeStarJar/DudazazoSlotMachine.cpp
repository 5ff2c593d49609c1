/*
 * Keeps the star count and the prize of the free spins and adds the stars' pay to the last one.
 * ActuateResults adds a spin's stars to the count, SetFinalPayout turns the count into pay, and
 * the big win methods take that pay out again. They depend on each other's fields in this order.
 */
#include "machines/BedtimeStarJar/DudazazoSlotMachine.h"

#include "game/machines/MachineValueSlots.h"

REGISTER_MACHINE(RizodizeVodu, DudazazoSlotMachine)

FILL_SLOTS {
  MachineValueSlots::totalFreespinBonusSymbols = [](const MachineFront& machine) {
    const auto* jar = dynamic_cast<const DudazazoSlotMachine*>(&machine);
    return jar ? jar->totalFreespinBonusSymbols : 0;
  };
}

void DudazazoSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  freegamePrizeMultRoller_ = data().Weights("prizes", false);
}

void DudazazoSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  // Cleared for every spin, so PayoutWithoutStars equals the full payout except in the last free
  // spin.
  finalFreespinExtraBonus = 0;
}

void DudazazoSlotMachine::TallyMinigameFeature() {
  minigameFeatureTriggered = false;
  minigameHitCreditValue = minigameCreditValue = 0;
  if (spinType != SpinType::FREESPIN) return;
  MarkScatters(SYMBOL_MINIGAME);
  ExciteTrigger(SYMBOL_MINIGAME, 0);
}

void DudazazoSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return 2.5f * static_cast<float>(reel); });
}

void DudazazoSlotMachine::ActuateResults() {
  constexpr int kPrizeInBets = 2;
  SlotMachine::ActuateResults();
  if (spinType == SpinType::FREESPIN) totalFreespinBonusSymbols += numMinigameSymbols;
  if (!freespinFeatureTriggered) return;
  totalFreespinBonusSymbols = 0;
  // The prize is fixed at two total bets: with a total bet of 50 it is 100. The weights decide
  // just the three other prizes.
  freespinHitCreditValue = freegamePrize = TotalBet() * kPrizeInBets;
  freegamePrizeMultRoller_.reset();
  freegamePrizeMultRoller_.roll();  // the prize takes the place of the first draw
  for (Decimal& other : freegameOtherPrizes) other = TotalBet() * freegamePrizeMultRoller_.roll();
}

void DudazazoSlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  if (!IsLastFreeSpin()) return;
  // With a total bet of 50 and 12 stars, 600 goes into both payouts.
  finalFreespinExtraBonus = TotalBet() * totalFreespinBonusSymbols;
  totalFreespinPayout += finalFreespinExtraBonus;
  finalCreditPayout += finalFreespinExtraBonus;
}

// The stars have a celebration of their own.
void DudazazoSlotMachine::SetBigWin() {
  SlotMachine::SetBigWin();
  if (!IsLastFreeSpin()) return;
  // This can take a big win away but not create one.
  bigWin &= PayoutWithoutStars() >= bigWinSmallFactor * PlayPriceForBetLevel(spinBetLevel);
}

Decimal DudazazoSlotMachine::GetBigWinPayoutValue(bool treatRespinAsFreespin) const {
  return treatRespinAsFreespin ? PayoutWithoutStars() : SlotMachine::GetBigWinPayoutValue(false);
}

void DudazazoSlotMachine::RetryFreespins() {
  if (freespinRetryCount < 1) totalFreespinBonusSymbols = 0;
  SlotMachine::RetryFreespins();
}

// Despite its name it places a wild, on reel 1 in a random row, unless that reel has one already.
void DudazazoSlotMachine::AddMinigameScatter() {
  if (HasSymbolInReel(SYMBOL_WILD, 1)) return;
  SetSymbol(1, RandomSet::singleInRange(0, numberOfRows - 1), SYMBOL_WILD);
}

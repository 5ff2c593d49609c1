/*
 * Draws the strips of each spin and, when the pyramids trigger, the whole content of the chest.
 * PrepMachine rolls the strips and clears the last chest on a spin outside the free game;
 * ActuatePyramidResults draws the prize, the spins and the multiplier, and SetMultiplier then
 * applies that multiplier to the free spins. The clearing must leave free spins out, or they would
 * lose their multiplier.
 */
#include "machines/JadeStepPyramid/PyramidSlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(Pyramid, PyramidSlotMachine)

void PyramidSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  reelsetRoller_ = data().Weights("reelSets");
  freegameReelsetRoller_ = data().Weights("freeReelSets");
  InitPick();
}

void PyramidSlotMachine::InitPick() {
  freegamePrizeMultRoller_ = data().Weights("prizes", false);
  freegameSpinsRoller_ = data().Weights("spins", false);
  freegameMultRoller_ = data().Weights("multipliers", false);
}

void PyramidSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  const bool isFree = spinType == SpinType::FREESPIN;
  currentReelData = (isFree ? freegameReelsetRoller_ : reelsetRoller_).roll();
  if (isFree) return;
  freegamePrize = 0;
  freegameSpins = 0;
  freegameMult = 1;
}

void PyramidSlotMachine::SetMultiplier() {
  creditWinningsMult = spinType == SpinType::FREESPIN ? freegameMult : 1;
}

void PyramidSlotMachine::SetNearHit() {
  int fullReels = 0;
  for (int reel : data().freeSpins.reels) {
    if (fullReels > 0) {
      ReelSpinModifier& modifier = reelSpinModifiers[reel];
      modifier.effect = ReelSpinEffect::FEATURE;
      modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
      // The lengthening is set before this reel is checked, so the reel after a full one spins
      // longer even if it fails. If the first two are full, the second gets 6 more and the third
      // 12.
      modifier.timeMultiplier += 6.0f * static_cast<float>(fullReels);
    }
    const auto cells = slotResults[reel].begin();
    if (std::count(cells, cells + numberOfRows, SYMBOL_FREESPIN) < numberOfRows) return;
    excitedSymbols.AddReel(reel, numberOfRows);
    ++fullReels;
  }
}

void PyramidSlotMachine::ActuateResults() {
  // Comes first, as the base class needs freespinsGained to hold the drawn number when it queues
  // the free spins.
  ActuatePyramidResults();
  SlotMachine::ActuateResults();
}

// Only now, so that outcome control cannot draw until it likes the prize.
void PyramidSlotMachine::ActuatePyramidResults() {
  if (!freespinFeatureTriggered) return;
  freegamePrizeMultRoller_.reset();
  freegameSpinsRoller_.reset();
  freegameMultRoller_.reset();
  const Decimal totalBet = spinBetLevel * scatterPayoutMult();
  // With a bet level of 2, a scatterPayoutMult of 50 and a roll of 3 the prize is 2 * 50 * 3 =
  // 300.
  freegamePrize = totalBet * freegamePrizeMultRoller_.roll();
  freegameSpins = freegameSpinsRoller_.roll();
  freegameMult = freegameMultRoller_.roll();
  freespinHitCreditValue += freegamePrize;
  freespinsGained = freegameSpins;
  for (Decimal& other : freegameOtherPrizes) other = totalBet * freegamePrizeMultRoller_.roll();
  for (int& other : freegameOtherSpins) other = freegameSpinsRoller_.roll();
  for (int& other : freegameOtherMults) other = freegameMultRoller_.roll();
}

void PyramidSlotMachine::LogSample() {
  SlotMachine::LogSample();
  if (spinType == SpinType::TOURNAMENT) return;
  static constexpr struct {
    std::string_view spins, hits, triggers;
  } kSets[] = {{"MG A", "MG A hits", "MG A triggers"},
               {"MG B", "MG B hits", "MG B triggers"},
               {"MG C", "MG C hits", "MG C triggers"},
               {"FG D", "FG D hits", ""},
               {"FG E", "FG E hits", ""}};
  // The number of the strip set is the index, so kSets needs an entry for each number that the two
  // rollers can give, in the same order.
  const auto& names = kSets[currentReelData];
  // The chest prize is left out here and counted under Bonus below.
  sample.Count(names.spins, finalCreditPayout - freespinHitCreditValue);
  if (finalCreditPayout.Sign() > 0 || freespinFeatureTriggered) sample.Count(names.hits);
  if (!freespinFeatureTriggered) return;
  sample.Count(names.triggers);
  sample.Count("Bonus", freespinHitCreditValue);
}

void PyramidSlotMachine::AddFreespinScatter() {
  if (spinType == SpinType::FREESPIN) return;
  for (int reel : data().freeSpins.reels) {
    for (int row = 0; row < numberOfRows; ++row) SetSymbol(reel, row, SYMBOL_FREESPIN);
  }
}

void PyramidSlotMachine::SetFreespinNearMiss() {
  if (spinType == SpinType::FREESPIN) return;
  // The loop ends only because SetSymbol keeps numFreespinSymbols up to date; with a trigger of 9
  // it stops at 8.
  while (numFreespinSymbols < freespinSymbolsToTrigger - 1) {
    const int reel = RandomSet::singleInRange(data().freeSpins.reels);
    SetSymbol(reel, RandomSet::singleInRange(0, numberOfRows - 1), SYMBOL_FREESPIN);
  }
}

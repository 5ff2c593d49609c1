/*
 * Adds two features to the basic slot machine: a prize for matching symbols on both outer reels,
 * and free spins with a multiplier for lines with wilds. The counter currentFreespin_ links the
 * free spin methods: it selects the weight table from which PrepMachine draws the multiplier,
 * GetLineValue applies that number, and ActuateResults moves the counter on once the spin is done.
 * The pair prize is drawn during the tally, and the rows of its symbols are kept for the screen.
 */
#include "machines/SixOrbRegatta/RaduvuVadiziSlotMachine.h"

#include <algorithm>

#include "core/Text.h"

REGISTER_MACHINE(RaduvuVadizi, RaduvuVadiziSlotMachine)

void RaduvuVadiziSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  prizePools_ = {{{lionSymb, data().Weights("lion")}, {crabSymb, data().Weights("crab")}}};
  for (std::size_t i = 0; i < freespinMultRollers_.size(); ++i) {
    // The tables are named from 1: index 0 loads "multipliers1" and index 3 loads "multipliers4".
    freespinMultRollers_[i] = data().Weights(Str("multipliers", i + 1));
  }
}

// --- the multiplier of the wilds

std::size_t RaduvuVadiziSlotMachine::MultiplierTable() const {
  // Four tables serve any number of free spins. Counter values 0 to 3 pick their own table, and
  // from 4 on the last one is used again.
  return std::min(currentFreespin_, freespinMultRollers_.size() - 1);
}

std::vector<int> RaduvuVadiziSlotMachine::freegameLineMultList() const {
  const RandomSet& roller = freespinMultRollers_[MultiplierTable()];
  std::vector<int> list;
  // Tries 1, 2, 3 and so on until count() multipliers with a positive weight are found. Weights on
  // 2, 3 and 5 give {2, 3, 5}. It relies on count() agreeing with the number of such weights at 1
  // or above, or the loop would not end.
  for (int multiplier = 1; std::ssize(list) < roller.count(); ++multiplier) {
    if (roller.getWeight(multiplier) > 0) list.push_back(multiplier);
  }
  return list;
}

void RaduvuVadiziSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  // Outside free spins the last multiplier stays in place, but GetLineValue does not use it then.
  if (spinType != SpinType::FREESPIN) return;
  freegameLineMult = freespinMultRollers_[MultiplierTable()].roll();
}

Decimal RaduvuVadiziSlotMachine::GetLineValue(const Line& line, Line& winningSymbols) {
  LineRun run = ReadLine(line);
  if (spinType == SpinType::FREESPIN && run.wilds > 0) {
    // Leading wilds that pay for themselves compete with the whole run, multiplied.
    LineRun whole = ReadLine(slotResults, line, payoutData, {});
    // With a multiplier of 3, a whole run that pays 40 becomes 120 and beats leading wilds worth
    // 100. On a tie the whole run is taken and marked.
    whole.pay *= freegameLineMult;
    if (whole.pay >= run.pay) run = whole;
  }
  // A line without a win leaves with -1 in all its entries.
  winningSymbols.fill(-1);
  if (run.pay == 0) return 0;
  MarkLine(line, run.length, winningSymbols);
  return spinBetLevel * run.pay;
}

// --- free spins

void RaduvuVadiziSlotMachine::TallyFreespinFeature() {
  freespinsGained = 0;
  freespinHitCreditValue = 0;
  freespinFeatureTriggered = false;
  // Counts reels from the left until one lacks the symbol. Symbols on reels 0, 1 and 3 count as 2.
  int reels = 0;
  while (reels < numberOfReels && HasSymbolInReel(SYMBOL_FREESPIN, reels)) ++reels;
  if (reels < freespinSymbolsToTrigger) return;
  freespinsGained = data().freeSpinAwards.front();
  // During free spins a new trigger only grants more spins: it sets no trigger flag, pays nothing
  // and marks no cells.
  if (spinType == SpinType::FREESPIN) return;
  freespinFeatureTriggered = anyFeatureHit = true;
  freespinHitCreditValue =
      spinBetLevel * payoutData.Pay(SYMBOL_FREESPIN, reels) * scatterPayoutMult();
  for (int reel = 0; reel < reels; ++reel) MarkOnReel(SYMBOL_FREESPIN, reel);
}

void RaduvuVadiziSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  // A paid trigger starts at the first table. The count goes up after a free spin has been
  // evaluated, so from then on freegameLineMultList tells what the next one can draw.
  if (freespinFeatureTriggered) currentFreespin_ = 0;
  if (spinType == SpinType::FREESPIN) ++currentFreespin_;
}

void RaduvuVadiziSlotMachine::RetryFreespins() {
  // Only the first retry goes back to the first table.
  if (freespinRetryCount == 0) currentFreespin_ = 0;
  SlotMachine::RetryFreespins();
}

void RaduvuVadiziSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, numberOfReels);  // as far as they lie in a row
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return 5.0f * static_cast<float>(reel); });
}

// Those further right don't count.
void RaduvuVadiziSlotMachine::AddFreespinScatter() {
  if (spinType == SpinType::FREESPIN) return;
  PlantSymbols(SYMBOL_FREESPIN, numberOfReels * numberOfRows, data().freeSpins.reels);
}

// --- the prize of a pair

bool RaduvuVadiziSlotMachine::ShowsPair(Symbol symbol) const {
  return HasSymbolInReel(symbol, 0) && HasSymbolInReel(symbol, numberOfReels - 1);
}

// Marks all matching cells but answers only the last row, the one with the highest index. It
// answers 0 when there is none, so a caller that needs the row must first know that the symbol is
// there.
int RaduvuVadiziSlotMachine::MarkOnReel(Symbol symbol, int reel) {
  int marked = 0;
  for (int row = 0; row < numberOfRows; ++row) {
    if (slotResults[reel][row] != symbol) continue;
    slotWinningSymbols.Add(reel, row);
    scatterWinningSymbols.Add(reel, row);
    marked = row;
  }
  return marked;
}

void RaduvuVadiziSlotMachine::TallyMinigameFeature() {
  minigameFeatureTriggered = false;
  // A pair pays into minigameCreditValue alone. The trigger flag and the hit value stay cleared
  // even when it wins.
  minigameHitCreditValue = minigameCreditValue = 0;
  // Lions and crabs can both win in one spin. Their prizes add up, but the rows kept are those of
  // the crabs, which come second.
  for (PrizePool& pool : prizePools_) {
    if (!ShowsPair(pool.symbol)) continue;
    minigameCreditValue += spinBetLevel * pool.multiples.roll() * scatterPayoutMult();
    featurePrizeRowFirstReel = MarkOnReel(pool.symbol, 0);
    featurePrizeRowLastReel = MarkOnReel(pool.symbol, numberOfReels - 1);
  }
}

Decimal RaduvuVadiziSlotMachine::GetRandomMiniGameMultiplier() {
  int multiple = 0;
  for (PrizePool& pool : prizePools_) {
    // Adds up the pairs as TallyMinigameFeature does, but stores nothing, so it can be called
    // repeatedly without changing the prize.
    if (ShowsPair(pool.symbol)) multiple += pool.multiples.rollEngineRandom(true);
  }
  return multiple;
}

void RaduvuVadiziSlotMachine::AddMinigameScatter() {
  PlantSymbols(prizePools_[RandomSet::singleInRange(0, 1)].symbol, numberOfReels * numberOfRows,
               {0, numberOfReels - 1});
}

/*
 * Draws, tallies and settles the spins of a machine whose star symbols carry prizes and lock.
 * RunMachineReelsSpinning takes a queued token, resets the state, fills the cells that aren't
 * locked and tallies. ActuateResults comes afterwards: it queues respins, values and locks the new
 * stars, and closes the collect feature when no respin is next. A respin inherits the locked
 * cells, star prizes, running total and prize level; other spins clear the first three. Tallying
 * only notes which label a star has, so a pool is claimed at settlement and not before.
 */
#include "machines/BrassStarRailway/BrassfellSlotMachine.h"

#include <algorithm>
#include <optional>
#include <tuple>
#include <utility>

REGISTER_MACHINE(Brassfell, BrassfellSlotMachine)

namespace {

constexpr Symbol kSilverStar = SlotMachine::SYMBOL_SCATTER,
                 kGoldStar = SlotMachine::SYMBOL_MINIGAME;
constexpr int kStarRespinStrips = 2, kRespinsPerGoldStar = 2;
// In the tables, after the prizes in credits.
constexpr int kMiniStar = 9, kMinorStar = 10, kMajorStar = 11, kMajorPick = 8, kGrandPick = 9;
// From this prize level on, the last of the silver numbers is a Major.
constexpr int kSilverMajorLevel = 9, kLastSilverNumber = 119;

std::optional<JackpotPool> BrassfellPool(PrizeDisplay label) {
  if (label == PrizeDisplay::MAJOR_JACKPOT_LABEL) return JackpotPool::CL_Major;
  if (label == PrizeDisplay::GRAND_JACKPOT_LABEL) return JackpotPool::CL_Grand;
  return {};
}

}  // namespace

void BrassfellSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  auto numbers = [](const Json& list) {
    std::vector<int> row;
    for (const Json& item : list.Items()) row.push_back(item.AsInt());
    return row;
  };
  auto table = [&](const char* name) {
    PrizeTable rows;
    for (const Json& row : data().Table(name).Items()) rows.push_back(numbers(row));
    return rows;
  };
  collectPrizes_ = numbers(data().Table("collectPrizes"));
  prizePickPrizeList_ = numbers(data().Table("prizePickPrizeList"));
  silverPrizeTable_ = table("silverPrizeTable");
  normalSpinGoldPrizeTable_ = table("normalSpinGoldPrizeTable");
  respinGoldPrizeTable_ = table("respinGoldPrizeTable");
  prizePickPrizeTable_ = table("prizePickPrizeTable");
  for (const std::vector<int>& weights : table("gilding")) {
    // Row n serves n silver stars beyond the trigger. Entry k weighs the k-th unlocked silver star
    // in the order of ForUnlocked, which GildOneStar counts down.
    RandomSet& roller = gildingRollers_.emplace_back(true);
    for (int star = 0; star < std::ssize(weights); ++star) roller.add(star, weights[star]);
  }
  prizeLevelRoller_ = data().Weights("prizeLevel");
  prizePickRoller_ = data().Weights("prizePick");
  expressPrizeRoller_ = data().Weights("expressPrize");
  expressCreditsRoller_ = data().Weights("expressCredits");
  silverPrizeRoller_.addIntRange(0, kLastSilverNumber);
  // Sized by row 0 but later used on the row of the current level, so each row of the two gold
  // tables needs at least as many entries as its first.
  normalSpinGoldPrizeRoller_.addIntRange(0, std::ssize(normalSpinGoldPrizeTable_[0]) - 1);
  respinGoldPrizeRoller_.addIntRange(0, std::ssize(respinGoldPrizeTable_[0]) - 1);
}

// Goes reel by reel, then by row, and tests each cell just before its visit. So a visitor may lock
// the cell it is given or change its symbol without upsetting the walk.
template <class Visit>
void BrassfellSlotMachine::ForUnlocked(Symbol symbol, Visit visit) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (slotResults[reel][row] == symbol && !symbolsLocked.Has(reel, row)) visit(reel, row);
    }
  }
}

// --- the draw: one, and nothing steers it

void BrassfellSlotMachine::RunMachineReelsSpinning() {
  if (!LoadNextToken()) return;
  PrepMachine();
  SetSlotResults(ForcedStops());
  Tally();
  AddNearMisses();
}

void BrassfellSlotMachine::PrepMachine() {
  collectFeatureStart = collectFeatureEnd = isExpressForced_ = false;
  if (spinType == SpinType::RESPIN) {
    // Free spins go on after the respins, so what is known of them stays.
    const auto freeSpins =
        std::tuple(totalFreespinPayout, startingFreespinCount, freespinRetryCount);
    SlotMachine::PrepMachine();
    std::tie(totalFreespinPayout, startingFreespinCount, freespinRetryCount) = freeSpins;
    currentReelData = kStarRespinStrips;
    return;
  }
  SlotMachine::PrepMachine();
  // A respin has returned by now, so during respins the flag still tells which kind of spin they
  // came from. SetFinalPayout relies on that.
  collectInFree = spinType == SpinType::FREESPIN;
  collectFeatureRunningTotal = 0;
  symbolsLocked.Clear();
  for (int reel = 0; reel < numberOfReels; ++reel)
    std::fill_n(starPrizes[reel].begin(), numberOfRows, Prize());
  if (spinType != SpinType::NORMAL) return;
  // Reached by paid spins alone: a free spin goes on with the level drawn before it, and its
  // rollers aren't reset.
  currentPrizeLevel_ = prizeLevelRoller_.roll();
  silverPrizeRoller_.reset();
  normalSpinGoldPrizeRoller_.reset();
  respinGoldPrizeRoller_.reset();
}

void BrassfellSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel)
    FillReel(reel, DrawStop(reel, debugResults), Keep::LockedCells);
  CountSymbols();
}

void BrassfellSlotMachine::TallyLines() {
  if (spinType != SpinType::RESPIN) return SlotMachine::TallyLines();
  // Respins pay no lines. As the base tally is skipped, the lines of the spin before must be
  // cleared here or they would count again.
  fullWinningLines.clear();
  std::ranges::fill(lineCreditValues, Decimal());
}

// Indexes 0 to 8 are credits: at a spin price of 200, an entry of 3 gives 600. 10 is a Minor, 11 a
// Major, and any other from 9 up a Mini; these get 0 here because LockStars adds their worth.
BrassfellSlotMachine::Prize BrassfellSlotMachine::StarPrize(int index) const {
  if (index < kMiniStar) return {PrizeDisplay::CREDIT_VALUE, SpinPrice() * collectPrizes_[index]};
  return {index == kMajorStar   ? PrizeDisplay::MAJOR_JACKPOT_LABEL
          : index == kMinorStar ? PrizeDisplay::MINOR_BONUS_LABEL
                                : PrizeDisplay::MINI_BONUS_LABEL,
          0};
}

void BrassfellSlotMachine::TallyScatter() {
  scatterCreditValue = 0;
  if (spinType != SpinType::NORMAL) return;
  const std::vector<int>& prizes = silverPrizeTable_[currentPrizeLevel_];
  ForUnlocked(kSilverStar, [&](int reel, int row) {
    const int number = silverPrizeRoller_.roll();
    // The remainder lets a row be shorter than the 120 numbers: with 50 entries, number 119 takes
    // entry 19. A row must not be empty.
    int index = prizes[number % prizes.size()];
    // Overrides the table, so from level 9 on number 119 is a Major whatever the row holds.
    if (number == kLastSilverNumber && currentPrizeLevel_ >= kSilverMajorLevel) index = kMajorStar;
    if (StaffWantsJackpots(3)) index = RandomSet::singleInRange(kMiniStar, kMajorStar);
    starPrizes[reel][row] = StarPrize(index);
  });
}

bool BrassfellSlotMachine::ShowsTrigger() const {
  return numMinigameSymbols > 0 || numScatterSymbols >= minigameSymbolsToTrigger;
}

bool BrassfellSlotMachine::IsBoardFull() const {
  return numMinigameSymbols + numScatterSymbols >= numberOfReels * numberOfRows;
}

void BrassfellSlotMachine::TallyMinigameFeature() {
  // A forced express has already set these two, and clearing them would lose what its window is to
  // show.
  if (!isExpressForced_) {
    expressPrizeDisplay = PrizeDisplay::NOTHING;
    minigameHitCreditValue = 0;
  }
  minigameCreditValue = 0;
  minigameFeatureTriggered = false;
  if (spinType == SpinType::RESPIN) {
    // Locked stars are passed over, so only a gold star that is new in this respin triggers again
    // and brings more respins.
    ForUnlocked(kGoldStar, [&](int reel, int row) {
      int index = respinGoldPrizeTable_[currentPrizeLevel_][respinGoldPrizeRoller_.roll()];
      if (StaffWantsJackpots(3)) index = RandomSet::singleInRange(kMiniStar, kMajorStar);
      starPrizes[reel][row] = StarPrize(index);
      minigameFeatureTriggered = true;
    });
  } else if (spinType == SpinType::NORMAL || spinType == SpinType::FREESPIN) {
    collectFeatureStart = minigameFeatureTriggered = ShowsTrigger();
    if (!collectFeatureStart) return;
    anyFeatureHit = true;
    ForUnlocked(kGoldStar, [&](int reel, int row) {
      int index = normalSpinGoldPrizeTable_[currentPrizeLevel_][normalSpinGoldPrizeRoller_.roll()];
      if (StaffWantsJackpots(1)) index = RandomSet::singleInRange(kMiniStar, kMinorStar);
      starPrizes[reel][row] = StarPrize(index);
    });
    // Silver alone brings no respins, as those are counted by gold stars; hence one is turned. It
    // must come after the loop above, which would otherwise draw a second prize for it.
    if (numMinigameSymbols == 0) GildOneStar();
  }
  if (!minigameFeatureTriggered) return;
  // Marked already, or a ruby might be planted on one.
  for (Symbol star : {kSilverStar, kGoldStar}) {
    ForUnlocked(star, [&](int reel, int row) {
      slotWinningSymbols.Add(reel, row);
      scatterWinningSymbols.Add(reel, row);
    });
  }
}

// It keeps its prize.
void BrassfellSlotMachine::GildOneStar() {
  // Counts down over the silver stars: a roll of 2 passes two and gilds the third. After that the
  // count is negative, so no other star matches. The row index can't fall below 0, since without
  // gold the trigger needs enough silver.
  int chosen = gildingRollers_[numScatterSymbols - minigameSymbolsToTrigger].roll();
  ForUnlocked(kSilverStar, [&](int reel, int row) {
    if (chosen-- == 0) SetSymbol(reel, row, kGoldStar);
  });
}

void BrassfellSlotMachine::AddNearMisses() {
  bias_ = host().TakeBias();
  SlotMachine::AddNearMisses();
}

// --- when the reels stand

void BrassfellSlotMachine::ActuateResults() {
  // When a paid spin wins both features, the free spins are put aside before the base class can
  // act on them, so that the respins are played first.
  if (spinType == SpinType::NORMAL && freespinFeatureTriggered && collectFeatureStart) {
    freespinsPending_ = std::exchange(freespinsGained, 0);
    freespinFeatureTriggered = false;
  }
  SlotMachine::ActuateResults();

  if (minigameFeatureTriggered) {
    // Must run before LockStars, since only unlocked gold counts as new. Two new gold stars give
    // four respins.
    ForUnlocked(kGoldStar, [&](int, int) {
      InsertToken(SpinType::RESPIN, spinBetLevel, kRespinsPerGoldStar);
    });
    // No cell is left for a respin to fill, so those next in the queue are dropped. The next token
    // is the last element, and the loop stops at the first of another kind, which leaves free
    // spins waiting behind them in place.
    if (IsBoardFull()) {
      while (NextToken() == SpinType::RESPIN) tokens.pop_back();
      PlayPrizePick();
    }
    LockStars();
  }
  // True on the last respin, and also on the spin that starts the feature if it fills the board at
  // once: start and end are then both set.
  collectFeatureEnd =
      (minigameFeatureTriggered || spinType == SpinType::RESPIN) && NextToken() != SpinType::RESPIN;
  if (collectFeatureEnd) scatterCreditValue += collectFeatureRunningTotal;
  if (spinType == SpinType::NORMAL && !collectFeatureStart && !isExpressForced_) RollExpress();

  // The feature is over, so the free spins put aside are given back and the base class runs a
  // second time to act on them. The exchange empties the store, so they are granted once.
  if (freespinsPending_ > 0 && collectFeatureEnd) {
    freespinsGained = std::exchange(freespinsPending_, 0);
    freespinFeatureTriggered = true;
    SlotMachine::ActuateResults();
  }
}

void BrassfellSlotMachine::LockStars() {
  for (Symbol star : {kSilverStar, kGoldStar}) {
    ForUnlocked(star, [&](int reel, int row) {
      const Prize& prize = starPrizes[reel][row];
      // One of the two terms is 0: a credit star has its value and no award, a labelled star the
      // reverse. At bet level 2 a Mini adds 0 + 200. Locking the cell right after keeps a star
      // from being valued, or its pool claimed, twice.
      collectFeatureRunningTotal += prize.value + awardBonusOrJackpot(prize.display);
      symbolsLocked.Add(reel, row);
    });
  }
}

void BrassfellSlotMachine::PlayPrizePick() {
  prizePickResults.clear();
  bool hasGrand = false;
  for (int pick = 0; pick < kPicks; ++pick) {
    // Two draws: a weighted one for the row, then an even one within it.
    const std::vector<int>& row = prizePickPrizeTable_[prizePickRoller_.roll()];
    int index = row[RandomSet::singleInRange(0, std::ssize(row) - 1)];
    if (StaffWantsJackpots(3)) index = RandomSet::singleInRange(kMajorPick, kGrandPick);
    // At most one Grand in ten picks. The exchange runs only when a Grand comes up, so the first
    // passes and sets the flag, and a later one becomes the credit prize at index 0.
    if (index == kGrandPick && std::exchange(hasGrand, true)) index = 0;
    const PrizeDisplay display = index == kGrandPick   ? PrizeDisplay::GRAND_JACKPOT_LABEL
                                 : index == kMajorPick ? PrizeDisplay::MAJOR_JACKPOT_LABEL
                                                       : PrizeDisplay::CREDIT_VALUE;
    // Labelled picks look up the list as well, so it must reach index 9.
    const Decimal value = SpinPrice() * prizePickPrizeList_[index] + awardBonusOrJackpot(display);
    prizePickResults.push_back({display, value});
    minigameCreditValue += value;
  }
}

// Its outcomes are numbered as the displays are: nothing, credits alone, credits and a Mini, ...
void BrassfellSlotMachine::RollExpress() {
  auto outcome = static_cast<PrizeDisplay>(expressPrizeRoller_.roll());
  if (outcome == PrizeDisplay::NOTHING) return;
  if (StaffWantsJackpots(1)) outcome = static_cast<PrizeDisplay>(RandomSet::singleInRange(4, 5));
  creditPrize = SpinPrice() * expressCreditsRoller_.roll();
  // Credits alone get an award of 0. With credits of 1,000 and a Mini at bet level 2 the whole is
  // 1,200, and jackpotPrize() finds the 200 by subtraction. A Mini or Minor shows in the sum but
  // not in expressPrizeDisplay.
  minigameHitCreditValue = creditPrize + awardBonusOrJackpot(outcome);
  if (BrassfellPool(outcome)) expressPrizeDisplay = outcome;
}

// Where there are no pools, as in a sample, they are worth a Minor.
Decimal BrassfellSlotMachine::BonusOrJackpot(PrizeDisplay label, const Decimal& betLevel) const {
  // Depends on the order of the enum: what stands before the Mini label has no worth beyond its
  // credits. At bet level 3 a Mini is 300 and a Minor 1,500.
  if (label < PrizeDisplay::MINI_BONUS_LABEL) return 0;
  const Decimal fixed = betLevel * (label == PrizeDisplay::MINI_BONUS_LABEL ? 100 : 500);
  const std::optional<JackpotPool> pool = BrassfellPool(label);
  return pool ? host().PoolValue(*pool).value_or(fixed) : fixed;
}

Decimal BrassfellSlotMachine::awardBonusOrJackpot(PrizeDisplay label) {
  // Read before the claim, as the fallback if ClaimPool yields nothing. Unlike BonusOrJackpot this
  // takes from the pool, so call it once for each prize won.
  const Decimal value = BonusOrJackpot(label, spinBetLevel);
  const std::optional<JackpotPool> pool = BrassfellPool(label);
  if (!pool) return value;
  if (sampling) sample.Count(pool == JackpotPool::CL_Major ? "major hits" : "grand hits");
  return host().ClaimPool(*pool).value_or(value);
}

void BrassfellSlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  // Respins started by a free spin belong to the free spins' total, which PrepMachine carries
  // through them for this purpose.
  if (spinType == SpinType::RESPIN && collectInFree) totalFreespinPayout += finalCreditPayout;
}

void BrassfellSlotMachine::LogSample() {
  SlotMachine::LogSample();
  if (collectFeatureStart) {
    sample.Count(numScatterSymbols > 4 ? "collect by silver" : "collect by gold");
  }
  if (collectFeatureEnd) sample.Count("collect feat", scatterCreditValue);
  if (minigameCreditValue.Sign() > 0) sample.Count("prize pick feat", minigameCreditValue);
  if (minigameHitCreditValue.Sign() > 0) sample.Count("express feat", minigameHitCreditValue);
}

// --- for the staff

bool BrassfellSlotMachine::StaffWantsJackpots(int oneIn) const {
  const DebugSwitches& debug = host().Debug();
  // The switches are tested first, so without them no random number is drawn. With oneIn 1 the
  // answer is then always yes, with 3 once in three.
  return (debug.debugForceJackpot || debug.debugGuaranteeJackpotSymbols || EasyJackpotHack) &&
         RandomSet::singleInRange(1, oneIn) == 1;
}

void BrassfellSlotMachine::AddMinigameScatter() {
  if (ShowsTrigger()) return;
  if (spinType == SpinType::NORMAL ||
      (spinType == SpinType::FREESPIN && RandomSet::singleInRange(1, 100) <= 20)) {
    PlantSymbols(kGoldStar, 1, {numberOfReels - 1});
  }
}

void BrassfellSlotMachine::PlantOnFirstReels() {
  PlantSymbols(SYMBOL_FREESPIN, numberOfReels, {0, 1, 2});
}

void BrassfellSlotMachine::AddFreespinScatter() {
  if (spinType == SpinType::NORMAL) PlantOnFirstReels();
}

void BrassfellSlotMachine::AddFeature3() {
  if (spinType != SpinType::RESPIN) return;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      // Locked stars are left alone, as their prizes are already in the running total.
      if (!symbolsLocked.Has(reel, row)) SetSymbol(reel, row, kGoldStar);
    }
  }
}

// Only its window is real: no pool is claimed.
void BrassfellSlotMachine::AddFeature4() {
  if (spinType != SpinType::NORMAL || ShowsTrigger()) return;
  isExpressForced_ = true;
  if (RandomSet::singleInRange(0, 1) == 1) {
    minigameHitCreditValue = creditPrize = RandomSet::singleInRange(1'000'000, 19'999'999);
    return;
  }
  // At least 1,000,000 against credits of at most 999,999, so jackpotPrize() stays above 0. In the
  // branch before, both are equal and it is 0.
  minigameHitCreditValue = RandomSet::singleInRange(1'000'000, 1'999'999'999);
  creditPrize = RandomSet::singleInRange(100'000, 999'999);
  expressPrizeDisplay = static_cast<PrizeDisplay>(RandomSet::singleInRange(4, 5));
}

void BrassfellSlotMachine::AddFeature5() {
  // 6 to 10 out of 0 to 10: five chances in eleven.
  if (spinType == SpinType::FREESPIN && RandomSet::singleInRange(0, 10) >= 6) PlantOnFirstReels();
}

/*
 * Runs a slot machine whose bonuses wait on a ring of 48 cells until a ship reaches them.
 * OneTimeSpinPrep moves the ship to shipNextPos and empties the cell it left. TallyFreespinFeature
 * marks the symbols that place bonuses, and ActuateResults then puts those bonuses on the track,
 * applies the one under the ship and adds multipliers and league winnings. The tally must come
 * first, because it zeroes the free spin fields that Arrive sets. Each bonus keeps the bet level
 * that placed it, and its effect is scaled by that level.
 */
#include "machines/ChartRoomVoyage/VudovuvUzorSlotMachine.h"

#include <algorithm>

#include "game/engine/machine/StaffGrid.h"

REGISTER_MACHINE(VudovuvUzor, VudovuvUzorSlotMachine)

FILL_SLOTS { StaffGrid::Add("newBonusSymbols", &VudovuvUzorSlotMachine::newBonusSymbols); }

namespace {
// When one spin places several kinds, they take their cells in this order. SetNearHit indexes its
// counts by it too.
constexpr TrackBonus kPlacingOrder[] = {TrackBonus::CHEST_BONUS, TrackBonus::MULT_BONUS,
                                        TrackBonus::FREESPIN_BONUS};
}  // namespace

Symbol VudovuvUzorSlotMachine::SymbolOf(TrackBonus kind) {
  // Indexed by the enum's value, so the entries must keep its order; EMPTY has no symbol.
  constexpr Symbol kSymbols[] = {{}, SYMBOL_CHEST, SYMBOL_SPADE, SYMBOL_FREESPIN};
  return kSymbols[static_cast<int>(kind)];
}

void VudovuvUzorSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  chestBonusRoller = data().Weights("chest");
  multBonusRoller = data().Weights("multiplier");
  shipPos = RandomSet::singleInRange(0, kCells - 1);
  shipNextPos = (shipPos + 1) % kCells;
}

void VudovuvUzorSlotMachine::OneTimeSpinPrep() {
  // The two are equal if this runs again before ActuateResults has moved shipNextPos on; the bonus
  // under the ship is then kept.
  if (shipPos != shipNextPos) bonusTrack[shipPos] = {};
  shipPos = shipNextPos;
  // A normal spin opens new accounts, the first at minus its price; free spins go on adding to the
  // running ones.
  if (spinType == SpinType::NORMAL) {
    spinWinningsAfterBet = -PlayPriceForBetLevel(spinBetLevel);
    chestWinningsAfterBet = 0;
  }
  leagueWinnings_ = 0;
}

void VudovuvUzorSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  newBonusLocs.clear();
}

bool VudovuvUzorSlotMachine::Places(TrackBonus kind) const {
  return GetResultsSymbolCount(SymbolOf(kind)) >= freespinSymbolsToTrigger;
}

void VudovuvUzorSlotMachine::TallyFreespinFeature() {
  freespinsGained = 0;
  freespinHitCreditValue = 0;
  freespinFeatureTriggered = false;
  newBonusSymbols.Clear();
  for (TrackBonus kind : kPlacingOrder) {
    if (!Places(kind)) continue;
    MarkScatters(SymbolOf(kind));
    for (int reel = 0; reel < numberOfReels; ++reel) {
      for (int row = 0; row < numberOfRows; ++row) {
        if (slotResults[reel][row] == SymbolOf(kind)) newBonusSymbols.Add(reel, row);
      }
    }
  }
}

void VudovuvUzorSlotMachine::SetNearHit() {
  std::array<int, std::size(kPlacingOrder)> seen{};
  for (int reel = 0; reel < numberOfReels; ++reel) {
    // Tested before the reel's own symbols are counted. With three needed, two chests on reels 0
    // and 1 give reel 2 the effect, and later reels too until a third chest turns up.
    if (std::ranges::count(seen, freespinSymbolsToTrigger - 1) > 0) {
      ReelSpinModifier& modifier = reelSpinModifiers[reel];
      modifier.effect = ReelSpinEffect::FEATURE;
      modifier.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
      modifier.timeMultiplier += 5;
    }
    for (int row = 0; row < numberOfRows; ++row) {
      for (std::size_t kind = 0; kind < seen.size(); ++kind) {
        if (slotResults[reel][row] != SymbolOf(kPlacingOrder[kind])) continue;
        excitedSymbols.Add(reel, row);
        ++seen[kind];
      }
    }
  }
}

void VudovuvUzorSlotMachine::ActuateResults() {
  shipNextPos = (shipNextPos + 1) % kCells;
  // Multipliers hold up to and including the corner that ends their side. At cell 15 the cell
  // behind is 14, a corner, so they go; at cell 0 it is 47.
  const int behind = (shipPos + kCells - 1) % kCells;
  if (behind == CornerAhead(behind)) currentMults.clear();

  for (TrackBonus kind : kPlacingOrder) {
    if (!Places(kind)) continue;
    const int value = kind == TrackBonus::CHEST_BONUS  ? chestBonusRoller.roll()
                      : kind == TrackBonus::MULT_BONUS ? multBonusRoller.roll()
                                                       : 0;
    Place({kind, value, spinBetLevel});
  }
  // A copy, because Arrive may empty the cell while the two steps after it still need the bonus.
  const Bonus reached = bonusTrack[shipPos];
  Arrive(reached);
  PayMultipliers(reached);
  CountLeagueWinnings(reached);
}

int VudovuvUzorSlotMachine::RollFromPos(int from) {
  // The first pass takes empty cells of the other sides only: from cell 10, cells 0 to 14 are left
  // out. The second adds the ship's own side and runs only when the first found nothing.
  for (bool anySide : {false, true}) {
    trackRoller.clear();
    for (int cell = 0; cell < kCells; ++cell) {
      const int corner = CornerAhead(cell);
      if (cell == corner || bonusTrack[cell].kind != TrackBonus::EMPTY) continue;
      if (anySide || corner != CornerAhead(from)) trackRoller.add(cell);
    }
    if (trackRoller.count() > 0) return trackRoller.roll();
  }
  return -1;
}

void VudovuvUzorSlotMachine::Place(const Bonus& bonus) {
  const int cell = RollFromPos(shipPos);
  if (cell < 0) return;
  bonusTrack[cell] = bonus;
  newBonusLocs.push_back(cell);
}

void VudovuvUzorSlotMachine::Arrive(Bonus bonus) {
  switch (bonus.kind) {
    case TrackBonus::EMPTY:
      break;
    case TrackBonus::CHEST_BONUS:
      lastChestPayout = minigameHitCreditValue = bonus.betLevel * bonus.value * scatterPayoutMult();
      chestWinningsAfterBet -= bonus.betLevel * scatterPayoutMult();
      break;
    case TrackBonus::MULT_BONUS:
      currentMults.push_back(bonus);
      break;
    case TrackBonus::FREESPIN_BONUS:
      if (spinType == SpinType::FREESPIN) {  // it drifts off, to be found again
        // Placed anew before its old cell is emptied, so it cannot land where it was.
        Place(bonus);
        bonusTrack[shipPos] = {};
        break;
      }
      freespinFeatureTriggered = true;
      // One spin for each cell up to the corner: from cell 10 that is 14 - 10 = 4. Corners hold no
      // bonus, so there is at least one.
      startingFreespinCount = freespinsGained = CornerAhead(shipPos) - shipPos;
      InsertToken(SpinType::FREESPIN, bonus.betLevel, freespinsGained);
      freespinRetryCount = 1;  // so that no replay is offered
      break;
  }
}

// Each adds its multiple of the win, as that would have been at the bet that placed it.
void VudovuvUzorSlotMachine::PayMultipliers(const Bonus& reached) {
  // Both bases are taken before the loop, so multipliers add up and do not multiply each other. A
  // win of 100 at bet level 4, with a 3 placed at level 2, adds 100 * 3 * 2 / 4 = 150. The chest
  // is scaled from its own bet level instead.
  const Decimal chest = minigameHitCreditValue, win = CalcPayout() - chest;
  for (const Bonus& mult : currentMults) {
    minigameCreditValue += (win * mult.value * mult.betLevel / spinBetLevel).Round();
    if (chest.IsZero()) continue;
    const Decimal extra = (chest * mult.value * mult.betLevel / reached.betLevel).Round();
    minigameCreditValue += extra;
    lastChestPayout += extra;
  }
}

// Chests and free spins count against the stake that placed them; free spins at their end.
void VudovuvUzorSlotMachine::CountLeagueWinnings(const Bonus& reached) {
  const Decimal chest = reached.kind == TrackBonus::CHEST_BONUS ? lastChestPayout : Decimal();
  spinWinningsAfterBet += CalcPayout() - chest;
  chestWinningsAfterBet += chest;
  // While more spins are to come the accounts stay open, except when free spins were just found:
  // those settle the spin that found them and start new accounts at their own stake. Each account
  // counts as at least zero, so 150 and -50 give 150.
  if (NextToken() != SpinType::NONE && !freespinFeatureTriggered) return;
  leagueWinnings_ =
      std::max(Decimal(), spinWinningsAfterBet) + std::max(Decimal(), chestWinningsAfterBet);
  if (!freespinFeatureTriggered) return;
  spinWinningsAfterBet = -PlayPriceForBetLevel(reached.betLevel);
  chestWinningsAfterBet = 0;
}

void VudovuvUzorSlotMachine::CarryOver(Luggage& each) {
  // The count goes first, because currentMults must have its size before its entries are carried.
  // Positions, count and kinds are clamped, since they serve as indexes and sizes later.
  int mults = static_cast<int>(currentMults.size());
  each(shipPos)(shipNextPos)(mults);
  shipPos = std::clamp(shipPos, 0, kCells - 1);
  shipNextPos = std::clamp(shipNextPos, 0, kCells - 1);
  currentMults.resize(std::clamp(mults, 0, kCells));
  auto carry = [&each](Bonus& bonus) {
    int kind = static_cast<int>(bonus.kind);
    each(kind)(bonus.value)(bonus.betLevel);
    bonus.kind = static_cast<TrackBonus>(std::clamp(kind, 0, 3));
  };
  std::ranges::for_each(bonusTrack, carry);
  std::ranges::for_each(currentMults, carry);
}

int VudovuvUzorSlotMachine::currentMult() const {
  int sum = 0;
  for (const Bonus& mult : currentMults) sum += mult.value;
  return std::max(sum, 1);
}

int VudovuvUzorSlotMachine::StepsToNextBonus() const {
  // Counting starts at the ship's own cell, so a bonus there gives 0. The bound ends the loop on
  // an empty track, where NextBonusType wraps round to the ship's cell and returns EMPTY.
  int steps = 0;
  while (steps < kCells && bonusTrack[(shipPos + steps) % kCells].kind == TrackBonus::EMPTY)
    ++steps;
  return steps;
}

TrackBonus VudovuvUzorSlotMachine::NextBonusType() const {
  return bonusTrack[(shipPos + StepsToNextBonus()) % kCells].kind;
}

void VudovuvUzorSlotMachine::InsertSessionData(Json& summary) const {
  summary.Set("VudovuvUzor steps to next", StepsToNextBonus());
  summary.Set("VudovuvUzor next bonus type", EnumName(NextBonusType()));
  summary.Set("VudovuvUzor current multiplier", Decimal(currentMult()));
}

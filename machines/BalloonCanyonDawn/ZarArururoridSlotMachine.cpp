/*
 * Runs a hold-and-respin board on which each jackpot symbol carries a pool. SetSlotResults draws
 * pools for the new feature cells, LockSymbols fixes what each is worth and adds it to the running
 * total, and PayJackpots awards the pools. What has gathered survives from respin to respin, and
 * PrepMachine clears it before a spin of another kind.
 */
#include "machines/BalloonCanyonDawn/ZarArururoridSlotMachine.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/machine/StaffGrid.h"

REGISTER_MACHINE(ZarArururorid, ZarArururoridSlotMachine)

FILL_SLOTS { StaffGrid::Add("jackpotIndexes", &ZarArururoridSlotMachine::jackpotIndexes); }

void ZarArururoridSlotMachine::InitMachineData() {
  HoldAndRespinSlotMachine::InitMachineData();
  jackpotIndexRoller = data().Weights("pools");
  for (int reel = 0; reel < numberOfReels; ++reel) {
    // The first and last row of each reel: with five rows, rows 0 and 4.
    outerCells_.Add(reel, 0);
    outerCells_.Add(reel, numberOfRows - 1);
  }
  ClearFeature();
}

void ZarArururoridSlotMachine::ClearFeature() {
  // kNone is negative, so a locked worth of 0 still differs from a cell that has not locked;
  // ShownPrize tells them apart by the sign.
  for (int reel = 0; reel < numberOfReels; ++reel) JackpotRewardsUI[reel].fill(kNone);
  jackpotRunningTotal = 0;
  jackpotRunningList.reset();
  ResetHackerData();
}

CellSet ZarArururoridSlotMachine::FeatureCells() const {
  CellSet cells = HoldAndRespinSlotMachine::FeatureCells();
  // While the outer rows are hidden, a jackpot symbol there does not count towards the feature.
  if (HiddenRows() > 0) cells -= outerCells_;
  return cells;
}

Decimal ZarArururoridSlotMachine::ShownPrize(int reel, int row) const {
  if (JackpotRewardsUI[reel][row].Sign() >= 0) return JackpotRewardsUI[reel][row];
  const int pool = jackpotIndexes[reel][row];
  if (spinType == SpinType::NONE) return GetJackpotValue(pool);  // the grid that it opens with
  return jackpots.GetJackpotAward(pool, jackpotRunningList[pool]);
}

void ZarArururoridSlotMachine::PrepMachine() {
  HoldAndRespinSlotMachine::PrepMachine();
  if (spinType != SpinType::RESPIN) ClearFeature();
}

void ZarArururoridSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  HoldAndRespinSlotMachine::SetSlotResults(debugResults);
  numMinigameSymbols = 0;  // the reels' suspense goes by FeatureCells
  ForEachCell(HiddenRows() > 0 ? outerCells_ : CellSet(), [this](int reel, int row) {
    // The comparison counts as 1 or 0, so each wild in a hidden row is taken off the total.
    numWildSymbols -= slotResults[reel][row] == SYMBOL_WILD;
  });

  spinJackpotIndexes = FeatureCells();
  spinJackpotIndexes -= symbolsLocked;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      // A locked symbol keeps the pool that it drew when it landed.
      if (symbolsLocked.Has(reel, row)) continue;
      jackpotIndexes[reel][row] =
          spinJackpotIndexes.Has(reel, row) ? jackpotIndexRoller.roll() : kNone;
    }
  }
}

void ZarArururoridSlotMachine::LockSymbols() {
  if (HiddenRows() > 0) {
    // Blanked before the cells are read. In respins no row is hidden, and symbols left here would
    // suddenly count as feature cells.
    ForEachCell(outerCells_, [this](int reel, int row) { SetSymbol(reel, row, SYMBOL_BLANK); });
  }
  CellSet landed = FeatureCells();
  landed -= symbolsLocked;
  symbolsLocked |= landed;
  ForEachCell(landed, [this](int reel, int row) {
    const int pool = jackpotIndexes[reel][row];
    // The list is read before the pool is marked: of two symbols with one pool that land together,
    // the first takes the gathered part and the second does not.
    JackpotRewardsUI[reel][row] = jackpots.GetJackpotAward(pool, jackpotRunningList[pool]);
    jackpotRunningTotal += JackpotRewardsUI[reel][row];
    jackpotRunningList.set(pool);
  });
}

void ZarArururoridSlotMachine::PayJackpots() {
  // A list of its own, since jackpotRunningList has already marked the pools at locking.
  Pools paid;
  ForEachCell(FeatureCells(), [&](int reel, int row) {
    const int pool = jackpotIndexes[reel][row];
    Award(pool, paid[pool]);
    paid.set(pool);
  });
}

int ZarArururoridSlotMachine::NoteOfCell(int reel, int row) const {
  // A cell without a pool gives 0, the same as pool 0. RestoreNote tells them apart by the cell
  // itself, so the symbols must be back in place before the notes.
  return std::max(jackpotIndexes[reel][row], 0);
}

void ZarArururoridSlotMachine::RestoreNote(int reel, int row, int pool) {
  if (jackpotIndexes[reel][row] != kNone) jackpotIndexes[reel][row] = std::min(pool, kUltimate);
}

// A jackpot symbol never stands without a pool, nor a pool without its symbol.
void ZarArururoridSlotMachine::SetSymbol(int reel, int row, Symbol symbol) {
  SlotMachine::SetSymbol(reel, row, symbol);
  jackpotIndexes[reel][row] = FeatureCells().Has(reel, row) ? jackpotIndexRoller.roll() : kNone;
  // The cell no longer holds what the spin drew, so ForceJackpot must not pick it.
  spinJackpotIndexes.Remove(reel, row);
}

// --- for staff

void ZarArururoridSlotMachine::AddMinigameScatter() {
  PlantFeature(SYMBOL_MINIGAME, kOuterRows, numberOfRows - 1 - kOuterRows);
}

void ZarArururoridSlotMachine::ForceJackpot(int pool) {
  // Each pool can be forced once until ResetHackerData, and only while a cell with a newly drawn
  // pool is left.
  if (forced_[pool] || !spinJackpotIndexes.Any()) return;
  forced_.set(pool);
  int before = RandomSet::singleInRange(0, spinJackpotIndexes.Count() - 1);
  ForEachCell(spinJackpotIndexes, [&](int reel, int row) {
    // Counts down to the chosen cell: a start of 2 passes over two cells and takes the third.
    // After that the number is negative and matches no more.
    if (before-- != 0) return;
    jackpotIndexes[reel][row] = pool;
    spinJackpotIndexes.Remove(reel, row);
  });
  constexpr const char* kNames[] = {"Minor", "Mega", "Grand", "Ultimate"};
  // The names start at kMinor, so pool must lie between kMinor and kUltimate: kMega gives index 1.
  Log::Info(Str("Added ", kNames[pool - kMinor], " jackpot"));
}

/*
 * Lets two kinds of wilds walk from one spin to the next. ActuateResults records where they stand
 * if a respin or free spin follows, and SetSlotResults of that spin draws new reels and writes the
 * walkers over them, one step on. In a respin TallyFreespinFeature then looks for a pair that
 * meets, and such a pair walks no further.
 */
#include "machines/FirstAppleGarden/AdamEveSlotMachine.h"

#include "game/engine/machine/StaffGrid.h"

REGISTER_MACHINE(AdamEve, AdamEveSlotMachine)

FILL_SLOTS {
  using M = AdamEveSlotMachine;
  StaffGrid::Add("adamsWalking", &M::adamsWalking);
  StaffGrid::Add("evesWalking", &M::evesWalking);
}

namespace {
constexpr int kGardenRespinStrips = 1;
constexpr int kMeetingReach = 2;  // in reels

bool WildsWalkIn(SpinType spin) { return spin == SpinType::RESPIN || spin == SpinType::FREESPIN; }
}  // namespace

// With Adam on reel 1 and Eve on reel 3 both would step to reel 2, so he goes there and she stays.
// On neighbouring reels they change places, which counts as a meeting.
int AdamEveSlotMachine::NextReel(int reel, int row) const {
  if (adamsWalking.Has(reel, row)) return reel + 1;
  const bool isTaken = reel >= 2 && adamsWalking.Has(reel - 2, row);
  return isTaken ? reel : reel - 1;  // Eve waits for him
}

bool AdamEveSlotMachine::IsMeeting(int reel, int row) const {
  return freespinFeatureTriggered && row == adamEveMergeRow &&
         (reel == adamMergeReel || reel == eveMergeReel);
}

void AdamEveSlotMachine::OneTimeSpinPrep() {
  if (!WildsWalkIn(spinType)) adamsWalking = evesWalking = {};
}

void AdamEveSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  if (spinType == SpinType::RESPIN) currentReelData = kGardenRespinStrips;
}

void AdamEveSlotMachine::SetSlotResults(const std::vector<int>*) {
  for (int reel = 0; reel < numberOfReels; ++reel) FillReel(reel, DrawStop(reel, nullptr));
  auto walk = [this](CellSet walkers, Symbol symbol) {
    for (int reel = 0; reel < numberOfReels; ++reel) {
      for (int row = 0; row < numberOfRows; ++row) {
        if (!walkers.Has(reel, row)) continue;
        // Adam drops out past the last reel. Eve can't fall below reel 0, because walkers are
        // recorded from reel 1 on.
        if (const int to = NextReel(reel, row); to < numberOfReels) slotResults[to][row] = symbol;
      }
    }
  };
  // Adam is written last and wins a shared cell. With Adams on reels 1 and 2 and Eve on 3, she
  // waits for the first while the second steps onto her cell.
  walk(evesWalking, SYMBOL_WILD_EVE);
  walk(adamsWalking, SYMBOL_WILD_ADAM);
  CountSymbols();
  numWildSymbols += GetResultsSymbolCount(SYMBOL_WILD_EVE);
  numScatterSymbols = numFreespinSymbols = numMinigameSymbols = 0;  // they are only serpents
}

void AdamEveSlotMachine::TallyFreespinFeature() {
  // Cleared before the early return, or the last spin's meeting would still count.
  freespinsGained = 0;
  freespinHitCreditValue = 0;
  freespinFeatureTriggered = false;
  if (spinType != SpinType::RESPIN) return;
  for (int row = 0; row < numberOfRows; ++row) {
    int adam = 0, eve = 0;  // the last Adam and the first Eve; the first reel doesn't count
    for (int reel = 1; reel < numberOfReels; ++reel) {
      if (slotResults[reel][row] == SYMBOL_WILD_ADAM) adam = reel;
      if (slotResults[reel][row] == SYMBOL_WILD_EVE && eve == 0) eve = reel;
    }
    // The last Adam and first Eve give the smallest difference in the row, so if any pair meets,
    // this one does. Adam on 2 and Eve on 4 give 2 and meet; on 1 and 4 they don't; a negative
    // difference means they have passed.
    if (adam == 0 || eve == 0 || eve - adam > kMeetingReach) continue;
    freespinsGained = data().freeSpinAwards.front();
    freespinFeatureTriggered = anyFeatureHit = true;
    adamEveMergeRow = row;
    adamMergeReel = adam;
    eveMergeReel = eve;
    for (int reel : {adam, eve}) {
      slotWinningSymbols.Add(reel, row);
      scatterWinningSymbols.Add(reel, row);
    }
    return;
  }
}

void AdamEveSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  const bool showsWild =
      GetResultsSymbolCount(SYMBOL_WILD_ADAM) + GetResultsSymbolCount(SYMBOL_WILD_EVE) > 0;
  if (spinType != SpinType::FREESPIN && !freespinFeatureTriggered && showsWild) {
    // Queued before NextToken is asked below, which decides whether the walkers are kept.
    InsertToken(SpinType::RESPIN, spinBetLevel, 1);
  }
  adamsWalking = evesWalking = {};
  if (!WildsWalkIn(NextToken())) return;
  for (int reel = 1; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (IsMeeting(reel, row)) continue;
      adamsWalking.Set(reel, row, slotResults[reel][row] == SYMBOL_WILD_ADAM);
      evesWalking.Set(reel, row, slotResults[reel][row] == SYMBOL_WILD_EVE);
    }
  }
}

// They meet in the respin.
void AdamEveSlotMachine::AddFreespinScatter() {
  if (spinType != SpinType::NORMAL) return;
  // Three reels apart they don't meet yet. The respin moves them to reels 2 and 3, within reach.
  SetSymbol(1, 1, SYMBOL_WILD_ADAM);
  SetSymbol(4, 1, SYMBOL_WILD_EVE);
}

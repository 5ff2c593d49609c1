/*
 * Counts for each cell of the three inner reels how many spins its symbol still stays, and builds
 * the spin around that. SetSlotResults fills the reels but keeps locked cells; ActuateResults then
 * counts the locks down, lets pairs on the outer reels drop new symbols, tallies again if any
 * fell, and queues a respin while enough cells are locked. SetLock changes locks and symbolsLocked
 * together, so they agree. The grid and locks saved at the start of a streak are what
 * RetryFreespins returns to.
 */
#include "machines/ClingingKoalas/ZovuvaVivividaSlotMachine.h"

#include <algorithm>

#include "game/engine/machine/StaffGrid.h"

REGISTER_MACHINE(ZovuvaVivivida, ZovuvaVivividaSlotMachine)

FILL_SLOTS {
  using M = ZovuvaVivividaSlotMachine;
  StaffGrid::Add("featureThisSpin", &M::featureThisSpin);
  StaffGrid::Add("locks", &M::locks);
  StaffGrid::Add("restore", &M::restore);
  StaffGrid::Add("restoreLocks", &M::restoreLocks);
}

namespace {
constexpr int kClingingReels = 3;
}

void ZovuvaVivividaSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  for (const Json& row : data().Table("scatterSymbols").Items()) {
    scatterSymbols[Symbol::Parse(row["pair"].AsText())] = Symbol::Parse(row["drops"].AsText());
  }
  // One number for each inner cell, reel - 1 + 3 * row, with both ends of the range included.
  scatterRoller.addIntRange(0, kClingingReels * numberOfRows - 1);
}

// Unlike the base it leaves the count of retries alone: a streak is made of respins.
void ZovuvaVivividaSlotMachine::PrepMachine() {
  anyFeatureHit = false;
  finalCreditPayout = jackpotCreditValue = 0;
  if (!hotStreak) totalFreespinPayout = 0;
  if (spinType != SpinType::RESPIN) totalRespinPayout = 0;
}

void ZovuvaVivividaSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    FillReel(reel, DrawStop(reel, debugResults), Keep::LockedCells);
  }
  CountSymbols();
}

// The last reel may bring the pairs that a streak lacks.
void ZovuvaVivividaSlotMachine::SetNearHit() {
  if (spinType != SpinType::NORMAL || hotStreak) return;
  int possible = 0;
  for (int row = 0; row < numberOfRows; ++row) {
    // A lock of 1 is used up by the next CountDown, so only higher ones can still count towards a
    // streak.
    for (int reel = 1; reel <= kClingingReels; ++reel) possible += locks[reel][row] > 1;
    if (!scatterSymbols[slotResults[0][row]]) continue;
    excitedSymbols.Add(0, row);
    ++possible;
  }
  if (possible < kLocksForStreak) return;
  ReelSpinModifier& last = reelSpinModifiers[numberOfReels - 1];
  last.effect = ReelSpinEffect::FEATURE;
  last.effectTiming = ReelSpinEffectTiming::WHEN_REACHED;
  last.timeMultiplier += 5;
}

// The countdown must come before the drops: it frees the roller for this spin, and a new lock
// would otherwise lose one of its three spins at once.
void ZovuvaVivividaSlotMachine::ActuateResults() {
  CountDown();
  DropForPairs();
  if (featureThisSpin.Any()) {
    slotWinningSymbols = scatterWinningSymbols;  // a drop may have broken a line
    Tally();
  }
  if (symbolsLocked.Count() < kLocksForStreak) {
    hotStreak = false;
    return;
  }
  if (!hotStreak) {
    StartStreak();
    // Saved after the drops and only when a streak starts, so later respins do not overwrite it.
    restore = slotResults;
    restoreLocks = locks;
  }
  InsertToken(SpinType::RESPIN, spinBetLevel, 1);
}

void ZovuvaVivividaSlotMachine::SetLock(int reel, int row, int spins) {
  locks[reel][row] = spins;
  symbolsLocked.Set(reel, row, spins > 0);
}

// Nothing drops on a cell that has stayed through this spin, even if that was its last.
void ZovuvaVivividaSlotMachine::CountDown() {
  scatterRoller.reset();
  for (int reel = 1; reel <= kClingingReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (locks[reel][row] == 0) continue;
      scatterRoller.use(reel - 1 + kClingingReels * row);
      SetLock(reel, row, locks[reel][row] - 1);
    }
  }
}

// Each row of the first reel looks for its symbol on the last reel and takes the topmost match.
// Two equal symbols on the first reel may share one partner, and each still makes a drop.
void ZovuvaVivividaSlotMachine::DropForPairs() {
  featureThisSpin.Clear();
  const int lastReel = numberOfReels - 1;
  const auto last = std::span(slotResults[lastReel]).first(numberOfRows);
  for (int row = 0; row < numberOfRows; ++row) {
    const Symbol dropped = scatterSymbols[slotResults[0][row]];
    const auto partner = std::ranges::find(last, slotResults[0][row]);
    if (!dropped || partner == last.end()) continue;
    featureThisSpin.Add(0, row);
    featureThisSpin.Add(lastReel, static_cast<int>(partner - last.begin()));
    const int cell = scatterRoller.roll();
    // The reverse of the numbering in CountDown: cell 4 is reel 1 + 4 % 3 = 2 and row 4 / 3 = 1.
    const int dropReel = 1 + cell % kClingingReels, dropRow = cell / kClingingReels;
    SetSymbol(dropReel, dropRow, dropped);
    SetLock(dropReel, dropRow, kClingingSpins);
    featureThisSpin.Add(dropReel, dropRow);
  }
}

void ZovuvaVivividaSlotMachine::AddFreespinScatter() {
  if (hotStreak) return;
  RandomSet pairs;
  for (int i = 0; i < std::ssize(allSymbols); ++i) {
    if (scatterSymbols[allSymbols[i]]) pairs.add(i);
  }
  // Both outer reels get the same symbol in a row, so DropForPairs finds a partner for every row.
  for (int row = 0; row < numberOfRows; ++row) {
    const Symbol symbol = allSymbols[pairs.roll()];
    SetSymbol(0, row, symbol);
    SetSymbol(numberOfReels - 1, row, symbol);
  }
}

void ZovuvaVivividaSlotMachine::RetryFreespins() {
  if (freespinRetryCount >= 1) return;
  HotStreakSlotMachine::RetryFreespins();
  slotResults = restore;
  for (int reel = 1; reel <= kClingingReels; ++reel) {
    // Going through SetLock also rebuilds symbolsLocked, which is not saved itself.
    for (int row = 0; row < numberOfRows; ++row) SetLock(reel, row, restoreLocks[reel][row]);
  }
}

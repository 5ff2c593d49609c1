/*
 * Adds wilds to the grid after the base class has worked out a spin, and then tallies the lines
 * again with them. Normal and bonus spins that paid nothing may get them by chance; free spins get
 * them at set points and lock the wilds for the spins that follow. Both ways go through
 * AddBeeWilds, which leaves the cells in beeWilds until PrepMachine clears them.
 */
#include "machines/OrbitalHive/BeesSlotMachine.h"

#include <algorithm>

#include "game/engine/machine/StaffGrid.h"

REGISTER_MACHINE(Bees, BeesSlotMachine)

FILL_SLOTS { StaffGrid::Add("beeWilds", &BeesSlotMachine::beeWilds); }

void BeesSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  mainGameWildRoller = data().Weights("mainGameWilds");
  freeGameWildRoller = data().Weights("freeGameWilds");
}

void BeesSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  beeWilds.Clear();
  beeWildsTriggered = debugForceBeeWilds = false;
}

void BeesSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  for (int reel = 0; reel < numberOfReels; ++reel) {
    FillReel(reel, DrawStop(reel, debugResults), Keep::LockedCells);
  }
  CountSymbols();
}

void BeesSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return 5.0f * static_cast<float>(reel); });
}

void BeesSlotMachine::ActuateResults() {
  SlotMachine::ActuateResults();
  if (spinType == SpinType::FREESPIN) PlayFreeSpinWilds();
  if (spinType == SpinType::NORMAL || spinType == SpinType::BONUS) PlayNoWinBonus();
}

void BeesSlotMachine::PlayNoWinBonus() {
  const auto pays = [](const Decimal& value) { return value.Sign() > 0; };
  if (freespinFeatureTriggered || pays(jackpotCreditValue)) return;
  if (std::ranges::any_of(lineCreditValues, pays)) return;
  // Draws below 2500 go on, which is close to one in four. The debug flag lets a failed draw pass
  // as well.
  if (RandomSet::singleInRange(0, 10000) >= 2500 && !debugForceBeeWilds) return;
  do {
    // The roller may give 0 for every reel, so a forced feature rolls again until at least one
    // wild has come.
    AddBeeWilds(mainGameWildRoller);
  } while (debugForceBeeWilds && !beeWildsTriggered);
}

void BeesSlotMachine::PlayFreeSpinWilds() {
  const int left = GetTokenCount(SpinType::FREESPIN);
  // If the first award was 10 and 7 are left, 3 have been played and wilds are rolled.
  const int played = data().freeSpinAwards.front() - left;
  if (played == 3 || played == 5 || played == 7) AddBeeWilds(freeGameWildRoller);
  // After the last free spin the locks are dropped, so that no wild is held into the next game.
  if (left == 0) return symbolsLocked.Clear();
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      // Runs after AddBeeWilds, so wilds that have just arrived are locked along with the drawn
      // ones.
      if (slotResults[reel][row] == SYMBOL_WILD) symbolsLocked.Add(reel, row);
    }
  }
}

// Those of one reel lie below each other, going on at its top.
void BeesSlotMachine::AddBeeWilds(RandomSet& roller) {
  // Starts at 1, so the first reel gets no bee wilds.
  for (int reel = 1; reel < numberOfReels; ++reel) {
    const int count = roller.roll();
    if (count == 0) continue;
    const int first = RandomSet::singleInRange(0, numberOfRows - 1);
    for (int i = 0; i < count; ++i) {
      // On four rows, a first row of 3 and a count of 2 fill rows 3 and 0.
      const int row = (first + i) % numberOfRows;
      SetSymbol(reel, row, SYMBOL_WILD);
      beeWilds.Add(reel, row);
    }
  }
  beeWildsTriggered = beeWilds.Any();
  if (beeWildsTriggered) TallyLines();
}

// What the No-Win Bonus pays is the main game's feature, and no hit of its own.
void BeesSlotMachine::LogSample() {
  SlotMachine::LogSample();
  if (!beeWildsTriggered || spinType == SpinType::FREESPIN) return;
  ++sample.mg.secTrigs;
  // The base class has already logged the payout as a main game hit. A win of 40 moves 40 from win
  // to secWin and takes one hit back; a payout of 0 leaves the hits alone.
  sample.mg.hits -= finalCreditPayout.Sign() > 0;
  sample.mg.win -= finalCreditPayout;
  sample.mg.secWin += finalCreditPayout;
}

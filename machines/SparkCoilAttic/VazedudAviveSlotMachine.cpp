/*
 * Runs two features on one grid: respins that lock valued symbols, and free spins that merge
 * blocks. PrepMachine clears the blocks and multipliers of the last spin, SetSlotResults draws and
 * gives values to the cells that aren't locked, and ActuateResults settles the respins or merges
 * and multiplies before it hands on to the base class. currentRespinValue and symbolsLocked carry
 * the state from one respin to the next, and a cell's value must enter the sum just once.
 */
#include "machines/SparkCoilAttic/VazedudAviveSlotMachine.h"

#include <algorithm>

#include "core/Random.h"
#include "game/engine/machine/StaffGrid.h"

REGISTER_MACHINE(VazedudAvive, VazedudAviveSlotMachine)

FILL_SLOTS {
  using M = VazedudAviveSlotMachine;
  StaffGrid::Add("scatterValues", &M::scatterValues);
  StaffGrid::Add("oversizedBlocks", &M::oversizedBlocks);
  StaffGrid::Add("blockMultipliers", &M::blockMultipliers);
}

void VazedudAviveSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  reelPicker = data().Weights("strips");
  scatterValueRoller = data().Weights("values");
  freespinLineMultipliers.assign(lineStrings.size(), 1);
  // The first grid shows values before any spin has a bet.
  spinBetLevel = host().betLevelSelection();
  spinLineLevel = numberOfLines();
}

// --- the draw

void VazedudAviveSlotMachine::PrepMachine() {
  constexpr int kRespinStrips = 2;
  SlotMachine::PrepMachine();
  if (spinType == SpinType::NORMAL) currentReelData = reelPicker.roll();
  if (spinType == SpinType::RESPIN) {
    currentReelData = kRespinStrips;
  } else {
    // Any other spin starts the sum anew; respins keep adding to it.
    currentRespinValue = 0;
  }
  oversizedBlocks = {};
  // One is the neutral factor, for cells outside a block.
  for (auto& reel : blockMultipliers) reel.fill(1);
  std::ranges::fill(freespinLineMultipliers, 1);
}

void VazedudAviveSlotMachine::SetSlotResults(const std::vector<int>* debugResults) {
  LockingSlotMachine::SetSlotResults(debugResults);
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      // A locked value is already in currentRespinValue, and a new roll would leave the grid and
      // the sum at odds.
      if (symbolsLocked.Has(reel, row)) continue;
      SetValue(reel, row,
               slotResults[reel][row] == SYMBOL_MINIGAME ? scatterValueRoller.roll() : 0);
    }
  }
}

void VazedudAviveSlotMachine::SetValue(int reel, int row, int value) {
  scatterValues[reel][row] = value;
  // A bet level of 2, a value of 5 and a scatterPayoutMult of 1 give 10.
  scatterDisplayValues[reel][row] =
      value == 0 ? Decimal() : spinBetLevel * value * scatterPayoutMult();
}

void VazedudAviveSlotMachine::SetSymbol(int reel, int row, Symbol symbol) {
  if (!IsSymbolAvailable(symbol)) return;
  // With its lock gone the cell counts as new, and LockNewValues will add its value to the sum.
  symbolsLocked.Remove(reel, row);
  SlotMachine::SetSymbol(reel, row, symbol);
  SetValue(reel, row, symbol == SYMBOL_MINIGAME ? scatterValueRoller.roll() : 0);
}

void VazedudAviveSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return 5.f * static_cast<float>(reel - 1); });
}

void VazedudAviveSlotMachine::ActuateResults() {
  if (spinType == SpinType::RESPIN || (spinType == SpinType::NORMAL && minigameFeatureTriggered)) {
    RunRespins();
  } else if (spinType == SpinType::FREESPIN) {
    if (numFreespinSymbols >= 2) {
      // Two symbols give 5 spins, three give 10.
      freespinsGained = 5 * (numFreespinSymbols - 1);
      MarkScatters(SYMBOL_FREESPIN);
    }
    // MultiplyLines reads the blockMultipliers that this fills, so the order matters.
    MergeBlocks();
    MultiplyLines();
  }
  SlotMachine::ActuateResults();
}

// --- respins

void VazedudAviveSlotMachine::RunRespins() {
  if (LockNewValues()) {
    // Tops the respins up to three and doesn't add three: with one left, two go in.
    InsertToken(SpinType::RESPIN, spinBetLevel, kRespins - GetTokenCount(SpinType::RESPIN));
  }
  const bool isFull = numMinigameSymbols == numberOfReels * numberOfRows;
  // A full grid ends the feature at once; the loop below then drops the respins that remain.
  if (!isFull && NextToken() == SpinType::RESPIN) return;
  while (NextToken() == SpinType::RESPIN) tokens.pop_back();
  UnlockSymbols();
  minigameCreditValue = currentRespinValue;
  if (isFull) minigameCreditValue += spinBetLevel * kFullGridAward * scatterPayoutMult();
}

bool VazedudAviveSlotMachine::LockNewValues() {
  const CellSet before = symbolsLocked;
  LockSymbols(SYMBOL_MINIGAME);
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      // Needs no test for the symbol, as SetValue leaves zero in cells without a value.
      if (!before.Has(reel, row)) currentRespinValue += scatterDisplayValues[reel][row];
    }
  }
  return symbolsLocked != before;
}

// --- blocks

void VazedudAviveSlotMachine::MergeBlocks() {
  int number = 1;
  for (int reel = 0; reel + 1 < numberOfReels; ++reel) {
    // The bool adds 0 or 1, so the numbers run from 1 without a gap, as
    // MergingSameSymbolHandler::Show expects.
    for (int row = 0; row + 1 < numberOfRows; ++row) number += MergeFrom(reel, row, number);
  }
}

// The block with this upper left corner, if there is one. Two rows merge over two reels only.
bool VazedudAviveSlotMachine::MergeFrom(int reel, int row, int number) {
  const Symbol symbol = slotResults[reel][row];
  bool wins = false;
  auto stackOn = [&](int onReel, int most) {
    int count = 0;
    for (; count < most && slotResults[onReel][row + count] == symbol; ++count) {
      // Testing the first reel is enough. Corners are tried from left to right, so an older block
      // that reaches a later reel covers the same rows on this one.
      if (onReel == reel && oversizedBlocks[reel][row + count] != 0) break;
      wins |= slotWinningSymbols.Has(onReel, row + count);
    }
    return count;
  };

  int height = stackOn(reel, numberOfRows - row), width = 1;
  if (height < 2) return false;
  for (; reel + width < numberOfReels; ++width) {
    const int stack = stackOn(reel + width, height);
    if (stack < 2) break;
    // The height can only shrink: in four rows, stacks of 4, 3, 3 and 0 with a win make a block of
    // 3 by 3 and a multiplier of 9.
    height = stack;
  }
  if (width < 2 || !wins) return false;
  if (height == 2) width = 2;
  for (int x = reel; x < reel + width; ++x) {
    std::fill_n(oversizedBlocks[x].begin() + row, height, number);
    std::fill_n(blockMultipliers[x].begin() + row, height, width * height);
  }
  return true;
}

// Of several blocks on a line the largest counts.
void VazedudAviveSlotMachine::MultiplyLines() {
  for (int line = 0; line < numberOfLines(); ++line) {
    if (lineCreditValues[line].IsZero()) continue;
    const Line& rows = lineWinningSymbols[line];
    int& multiplier = freespinLineMultipliers[line];
    // A negative row ends the win. Blocks of 4 and 9 on the way turn a line of 10 into 90.
    for (int reel = 0; reel < numberOfReels && rows[reel] >= 0; ++reel) {
      multiplier = std::max(multiplier, blockMultipliers[reel][rows[reel]]);
    }
    lineCreditValues[line] *= multiplier;
  }
}

// --- for staff

// The strips never bring both features at once: the respins would come after the free spins.
void VazedudAviveSlotMachine::AddFreespinScatter() {
  if (spinType == SpinType::FREESPIN || spinType == SpinType::RESPIN) return;
  WipeBonusSymbols();
  LockingSlotMachine::AddFreespinScatter();
}

void VazedudAviveSlotMachine::AddMinigameScatter() {
  if (spinType == SpinType::RESPIN) return;
  for (int reel = 0; reel < numberOfReels; ++reel) {
    for (int row = 0; row < numberOfRows; ++row) {
      if (slotResults[reel][row] == SYMBOL_FREESPIN) SetSymbol(reel, row, SYMBOL_MINIGAME);
    }
  }
  SlotMachine::AddMinigameScatter();
}

void VazedudAviveSlotMachine::AddFeature3() {
  if (spinType != SpinType::FREESPIN) return;
  PlantSymbols(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels);
}

void VazedudAviveSlotMachine::AddFeature4() {
  if (spinType != SpinType::FREESPIN) return;
  const int width = 2 + Random::Looks().Next(4);
  // FillCorner doesn't check the bounds, so the size must fit the grid. MergeFrom still asks for a
  // winning cell before it makes a block of these symbols.
  FillCorner(width, 2 + Random::Looks().Next(2), slotResults[0][0]);
}

void VazedudAviveSlotMachine::AddFeature5() {
  if (spinType == SpinType::RESPIN) FillCorner(numberOfReels, numberOfRows, SYMBOL_MINIGAME);
}

// A locked value has been counted, and stays.
void VazedudAviveSlotMachine::FillCorner(int width, int height, Symbol symbol) {
  for (int reel = 0; reel < width; ++reel) {
    for (int row = 0; row < height; ++row) {
      if (!symbolsLocked.Has(reel, row)) SetSymbol(reel, row, symbol);
    }
  }
}

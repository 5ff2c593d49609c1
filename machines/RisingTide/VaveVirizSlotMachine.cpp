/*
 * Rolls a height for the window of each paid and free spin and plays the pay lines that fit it.
 * InitMachineData loads the two sets of weights and sorts the lines by height once. PrepMachine
 * then rolls currentReelsHeight, which the visible rows, the played lines and the sampling names
 * all depend on.
 */
#include "machines/RisingTide/VaveVirizSlotMachine.h"

#include <algorithm>

#include "core/Random.h"

REGISTER_MACHINE(VaveViriz, VaveVirizSlotMachine)

void VaveVirizSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  baseGameHeightRoller_ = data().Weights("height");
  bonusGameHeightRoller_ = data().Weights("freeSpinHeight");
  // The lines are written for the tallest window and stand on its floor: a lower one plays those
  // that lie within it.
  for (int height = 3; height <= numberOfRows; ++height) {
    // Rows count from the top, so a lower window loses its first ones. With seven rows and height
    // 4, above is 3: a line on rows 3 to 6 moves to rows 0 to 3, and one that touches row 2 is
    // left out.
    const int above = numberOfRows - height;
    for (Line line : lineStrings) {
      if (std::any_of(line.begin(), line.begin() + numberOfReels,
                      [&](int row) { return row < above; })) {
        continue;
      }
      for (int reel = 0; reel < numberOfReels; ++reel) line[reel] -= above;
      linesByHeight_[height].push_back(line);
    }
  }
}

void VaveVirizSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  spinLineLevel = numberOfLines();  // the price is fixed, so all lines of the window play
  const bool forced = host().Debug().debugForceMinigame;
  // A spin of any other type goes through neither branch and keeps the height of the spin before
  // it.
  if (spinType == SpinType::NORMAL) {
    currentReelsHeight = baseGameHeightRoller_.roll();
    if (forced) currentReelsHeight = Random::Looks().Next(4, numberOfRows);
    // Paid spins taller than three rows use the second set of reels.
    currentReelData = currentReelsHeight > 3 ? 1 : 0;
  } else if (spinType == SpinType::FREESPIN) {
    currentReelsHeight = bonusGameHeightRoller_.roll();
    if (forced) currentReelsHeight = Random::Looks().Next(5, numberOfRows);
  }
}

void VaveVirizSlotMachine::SetNearHit() {
  // The value rises with the reel: 1 for reel 0, 5 for reel 4.
  ExciteTrigger(SYMBOL_FREESPIN, freespinSymbolsToTrigger, data().freeSpins.reels,
                [](int reel, int) { return static_cast<float>(reel + 1); });
}

void VaveVirizSlotMachine::LogSample() {
  SlotMachine::LogSample();
  static constexpr std::string_view kRows[] = {"",       "",       "",       "3 rows",
                                               "4 rows", "5 rows", "6 rows", "7 rows"};
  static constexpr std::string_view kFreeRows[] = {"",
                                                   "",
                                                   "",
                                                   "",
                                                   "free spins of 4 rows",
                                                   "free spins of 5 rows",
                                                   "free spins of 6 rows",
                                                   "free spins of 7 rows"};
  const bool free = spinType == SpinType::FREESPIN;
  // The height itself is the index, so both tables need an entry for each height up to the
  // tallest.
  sample.Count((free ? kFreeRows : kRows)[currentReelsHeight], finalCreditPayout);
}

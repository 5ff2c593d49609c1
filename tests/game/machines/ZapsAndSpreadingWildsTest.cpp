// Rules that a return within its margin would not give away.
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "machines/StadiumEncoreNight/WildPandemicSlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

namespace {

TEST(ZapsAndSpreadingWilds, AStreakLocksWhatLostAndCostsNoFreeSpin) {
  StoppedAt zap(MachineType::ZirozezIrozi);
  zap->InsertToken(SpinType::FREESPIN, 1, 1);
  for (int streak = 1; streak <= 18; ++streak) {
    zap.Draw({11, 11, 29, 16, 0});  // three "10" along the top
    zap.Settle();
    // The multiplier grows with each win and stops at 16: the first spin pays 8 * 3 * 2 = 48, the
    // sixteenth and later ones 768.
    EXPECT_EQ(zap->finalCreditPayout, 8 * 3 * 2 * std::min(streak, 16));
    // The one free spin still waits after every win, as the streak's spins are not taken from it.
    EXPECT_EQ(zap.FreeSpins(), 1);
    // Of the 14 symbols in the grid, the three that won are replaced and the other 11 held.
    EXPECT_EQ(zap->symbolsLocked.Count(), 14 - 3);
  }
}

TEST(ZapsAndSpreadingWilds, WildsBeyondTheKindsThatShowPickNothingAndBonusSymbolsStay) {
  StoppedAt<WildPandemicSlotMachine> stage(MachineType::WildPandemic);
  stage.Play("wi 01 wi 01 wi 01/02 01 02 01 02 01/02 01 02 01 02 01/02 01 02 01 02 bo");
  EXPECT_EQ(stage->wildsLanded.Count(), 3);
  // Three wilds landed, but only "01" and "02" are there to be turned. All 24 cells become wild
  // except the "bo", which leaves 23.
  EXPECT_EQ(stage->symbolsToWilds.size(), 2u);
  EXPECT_EQ(stage->GetResultsSymbolCount(SlotMachine::SYMBOL_WILD), 23);
  EXPECT_EQ(stage->lineCreditValues[0], 100);
  EXPECT_EQ(stage->lineCreditValues[3], 65);  // five wilds, then the bonus symbol
}

}  // namespace

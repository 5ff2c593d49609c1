/*
 * Plays slot machines to chosen reel stops or written-out grids and checks the features that carry
 * state from one spin to the next. A spin has two halves: Draw fixes the reels, so a test can look
 * at the grid or alter it, and Settle pays it and queues the tokens of the spins that follow. Play
 * does both for a grid written as rows parted by slashes. The expectations read the machine's own
 * fields, so the order of the spins within a test matters.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "game/engine/machine/MachineType.h"
#include "game/machines/locks/CasinoSlotMachine.h"
#include "machines/BedtimeStarJar/DudazazoSlotMachine.h"
#include "machines/HenhouseMorning/ChickenSlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

TEST(WinningStreak, GrowsByAReelAWinAndEndsWithTheFourthRespin) {
  for (SpinType start : {SpinType::NORMAL, SpinType::FREESPIN}) {
    StoppedAt<CasinoSlotMachine> casino(MachineType::Casino);
    casino->InsertToken(start, 1, 1);
    casino.Draw({0, 0, 0, 0, 3});
    casino.Settle();
    // The streak holds reels from the right, one more for each win: at level 1 only reel 4, at
    // level 4 reels 1 to 4. The level is read before the draw because settling raises it, and
    // settling the fourth respin sets it back to 0.
    for (int level = 1; level <= 4; ++level) {
      ASSERT_EQ(casino->winningStreak, level);
      ASSERT_EQ(casino->tokens.size(), 1u);
      EXPECT_EQ(casino->NextToken(), start == SpinType::NORMAL ? SpinType::RESPIN : start);
      casino.Draw({0, 0, 1, 0, 9});  // 06 on the first three reels
      for (int reel = 0; reel < 5; ++reel) {
        EXPECT_EQ(casino->reelsLocked[reel], reel >= 5 - level);
        EXPECT_EQ(casino->slotResults[reel][1] == "wi", reel >= 5 - level);
      }
      casino.Settle();
    }
    EXPECT_EQ(casino->winningStreak, 0);
    EXPECT_TRUE(casino->tokens.empty());
    EXPECT_FALSE(casino->reelsLocked[4]);
  }
}

TEST(WinningStreak, IsTenseOnlyWhileALineLivesAndEndsWithoutAWin) {
  StoppedAt<CasinoSlotMachine> casino(MachineType::Casino);
  casino.Draw({0, 0, 0, 0, 3});
  casino.Settle();
  casino.Draw({0, 0, 19, 0, 0});
  // Reel 1 spins longer while a line can still win; stop 19 on reel 2 ends that, so reel 3 is back
  // at the plain 1.
  EXPECT_EQ(casino->reelSpinModifiers[1].timeMultiplier, 1 + 3);
  EXPECT_EQ(casino->reelSpinModifiers[3].timeMultiplier, 1);
  EXPECT_EQ(casino->reelSpinModifiers[3].stopAfterReel, 2);
  casino.Settle();
  EXPECT_EQ(casino->winningStreak, 0);
  EXPECT_TRUE(casino->tokens.empty());
}

TEST(WinningStreak, LetsTheStaffForceNoFreeSpinsIntoIt) {
  StoppedAt<CasinoSlotMachine> casino(MachineType::Casino);
  casino.Draw({0, 0, 0, 0, 3});
  casino.Settle();
  casino.Draw({0, 0, 1, 0, 9});
  // The scatter is forced between draw and settle, when it could still count, yet the streak goes
  // on to 2 and no free spin is queued.
  casino->AddFreespinScatter();
  casino.Settle();
  EXPECT_EQ(casino->winningStreak, 2);
  EXPECT_EQ(casino.FreeSpins(), 0);
}

TEST(WinningStreak, IsGivenToABeginnerWhoIsNearlyOutOfCoins) {
  struct Beginner : StoppedAt<CasinoSlotMachine> {
    using StoppedAt::StoppedAt;
    OutcomeBias TakeBias() override { return {.isInFTUX = true}; }
    // A tenth of the initial credits, which together with the bias above makes this player the
    // beginner the streak is meant for.
    Decimal credits() const override { return 100; }
    Decimal initialCredits() const override { return 1000; }
  };
  for (MachineType type : {MachineType::Casino, MachineType::CasinoDeluxe}) {
    Beginner casino(type);
    casino.Draw({0, 0, 0, 0, 20});
    casino.Settle();
    EXPECT_EQ(casino->winningStreak, 1);
    casino.Draw();
    casino.Settle();
    EXPECT_EQ(casino->winningStreak, 2);
  }
}

TEST(Henhouse, MultipliesItsElevenSpinsUpToTenAndStartsOverOnce) {
  StoppedAt<ChickenSlotMachine> hens(MachineType::Chicken);
  hens.Play("bo bo bo 02 03/04 05 06 07 08/04 05 06 07 08");
  for (int round = 0; round < 2; ++round) {
    ASSERT_EQ(hens.FreeSpins(), 11);
    for (int spin = 1; spin <= 11; ++spin) {
      hens.Draw({0, 0, 7, 0, 0});
      // The multiplier follows the spin number and is capped, so spins 10 and 11 both count
      // tenfold.
      EXPECT_EQ(hens->creditWinningsMult, std::min(spin, 10));
      hens.Settle();
    }
    // After the first round this grants the eleven spins again; after the second it grants none.
    hens->RetryFreespins();
  }
  EXPECT_EQ(hens.FreeSpins(), 0);
  EXPECT_EQ(hens->freegameMult, 10);
}

TEST(StarJar, PaysItsStarsWithTheLastSpinAndNotAsABigWin) {
  StoppedAt<DudazazoSlotMachine> jar(MachineType::RizodizeVodu);
  jar.Play("bo 03 bo 05 bo/02 03 04 05 06/02 03 04 05 06");
  EXPECT_EQ(jar->finalCreditPayout, 50);
  for (int spin = 1; spin <= 10; ++spin) {
    jar.Play("02 03 mg 05 06/02 03 04 05 06/02 03 04 05 06");
    // Each free spin shows one "mg", but nothing is paid for it until the tenth, which pays 250
    // for all ten.
    EXPECT_EQ(jar->finalCreditPayout, spin == 10 ? 250 : 0);
    EXPECT_FALSE(jar->bigWin);
  }
  // The 50 paid by the spin that triggered the feature is not part of this total.
  EXPECT_EQ(jar->totalFreespinPayout, 250);
  jar->RetryFreespins();
  // The count must start at 0 again, or a replay would also pay for the symbols gathered before
  // it.
  EXPECT_EQ(jar->totalFreespinBonusSymbols, 0);
}

TEST(WinningStreak, AndTheHenhouseTeaseOneSymbolShortOfTheirFeatures) {
  StoppedAt salon(MachineType::CasinoDeluxe);
  salon.Draw({0, 0, 0, 0, 20});
  salon->SetFreespinNearMiss();
  salon->SetMinigameNearMiss();
  EXPECT_EQ(salon->numFreespinSymbols, 1);
  EXPECT_TRUE(salon->HasSymbolInReel("bo", 0));
  EXPECT_EQ(std::ranges::count(salon->slotResults[4], Symbol("wi")), 3);

  StoppedAt hens(MachineType::Chicken);
  hens.Draw({0, 0, 7, 0, 0});
  hens->SetFreespinNearMiss();
  // Three "bo" on reels 0 to 2 would start the free spins, so the tease leaves reel 1 without one.
  for (int reel = 0; reel < 3; ++reel) EXPECT_EQ(hens->HasSymbolInReel("bo", reel), reel != 1);
}

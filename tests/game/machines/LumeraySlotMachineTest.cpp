/*
 * Follows wild reels through respins, free spins and a retry, then checks the help given to a
 * beginner short of credits.
 */
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "tests/game/machines/StoppedAt.h"

TEST(LumeraySlotMachine, EachNewWildLocksItsReelAndEarnsARespin) {
  StoppedAt machine(MachineType::Lumeray);
  machine.Draw({0, 0, 6, 0, 0});
  machine.Settle();
  EXPECT_EQ(machine->NextToken(), SpinType::RESPIN);
  machine.Draw({0, 21, 0, 0, 0});
  machine.Settle();
  // Two reels of three wilds: the first stayed locked while the second landed.
  EXPECT_EQ(machine->GetResultsSymbolCount("wi"), 6);
  EXPECT_EQ(machine->NextToken(), SpinType::RESPIN);

  // Free spins start unlocked, and keep their wilds without respins.
  machine.debug.debugForceFreespin = true;
  machine.Draw({0, 0, 0, 0, 0});
  machine.Settle();
  for (int left = 10; left > 0; --left) {
    ASSERT_EQ(std::ssize(machine->tokens), left);
    // The wild comes only in the first free spin; later ones stop at 0 and show it because its
    // reel is locked.
    machine.Draw({0, 0, 0, left == 10 ? 14 : 0, 0});
    machine.Settle();
    EXPECT_EQ(machine->GetResultsSymbolCount("wi"), 3);
  }
  machine->RetryFreespins();
  // A retry must not start with the old locks.
  EXPECT_FALSE(machine->reelsLocked[3]);
}

TEST(LumeraySlotMachine, ABeginnerWhoRunsDryGetsThreeWildReels) {
  struct Beginner : StoppedAt<> {
    using StoppedAt::StoppedAt;
    OutcomeBias TakeBias() override { return {.isInFTUX = true}; }
    Decimal credits() const override { return 100; }
    Decimal initialCredits() const override { return 1000; }
  } machine(MachineType::Lumeray);
  machine.Draw({0, 0, 0, 0, 0});
  machine.Settle();
  // Three reels of three rows, at 100 of 1000 credits.
  EXPECT_EQ(machine->GetResultsSymbolCount("wi"), 9);
}

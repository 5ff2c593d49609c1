/*
 * Checks on a long run of spins that the wild reels a machine announces are the ones that land,
 * and on a single grid how another machine pays mixed symbols.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "game/engine/machine/MachineType.h"
#include "machines/PrairieWireOffice/TelegraphSlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

TEST(TelegraphSlotMachine, WhatIsAnnouncedLandsAndOnlyAtThatBet) {
  StoppedAt<TelegraphSlotMachine> machine(MachineType::Telegraph);
  EXPECT_FALSE(machine->ShowTelegraph());
  machine.Draw();
  machine.Settle();
  int announced = 0, freeSpins = 0;
  for (int spin = 0; spin < 5000; ++spin) {
    // Copied before the draw, because it is compared with what that very draw brings.
    const PerReel<bool> coming = machine->ComingWildReels();
    machine.Draw();
    if (machine->spinType == SpinType::FREESPIN) {
      ++freeSpins;
      ASSERT_EQ(std::ranges::count(coming, true), 0);
      // Free spins bring two wild reels of their own, without announcing them.
      ASSERT_EQ(std::ranges::count(machine->wildReelsTelegraph, true), 2);
    } else {
      ASSERT_EQ(machine->wildReelsTelegraph, coming);
    }
    for (int reel = 0; reel < 5; ++reel) {
      if (!coming[reel]) continue;
      ++announced;
      for (int row = 0; row < 4; ++row) ASSERT_EQ(machine->GetSymbol(reel, row), Symbol("wi"));
    }
    machine.Settle();
  }
  // Without these two checks the run could pass with no announcement or free spin to test.
  EXPECT_GT(announced, 0);
  EXPECT_GT(freeSpins, 0);

  // Free spins left from the run would otherwise be played before the spin at bet level 2.
  machine->tokens.clear();
  machine->InsertToken(SpinType::NORMAL, 2, 1);
  machine.Draw();
  machine.Settle();
  EXPECT_FALSE(machine->ShowTelegraph());
}

TEST(SoftieSlotMachine, MixedYarnPaysAndNoLineCountsAsFull) {
  StoppedAt<> machine(MachineType::Softie);
  // The top row holds three different symbols and still pays 5, but it must not be listed as a
  // full line.
  machine.Play("03 04 08/05 06 07/09 10 03");
  EXPECT_EQ(machine->finalCreditPayout, Decimal(5));
  EXPECT_TRUE(machine->fullWinningLines.empty());
}

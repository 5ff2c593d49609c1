/*
 * Checks the piles that build up on single reels, how long a full one keeps its reel wild, and how
 * free spins set the piles aside for their own and bring them back afterwards.
 */
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "machines/SnowdriftChalet/VaduRiveSlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

TEST(VaduRiveSlotMachine, AFullPileIsWildForThreeSpins) {
  StoppedAt<VaduRiveSlotMachine> machine(MachineType::VaduRive);
  machine.Play("s2 s1 01 01 01/02 03 04 05 06/02 03 04 05 06");
  machine.Play("s2 s1 01 01 01/02 03 04 05 06/02 03 04 05 06");
  // "s2" adds two and "s1" one, up to a full pile of 3: the first reel stops at 3 instead of 2 + 2
  // = 4, the second reaches 1 + 1 = 2.
  EXPECT_EQ(machine->wildReelTokens, (PerReel<int>{3, 2}));
  for (bool isWild : {true, true, true, false}) {
    machine.Draw({3, 3, 3, 3, 3});
    EXPECT_EQ(machine->numWildSymbols, isWild ? 3 : 0);
    machine.Settle();
  }
  EXPECT_EQ(machine->wildReelTokens, (PerReel<int>{0, 2}));
}

TEST(VaduRiveSlotMachine, FreeSpinsOutlastAWildReelAndGiveThePilesBack) {
  StoppedAt<VaduRiveSlotMachine> machine(MachineType::VaduRive);
  machine.Play("bo s1 bo 01 bo/02 03 04 05 06/02 03 04 05 06");
  EXPECT_EQ(machine->wildReelTokens, (PerReel<int>{2, 2, 2, 2, 2}));
  int played = 0;
  while (machine.FreeSpins() > 0) {
    // The piles start the free spins at 2, so the ninth spin fills the first one and its reel is
    // wild in spins 10, 11 and 12, the last ones.
    machine.Draw({++played == 9 ? 7 : 3, 3, 3, 3, 3});  // snow on the first reel in the ninth
    machine.Settle();
  }
  EXPECT_EQ(played, 12);
  EXPECT_EQ(machine->wildReelTokens, (PerReel<int>{0, 1}));
}

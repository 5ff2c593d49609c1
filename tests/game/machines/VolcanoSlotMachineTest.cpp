/*
 * Checks how long wilds last and what they may cover, on machines whose features overlap in the
 * same grid. Several tests set a feature's fields by hand and then settle a spin, because the
 * wilds are only laid when the reels have stopped. The jackpot tests need the order draw, jackpot,
 * settle, so that the symbols already stand when wilds are placed or counted.
 */
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "game/machines/progress/VolcanoSlotMachine.h"
#include "machines/SaltFlatThrottle/ConstantDrainSlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

namespace {

TEST(VolcanoSlotMachine, OnlyAHigherBetPutsItOutAndFreeSpinsLeaveItsCount) {
  const struct {
    SpinType type;
    int bet, left;
  } cases[] = {{SpinType::NORMAL, 1, 2},
               {SpinType::NORMAL, 2, 2},
               {SpinType::FREESPIN, 2, 3},
               {SpinType::TOURNAMENT, 3, 0}};  // on which no sticker wakes it anew
  for (auto [type, bet, left] : cases) {
    StoppedAt<VolcanoSlotMachine> machine(MachineType::Volcano);
    machine->volcanoFeatureDuration = 3;
    // The bet that lit the volcano is stored in coins: level 2 times 25. Levels 1 and 2 use up one
    // of its three spins, level 3 puts it out, and a free spin leaves the count at 3.
    machine->volcanoFeatureTrigBet = 2 * 25;
    machine->InsertToken(type, bet, 1);
    machine.Draw({0, 0, 0, 0, 0});
    EXPECT_EQ(machine->numWildSymbols, 0) << "not before the reels stand";
    machine.Settle();
    EXPECT_EQ(machine->volcanoFeatureDuration, left);
    EXPECT_EQ(machine->numWildSymbols > 0, left > 0);
  }
}

TEST(VolcanoSlotMachine, AWildOverABonusSymbolLeavesTheFreeSpins) {
  for (auto [type, spins] : {std::pair{MachineType::Volcano, 7}, {MachineType::VolcanoV2, 8}}) {
    StoppedAt<VolcanoSlotMachine> machine(type);
    machine.Show("bo 10 bo 03 bo/04 05 06 07 08/09 03 04 05 06");
    // Laid over the first "bo" before the spin is settled; all three must still be counted for the
    // free spins.
    machine->wildSymbols.Add(0, 0);
    machine.Settle();
    EXPECT_EQ(machine.FreeSpins(), spins);
    EXPECT_GT(machine->finalCreditPayout, 0) << "the wild and the 10 make a pair";
  }
}

// A host on which a jackpot can be won at any bet, as the forced jackpots below need.
template <class Machine>
struct Lucky : StoppedAt<Machine> {
  using StoppedAt<Machine>::StoppedAt;
  bool IsJackpotAvailable(const Decimal&) const override { return true; }
};

TEST(ConstantDrain, NoRandomWildHidesASymbolOfAJackpot) {
  Lucky<ConstantDrainSlotMachine> machine(MachineType::ConstantDrain);
  machine.debug.debugForceJackpot = true;
  for (int spin = 0; spin < 300; ++spin) {
    machine.Draw();
    machine->RunJackpotSystem();
    // Set by hand so that settling scatters random wilds on every round, after the jackpot symbols
    // are in place.
    machine->minigameFeatureTriggered = true;
    machine.Settle();
    machine->tokens.clear();
    ASSERT_TRUE(machine->jackpotHit);
    int symbols = 0;
    for (Symbol tier : {Symbol("js"), Symbol("jm"), Symbol("je")})
      symbols += machine->GetResultsSymbolCount(tier);
    // One symbol a reel, of whichever tier was drawn.
    ASSERT_EQ(symbols, machine->numberOfReels);
  }
}

TEST(VolcanoSlotMachine, NoWildHidesASymbolOfAJackpot) {
  Lucky<VolcanoSlotMachine> machine(MachineType::Volcano);
  machine.debug.debugForceJackpot = true;
  machine.Draw({0, 1, 3, 4, 13});
  // Covers the whole grid, so every jackpot symbol lands under a wild. Each must clear its own
  // cell, which leaves 15 - 5 wilds.
  for (int reel = 0; reel < 5; ++reel) machine->wildSymbols.AddReel(reel, 3);
  machine->RunJackpotSystem();
  machine.Settle();
  ASSERT_TRUE(machine->jackpotHit);
  EXPECT_EQ(machine->numWildSymbols, 15 - 5);
}

}  // namespace

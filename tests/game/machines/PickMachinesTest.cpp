/*
 * Plays machines whose free spins come with a prize, a package or a multiplier that is picked or
 * climbs. Windows are given as text, row by row, and Play runs a whole spin, while Show stops
 * after the draw so that a test can change the window or the multiplier before the wins are
 * counted. Tokens carry over between spins, so the number left depends on all the plays before.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "core/Text.h"
#include "game/engine/machine/MachineType.h"
#include "machines/HundredfoldLens/VedozorarSlotMachine.h"
#include "machines/LlamaSunSteps/Pyramid2SlotMachine.h"
#include "machines/SixOrbRegatta/RaduvuVadiziSlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

namespace {

// Three bo on each of the three middle reels.
constexpr const char* kNinePyramids = "02 bo bo bo 02/03 bo bo bo 03/04 bo bo bo 04";

}  // namespace

TEST(PickMachines, ThePyramidsChestDealsEveryValueOnceAndPaysItsPrize) {
  StoppedAt<PyramidSlotMachine> machine(MachineType::Pyramid);
  machine.Play("02 bo bo bo 02/03 bo bo bo 03/04 bo bo 05 04");
  EXPECT_EQ(machine.FreeSpins(), 0);
  // The two middle reels that are full, with three cells each; the two bo on the next reel do not
  // count.
  EXPECT_EQ(machine->excitedSymbols.Count(), 6);
  EXPECT_EQ(machine->reelSpinModifiers[3].timeMultiplier, 13);

  for (int i = 0; i < 20; ++i) {
    // Otherwise the free spins just won would be played next, in place of a paid spin.
    machine->tokens.clear();
    machine.Play(kNinePyramids);
    std::set<Decimal> prizes(machine->freegameOtherPrizes.begin(),
                             machine->freegameOtherPrizes.end());
    // The prize won and those left over must together be the six values. A set drops repeats, so a
    // value dealt twice would show as a missing one.
    prizes.insert(machine->finalCreditPayout);
    EXPECT_EQ(prizes, (std::set<Decimal>{25, 50, 75, 100, 125, 200}));
    std::set spins(machine->freegameOtherSpins.begin(), machine->freegameOtherSpins.end());
    spins.insert(machine.FreeSpins());
    EXPECT_EQ(spins, (std::set{5, 7, 8, 10}));
  }
}

TEST(PickMachines, TheSecondPyramidRetriggersItsPackageTwice) {
  StoppedAt<Pyramid2SlotMachine> machine(MachineType::Pyramid2);
  machine.Play(kNinePyramids);
  const int spins = machine.FreeSpins(), multiplier = machine->freegameMult;
  EXPECT_EQ(spins * multiplier, 12);
  EXPECT_EQ(machine->finalCreditPayout, 0);
  machine.Play(kNinePyramids);
  // The second play uses one spin and adds twice the package: spins - 1 + 2 * spins.
  EXPECT_EQ(machine.FreeSpins(), 3 * spins - 1);
  EXPECT_EQ(machine->freespinsGained, 2 * spins) << "as the player is told";
  EXPECT_EQ(machine->freegameMult, multiplier);
  machine->freegameSelectPackage(3);
  EXPECT_EQ(machine->freegameMult, 3);
}

TEST(PickMachines, TheRegattaMultipliesOnlyLinesWithAWild) {
  const struct {
    const char* line;
    int multiplier;  // 0: a paid spin
    // A line reads its wilds in the way that pays most. Four wilds pay 125, more than five 02 at
    // 100; with a multiplier of 2 those become 200 and win, because wilds alone are not
    // multiplied.
    int pay, reels;
  } cases[] = {{"07 wi 07 03 05", 5, 50, 3},  {"07 wi 07 03 05", 0, 10, 3},
               {"07 07 07 03 05", 5, 10, 3},  {"wi wi wi 03 05", 0, 25, 4},
               {"wi wi wi wi 02", 0, 125, 4}, {"wi wi wi wi 02", 2, 200, 5},
               {"wi wi 06 09 03", 3, 30, 3},  {"wi wi bo 09 03", 3, 6, 2}};
  for (const auto& one : cases) {
    SCOPED_TRACE(Str(one.line, " x", one.multiplier));
    StoppedAt<RaduvuVadiziSlotMachine> machine(MachineType::RaduvuVadizi);
    if (one.multiplier > 0) machine->InsertToken(SpinType::FREESPIN, 1, 1);
    machine.Show(Str("02 03 04 05 06/", one.line));
    // Set after the draw, and followed by a new count so that the pays use it.
    machine->freegameLineMult = one.multiplier;
    machine->RetallyAfterMod();
    EXPECT_EQ(machine->lineCreditValues[0], one.pay);
    EXPECT_EQ(std::ranges::count(machine->lineWinningSymbols[0], 1), one.reels);
  }
}

TEST(PickMachines, TheRegattasFreeSpinsNeedARowFromTheLeftAndWidenTheirChoice) {
  StoppedAt<RaduvuVadiziSlotMachine> machine(MachineType::RaduvuVadizi);
  const std::string rest = "/03 04 05 06 09/03 04 05 06 09";
  // Four bo, but the third reel has none, so the row from the left ends at two.
  machine.Play("bo bo 02 bo bo" + rest);
  EXPECT_EQ(machine.FreeSpins(), 0);
  machine.Play("bo bo bo bo bo" + rest);
  EXPECT_EQ(machine->finalCreditPayout, 300);
  EXPECT_EQ(machine->freegameLineMultList(), (std::vector{2, 3, 5}));
  for (int i = 0; i < 4; ++i) machine.Play("bo bo bo 02 02" + rest);
  EXPECT_EQ(machine->finalCreditPayout, 0);
  // Five wins of 8 spins each, less the four that were played.
  EXPECT_EQ(machine.FreeSpins(), 5 * 8 - 4);
  EXPECT_EQ(machine->freegameLineMultList(), (std::vector{2, 3, 5, 6, 8, 10}));
  machine->RetryFreespins();
  EXPECT_EQ(machine->freegameLineMultList().size(), 3u);
}

TEST(PickMachines, SuperSpinsGoFirstAndADiscardedDrawStartsNone) {
  StoppedAt<VedozorarSlotMachine> machine(MachineType::Vedozorar);
  const std::string rest = "/01 02 03 04 05/01 02 03 04 05/01 02 03 04 05";
  machine.Play("bo bo bo 04 05" + rest);
  machine.Show("bo bo bo 04 05" + rest);
  // Breaks up the window that would have triggered again, before it settles; the draw alone must
  // leave no super spin behind.
  machine->SetSymbol(0, 0, "01");
  machine->RetallyAfterMod();
  machine.Settle();
  EXPECT_FALSE(machine->superSpinEngaged);

  machine.Play("bo bo bo 04 05" + rest);
  std::string played;
  while (machine.FreeSpins() > 6) {
    machine.Play("01 02 03 04 05" + rest);
    played += Str(machine->creditWinningsMult, "/", machine->currentReelData, " ");
  }
  // Multiplier and reel set of each spin: five super spins first, then ordinary ones.
  EXPECT_EQ(played, "100/2 100/2 100/2 100/2 100/2 10/1 10/1 ");
}

TEST(PickMachines, ThePhoenixClimbsWhileItWins) {
  StoppedAt machine(MachineType::RuzudarUveroz);
  const std::string rest = "/02 03 04 05 06/02 03 04 05 06/02 03 04 05 06";
  const std::string win = "10 10 04 05 06" + rest, loss = "02 03 04 05 06" + rest;
  auto multipliers = [&](std::initializer_list<std::string> spins) {
    std::string played;
    for (const std::string& rows : spins) {
      machine.Play(rows);
      played += machine->creditWinningsMult.ToText();
    }
    return played;
  };
  machine.Play(win);
  const Decimal first = machine->finalCreditPayout;
  EXPECT_EQ(multipliers({win, win, win, win, loss}), "23555");
  // The first win counts once, then come 2, 3, 5 and 5: 16 in all.
  EXPECT_EQ(machine->totalRespinPayout, first * 16);
  EXPECT_TRUE(machine->tokens.empty());

  machine.Play("10 10 04 05 06/bo bo bo bo bo/02 03 04 05 06/02 03 04 05 06");
  EXPECT_EQ(machine->tokens.size(), 8u) << "and no respin";
  // Free spins climb through 4 as well, and a loss keeps the multiplier where it is instead of
  // resetting it.
  EXPECT_EQ(multipliers({win, loss, win, win, win, win, win, loss}), "12234555");
  machine->RetryFreespins();
  EXPECT_EQ(multipliers({win}), "1");
}

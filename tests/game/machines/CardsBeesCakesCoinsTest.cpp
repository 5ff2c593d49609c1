/*
 * Checks special rules of four machines on grids written as text, with rows parted by slashes and
 * reels by spaces. StoppedAt wraps the machine: a test shows or draws a grid, may change the
 * machine's state, and then settles the spin, while Play takes a grid through in one call. Free
 * spins won in one call are used by the next, so the order of the calls matters.
 */
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "machines/DustyCardSaloon/ZireVovIzozarSlotMachine.h"
#include "machines/OrbitalHive/BeesSlotMachine.h"
#include "machines/PloughedFieldHoard/BuriedTreasureSlotMachine.h"
#include "machines/ThreeCandleParty/BirthdaySlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

using Saloon = StoppedAt<ZireVovIzozarSlotMachine>;

TEST(Saloon, AHandStandsAtItsBestAndMustBeatTheDealer) {
  // A hand is read from the left and may stop early: 10 and 09 stand at 19 with two cards. An 01
  // counts 1 or 11, so 01 06 makes 17, but 01 06 09 02 03 reaches 21 with all five. A tie with the
  // dealer pays nothing, yet 11 beside 01 still gives eight free spins, as the last case shows.
  const struct {
    const char* cards;
    int dealer, total, length, pay, freeSpins;
  } kHands[] = {
      {"10 09 05 02 01", 18, 19, 2, 6, 0},  {"10 09 05 02 01", 19, 19, 2, 0, 0},
      {"01 06 09 10 02", 12, 17, 2, 1, 0},  {"01 06 09 02 03", 20, 21, 5, 20, 0},
      {"01 05 05 09 10", 14, 21, 3, 2, 0},  {"01 05 05 09 01", 14, 21, 5, 4, 0},
      {"01 13 10 02 02", 20, 21, 2, 10, 0}, {"11 01 10 02 02", 17, 21, 2, 5, 8},
      {"01 11 10 02 02", 21, 21, 2, 0, 8},
  };
  for (const auto& hand : kHands) {
    SCOPED_TRACE(Str(hand.cards, " against ", hand.dealer));
    Saloon machine(MachineType::ZireVovIzozar);
    machine->SetLineLevel(1);
    machine.Show(hand.cards);
    // The dealer's total is set after the grid is shown, and the hands are tallied again because
    // their pay depends on it.
    machine->dealerHandTotal = hand.dealer;
    machine->RetallyAfterMod();
    machine.Settle();
    EXPECT_EQ(machine->lineTotals[0], hand.total);
    EXPECT_EQ(machine->lineLengths[0], hand.length);
    EXPECT_EQ(machine->finalCreditPayout, hand.pay);
    EXPECT_EQ(machine.FreeSpins(), hand.freeSpins);
    // Even a winning hand of five cards must not be entered as a full line.
    EXPECT_TRUE(machine->fullWinningLines.empty());
  }
}

TEST(Saloon, FreeSpinsPayOnlyTwentyOneAndEachWinRaisesTheMultiplier) {
  Saloon machine(MachineType::ZireVovIzozar);
  machine.Play("11 01 05 05 05/10 10 05 05 05/10 10 05 05 05");
  machine.Play("10 10 05 05 05/10 10 05 05 05/10 10 05 05 05");
  // Both hands of 20 stay unpaid here, whatever the dealer holds.
  EXPECT_EQ(machine->finalCreditPayout, 0);
  machine.Play("07 07 07 05 05/07 07 07 05 05/02 03 04 05 07");
  EXPECT_EQ(machine->finalCreditPayout, 15);
  machine.Play("01 11 05 05 05/10 10 05 05 05/10 10 05 05 05");
  EXPECT_EQ(machine->finalCreditPayout, 10);
  // Eight free spins less the three played leave 5, and the second pair of 01 and 11 adds 8.
  EXPECT_EQ(machine.FreeSpins(), 5 + 8);
  // Two winning spins lead to 3, although one of them had two winning hands, so the step is taken
  // once a spin.
  EXPECT_EQ(machine->freespinMult, 3);
  machine->RetryFreespins();
  EXPECT_EQ(machine->freespinMult, 1);
}

TEST(Saloon, RubiesLeaveLosingHandsWhole) {
  Saloon machine(MachineType::ZireVovIzozar);
  machine.Show("10 09 05 05 05/10 04 05 05 05/02 03 04 05 06");
  machine->dealerHandTotal = 20;
  machine->RetallyAfterMod();
  int rubies = 0;
  while (machine->AddGameFeatureSymbol(Symbol("xp"))) ++rubies;
  // Against 20 the hands 10 09, 10 04 05 and 02 03 04 05 06 all lose, with 19, 19 and a tie. Their
  // 2 + 3 + 5 cards are spared, which leaves five cells for rubies.
  EXPECT_EQ(rubies, 15 - (2 + 3 + 5));
}

TEST(Saloon, TournamentsGiveNoFreeSpinsAndOpponentsScoreAsMuch) {
  Saloon machine(MachineType::ZireVovIzozar);
  Decimal player, opponent;
  // Single spins differ widely, so only the sums over many are compared, and they may differ by 5
  // percent.
  for (int spin = 0; spin < 20000; ++spin) {
    machine->InsertToken(SpinType::TOURNAMENT, 1, 1);
    machine.Draw();
    machine.Settle();
    ASSERT_EQ(machine.FreeSpins(), 0);
    player += machine->finalCreditPayout;
    opponent += machine->RunOpponentTournamentSpin();
  }
  EXPECT_NEAR((opponent / player).ToDouble(), 1, 0.05);
}

TEST(Bees, AWildStaysUntilTheLastFreeSpin) {
  StoppedAt<BeesSlotMachine> machine(MachineType::Bees);
  machine.Play("bo bo bo 01 02/00 01 02 03 04/00 01 02 03 04");
  EXPECT_EQ(machine->finalCreditPayout, 100);
  machine.Play("00 01 02 wi 04/00 01 02 03 04/00 01 02 03 04");
  // The first of the eight free spins brought the wild, and the other seven must keep it in its
  // cell whatever is drawn.
  for (int spin = 2; spin <= 8; ++spin) {
    machine.Draw({0, 0, 0, 10, 0});
    machine.Settle();
    EXPECT_EQ(machine->slotResults[3][0], Symbol("wi")) << spin;
    // The bonus must not start in an even spin; in an odd one either outcome passes.
    EXPECT_TRUE(spin % 2 == 1 || !machine->beeWildsTriggered) << spin;
  }
  EXPECT_EQ(machine.FreeSpins(), 0);
  EXPECT_FALSE(machine->symbolsLocked.Any());
}

TEST(Bees, TheBonusComesOnlyToASpinWithoutAWin) {
  StoppedAt<BeesSlotMachine> machine(MachineType::Bees);
  for (bool wins : {false, true}) {
    // The two grids differ only in the first two cells of the top row, where a pair of 10 makes
    // the win.
    machine.Show(Str(wins ? "10 10" : "00 01", " 02 03 04/00 01 02 03 04/00 01 02 03 04"));
    machine->AddMinigameScatter();
    machine.Settle();
    EXPECT_EQ(machine->beeWildsTriggered, !wins);
    EXPECT_EQ(machine->beeWilds.Count(), machine->numWildSymbols);
    EXPECT_FALSE(machine->beeWilds.AnyOnReel(0) || machine->symbolsLocked.Any());
  }
}

TEST(Birthday, TheChoiceAfterTheStopDecidesSpinsAndMultipliers) {
  constexpr const char* kCakes = "bo bo bo bo bo/04 05 06 07 08/04 05 06 07 08";
  for (auto [choice, spins, least] : {std::tuple{-1, 10, 2}, {1, 7, 3}, {5, 5, 4}}) {
    StoppedAt<BirthdaySlotMachine> machine(MachineType::ZuzovozaDuduz);
    machine.Show(kCakes);
    // Stop and payout are called separately because the choice has to fall between them.
    machine->RunMachineReelsStopped();
    machine->SelectFeatureSet(choice);
    machine->RunMachinePayout();
    EXPECT_EQ(machine->finalCreditPayout, 250);
    EXPECT_EQ(machine->startingFreespinCount, spins);
    machine.Play("04 wi 06 07 08/04 05 06 07 08/04 05 06 07 08");
    // One wild leaves the multiplier at 1; the two in the next spin raise it to at least the
    // chosen minimum.
    EXPECT_EQ(machine->creditWinningsMult, 1);
    machine.Play("04 wi wi 07 08/04 05 06 07 08/04 05 06 07 08");
    EXPECT_GE(machine->creditWinningsMult, least);
    machine.Play(kCakes);
    // Three free spins are used and the cakes give the chosen number again: with 10 that is 20 - 3
    // = 17.
    EXPECT_EQ(machine.FreeSpins(), 2 * spins - 3);
  }
}

TEST(BuriedTreasure, CoinsPayOnlyWithACollector) {
  StoppedAt<BuriedTreasureSlotMachine> machine(MachineType::BuriedTreasure);
  const auto play = [&](const char* top) {
    machine.Play(Str(top, "/01 02 03 04 05/01 02 03 04 05/01 02 03 04 05"));
    // The sum of the top cells of reels 0 and 3, where the tests place their coins.
    return machine->coinResults[0][0] + machine->coinResults[3][0];
  };
  EXPECT_GE(play("sc 02 03 sc 05"), 2 * 40);
  EXPECT_EQ(machine->finalCreditPayout, 0);
  const Decimal coins = play("sc 02 03 sc mg");
  EXPECT_EQ(machine->finalCreditPayout, coins);
  // The collector is marked together with the two coins it pays.
  EXPECT_EQ(machine->scatterWinningSymbols.Count(), 3);
  EXPECT_EQ(play("01 02 03 04 mg"), 0);
  EXPECT_FALSE(machine->minigameFeatureTriggered);
}

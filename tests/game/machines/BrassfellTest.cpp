/*
 * Runs the machine's rules without a screen: chosen cells are written over a drawn grid, then the
 * spin is stopped and paid. The fixture is also the machine's host, so it supplies the debug
 * switches and counts the claims on the jackpot pools. Tokens left by one Play are used by the
 * next, so each test reads as a sequence of spins in which respins, free spins and star prizes
 * build on each other.
 */
#include <gtest/gtest.h>

#include <map>

#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/machine/MachineType.h"
#include "machines/BrassStarRailway/BrassfellSlotMachine.h"

namespace {

struct BrassfellRules : testing::Test, MachineHost {
  BrassfellRules() {
    Random::Rules().Seed(55);
    machine.Init(MachineType::Brassfell, this);
  }
  const DebugSwitches& Debug() const override { return switches; }
  Decimal betLevelSelection() const override { return 1'000'000; }  // not the bet of any spin
  // A claimed pool is worth far more than the other prizes together, so the thousands of millions
  // in a payout tell how many pools were claimed.
  std::optional<Decimal> ClaimPool(JackpotPool pool) override {
    ++claims[pool];
    return 1'000'000'000;
  }

  // Plays the next spin on these cells, reel after reel: silver, gold, bonus; the rest wins
  // nothing.
  void Play(std::string_view cells) {
    if (machine.tokens.empty()) machine.InsertToken(SpinType::NORMAL, 1, 1);
    machine.RunMachineReelsSpinning();
    for (int i = 0; i < 15; ++i) {
      char cell = i < std::ssize(cells) ? cells[i] : '.';
      // The plain symbol depends on the reel, from 02 on reel 0 to 06 on reel 4, so it never
      // matches one on another reel.
      Symbol plain = Symbol::Parse(Str("0", 2 + i / 3));
      Symbol symbol = cell == 's' ? "sc" : cell == 'g' ? "mg" : cell == 'b' ? Symbol("bo") : plain;
      if (!machine.symbolsLocked.Has(i / 3, i % 3)) machine.SetSymbol(i / 3, i % 3, symbol);
    }
    machine.RetallyAfterMod();
    machine.RunMachineReelsStopped();
    machine.RunMachinePayout();
  }
  int Respins() const { return machine.GetTokenCount(SpinType::RESPIN); }

  DebugSwitches switches;
  std::map<JackpotPool, int> claims;
  BrassfellSlotMachine machine;
};

TEST_F(BrassfellRules, EachGoldStarGivesTwoRespinsAndTheLastPaysAllStars) {
  Play("sssss");
  EXPECT_EQ(Respins(), 0);
  Play("ssssss");
  EXPECT_EQ(machine.numMinigameSymbols, 1);
  EXPECT_EQ(Respins(), 2);
  // One of the two respins is used and each gold star adds two: 2 - 1 + 2 * 2 = 5.
  Play("......g..g");
  EXPECT_EQ(Respins(), 5);
  for (int i = 0; i < 5; ++i) {
    EXPECT_EQ(machine.finalCreditPayout, 0);
    Play("");
  }
  Decimal stars;
  // The six silver stars fill cells 0 to 5, and the gold ones lie at 6 and 9.
  for (int cell : {0, 1, 2, 3, 4, 5, 6, 9}) {
    const auto& prize = machine.starPrizes[cell / 3][cell % 3];
    stars += prize.value + machine.BonusOrJackpot(prize.display, 1);
  }
  EXPECT_TRUE(machine.collectFeatureEnd);
  EXPECT_EQ(machine.finalCreditPayout, stars);
  EXPECT_LE(stars, 8 * 50 * 50);  // by the spin's own bet
}

TEST_F(BrassfellRules, FreeSpinsWaitForTheRespinsAndKeepTheirTotalThroughOthers) {
  Play("b..b..b.....g");
  EXPECT_EQ(machine.tokens.size(), 2u);
  Play("");
  Play("");
  EXPECT_TRUE(machine.freespinFeatureTriggered);
  ASSERT_EQ(machine.GetTokenCount(SpinType::FREESPIN), 9);

  Play("b..b..b");  // twice the price, and nine more
  // Of the nine free spins one was used and nine were added, which makes 17, so one is left after
  // these sixteen.
  for (int i = 0; i < 16; ++i) Play("");
  Play("............g");  // the last one
  Play("");
  Play("");
  EXPECT_TRUE(machine.tokens.empty());
  EXPECT_EQ(machine.totalFreespinPayout, 100 + machine.collectFeatureRunningTotal);
  EXPECT_EQ(machine.startingFreespinCount, 9);
}

TEST_F(BrassfellRules, AFullBoardEndsAtOnceWithTenPicksAndOneGrandAtMost) {
  switches.debugForceJackpot = true;
  int grands = 0;
  for (int board = 0; board < 40; ++board) {
    claims.clear();
    Play("ssssssssssssssg");
    EXPECT_TRUE(machine.collectFeatureEnd && machine.tokens.empty());
    ASSERT_EQ(machine.prizePickResults.size(), 10u);
    Decimal sum = machine.collectFeatureRunningTotal;
    for (const auto& prize : machine.prizePickResults) sum += prize.value;
    EXPECT_EQ(machine.finalCreditPayout, sum);
    // Rounding down drops the ordinary prizes and leaves the number of claims.
    EXPECT_EQ((sum / 1'000'000'000).Floor(),
              claims[JackpotPool::CL_Major] + claims[JackpotPool::CL_Grand]);
    EXPECT_LE(claims[JackpotPool::CL_Grand], 1);
    grands += claims[JackpotPool::CL_Grand];
  }
  EXPECT_GT(grands, 20);

  claims.clear();
  // A sampling machine plays the same full boards but must not touch the pools.
  machine.sampling = true;
  for (int board = 0; board < 10; ++board) Play("ssssssssssssssg");
  EXPECT_TRUE(claims.empty());
}

}  // namespace

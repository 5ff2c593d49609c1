/*
 * Checks one machine class in its six game modes, from the pay rules of single lines to the
 * calculated return. Pay draws a paid spin, Show replaces the drawn grid with a written line and
 * evaluates it again, and Finish settles it; Next plays a whole spin from the queue. Because the
 * steps are separate, a test can force a feature, plant symbols or run the jackpot between draw
 * and payout. The generator is seeded for every game, so its spins can be repeated.
 */
#include <gtest/gtest.h>

#include <algorithm>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/machine/MachineType.h"
#include "game/machines/factory/ZovozidAruzideSlotMachine.h"

namespace {

using enum FactoryMode;

struct FactoryGame : ZovozidAruzideSlotMachine {
  // A host that grants every jackpot and pays 7777 for it, an amount easy to tell from a line's
  // pay.
  struct Host : MachineHost {
    const DebugSwitches& Debug() const override { return debug; }
    bool IsJackpotAvailable(const Decimal&) const override { return true; }
    Decimal ClaimJackpot(JackpotTier) override { return 7777; }
    DebugSwitches debug;
  };

  // The host is a member and does not exist yet while the base class is constructed, so it is
  // handed over by Init in the body. The mode is chosen after that, on a machine that is already
  // set up.
  explicit FactoryGame(FactoryMode game) {
    Random::Rules().Seed(1);
    Init(MachineType::ZovozidAruzide, &staff);
    SetFactoryMode(game);
  }

  // A paid spin up to where its reels would stop.
  void Pay() {
    InsertToken(SpinType::NORMAL, 1, 1);
    RunMachineReelsSpinning();
  }
  void Finish() {
    RunMachineReelsStopped();
    RunMachinePayout();
  }
  void Next() {
    RunMachineReelsSpinning();
    Finish();
  }
  // Writes over what was drawn: these symbols on the middle row, blanks around them.
  void Show(std::string_view codes) {
    int reel = 0;
    for (std::string_view code : Split(codes, ' ')) {
      // Blanks the reel first, so nothing that was drawn stays above or below the middle row.
      FillReel(reel, "bl");
      SetSymbol(reel++, numberOfRows / 2, Symbol::Parse(code));
    }
    for (const auto& feature : blazingFeatures) {
      // The features have already judged the drawn grid. Prep clears that before Detect looks at
      // the written one, and the tally comes last to count what now stands.
      feature->Prep();
      feature->Detect();
    }
    Tally();
  }

  Host staff;
};

// Rules are tried in order and the first match decides both pay and next spin. In "2x 8x r7" the
// multipliers stand in for sevens worth 20, which gives 20 * 2 * 8 = 320.
TEST(FactoryMachine, TheFirstRuleThatMatchesPays) {
  const struct {
    FactoryMode game;
    const char* line;
    Decimal pay;
    SpinType next = SpinType::NONE;
  } cases[] = {
      {RivOrereres, "2x 8x 2x", 500},
      {RivOrereres, "2x 8x r7", 320},
      {RivOrereres, "7b 7b 7b", 10},
      {RivOrereres, "r7 js r7", 0},
      {ZezevidarIzivuz, "2x u7 4x", 96},
      {Tarvossen, "fe 2x fe", 50},
      {Tarvossen, "fe bl fe", 5, SpinType::RESPIN},
      {Tarvossen, "bl bl 2x", 2},
      {WildDozeveGold, "r7 wi 5x", 35},
      {WildDozeveGold, "r7 3b wi", 0},
      {DariZazidOduzi, "r7 r7 r7 5x", 250},
      {DariZazidOduzi, "u7 u7 u7 2x", 15},
      {DariZazidOduzi, "r7 r7 bl 2x", 0},
      {DariZazidOduzi, "1b 2b 3b bl", 0, SpinType::RESPIN},
      {RaruzivEzizi, "wi wi u7", 10},
      {RaruzivEzizi, "fe wi fe", 0},
      {RaruzivEzizi, "fe fe fe", 0, SpinType::FREESPIN},
  };
  for (const auto& [game, line, pay, next] : cases) {
    FactoryGame machine(game);
    machine.Pay();
    machine.Show(line);
    machine.Finish();
    EXPECT_EQ(machine.finalCreditPayout, pay) << line;
    if (game != ZezevidarIzivuz) {
      EXPECT_EQ(machine.NextToken(), next) << line;
    }
  }
}

// A line's other symbols stay dark, but for those that multiply what it pays.
TEST(FactoryMachine, OnlyWhatARuleAsksForLightsUp) {
  const struct {
    const char* line;
    // For each reel the row that lights up, or -1 for a dark one.
    Line lit;
  } cases[] = {{"2x bl 1b", {0, -1, -1}},
               {"2x bl 2x", {0, -1, 0}},
               {"fe 3b fe", {0, -1, 0}},
               {"7b r7 7b", {0, 0, 0}}};
  for (const auto& [line, lit] : cases) {
    FactoryGame machine(Tarvossen);
    machine.Pay();
    machine.Show(line);
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      EXPECT_EQ(machine.lineWinningSymbols[0][reel], lit[reel]) << line << ", reel " << reel;
    }
  }
}

TEST(FactoryMachine, AFeatureEndsBeforeTheBonusSpinsThatWaitBehindIt) {
  for (FactoryMode game :
       {RivOrereres, ZezevidarIzivuz, Tarvossen, WildDozeveGold, DariZazidOduzi, RaruzivEzizi}) {
    SCOPED_TRACE(EnumName(game));
    FactoryGame machine(game);
    // This token stays in the queue throughout. Paid spins and those of a feature have to be
    // placed ahead of it, or the inner loop would stop before the feature is over.
    machine.InsertToken(SpinType::BONUS, 1, 1);
    for (int round = 0; round < 50; ++round) {
      machine.Pay();
      machine.AddFeature3();
      machine.Finish();
      const Decimal first = machine.finalCreditPayout;
      while (machine.NextToken() != SpinType::BONUS) {
        machine.Next();
        if (game == ZezevidarIzivuz) {
          // In this mode the feature's further spins repeat the pay of the first.
          EXPECT_EQ(machine.finalCreditPayout, first);
        }
      }
      // By the time the bonus spin is next, no held reel or nudge may be left over to affect it.
      ASSERT_EQ(machine.blazingFeatures[0]->featureState, BlazingFeature::State::Idle);
      ASSERT_EQ(machine.reelsLocked, PerReel<bool>{});
      ASSERT_EQ(machine.reelNudgeSteps, PerReel<int>{});
    }
  }
}

TEST(FactoryMachine, AWildHoldsItsReelForTwoMoreFreeSpins) {
  FactoryGame machine(RaruzivEzizi);
  machine.Pay();
  machine.Show("fe fe fe");
  machine.Finish();
  ASSERT_EQ(machine.GetTokenCount(SpinType::FREESPIN), 7);
  // Fixed stops take effect with the next draw, so they are set before Next and changed again
  // before the loop.
  machine.staff.debug.debugForceFixed = true;
  machine.staff.debug.debugReelStops = {31, 0, 0};  // a wild in the last row of the first reel
  machine.Next();
  EXPECT_EQ(machine.rowToExpandFrom[0], 2);
  machine.staff.debug.debugReelStops = {0, 0, 0};
  // The wild fills all three rows of its reel in the next two spins, and the third finds the reel
  // free again.
  for (int wilds : {3, 3, 0}) {
    machine.Next();
    EXPECT_EQ(machine.GetResultsSymbolCount("wi"), wilds);
  }
}

TEST(FactoryMachine, NothingIsPlantedOverALineThatStartsAFeature) {
  for (auto [game, line] : {std::pair{RivOrereres, "r7 fe r7"}, {DariZazidOduzi, "r7 r7 r7 bl"}}) {
    FactoryGame machine(game);
    machine.staff.debug.debugGuaranteeJackpotSymbols = true;
    machine.Pay();
    machine.Show(line);
    // A copy of the grid, as both calls below would plant into the machine's own.
    const SymbolGrid drawn = machine.slotResults;
    machine.AddGameFeatureSymbol(SlotMachine::SYMBOL_XP);
    machine.RunJackpotSystem();
    EXPECT_EQ(machine.slotResults, drawn) << line;
  }
}

TEST(FactoryMachine, AJackpotFillsTheLineAndStartsNothing) {
  for (auto [game, line] : {std::pair{RivOrereres, "r7 fe r7"}, {DariZazidOduzi, "r7 r7 r7 bl"}}) {
    FactoryGame machine(game);
    machine.staff.debug.debugForceJackpot = true;
    machine.staff.debug.debugForceJackpotLevel = "STD";
    machine.Pay();
    machine.Show(line);
    machine.RunJackpotSystem();
    machine.Finish();
    // The jackpot overwrites the line that would have started a feature, so the machine pays the
    // jackpot alone and queues no spin.
    EXPECT_EQ(machine.GetResultsSymbolCount("js"), machine.numberOfReels);
    EXPECT_EQ(machine.finalCreditPayout, 7777);
    EXPECT_EQ(machine.NextToken(), SpinType::NONE);
  }
}

TEST(FactoryMachine, ShuffledStripsKeepTheirCounts) {
  FactoryGame machine(DariZazidOduzi);
  const Strip before = machine.reelsData[3];
  machine.regenerateReels();
  EXPECT_NE(machine.reelsData[3], before);
  // Only the order may change: the return depends on how often each symbol occurs on the strip.
  EXPECT_TRUE(std::ranges::is_permutation(machine.reelsData[3], before));
  EXPECT_EQ(before.size(), 53u);
}

TEST(FactoryMachine, TheSheetCountsAHitForTheFirstRuleThatTakesIt) {
  FactoryGame machine(RivOrereres);
  std::string sheet;
  // Keeps the last text logged. It refers to a local string, so it must be removed before the test
  // ends.
  const int listener = Log::Listen([&](LogLevel, std::string_view text) { sheet = text; });
  machine.CalcAndPrintRTP(true);
  Log::Unlisten(listener);
  // The figures of a walk through all stops of the three strips.
  EXPECT_TRUE(Contains(sheet, "    RTP: 65.46%")) << sheet;
  // Every combination of stops is counted once: the product of the three strip lengths.
  EXPECT_EQ(machine.totalCycle, 53 * 69 * 49);
  const BlazingPayout& sevens = machine.blazingPayouts[4];
  EXPECT_EQ(sevens.timesHit, 5 * 13 * 6 - 2 * 6 * 2);  // less the lines of multipliers alone
  // The same stops weighted by what they multiply. On the first strip 3 sevens count 1 each and 2
  // multipliers 4 together, which makes 7; the second has 7 + 22 = 29 and the third 4 + 4 = 8.
  // Lines of multipliers alone, 4 * 22 * 4, belong to an earlier rule and are taken off.
  EXPECT_EQ(sevens.totalPay, 20 * (7 * 29 * 8 - 4 * 22 * 4));
}

}  // namespace

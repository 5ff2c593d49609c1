/*
 * Checks single rules of several machines on grids small enough to work out by hand: streaks,
 * planted jackpot symbols, lines read from both sides and wilds kept for later spins. Show writes
 * a grid without settling it, which leaves room to plant symbols or look at the lines first; Play
 * goes through to the payout. Debug switches force the rare cases, and tokens or streaks are reset
 * where a loop needs each round to start afresh.
 */
#include <gtest/gtest.h>

#include "game/engine/machine/MachineType.h"
#include "game/machines/ways/DerazudIdudazSlotMachine.h"
#include "machines/MoleCartMine/DavuZivoSlotMachine.h"
#include "machines/PenguinThaw/ReverAvuveSlotMachine.h"
#include "machines/PlateSpinnerBistro/ZavavidaVizaraSlotMachine.h"
#include "machines/PotholeGolfClub/DezaSlotMachine.h"
#include "tests/game/machines/StoppedAt.h"

namespace {

// Puts the row under test on top. The three rows below begin with "00" and so pay nothing.
std::string OverPits(std::string_view row) {
  return Str(row, "/00 01 01 01 01/00 01 01 01 01/00 01 01 01 01");
}

// A "00" spoils its row outside a streak, and the pit is the reel it stands on, or -1 for none. In
// a streak the row pays for what lies before it: in the last case the "01" gives 1 and the "03"
// behind adds nothing.
TEST(DezaRules, RowsAddMultiplyAndFallIntoPits) {
  const struct {
    const char* row;
    bool inStreak;
    int pay, pit;
    bool streakAfter;
  } cases[] = {
      {"03 13 05 00 02", false, 0, 3, false},  {"03 13 05 00 02", true, 40, -1, true},
      {"10 12 11 13 10", false, 0, -1, false}, {"01 bo 02 bo 03", false, 156, -1, true},
      {"00 bo 02 bo 03", false, 0, 0, false},  {"01 bo 00 bo 03", true, 1, -1, false},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.row);
    StoppedAt<DezaSlotMachine> golf(MachineType::Deza);
    // The retry puts the machine into a streak and queues its respin. That token gets its bet
    // level here, as no spin has been played to take it from.
    if (one.inStreak) golf->RetryFreespins(), golf->tokens.back().betLevel = 1;
    golf.Play(OverPits(one.row));
    EXPECT_EQ(golf->finalCreditPayout, one.pay);
    EXPECT_EQ(golf->badSymbolReels[0], one.pit);
    EXPECT_EQ(golf->hotStreak, one.streakAfter);
    EXPECT_EQ(golf->NextToken() == SpinType::RESPIN, one.streakAfter);
  }
}

TEST(DezaRules, JackpotSymbolsThatWinNothingSpoilNothing) {
  StoppedAt<DezaSlotMachine> golf(MachineType::Deza);
  golf.debug.debugGuaranteeJackpotSymbols = true;
  // Repeated so that the symbols are planted in different places.
  for (int i = 0; i < 50; ++i) {
    golf->hotStreak = false;
    golf->tokens.clear();
    golf.Show("01 bo 02 bo 03/01 00 01 01 01/01 01 01 00 01/01 01 01 01 01");
    golf->RunJackpotSystem();
    ASSERT_GT(golf->GetResultsSymbolCount("js"), 0);
    golf.Settle();
    // 156 for the top row, nothing for the two rows with "00", and 5 for the last one.
    ASSERT_EQ(golf->finalCreditPayout, 161);
    ASSERT_TRUE(golf->hotStreak);
  }
}

TEST(ReverAvuveRules, JackpotSymbolsThatWinNothingCoverNeitherAWinNorASun) {
  StoppedAt<ReverAvuveSlotMachine> ice(MachineType::ReverAvuve);
  ice.debug.debugGuaranteeJackpotSymbols = true;
  // Both grids leave no cell free: the first is full of winning lines, the second has its middle
  // taken by "bo".
  for (const char* open : {"06 06 06", "bo bo bo"}) {
    ice.Show(Str("03 03 03 03 03/03 ", open, " 03/03 03 03 03 03"));
    ice->RunJackpotSystem();
    EXPECT_EQ(ice->GetResultsSymbolCount("js"), 0) << open;
  }
  ice.Show("03 03 03 03 03/03 04 05 06 03/03 03 03 03 03");
  ice->RunJackpotSystem();
  // The mixed middle row wins nothing, so here the same switch does find room.
  EXPECT_GT(ice->GetResultsSymbolCount("js"), 0);
}

TEST(DerazudIdudaz2Rules, APlantedSymbolLandsFaceUp) {
  StoppedAt<DerazudIdudaz2SlotMachine> hat(MachineType::DerazudIdudaz2);
  while (!hat->flippingSymbols().Has(0, 0)) hat.Draw(), hat->tokens.clear();
  EXPECT_EQ(hat->GetSymbol(0, 0).ToText(), "ms");
  hat->SetSymbol(0, 0, "js");
  EXPECT_EQ(hat->GetSymbol(0, 0).ToText(), "js");
}

// Values from index 25 on belong to the same lines read from the right. In the first case the
// wilds serve both ends: four "08" pay 25 and four "05" pay 15. A full line would match both ways,
// so only the left side pays it.
TEST(GummyGrowRules, LinesPayFromBothSidesButAFullOneOnce) {
  const struct {
    const char* row;
    int left, right;
  } cases[] = {{"08 wi wi wi 05", 25, 15}, {"08 08 08 08 08", 60, 0}, {"08 08 05 05 05", 0, 6}};
  for (const auto& one : cases) {
    StoppedAt bears(MachineType::GummyGrow);
    bears.Show(one.row);
    EXPECT_EQ(bears->lineCreditValues[0], one.left) << one.row;
    EXPECT_EQ(bears->lineCreditValues[25], one.right) << one.row;
  }
}

TEST(DavuZivoRules, ForcedFreeSpinsEndWhileTheSwitchIsOn) {
  StoppedAt<DavuZivoSlotMachine> mine(MachineType::DavuZivo);
  mine->InsertToken(SpinType::FREESPIN, 1, 1);
  mine.Draw({0, 0, 0, 0, 0});
  mine->AddFreespinScatter();
  mine.Settle();
  // The scatter forced into the last free spin grants no more, or the free spins would go on for
  // as long as the switch is on.
  EXPECT_EQ(mine.FreeSpins(), 0);
}

TEST(DavuZivoRules, TournamentSpinsInheritNoDrops) {
  StoppedAt<DavuZivoSlotMachine> mine(MachineType::DavuZivo);
  mine.debug.debugForceMinigame = true;
  mine.Draw();
  mine.Settle();
  EXPECT_GE(mine->numWildSymbols, 6);
  // The switch must be off, so that any wild in the tournament spin could only be left over from
  // the forced one.
  mine.debug = {};
  mine->InsertToken(SpinType::TOURNAMENT, 1, 1);
  mine.Draw();
  mine.Settle();
  EXPECT_EQ(mine->numWildSymbols, 0);
}

TEST(ZavavidaVizaraRules, TwoPlatesGiveTwoWildSpinsAtTheirBet) {
  const std::vector<int> plain = {0, 0, 0, 0, 0}, plate = {0, 0, 0, 0, 18};
  for (const int bet : {1, 2}) {
    StoppedAt<ZavavidaVizaraSlotMachine> bistro(MachineType::ZavavidaVizara);
    for (int i = 0; i < 2; ++i) {
      bistro.Draw(plate);
      bistro.Settle();
    }
    // The plates were earned at bet level 1, so only there do the next two spins show four wilds
    // each. The third shows that they are used up, and at level 2 none appear.
    for (const int wilds : {4, 4, 0}) {
      bistro->InsertToken(SpinType::NORMAL, bet, 1);
      bistro.Draw(plain);
      bistro.Settle();
      EXPECT_EQ(bistro->numWildSymbols, bet == 1 ? wilds : 0);
    }
  }
}

}  // namespace

/*
 * Plays one machine, Brassfell, within the whole game and checks what its features pay and that
 * the reels are free again afterwards. The debug fields of the engine force an outcome before a
 * spin; they are cleared or changed once that spin has taken them, or the following spins would be
 * forced too. The tests then tap through the windows, wait for named objects to appear and compare
 * the sums on show with those the machine holds.
 */
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/jackpots/ProgressiveJackpot.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "machines/BrassStarRailway/screens/BrassfellSymbols.h"
#include "runtime/Preferences.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

struct BrassfellScreens : testing::Test {
  void SetUp() override {
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(25);
    ASSERT_TRUE(game.EnterMachine("Brassfell") && game.CloseWindows());
  }
  static SlotsEngine& Engine() { return *SlotsEngine::Instance(); }
  bool WaitFor(const char* shown) {
    return game.WaitUntil([&] { return game.Find(shown) != nullptr; }, 200);
  }
  bool ComesToRest() {
    // Idle reels alone do not mean the end: tokens or free spins may still be waiting to be
    // played.
    return game.WaitUntil(
        [] {
          return Engine().IsIdle() && PlayedMachine().tokens.empty() &&
                 FreeSpinSlots::Status() == FreeSpinStatus::Disabled;
        },
        60);
  }
  void CollectOnTheFirstOfFreeSpins(int spins) {
    Engine().debug.debugForceFreespin = true;
    ASSERT_TRUE(game.Tap("Controls/Spin") && WaitFor("Card/Start"));
    Engine().debug = {};
    // One token stands for one free spin. They are there by the time the card shows, so the resize
    // comes after that wait and leaves as many as asked for.
    PlayedMachine().tokens.resize(spins);
    Engine().debug.debugForceFixed = true;
    const Strip& last = PlayedMachine().reelsData[9];
    Engine().debug.debugReelStops.assign(5, 0);
    // The index of mg on the strip serves as the stop: if it is first found at 7, the last reel
    // stops at 7 and the others at 0.
    Engine().debug.debugReelStops[4] = std::ranges::find(last, Symbol("mg")) - last.begin();
    game.Wait(1);
    ASSERT_TRUE(game.Tap("Card/Start") && WaitFor("Place/Counter"));
    // The counter shows that the free spins have begun, and only the first is meant to have these
    // stops.
    Engine().debug.debugForceFixed = false;
    ASSERT_TRUE(WaitFor("Collect/Number"));
  }
  WholeGame game;
};

TEST_F(BrassfellScreens, AFullBoardLeadsThroughThePickToTheWholeSum) {
  Engine().debug.debugForceMinigame = Engine().debug.debugForceFeature3 = true;
  Engine().debug.debugForceJackpot = true;
  ASSERT_TRUE(game.Tap("Controls/Spin") && WaitFor("PrizePick"));
  Engine().debug = {};
  EXPECT_GT(ProgressiveJackpot::ClaimedTotalValue, 0);
  EXPECT_FALSE(Preferences::Has("Brassfell_claims"));  // paid, so not owed after a kill
  game.Wait(1);
  // No trunk may end the pick early: each of the ten must still take its tap, with the reels held
  // all the while.
  for (int trunk = 1; trunk <= 10; ++trunk) {
    EXPECT_FALSE(Engine().IsIdle());
    ASSERT_TRUE(game.Tap(Str("Trunk", trunk, "/Shut")));
    game.Wait(0.5f);
    if (trunk == 7) TakePicture("Brassfell-pick");
  }
  ASSERT_TRUE(WaitFor("Collect/Number"));
  game.Wait(4);
  EXPECT_EQ(game.Read("Collect/Number"), FormatNumber(PlayedMachine().finalCreditPayout, "#,##0"));
  EXPECT_TRUE(ComesToRest());
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(BrassfellScreens, StarsOnTheLastFreeSpinStillEndTheFreeSpins) {
  ASSERT_NO_FATAL_FAILURE(CollectOnTheFirstOfFreeSpins(1));
  EXPECT_TRUE(ComesToRest());
  // At least and not equal, as the free spin can win on its lines besides what the stars bring.
  EXPECT_GE(PlayedMachine().totalFreespinPayout, PlayedBrassfell()->collectFeatureRunningTotal);
  game.Wait(2);
  EXPECT_TRUE(game.Spin());
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(BrassfellScreens, StackedWildsThatWinBecomeOneThatLivesUntilTheNextSpin) {
  Engine().debug.debugForceFixed = true;
  Engine().debug.debugReelStops = {11, 40, 11, 53, 58};  // a line through the middle reel's wilds
  ASSERT_TRUE(game.Spin());
  const Object* tallWild = game.Find("SymbolFX(wi_3)");
  ASSERT_NE(tallWild, nullptr);
  game.Wait(1);
  TakePicture("Brassfell-tall-wild");
  // The middle reel alone is moved, away from its wilds, while the other four stop where they did
  // before.
  Engine().debug.debugReelStops[2] = 40;
  ASSERT_TRUE(game.Spin());
  EXPECT_EQ(game.Find("SymbolFX(wi_3)"), nullptr);
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(BrassfellScreens, FreeSpinsGoOnAfterTheStarsThoughAWindowHeldTheReels) {
  ASSERT_NO_FATAL_FAILURE(CollectOnTheFirstOfFreeSpins(2));
  Engine().AddOverlay("another window");
  game.Wait(12);
  Engine().debug.debugForceFixed = true;
  Engine().debug.debugReelStops.assign(5, 20);  // no feature
  // Comes after the stops are set, because the next free spin can start as soon as the overlay is
  // gone.
  Engine().RemoveOverlay("another window");
  ASSERT_TRUE(game.WaitUntil([] { return FreeSpinSlots::Status() == FreeSpinStatus::Ended; }, 60));
  game.Wait(4);
  // The result comes in one of two windows, and the same total has to stand in either.
  const char* total = game.Find("FreeSpins/Number") ? "FreeSpins/Number" : "GreatFreeSpins/Number";
  EXPECT_EQ(game.Read(total), FormatNumber(PlayedMachine().totalFreespinPayout, "#,##0"));
  EXPECT_FALSE(Engine().IsIdle());  // no spin under the result
  EXPECT_TRUE(ComesToRest());
  EXPECT_EQ(game.Complaints(), "");
}

}  // namespace

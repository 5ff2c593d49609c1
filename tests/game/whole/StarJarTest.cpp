/*
 * Plays a round of free spins with fixed reel stops, so that the number of stars is known, and
 * cuts their counting short with a tap. A second, shorter round then shows that the jar starts
 * from zero and counts to its end undisturbed.
 */
#include <gtest/gtest.h>

#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

TEST(StarJar, LetsThePlayerSkipTheCountingOfItsStarsAndStartsEmptyAgain) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(25);
  ASSERT_TRUE(game.EnterMachine("RizodizeVodu") && game.CloseWindows());
  DebugSwitches& debug = SlotsEngine::Instance()->debug;
  debug.debugForceFixed = true;
  // Three spins of two stars each give the 6 that is read below; the single spin of the second
  // round gives 2.
  debug.debugReelStops = {10, 0, 5, 0, 0};  // in free spins two stars
  PlayedMachine().InsertToken(SpinType::FREESPIN, 1000, 3);
  FreeSpinSlots::OnStartFreeSpinPressed();
  ASSERT_TRUE(game.WaitUntil([] { return FreeSpinSlots::Status() == FreeSpinStatus::Ended; }, 60));
  EXPECT_FALSE(game.Tap("Buttons/Continue"));

  // The tap is itself the condition, so it is tried again until the button can be reached.
  ASSERT_TRUE(game.WaitUntil([&] { return game.Tap("Collection/Skip"); }, 5));
  game.Step(40);
  TakePicture("StarJar-skipped");
  EXPECT_EQ(game.Read("StarResults/Content/Count"), "6");
  EXPECT_EQ(game.Read("StarResults/Content/Value"), "150,000");
  ASSERT_TRUE(game.Tap("StarResults/Content/Continue"));
  ASSERT_TRUE(game.WaitUntil([&] { return game.Tap("Buttons/Continue"); }, 10));
  EXPECT_TRUE(game.WaitUntil([] { return SlotsEngine::Instance()->GetOverlayCount() == 0; }, 20));

  // Played again, nothing of the skipped count is left, and the new one runs to its end.
  ASSERT_TRUE(game.CloseWindows());
  PlayedMachine().startingFreespinCount = 1;
  PlayedMachine().RetryFreespins();
  FreeSpinUI::Instance()->ShowFreeSpinWindow();
  ASSERT_TRUE(game.WaitUntil([&] { return game.Tap("Start"); }, 10));
  game.Step(10);
  EXPECT_EQ(game.Read("Jar/Count"), "0");
  EXPECT_FALSE(game.Tap("Collection/Skip"));
  EXPECT_TRUE(game.WaitUntil([&] { return game.Read("Jar/Count") == "2"; }, 30));
  EXPECT_TRUE(game.WaitUntil([&] { return game.Tap("Buttons/Continue"); }, 30));
  EXPECT_EQ(game.Complaints(), "");
}

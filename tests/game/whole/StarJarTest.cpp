#include <gtest/gtest.h>

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

TEST(StarJar, LetsThePlayerSkipTheCountingOfItsStars) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(25);
  ASSERT_TRUE(game.EnterMachine("RizodizeVodu") && game.CloseWindows());
  DebugSwitches& debug = SlotsEngine::Instance()->debug;
  debug.debugForceFixed = true;
  debug.debugReelStops = {10, 0, 5, 0, 0};  // in free spins two stars
  PlayedMachine().InsertToken(SpinType::FREESPIN, 1000, 3);
  FreeSpinSlots::OnStartFreeSpinPressed();
  ASSERT_TRUE(game.WaitUntil([] { return FreeSpinSlots::Status() == FreeSpinStatus::Ended; }, 60));
  EXPECT_FALSE(game.Tap("Buttons/Continue"));

  ASSERT_TRUE(game.WaitUntil([&] { return game.Tap("Collection/Skip"); }, 5));
  game.Step(40);
  TakePicture("StarJar-skipped");
  EXPECT_EQ(game.Read("StarResults/Content/Count"), "6");
  EXPECT_EQ(game.Read("StarResults/Content/Value"), "150,000");
  ASSERT_TRUE(game.Tap("StarResults/Content/Continue"));
  ASSERT_TRUE(game.WaitUntil([&] { return game.Tap("Buttons/Continue"); }, 10));
  EXPECT_TRUE(game.WaitUntil([] { return SlotsEngine::Instance()->GetOverlayCount() == 0; }, 20));
  EXPECT_EQ(game.Complaints(), "");
}

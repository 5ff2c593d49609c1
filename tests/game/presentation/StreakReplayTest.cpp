/*
 * Plays a forced streak on the "Deza" machine in the whole game, has it played again from its
 * result, and closes the second result. The reel stops stay fixed throughout, so both passes go
 * alike, and a further spin must start afterwards.
 */
#include <gtest/gtest.h>

#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinResultSlots.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

TEST(StreakReplay, TheGolfStreakIsPlayedAgainFromItsResultAndEnds) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Deza") && game.CloseWindows());
  FreeSpinResultSlots::IsRespinOffered.Replace([] { return true; });
  FreeSpinResultSlots::IsRespinSaleActive.Replace([] { return true; });
  // Both "bo" of the first row start the streak, and end it at its first respin.
  DebugSwitches& debug = SlotsEngine::Instance()->debug;
  debug.debugForceFixed = true;
  debug.debugReelStops = {0, 5, 0, 5, 0};
  // Waits for InProgress first, since the Ended left by the previous pass would satisfy the next
  // wait at once. The tap is tried again and again until the button takes it.
  const auto endsWith = [&](const char* button) {
    const auto ended = [] { return FreeSpinSlots::Status() == FreeSpinStatus::Ended; };
    return game.WaitUntil([] { return FreeSpinSlots::Status() == FreeSpinStatus::InProgress; },
                          60) &&
           game.WaitUntil(ended, 60) && game.WaitUntil([&] { return game.Tap(button); }, 60);
  };
  EXPECT_TRUE(game.Tap("Controls/Spin"));
  EXPECT_TRUE(endsWith("Respin"));
  EXPECT_TRUE(endsWith("Continue"));
  EXPECT_TRUE(game.WaitUntil(IsPlayAtRest, 20));
  game.Wait(2);
  TakePicture("replayed");
  EXPECT_TRUE(game.CloseWindows() && game.Tap("Controls/Spin"));
  EXPECT_EQ(game.Complaints(), "");
  FreeSpinResultSlots::IsRespinOffered.Restore();
  FreeSpinResultSlots::IsRespinSaleActive.Restore();
}

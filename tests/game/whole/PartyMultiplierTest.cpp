/*
 * Steers the reels by fixed stops, first to a win of five free spins and then to a small win
 * within them. Once that win is in the free spins' total, the multiplier on the label has to be
 * the one the machine reckons with.
 */
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/reels/celebrations/FreeSpinsMultiplierLabel.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Label.h"
#include "tests/game/whole/WholeGame.h"

TEST(PartyScreen, AWinIsToldAfterItsMultiplier) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(25);
  ASSERT_TRUE(game.EnterMachine("ZuzovozaDuduz") && game.CloseWindows());
  SlotsEngine& engine = *SlotsEngine::Instance();
  const MachineFront& machine = PlayedMachine();
  engine.debug.debugForceFixed = true;
  engine.debug.debugReelStops = {7, 2, 1, 1, 6};  // five cakes
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  // The condition acts as well as asks: each poll taps the choice again, so it doesn't matter when
  // the window is ready for it.
  const auto hasChosen = [&] {
    game.Tap("Choice/Few");
    return machine.GetTokenCount(SpinType::FREESPIN) > 0;
  };
  ASSERT_TRUE(game.WaitUntil(hasChosen, 60));
  EXPECT_EQ(machine.GetTokenCount(SpinType::FREESPIN), 5);

  engine.debug.debugReelStops = {16, 8, 0, 12, 2};  // a small win, and wilds on the last reels
  const auto isPaid = [&] {
    // The cakes are a big win, which a window may follow.
    for (const char* button : {"Collect", "Close", "Start"}) game.Tap(button);
    return machine.spinType == SpinType::FREESPIN && machine.totalFreespinPayout.Sign() > 0;
  };
  ASSERT_TRUE(game.WaitUntil(isPaid, 120));
  const auto* shown = Scenes::Find<FreeSpinsMultiplierLabel>();
  ASSERT_TRUE(shown);
  // Compared with the machine's present figure, so the test holds whichever multiplier was drawn.
  EXPECT_EQ(shown->label->Text(), Str("x", machine.creditWinningsMult));
  EXPECT_EQ(game.Complaints(), "");
}

// Staff can force neither of its features, so the reels are stopped on them.
#include <gtest/gtest.h>

#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Player.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "tests/game/whole/WholeGame.h"

TEST(BuriedTreasureScreen, CollectsItsCoinsAndPlaysItsFreeSpins) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(25);
  ASSERT_TRUE(game.EnterMachine("BuriedTreasure") && game.CloseWindows());
  SlotsEngine& engine = *SlotsEngine::Instance();
  engine.debug.debugForceFixed = true;
  engine.debug.debugReelStops = {26, 18, 33, 17, 35};  // coins, the collector and two maps
  const MachineFront& machine = PlayedMachine();
  const Decimal before = Player::Instance().credits() - machine.currentPlayPrice();
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(game.WaitUntil([&] { return machine.finalCreditPayout.Sign() > 0; }, 60));
  EXPECT_GE(machine.minigameHitCreditValue, 8 * machine.currentPlayPrice());
  EXPECT_EQ(Player::Instance().credits(), before + machine.finalCreditPayout);

  // Such a win is celebrated, and may be followed by a window.
  const auto isAtRest = [&] { return engine.IsIdle() && engine.GetOverlayCount() == 0; };
  for (int tries = 0; tries < 10 && !game.WaitUntil(isAtRest, 10); ++tries) game.CloseWindows();
  ASSERT_TRUE(isAtRest()) << engine.GetOverlayName(0);
  ASSERT_TRUE(game.CloseWindows());
  engine.debug.debugReelStops = {26, 0, 33, 5, 22};
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  const auto reaches = [&](FreeSpinStatus status) {
    return game.WaitUntil([=] { return FreeSpinSlots::Status() == status; }, 300);
  };
  ASSERT_TRUE(reaches(FreeSpinStatus::WaitingForUserToStartFreespins));
  EXPECT_EQ(machine.GetTokenCount(SpinType::FREESPIN), 8);
  engine.debug.debugReelStops = {19, 5, 0, 5, 10};
  FreeSpinSlots::OnStartFreeSpinPressed();
  ASSERT_TRUE(reaches(FreeSpinStatus::Ended));
  EXPECT_GE(machine.totalFreespinPayout, 8 * 4 * machine.currentPlayPrice());
  EXPECT_EQ(game.Complaints(), "");
}

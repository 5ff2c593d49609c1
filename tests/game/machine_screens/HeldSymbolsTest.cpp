// What the screens of the locking machines hold, they must let go again.
#include <gtest/gtest.h>

#include "game/engine/controller/SlotsEngine.h"
#include "game/machines/locks/RurirOvizuSlotMachine.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "runtime/scene/Object.h"
#include "runtime/scene/Scenes.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class HeldSymbols : public testing::Test {
 protected:
  bool Enter(const char* machine) {
    game.SetLevel(12);
    return game.EnterMachine(machine) && game.CloseWindows();
  }
  static SlotsEngine& Engine() { return *SlotsEngine::Instance(); }
  // Replaces the stops set before, so a call between two spins changes what the next one shows.
  static void StopAt(std::vector<int> stops) {
    Engine().debug.debugForceFixed = true;
    Engine().debug.debugReelStops = std::move(stops);
  }
  static int LockFrames() {
    int shown = 0;
    for (WinBoxHighlighter* box : Scenes::FindAll<WinBoxHighlighter>()) {
      // A box without a lock effect counts as 0, because the test for it comes before the call to
      // IsOn.
      shown += box->lockEffect() && box->lockEffect()->IsOn();
    }
    return shown;
  }
  void TearDown() override { EXPECT_EQ(game.Complaints(), ""); }

  WholeGame game;
};

TEST_F(HeldSymbols, LockFramesGoWhileFreeSpinsGoOn) {
  ASSERT_TRUE(Enter("RurirOvizu"));
  const auto& machine = dynamic_cast<RurirOvizuSlotMachine&>(PlayedMachine());
  StopAt({3, 9, 2, 9, 4});  // a bonus symbol on every reel
  ASSERT_TRUE(game.Tap("Spin"));
  ASSERT_TRUE(game.WaitUntil([&] { return machine.NextToken() == SpinType::FREESPIN; }, 60));
  // Set before the free spins begin, so that the first of them already lands the wilds.
  StopAt({0, 4, 0, 4, 0});  // two reels of wilds
  // Presses on once a second through whatever stands before the first free spin, for a minute at
  // most.
  for (int second = 0; second < 60 && machine.spinType != SpinType::FREESPIN; ++second) {
    game.Press("Space");
    game.Wait(1);
  }
  ASSERT_TRUE(game.WaitUntil([] { return LockFrames() == 6; }, 60));

  StopAt({2, 20, 0, 20, 0});
  ASSERT_TRUE(game.WaitUntil([&] { return machine.freespinRespins == 0; }, 120));
  const int left = machine.GetTokenCount(SpinType::FREESPIN);
  // A smaller count means that the next free spin has been taken. The frames belong to the respins
  // before it, so they have to be gone although the free spins go on.
  ASSERT_TRUE(game.WaitUntil([&] { return machine.GetTokenCount(SpinType::FREESPIN) < left; }, 60));
  game.Wait(0.5f);
  EXPECT_EQ(LockFrames(), 0);
}

TEST_F(HeldSymbols, TheBetIsHeldUntilTheLastRespin) {
  ASSERT_TRUE(Enter("Vazid"));
  StopAt({3, 7, 7, 7, 10});  // giraffes fill the first reel
  ASSERT_TRUE(game.Tap("Spin"));
  ASSERT_TRUE(game.WaitUntil([] { return PlayedMachine().spinType == SpinType::RESPIN; }, 60));
  EXPECT_TRUE(Engine().betSelectionLocked);
  ASSERT_TRUE(game.WaitUntil([] { return !Engine().betSelectionLocked; }, 60));
  // Looked at as soon as the bet is released. A respin still waiting here would mean that it was
  // released too early.
  EXPECT_EQ(PlayedMachine().NextToken(), SpinType::NONE);
}

TEST_F(HeldSymbols, AStickyScatterHoldsItsFrameAndTheBetForFiveSpins) {
  ASSERT_TRUE(Enter("Zirader"));
  StopAt({2, 0, 0, 0, 0});  // one gecko
  // Six spins in all. The first lands the gecko with left at 5, the frame and the held bet stay
  // through the fifth at left 1, and after the sixth, at left 0, both are gone.
  for (int left = 5; left >= 0; --left) {
    SCOPED_TRACE(left);
    ASSERT_TRUE(game.Spin());
    game.Wait(3);
    EXPECT_EQ(Engine().betSelectionLocked, left > 0);
    EXPECT_EQ(LockFrames(), left > 0 ? 1 : 0);
    // Comes after the first spin, so no second gecko can land and start the count again.
    StopAt({0, 0, 0, 0, 0});
  }
}

}  // namespace

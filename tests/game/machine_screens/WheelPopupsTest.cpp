/*
 * Plays the whole game up to its wheel windows and compares the amount that comes to rest at the
 * top of the disc with the one the wheel was meant to give. The first test gets there through
 * spins with forced reel stops, twice on each of two machines; the second opens the pick game's
 * wheel directly with ten amounts and a target. Both also follow the window until it has closed
 * and expect the game to end without complaints.
 */
#include <gtest/gtest.h>

#include "game/engine/controller/SlotsEngine.h"
#include "game/ui/text/MetricSystem.h"
#include "machines/CrabPotHarbour/screens/VeziRidorPickGameWheel.h"
#include "runtime/scene/Object.h"
#include "runtime/widgets/Label.h"
#include "tests/game/whole/WholeGame.h"

// What the player reads under the pointer: the amount that stands highest on the disc.
static std::string AmountAtPointer(Object* window) {
  Label* top = nullptr;
  for (Label* label : window->FindBelow("Ride/Wheel/Disc")->GetAllBelow<Label>()) {
    // World positions take the turn of the disc into account, which a label's position within the
    // disc would not show.
    if (!top || label->Owner()->WorldPosition().y > top->Owner()->WorldPosition().y) top = label;
  }
  return top ? top->Text() : "";
}

TEST(WheelPopups, StopOnThePrizeEachTime) {
  const struct {
    std::string machine, button;
    int figures;
    bool rounds;
  } wheels[] = {{"RovuzuduvIvoza", "Stop", 4, false}, {"RovuzuduvIvoza2", "Start", 3, true}};
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  for (const auto& wheel : wheels) {
    ASSERT_TRUE(game.EnterMachine(wheel.machine));
    SlotsEngine& engine = *SlotsEngine::Instance();
    engine.debug.debugForceFixed = true;
    engine.debug.debugReelStops = {0, 0, 1};
    // The second showing checks that the window works again after it has been closed once on the
    // same machine.
    for (int showing = 0; showing < 2; ++showing) {
      ASSERT_TRUE(game.CloseWindows());
      ASSERT_TRUE(game.Tap("Spin"));
      game.Step(900);
      Object* window = game.Find(wheel.machine + "Popup");
      ASSERT_TRUE(window && window->IsActive());
      EXPECT_GT(engine.GetOverlayCount(), 0)
          << "it waits for the player, and so does the next spin";
      ASSERT_TRUE(game.Tap(wheel.button));
      // A second tap right after the first must not disturb the stop. Its result is left
      // unchecked, as the button may no longer take taps.
      game.Tap(wheel.button);
      ASSERT_TRUE(game.WaitUntil([&] { return window->FindBelow("Prize")->IsActive(); }, 15));
      EXPECT_EQ(AmountAtPointer(window),
                MetricSystem::Abbreviate(PlayedMachine().minigameHitCreditValue, wheel.figures,
                                         wheel.rounds, false));
      ASSERT_TRUE(game.WaitUntil([&] { return !window->IsActive(); }, 15));
      game.Step(60);
      ASSERT_TRUE(game.CloseWindows());
      ASSERT_TRUE(game.WaitUntil([&] { return engine.GetOverlayCount() == 0; }, 15));
      game.Step(120);
    }
  }
  EXPECT_EQ(game.Complaints(), "");
}

TEST(WheelPopups, ThePickGamesWheelStopsWhereItIsToldAndReportsOnce) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.EnterMachine("Knight") && game.CloseWindows());
  int finished = 0;
  // The target counts from zero, so 6 means the seventh amount, 70.
  VeziRidorPickGameWheel::Show({10, 20, 30, 40, 50, 60, 70, 80, 90, 100}, 6, [&] { ++finished; });
  game.Step(150);
  Object* window = game.Find("VeziRidorPickGameWheel");
  ASSERT_TRUE(game.Tap("Start"));
  // The two waits enclose the callback: after the first the disc rests but nothing has been
  // reported, after the second the report has come exactly once and the window is closed.
  game.Step(380);
  EXPECT_EQ(AmountAtPointer(window), "70");
  EXPECT_EQ(finished, 0);
  game.Step(400);
  EXPECT_EQ(finished, 1);
  EXPECT_FALSE(window->IsActive());
  EXPECT_EQ(game.Complaints(), "");
}

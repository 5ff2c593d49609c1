/*
 * Walks a new player from the start to one paid spin and back to the lobby, then opens each
 * visible machine in turn to see that it raises no complaint and that none of its buttons is
 * covered.
 */
#include <gtest/gtest.h>

#include "core/Random.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Player.h"
#include "runtime/scene/Object.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/SceneView.h"
#include "tests/game/whole/WholeGame.h"

namespace {

TEST(TourTest, ANewPlayerGetsFromTheStartToASpinAndBack) {
  // Seeded before the game exists, so that whatever it draws while starting is repeatable too.
  Random::Rules().Seed(1);
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Stacked"));
  ASSERT_TRUE(game.CloseWindows());
  ASSERT_TRUE(game.Spin());
  EXPECT_EQ(Player::Instance().properties.paid_spins, Decimal(1));
  ASSERT_TRUE(game.EnterLobby());
  EXPECT_EQ(game.Complaints(), "");
}

// The buttons of the machine itself that no finger can reach.
std::string CoveredButtons(const WholeGame& game) {
  std::string covered;
  for (Button* button : game.Find("MachineUI")->GetAllBelow<Button>()) {
    // Paths are collected instead of a count, so that a failed comparison with the empty text
    // names the buttons.
    if (!SceneView::PlaceToTap(button->Owner())) covered += button->Owner()->Path() + "\n";
  }
  return covered;
}

TEST(TourTest, EveryMachineOpensWithoutAComplaintAndWithItsButtonsFree) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(30);  // the features have taken their seats
  for (const LevelDefinition* level :
       LevelManager::Levels(LevelManager::Instance()->VisibleLevels())) {
    ASSERT_TRUE(game.EnterMachine(level->levelName)) << level->levelName;
    ASSERT_TRUE(game.CloseWindows()) << level->levelName;
    EXPECT_EQ(CoveredButtons(game), "") << level->levelName;
    EXPECT_EQ(game.Complaints(), "") << level->levelName;
  }
}

}  // namespace

#include <gtest/gtest.h>

#include "core/Random.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Player.h"
#include "tests/game/whole/WholeGame.h"

namespace {

TEST(TourTest, ANewPlayerGetsFromTheStartToASpinAndBack) {
  Random::Rules().Seed(1);
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Stacked"));
  ASSERT_TRUE(game.CloseWindows());
  ASSERT_TRUE(game.Spin());
  EXPECT_EQ(Player::Instance().properties.paid_spins, Decimal(1));
  ASSERT_TRUE(game.EnterLobby());
  EXPECT_EQ(game.Complaints(), "");
}

TEST(TourTest, EveryMachineOpensWithoutAComplaint) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  for (const LevelDefinition* level :
       LevelManager::Levels(LevelManager::Instance()->VisibleLevels())) {
    ASSERT_TRUE(game.EnterMachine(level->levelName)) << level->levelName;
    EXPECT_EQ(game.Complaints(), "") << level->levelName;
  }
}

}  // namespace

// A save from the days when each machine's folder was called as its level is stored.
#include <gtest/gtest.h>

#include <cstdlib>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/machines/jackpots/LocalJackpotSlotMachine.h"
#include "game/player/Player.h"
#include "machines/FoggyCaseFiles/PISlotMachine.h"
#include "runtime/Preferences.h"
#include "tests/game/whole/WholeGame.h"

TEST(EarlierSave, KeepsItsMachinesFavouritesPoolsAndCases) {
  const std::string save = Str(std::getenv("HOME"), "/earlier-save");
  DetectiveCase open = DetectiveCase::generateCase(MachineData::Load("PI")->tables);
  open.caseNumber = 77;
  ASSERT_EQ(Preferences::Open(save), Preferences::Trouble::None);
  Preferences::Set("player_client_created", 1);
  Preferences::Set("LastLevelPlayed", "Zuviviva");
  Preferences::Set("player_favorite_machines", R"(["GildmoorJackpot","PI"])");
  Preferences::Set("sc_jp_save", R"(["7000000000000"])");
  Preferences::Set("pi_PI", open.getJson());
  ASSERT_TRUE(Preferences::Flush());

  WholeGame game({.save = save});
  EXPECT_EQ(LevelManager::CurrentLevel()->Title(), "Coconut Catapult");
  std::vector<std::string> favourites;
  for (const std::string& level : Player::Instance().properties.favorite_machines) {
    const LevelDefinition* found = LevelManager::getLevelDefinition(level);
    favourites.push_back(found ? found->Title() : "lost");
  }
  EXPECT_EQ(favourites, (std::vector<std::string>{"Free Matinee", "Foggy Case Files"}));

  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(25);
  ASSERT_TRUE(game.EnterMachine("Foggy Case Files"));
  EXPECT_EQ(dynamic_cast<PISlotMachine&>(PlayedMachine()).currentCase.getJson(), open.getJson());
  ASSERT_TRUE(game.EnterMachine("blazing pepper bazaar"));
  EXPECT_GT(dynamic_cast<LocalJackpotSlotMachine&>(PlayedMachine()).GetJackpotValue(4),
            7000000000000_d);
}

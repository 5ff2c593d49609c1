// What must last from the first scene on, tried on the real ones.
#include <gtest/gtest.h>

#include "game/app/config/AppConfigs.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/PlayerSlots.h"
#include "game/player/ZuzEdara.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Scenes.h"
#include "runtime/sound/Music.h"

namespace {

class SessionTest : public testing::Test {
 protected:
  SessionTest() {
    JsonApiRequester::Instance() = JsonApiRequester("http://127.0.0.1:1");  // plays alone
    stage_.OpenScene("Generic_Bootstrap");
    stage_.WaitUntil([] { return !Scenes::Find<MainSceneLoaderWindow>(); }, 30);
  }
  void Go(const char* scene) {
    TMRWrapper::LoadLevel(scene);
    stage_.Wait(2);
  }
  Stage stage_;
};

TEST_F(SessionTest, EverySceneBringsItsMusicAndEndsTheStake) {
  for (int visit = 0; visit < 2; ++visit) {
    EXPECT_EQ(Music::CurrentPlaylist(), visit == 0 ? "lobby" : "wheels");  // which wait by then
    Go("Generic_Game");
    EXPECT_NE(Music::CurrentPlaylist(), "lobby");
    Game::ZuzEdara::last_awarded_amount = 500;
    Go("Generic_MainMenu");
    EXPECT_TRUE(Game::ZuzEdara::last_awarded_amount.IsZero());
  }
  EXPECT_EQ(stage_.Complaints(), "");
}

TEST(ScenesTest, UnknownScenesBecomeAMachineOrTheLobby) {
  struct Case {
    const char *asked, *loaded;
    GameScenes kind;
  } cases[] = {{"Generic_Game", "Generic_Game", GameScenes::game},
               {"Skarnholt_MainMenu", "Generic_MainMenu", GameScenes::mainMenu},
               {"Skarnholt_Game", "Generic_Game", GameScenes::game},
               {"Sample", "Generic_MainMenu", GameScenes::mainMenu},  // there, but not enabled
               {"", "Generic_MainMenu", GameScenes::mainMenu}};
  for (const Case& c : cases) {
    EXPECT_EQ(TMRWrapper::Resolve(c.asked), c.loaded);
    EXPECT_EQ(GameLevelLoadLogic::KindOf(c.loaded), c.kind) << c.loaded;
  }
  MachineSlots::currentLevelName.Replace([] { return std::string("GildmoorJackpot"); });
  EXPECT_TRUE(Scenes::Exists(TMRWrapper::Resolve("Skarnholt_Game")));
  MachineSlots::currentLevelName.Restore();
  for (const std::string& scene : AppConfigs::Get().appConfig.EnabledScenes) {
    EXPECT_TRUE(Scenes::Exists(TMRWrapper::Resolve(scene))) << scene;
  }
}

}  // namespace

// The lobby as a player meets it.
#include <gtest/gtest.h>

#include "core/DateTime.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/Neighbours.h"
#include "game/player/Player.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Scenes.h"
#include "runtime/sound/Music.h"

namespace {

class LobbyTest : public testing::Test {
 protected:
  LobbyTest() { Player::Instance().Load(); }
  void Open() {
    stage_.OpenScene("Generic_MainMenu");
    ASSERT_TRUE(stage_.WaitUntil([] {
      auto* lobby = MachineStateManager_03::Instance();
      return lobby && lobby->IsComplete();
    }));
    stage_.Wait(1);
  }
  void WaitForTheCurtain() {
    ASSERT_TRUE(stage_.WaitUntil([] { return !TransitionUI::Instance()->IsActivated(); }));
    stage_.Wait(1);
  }
  static MachineDisplayRoot_03* Machine(const char* name) {
    return MachineStateManager_03::Instance()->GetAMachineForLevel(name);
  }
  static bool Shows(const MachineDisplayRoot_03* machine, const char* element) {
    return machine->elements->Child(element)->IsActive();
  }

  Stage stage_;
};

TEST_F(LobbyTest, ATapOpensAMachineAndTheWayBackLeadsToTheNext) {
  Open();
  ASSERT_TRUE(stage_.Tap("MachineDisplayRoot_RerudUve"));
  stage_.Step(30);
  EXPECT_TRUE(TransitionUI::Instance()->IsActivated());
  ASSERT_TRUE(stage_.WaitUntil([] { return Scenes::ActiveName() == "Generic_Game"; }));
  EXPECT_EQ(LevelManager::currentLevelName(), "RerudUve");
  WaitForTheCurtain();

  ASSERT_TRUE(stage_.Tap("Paytable"));
  stage_.Wait(1);
  EXPECT_EQ(stage_.Read("FullScreenHelpInstantiator/Title"), "AURORA WOLVES");
  ASSERT_TRUE(stage_.Tap("FullScreenHelpInstantiator/Close"));
  stage_.Wait(1);

  ASSERT_TRUE(stage_.Tap("Home/Back"));
  ASSERT_TRUE(stage_.WaitUntil([] { return Scenes::ActiveName() == "Generic_MainMenu"; }));
  WaitForTheCurtain();
  ASSERT_TRUE(stage_.Tap("MachineDisplayRoot_Stacked"));
  EXPECT_TRUE(stage_.WaitUntil([] { return Scenes::ActiveName() == "Generic_Game"; }));
}

TEST_F(LobbyTest, ALockedMachineSaysWhatItTakes) {
  Open();
  MachineDisplayRoot_03* machine = Machine("Age4");
  ASSERT_EQ(machine->currentState, MachineButtonState::lockedLevel);
  ASSERT_TRUE(stage_.Tap("MachineDisplayRoot_Age4"));
  stage_.Step(30);
  EXPECT_EQ(stage_.Read("c_popOutYellowBanner/Banner/Text"), "OPENS AT LEVEL 4");
  EXPECT_EQ(Scenes::ActiveName(), "Generic_MainMenu");

  Player::Instance().SetLevel(4);
  MachineStateManager_03::Instance()->OnCheckMachineButtonStates();
  stage_.Step(30);
  EXPECT_EQ(machine->currentState, MachineButtonState::available);
  EXPECT_FALSE(Shows(machine, "c_leftLockSquare"));
}

TEST_F(LobbyTest, ANewLevelOpensAMachineAndLeadsThere) {
  Open();
  Player::Instance().SetLevel(4);
  MachineSlots::ShowNewlyUnlocked(7);  // opens none
  stage_.Wait(1);
  EXPECT_EQ(stage_.Find("MachineUnlockedShowNextWindow"), nullptr);
  MachineSlots::ShowNewlyUnlocked(4);
  stage_.Wait(2);
  EXPECT_EQ(stage_.Read("MachineUnlockedShowNextWindow/Door/Name"), "NEBULA NIGHTS");
  ASSERT_TRUE(stage_.Tap("MachineUnlockedShowNextWindow/Play"));
  ASSERT_TRUE(stage_.WaitUntil([] { return Scenes::ActiveName() == "Generic_Game"; }));
  EXPECT_EQ(LevelManager::currentLevelName(), "Age4");
}

// The lobby lies below the sounds of the reels, and its music is theirs.
TEST_F(LobbyTest, MusicPlaysFromTheStart) {
  stage_.OpenScene("Generic_Bootstrap");
  stage_.Wait(0.5f);
  EXPECT_EQ(Music::CurrentPlaylist(), "lobby");
}

TEST(MachineStates, ReleaseDatesComeBeforeFeaturesAndFeaturesBeforeLocks) {
  Player::Instance().Load();
  LevelDefinition level;
  level.unlockLevel = 50;
  auto state = [&] { return MachineStateManager_03::StateOf(level); };
  EXPECT_EQ(state(), MachineButtonState::lockedLevel);
  level.vipReqLevel = 2;
  EXPECT_EQ(state(), MachineButtonState::lockedVipLevel);
  Player::Instance().properties.vip_unlocked_machines.push_back(level.levelName);
  EXPECT_EQ(state(), MachineButtonState::vipLevelAvailable);
  LobbySlots::IsLeagueExclusive.Replace([](const std::string&) { return true; });
  EXPECT_EQ(state(), MachineButtonState::leagueExclusiveNormal);
  LobbySlots::IsAdventureLocked.Replace([](const std::string&) { return true; });
  EXPECT_EQ(state(), MachineButtonState::adventureLocked);
  level.releaseDate = "3/10/2030";
  SystemClock::Freeze(DateTime(2030, 3, 9));
  level.SetupTimeDate();
  EXPECT_EQ(state(), MachineButtonState::comingSoon);
  SystemClock::Freeze(DateTime(2030, 3, 11));
  EXPECT_EQ(state(), MachineButtonState::newmachine);
}

}  // namespace

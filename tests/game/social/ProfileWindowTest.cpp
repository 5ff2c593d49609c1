#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/player/Player.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/social/window/PlayerProfileEditPopup.h"
#include "game/social/window/PlayerProfileWindow.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Object.h"
#include "runtime/widgets/TextInput.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class ProfileWindow : public testing::Test {
 protected:
  void SetUp() override {
    game.SetLevel(22);
    ASSERT_TRUE(game.EnterLobby());
    ASSERT_TRUE(PlayUntil([] { return ProfilesManager::PROFILES()->MyProfile()->ServerId != 0; }));
    ASSERT_TRUE(game.CloseWindows());
    game.Step(60);
  }
  static ProfileServerController& Service() { return *ProfilesManager::PROFILES(); }
  bool Shows(const std::string& name) {
    return PlayUntil([&] { return game.Read("PlayerName") == name; }, 3000);
  }
  ProfileRef Fetch(int member) {
    ProfileRef got;
    Service().GetProfile(member, [&](ProfileRef profile) { got = profile; });
    EXPECT_TRUE(PlayUntil([&] { return got != nullptr; }));
    return got;
  }

  LocalServer server;
  WholeGame game{{.server = server.url}};
};

TEST_F(ProfileWindow, ThePlayerOpensTheirCardAndChangesIt) {
  ASSERT_TRUE(game.Tap("OpenProfile"));
  ASSERT_TRUE(Shows(Player::Instance().properties.profile_name));
  game.Step(60);
  ASSERT_TRUE(game.Tap("Edit"));
  game.Step(60);
  auto* name = game.Find("NameInput")->Get<TextInput>();
  ASSERT_TRUE(game.Tap("NameInput"));
  name->SetText("  Großer [ff0000]Zocker €! ");
  game.Press("Return");
  ASSERT_TRUE(Shows("Großer [\u200dff0000]Zocker !"));
  EXPECT_EQ(Player::Instance().properties.profile_name, "Großer [ff0000]Zocker !");

  ASSERT_TRUE(game.Tap("Change"));
  game.Step(60);
  ASSERT_TRUE(game.Tap("Face5"));
  game.Step(10);
  ASSERT_TRUE(game.Tap("FaceWindow/Buttons/First"));
  ASSERT_TRUE(PlayUntil([] { return Player::Instance().properties.profile_avatar_id == 5; }));
  game.Step(30);
  game.Press("Escape");
  game.Step(30);
  EXPECT_TRUE(game.Find("PlayerProfileWindow")->IsActive());
  game.Press("Escape");
  game.Step(30);
  EXPECT_FALSE(game.Find("PlayerProfileWindow"));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(ProfileWindow, OthersShowWithTheirClub) {
  const ProfileRef seven = Fetch(7);
  PlayerProfileWindow::Show(seven);
  ASSERT_TRUE(Shows(seven->Name));
  ASSERT_TRUE(PlayUntil([&] { return game.Find("Right/Club") != nullptr; }));
  game.Step(60);
  EXPECT_FALSE(game.Find("Left/Edit") || game.Find("Tabs/Friends"));
  EXPECT_EQ(game.Complaints(), "");
}

}  // namespace

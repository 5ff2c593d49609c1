#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/leagues/LeaguesManager.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/social/screen/UIPlayerProfileHandler.h"
#include "game/social/window/PlayerProfileEditPopup.h"
#include "game/social/window/PlayerProfileWindow.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/vip/VipGifts.h"
#include "runtime/scene/Object.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/TextInput.h"
#include "tests/game/net/AskServer.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class ProfileWindow : public testing::Test {
 protected:
  void SetUp() override {
    game.SetLevel(22);
    ASSERT_TRUE(game.EnterLobby());
    ASSERT_TRUE(PlayUntil([] { return Player::Instance().id != " "; }));
    ASSERT_TRUE(PlayUntil([frame = 0]() mutable {
      if (frame++ % 2000 == 0) Service().SendMyProfile();  // a busy machine may lose one
      return Service().MyProfile()->ServerId != 0;
    }));
    for (int greeting = 0; greeting < 4; ++greeting) {  // each a while after the last
      game.Step(90);
      ASSERT_TRUE(game.CloseWindows());
    }
  }
  static ProfileServerController& Service() { return *ProfilesManager::PROFILES(); }
  bool Shows(const PlainText& name) {
    return PlayUntil([&] { return game.Read("PlayerName") == name.AsMarkup(); });
  }
  static ProfileRef Fetch(int member) {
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
  ASSERT_TRUE(Shows(PlainText(Player::Instance().properties.profile_name)));
  game.Step(60);
  ASSERT_TRUE(game.Tap("Edit"));
  game.Step(60);
  auto* name = game.Find("NameInput")->Get<TextInput>();
  ASSERT_TRUE(game.Tap("NameInput"));
  name->SetText("  Großer [ff0000]Zocker €! ");
  game.Press("Return");
  ASSERT_TRUE(Shows(PlainText("Großer [ff0000]Zocker !")));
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

  // Without an answer the card keeps what the leagues know, and waits for no more.
  server.Set(Json::MakeMap({{"trouble", "error"}}));
  const auto stranger = std::make_shared<GuildMember>();
  stranger->GuildMemberId = 99999;  // a player whom the lobby has not met
  stranger->name = PlainText("Stranger");
  PlayerProfileWindow::Show(stranger);
  ASSERT_TRUE(Shows(PlainText("Stranger")));
  auto* frame = game.Find("PlayerProfileWindow")->Get<WindowFrame>();
  EXPECT_TRUE(PlayUntil([&] { return !frame->IsWaiting(); }));
  EXPECT_EQ(game.Read("Win/Figure"), "???");
}

TEST_F(ProfileWindow, ALeaderInvitesOnce) {
  const std::string user =
      AskServer("POST", "/api/users", Json::MakeMap({{"device", "anna"}}))["user"]["id"].AsText();
  const Json anna = AskServer("POST", "/api/profiles/", Json::MakeMap({{"id", user}}))["profile"];
  AskServer("GET", "/api/league/clubs/?user_id=" + user);  // she has opened the leagues
  LeaguesDataController& leagues = *LeaguesManager::DAO();
  ASSERT_TRUE(PlayUntil([&] { return !leagues.GuildsToJoin().empty(); }));
  Player::Instance().SetCredits(Game::base199CreditPackSize() * 100);
  std::optional<bool> founded;
  leagues.PurchaseGuild(3, "Crew", "Onward", false, 0, [&](bool done) { founded = done; });
  ASSERT_TRUE(PlayUntil([&] { return founded.has_value(); }) && *founded);

  PlayerProfileWindow::Show(Fetch(anna["m_id"].AsInt()));
  ASSERT_TRUE(Shows(PlainText(anna["name"].AsText())));
  game.Step(30);
  ASSERT_TRUE(game.Tap("Right/Invite"));
  ASSERT_TRUE(PlayUntil([&] { return game.Read("Tooltip/Words") == "Invite Sent!"; }));
  game.Step(30);
  game.Wait(5);
  EXPECT_FALSE(game.Find("Tooltip") || game.Find("Right/Invite")->Get<Button>()->IsUsable());
  game.Press("Escape");
  game.Step(30);
  ASSERT_TRUE(game.Tap("OpenProfile"));
  ASSERT_TRUE(PlayUntil([&] { return game.Read("Badge/ClubName") == "Crew"; }));
  game.Step(30);
  ASSERT_TRUE(game.Tap("Right/Club"));
  game.Step(60);
  EXPECT_FALSE(game.Find("PlayerProfileWindow"));
  game.Press("Escape");
  game.Step(60);
  ASSERT_TRUE(game.Tap("Right/Rank"));
  game.Step(60);
  UIPlayerProfileHandler::ShowPlayerProfile(PlayerMember::kMe);
  EXPECT_TRUE(PlayUntil([&] { return game.Read("Figures/Club/Figure") == "Crew"; }));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(ProfileWindow, TheScreenOfAPlayerLeadsOnAndBack) {
  UIPlayerProfileHandler::ShowPlayerProfile("7");
  auto shows = [&](const PlainText& name) {
    return PlayUntil([&] { return game.Read("Card/PlayerName") == name.AsMarkup(); });
  };
  ASSERT_TRUE(shows(Fetch(7)->Name));
  game.Step(60);
  ASSERT_TRUE(game.Tap("Options/Opener"));
  game.Step(30);
  game.Press("Escape");
  game.Step(30);
  EXPECT_TRUE(game.Find("Options/Opener") && !game.Find("ToSettings"));
  ASSERT_TRUE(game.Tap("Options/Opener"));
  game.Step(30);
  ASSERT_TRUE(game.Tap("ToSettings"));
  game.Step(60);
  EXPECT_TRUE(game.Find("SettingsWindow") && !game.Find("ToSettings"));
  game.Press("Escape");
  game.Step(60);
  EXPECT_FALSE(game.Find("SettingsWindow"));
  ASSERT_TRUE(game.Tap("Others/Follow"));
  ASSERT_TRUE(PlayUntil([&] { return game.Find("Others/Unfollow") != nullptr; }));
  ASSERT_TRUE(game.Tap("Tabs/WallPost"));
  ASSERT_TRUE(game.Tap("Writing/Words"));
  game.Find("Writing/Words")->Get<TextInput>()->SetText("Hello <b>shit</b>");
  ASSERT_TRUE(game.Tap("Writing/Post"));
  ASSERT_TRUE(PlayUntil([&] { return game.Find("ProfileRow") != nullptr; }));
  game.Step(30);
  EXPECT_EQ(game.Read("ProfileRow/Words"), "Hello <\u200db>****<\u200d/b>");

  VipFriendGift sent;
  sent.amount = 12;
  VipGifts::SetVipGiftsHistory({sent});
  VipGifts::SetVipPointsRewarded("7", 5000);
  ASSERT_TRUE(game.Tap("ProfileRow"));
  ASSERT_TRUE(shows(PlainText(Player::Instance().properties.profile_name)));
  game.Step(30);
  ASSERT_TRUE(game.Tap("VipGift/Info"));
  game.Step(60);
  game.Press("Escape");
  game.Step(30);
  ASSERT_TRUE(game.Tap("VipGift/Ok"));
  game.Step(5);
  EXPECT_FALSE(game.Find("VipGift"));
  ASSERT_TRUE(game.Tap("Tabs/Friends"));
  game.Step(30);
  const int points = Player::Instance().vipPoints() + VipGifts::GetVipPointsRewarded("7");
  ASSERT_TRUE(game.Tap("CollectVipGift/Collect"));
  EXPECT_EQ(Player::Instance().vipPoints(), points);
  game.Wait(3);
  EXPECT_FALSE(game.Find("CollectVipGift"));
  EXPECT_GT(VipHandler::EarnedLevel(), 1);
  ASSERT_TRUE(game.Tap("Tabs/Profile"));
  EXPECT_EQ(game.Read("VipBar/Level"), Str(VipHandler::EarnedLevel()));

  game.Press("Escape");
  ASSERT_TRUE(shows(Fetch(7)->Name));
  ASSERT_TRUE(game.Tap("Others/Block"));
  game.Step(60);
  game.Press("Escape");
  game.Step(30);
  game.Press("Escape");
  game.Step(30);
  EXPECT_FALSE(game.Find("UIPlayerProfileHandler"));
  EXPECT_EQ(game.Complaints(), "");
}

}  // namespace

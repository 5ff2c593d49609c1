#include <gtest/gtest.h>

#include "core/Signature.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/player/Player.h"
#include "game/social/gifts/NewPlayerGiftsManager.h"
#include "game/social/graph/SocialManager.h"
#include "game/social/inbox/UIProfileConversationPopup.h"
#include "game/social/profiles/ProfileServerController.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/social/screen/UIPlayerProfileHandler.h"
#include "game/sync/ServerHandler.h"
#include "game/vip/VipGifts.h"
#include "platform/billing/Receipt.h"
#include "runtime/Preferences.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/ListView.h"
#include "runtime/widgets/TextInput.h"
#include "tests/game/net/AskServer.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// A player of a middle level in the lobby, among the server's people.
class People : public testing::Test {
 protected:
  void Enter() {
    game.SetLevel(22);
    ASSERT_TRUE(game.EnterLobby());
    ASSERT_TRUE(PlayUntil([] { return Service().MyProfile()->ServerId != 0; }));
    for (int i = 0; i < 3; ++i) {  // some greet the player late
      game.Step(60);
      ASSERT_TRUE(game.CloseWindows());
    }
  }
  static ProfileServerController& Service() { return *ProfilesManager::PROFILES(); }
  bool Appears(const char* name) {
    return PlayUntil([&] { return game.Find(name) != nullptr; });
  }
  static std::shared_ptr<PlayerProfile> FetchMe() {
    SocialManager& social = *SocialManager::Instance();
    if (auto own = social.GetCachedProfile("me")) own->needToUpdate = true;
    std::shared_ptr<PlayerProfile> own;
    EXPECT_TRUE(PlayUntil([&] { return (own = social.GetPlayerProfile("me")) != nullptr; }));
    return own;
  }

  LocalServer server{Json::Parse(
      R"({"inbox_gifts": [{"id": 1, "gift": "credits", "value": 5000, "msg": "<b>Sorry!"}]})")};
  WholeGame game{{.server = server.url}};
};

TEST_F(People, WhoRestoresHisProgressHasHisNameFaceAndClubAgain) {
  Enter();
  const Json made = AskServer("POST", "/api/users", Json::MakeMap({{"device", "old"}}))["user"];
  const std::string old = made["id"].AsText();
  AskServer("PUT", "/api/users/" + old,
            Json::MakeMap({{"user", Json::MakeMap({{"level", 30}, {"credits", "777"}})}}));
  AskServer("PUT", "/api/profiles/" + old, Json::MakeMap({{"name", "Anna"}, {"avatar", 5}}));
  const Json club = Json::MakeMap({{"name", "Larks of Anna"}});
  AskServer("POST", "/api/league/clubs/", Json::MakeMap({{"user_id", old}, {"guild", club}}));

  ServerHandler::Instance()->importProgress(made["support"].AsText(), made["link_code"].AsText());
  auto isBack = [] {
    const GuildRef mine = LeaguesManager::DAO()->MyGuild();
    return mine && mine->Name == "Larks of Anna";
  };
  ASSERT_TRUE(PlayUntil(isBack));
  EXPECT_TRUE(LeaguesManager::DAO()->MyProfile()->GuildMaster);
  EXPECT_EQ(Player::Instance().credits(), 777);
  EXPECT_EQ(Player::Instance().properties.profile_name, "Anna");
  EXPECT_EQ(Service().MyProfile()->AvatarId, 5);
  // Nor does the name from before reach the server any more.
  Service().SendMyProfile();
  LeaguesManager::DAO()->UpdateMyProfileInfo();
  game.Wait(3);
  EXPECT_EQ(Service().MyProfile()->Name, "Anna");
  EXPECT_EQ(LeaguesManager::DAO()->MyProfile()->name, "Anna");
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(People, TheOldComputerGoesOnAsWhoeverWasOnTheNewOne) {
  Enter();
  Player& player = Player::Instance();
  LeaguesDataController& clubs = *LeaguesManager::DAO();
  ASSERT_TRUE(PlayUntil([&] { return clubs.MyId != -1; }));
  player.AddCredits(LeaguesEconomy::Numbers().CostToCreate, "Staff");
  clubs.PurchaseGuild(1, "Larks", "", false, 0);
  ASSERT_TRUE(PlayUntil([&] { return clubs.MyProfile()->GuildMaster && clubs.MyGuild(); }));
  ServerHandler::RequestDataFlush();
  game.Wait(2);

  const std::string other =
      AskServer("POST", "/api/users", Json::MakeMap({{"device", "new"}}))["user"]["id"].AsText();
  const int member = AskServer("PUT", "/api/profiles/" + other,
                               Json::MakeMap({{"name", "Earnest Jackal"}}))["profile"]["m_id"]
                         .AsInt();
  const Json codes = Json::MakeMap(
      {{"support_id", player.support}, {"link_code", player.linkCode}, {"user_id", other}});
  ASSERT_TRUE(AskServer("POST", "/api/imports", codes)["success"].AsBool());

  const Decimal purse = player.credits();
  Service().SendMyProfile();
  clubs.UpdateMyProfileInfo();
  ASSERT_TRUE(PlayUntil([&] { return clubs.MyId == member && !clubs.MyGuild(); }));
  EXPECT_TRUE(PlayUntil([&] { return player.properties.profile_name == "Earnest Jackal"; }));
  EXPECT_EQ(player.credits(), purse);
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(People, APlayerCollectsAGiftAndWritesBack) {
  Enter();
  const Decimal before = Player::Instance().credits();
  ASSERT_TRUE(Appears("InboxFace"));
  ASSERT_TRUE(game.Tap("InboxFace"));
  ASSERT_TRUE(Appears("ConversationRow"));
  game.Step(60);
  EXPECT_EQ(game.Read("Tabs/Inbox/Label"), "INBOX (1)");
  ASSERT_TRUE(game.Tap("ConversationRow"));
  ASSERT_TRUE(Appears("Award"));
  game.Step(60);
  EXPECT_EQ(game.Read("Award/Note"), "<\u200db>Sorry!");
  ASSERT_TRUE(game.Tap("Award/Collect"));
  game.Step(30);
  EXPECT_EQ(game.Read("Award/Collect"), "COLLECTED");
  game.Tap("Award/Collect");

  auto* line = game.Find("Write")->Get<TextInput>();
  line->SetText("I <3 this, 5 > 4!");
  line->onChange.Fire();
  ASSERT_TRUE(game.Tap("Send"));
  EXPECT_EQ(line->Text(), "");
  ASSERT_TRUE(PlayUntil([] { return Service().KnownConversation(601).size() == 2; }));
  EXPECT_EQ(Service().KnownConversation(601).back().MessageText, "I <3 this, 5 > 4!");
  game.Step(30);
  EXPECT_EQ(Player::Instance().credits(), before + 5000);

  game.Press("Escape");  // back to the inbox
  ASSERT_TRUE(Appears("ConversationRow"));
  ASSERT_TRUE(PlayUntil([] { return Service().GetUnreadConversationCount() == 0; }));
  EXPECT_EQ(game.Complaints(), "");

  ASSERT_TRUE(game.Tap("ConversationRow"));
  ASSERT_TRUE(Appears("Award"));
  game.Step(60);
  server.Set(Json::MakeMap({{"trouble", "cut"}}));
  line->SetText("Hello?");
  line->onChange.Fire();
  ASSERT_TRUE(game.Tap("Send"));
  EXPECT_EQ(line->Text(), "");
  EXPECT_TRUE(PlayUntil([&] { return line->Text() == "Hello?"; }));  // it may not have arrived
}

TEST_F(People, TheInboxListsTheNewestAndEveryGiftThatWaits) {
  Enter();
  Json headlines = Json::MakeList();
  auto add = [&](int partner, const char* time, Json more) {
    Json message = Json::MakeMap({{"sndr", partner}, {"msg", "Hi"}, {"time", time}});
    if (more.IsMap()) message.Merge(more);
    headlines.Add(
        Json::MakeMap({{"profile", Json::MakeMap({{"m_id", partner}, {"name", Str(partner)}})},
                       {"message", message}}));
  };
  const Json gift = Json::MakeMap({{"gift", "credits"}, {"value", "5"}, {"claimed", false}});
  Json expired = gift;
  expired.Merge(Json::MakeMap({{"claimed", true}, {"expired", true}}));
  for (int i = 1; i <= 30; ++i) add(i, Str("2026-01-02T10:00:", 10 + i).c_str(), {});
  add(31, "2026-01-01T10:00:00", gift);
  add(32, "2026-01-03T10:00:00", expired);
  ASSERT_TRUE(game.Tap("OpenProfile"));
  game.Step(60);
  ASSERT_TRUE(game.Tap("Tabs/Inbox"));
  ASSERT_TRUE(PlayUntil([&] { return game.Find("InboxPage/Rows") != nullptr; }));
  Service().ProcessHeadlines(Json::MakeMap({{"headlines", headlines}, {"limit", 25}}));
  NotificationCenter::PostNotification(nullptr,
                                       ProfileServerController::HEADLINES_UPDATE_NOTIFICATION);
  game.Step(5);
  EXPECT_EQ(game.Find("InboxPage/Rows")->Get<ListView>()->Count(), 26);
  EXPECT_EQ(game.Read("ConversationRow/Partner"), "30");
}

TEST_F(People, WhoIsBlockedStaysInTheListUntilThatEnds) {
  Enter();
  FetchMe();
  UIPlayerProfileHandler::ShowPlayerProfile("7");
  ASSERT_TRUE(PlayUntil([&] { return game.Find("Others/Block") != nullptr; }));
  game.Press("Escape");
  SocialManager& social = *SocialManager::Instance();
  social.BlockMember("7");
  game.Step(60);
  ASSERT_TRUE(game.Tap("OpenOnline"));
  ASSERT_TRUE(Appears("OnlinePlayersPopup/Tabs/Tab3"));
  game.Step(60);
  ASSERT_TRUE(game.Tap("OnlinePlayersPopup/Tabs/Tab3"));
  game.Step(20);
  ASSERT_TRUE(game.Tap("OnlineCard"));  // leads nowhere
  game.Step(20);
  for (const char* button : {"Blocking/Unblock", "Blocking/Block"}) {
    ASSERT_TRUE(game.Tap(button));
    PlayUntil([] { return false; }, 300);  // its answer opens no screen
  }
  EXPECT_TRUE(social.IsBlockedPlayer("7"));
  EXPECT_TRUE(game.Find("OnlinePlayersPopup") && !game.Find("UIPlayerProfileHandler"));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(People, NewPlayersAreWelcomedOnceAnInterval) {
  const DateTime now = SystemClock::UtcNow();
  Preferences::Set("last_gifted_time", (now - TimeSpan::Days(4.1)).ToText());
  Enter();
  ASSERT_TRUE(Appears("WelcomeGifts"));
  const Decimal before = Player::Instance().credits();
  const Decimal each = NewPlayerGiftsManager::RewardsWhenSelecting(1);
  ASSERT_GT(each, 0);
  ASSERT_TRUE(game.Tap("WelcomeGifts"));
  game.Step(90);
  EXPECT_FALSE(game.Find("WelcomeGifts"));
  EXPECT_TRUE(game.Find("OpenOnline"));
  Ref<Object> send = game.Find("NewPlayerGiftsPopup/Buttons/First");
  ASSERT_TRUE(game.Tap(send));
  send->Get<Button>()->Click();
  game.Step(60);
  EXPECT_EQ(Player::Instance().credits(), before + 3 * each);
  FetchMe();
  game.Step(30);
  EXPECT_FALSE(game.Find("WelcomeGifts"));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(People, VipPointsOfAFriendsPurchaseArriveOnce) {
  Enter();
  auto ask = [](const char* path, const Json& body) { return AskServer("POST", path, body); };
  const std::string user =
      ask("/api/users", Json::MakeMap({{"device", "anna"}}))["user"]["id"].AsText();
  const int anna = ask("/api/profiles/", Json::MakeMap({{"id", user}}))["profile"]["m_id"].AsInt();
  FetchMe();
  Json follow = Json::MakeMap({{"user_id", user}, {"membership_id", SocialManager::MemberId()}});
  EXPECT_TRUE(ask("/api/social/follows", follow)["success"].AsBool());
  SocialManager::Instance()->FollowMember(Str(anna));

  const std::string receipt = R"({"purchaseState": 1, "sku": "pack", "purchaseToken": "t1"})";
  const Json report = Json::MakeMap({{"originalJson", receipt},
                                     {"signature", SealOfReceipt(receipt)},
                                     {"package", "pack"},
                                     {"token", "t1"},
                                     {"user_public_id", user},
                                     {"vip_points", 12}});
  auto waiting = [&] { return VipGifts::GetVipPointsRewarded(Str(anna)); };
  for (int i = 0; i < 5 && SocialManager::Instance()->FriendsCount() == 0; ++i) FetchMe();
  ASSERT_EQ(SocialManager::Instance()->FriendsCount(), 1);
  EXPECT_TRUE(ask("/api/purchases", report)["validated"].AsBool());
  ask("/api/purchases", report);
  server.Set(Json::MakeMap({{"trouble", "cut"}}));  // told, but not heard
  SocialManager::Instance()->GetCachedProfile("me")->needToUpdate = true;
  SocialManager::Instance()->GetPlayerProfile("me");
  game.Step(30);
  server.Set({});
  for (int i = 0; i < 2; ++i) {
    FetchMe();
    EXPECT_EQ(waiting(), 12);
  }
  const int before = Player::Instance().vipPoints();
  UIPlayerProfileHandler::ShowPlayerProfile("me", ProfileTab::Friends);
  game.Step(60);
  ASSERT_TRUE(game.Tap("CollectVipGift/Collect"));
  NotificationCenter::PostNotification(nullptr, VipGifts::OnClaimVipPointsNotification, Str(anna));
  FetchMe();
  EXPECT_EQ(Player::Instance().vipPoints(), before + 12);
  EXPECT_EQ(waiting(), 0);
}

}  // namespace

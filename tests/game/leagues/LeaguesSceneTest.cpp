#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/exclusive/LeagueExclusiveEvent.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/clubs/LeaguesUIGuildGridItem.h"
#include "game/leagues/screens/door/LeaguesUILobbyButton.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/lobby/row/MachineButton.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "game/sync/ThisServer.h"
#include "game/ui/windows/StrayTaps.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Scenes.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

using DoorState = LeaguesButtonState;

class LeaguesScene : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(20);
    ASSERT_TRUE(game.CloseWindows());
    ASSERT_TRUE(PlayUntil([] { return Data() && !Data()->GuildsToJoin().empty(); }));
  }
  bool Arrives() {
    return PlayUntil([] { return Scenes::IsLoaded("Leagues_Scene"); }) && game.WaitForTheCurtain();
  }
  bool Joins() {
    const auto clubs = Data()->GuildsToJoin();
    const auto open = std::ranges::find(clubs, false, &Guild::InviteRequired);
    if (open == clubs.end()) return false;
    LeaguesManager::Instance()->OnLeaveGuildClicked((*open)->Id(), false);
    if (!PlayUntil([] { return Data()->MyGuild() != nullptr; })) return false;
    game.Wait(1);  // for the first club's prize
    return true;
  }
  void Look(const char* name) {
    game.Wait(1);
    TakePicture(Str("leagues-", name));
  }
  static LeaguesDataController* Data() { return LeaguesManager::DAO(); }

  // Its only event, from the first answer on, is a machine for members of clubs.
  LocalServer server{Json::Parse(
      R"({"season_pause": 0,
          "game_events": [{"id": 9, "type": "LeagueExclusiveMachines", "end": 90000,
                           "data": "{\"icon-enabled\": true, \"machines\": [\"Age1\"]}"}]})")};
  WholeGame game{{.server = server.url}};
};

}  // namespace

TEST_F(LeaguesScene, LiesBehindTheLobbysButton) {
  EXPECT_TRUE(PlayUntil([&] { return Contains(game.Read("OpenLeagues/Status"), "JOIN BONUS"); }));
  EXPECT_TRUE(game.Find("OpenLeagues/Corner/News"));
  ASSERT_TRUE(game.Tap("OpenLeagues"));
  ASSERT_TRUE(PlayUntil([&] { return game.Find("LeaguesUIPromoPopup"); }));
  game.Step(2);
  EXPECT_FALSE(IsTapRefused(game.Find("LeaguesUIPromoPopup/Buttons/First"))) << "he has asked";
  game.Wait(1);
  EXPECT_EQ(game.Read("LeaguesUIPromoPopup/Amount"),
            FormatNumber(LeaguesEconomy::Numbers().FirstGuildBonus, "#,##0"));
  game.Press("Return");
  ASSERT_TRUE(Arrives());
  EXPECT_EQ(LeaguesManager::EntryPoint, LeaguesEntryPoint::Leagues_Main_Menu_Button);

  for (const char* tab : {"SearchTab", "InvitesTab", "CreateTab", "ClubsTab"}) {
    EXPECT_TRUE(game.Tap(tab)) << tab;
    Look(tab);
  }
  ASSERT_TRUE(game.Tap("Rules"));
  game.Wait(1);
  EXPECT_FALSE(game.Tap("SearchTab")) << "below a window";
  ASSERT_TRUE(game.Tap("PointsTopic"));
  EXPECT_TRUE(Contains(game.Read("PointsPage/Rule/Words"), "1 League Point for every"));
  game.Press("Escape");
  game.Wait(1);

  ASSERT_TRUE(game.Tap(game.Find("OpenClubs")->GetBelow<LeaguesUIGuildGridItem>()->Owner()));
  game.Wait(1);
  ASSERT_TRUE(game.Tap("LeaguesUIGuildInfoPopup/Content/Info/Join"));
  ASSERT_TRUE(PlayUntil([&] { return game.Find("LeaguesUIFirstGuildPopup"); }));
  game.Wait(1);
  const Decimal before = Player::Instance().credits();
  ASSERT_TRUE(game.Tap("LeaguesUIFirstGuildPopup/Buttons/First"));
  EXPECT_EQ(Player::Instance().credits(), before + LeaguesEconomy::Numbers().FirstGuildBonus);
  game.Wait(5);
  EXPECT_EQ(game.Read("Purse/Balance/Number"), FormatNumber(Player::Instance().credits(), "#,##0"));
  for (const char* tab : {"EventsTab", "MembersTab", "ChatTab", "PowerTab", "HomeTab"}) {
    EXPECT_TRUE(game.Tap(tab)) << tab;
    Look(tab);
  }
  ASSERT_TRUE(game.Tap("MyTier"));
  Look("standings");
  EXPECT_FALSE(game.Find("HomeTab"));
  ASSERT_TRUE(game.Tap("ToTiers"));
  Look("tiers");
  for (const char* where : {"StandingsPart", "HomeTab"}) {
    game.Press("Escape");
    game.Wait(1);
    EXPECT_TRUE(game.Find(where)) << "one step back";
  }
  game.Press("Escape");
  ASSERT_TRUE(game.WaitUntil(WholeGame::InLobby, 30) && game.EnterLobby());
  EXPECT_EQ(LeaguesUILobbyButton::DetermineState(), DoorState::club_member);
  EXPECT_EQ(game.Read("OpenLeagues/Status"), Data()->MyGuild()->Name);
  EXPECT_EQ(game.Complaints(), "");
}

TEST(LeaguesAbroad, AVisitToAnotherServerChangesNothingAtHome) {
  ASSERT_TRUE(Device::ClaimDataFolder());
  const std::string save = Device::DataFolder() + "/visitor.save";
  const LocalServer home, abroad;
  std::string id;
  for (const LocalServer* server : {&home, &abroad, &home}) {
    WholeGame game{{.server = server->url, .save = save}};
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(20);
    ASSERT_TRUE(game.CloseWindows());
    ASSERT_TRUE(PlayUntil([] {
      LeaguesManager::Instance()->RequestInitialData();
      return LeaguesManager::Instance()->InitialResponseSuccess;
    }));
    LeaguesDataController& data = *LeaguesManager::DAO();
    if (id.empty()) {
      id = Player::Instance().id;
      Player::Instance().SetCredits(LeaguesEconomy::Numbers().CostToCreate);
      data.PurchaseGuild(3, "Owls", "", false, 0);
      ASSERT_TRUE(PlayUntil([&] { return data.MyGuild() != nullptr; }));
      EXPECT_GT(data.CollectFirstGuildReward(), 0);
      data.DataFilter(Json::Parse(R"({"season_rewards": {"reward": "1"}})"));
      LeaguesDataController::SetPref_GuildId(data.MyGuild()->Id());
      LeaguesDataController::SetIsMaster(true);
      Preferences::Save();
      game.Wait(1);
      continue;
    }
    const bool isHome = server == &home;
    EXPECT_EQ(Player::Instance().id == id, isHome);
    ASSERT_TRUE(game.EnterLeagues());
    EXPECT_FALSE(game.Find("Message")) << game.Read("Message/Text");
    EXPECT_EQ(data.SeasonRewardAmount, int{isHome});  // abroad, one without a club would forfeit it
    EXPECT_FALSE(data.FirstGuild);                    // it has paid
    EXPECT_EQ(game.Complaints(), "");
  }
}

TEST_F(LeaguesScene, TellsOnceWhatHappenedToTheMembership) {
  LeaguesDataController::SetPref_GuildId(77);  // and now the player is in none
  LeaguesUIMainManager::tabIndexFromOtherScene = 2;
  int started = 0;
  LeaguesUIMainManager::DoOnStart = [&] { ++started; };
  ASSERT_TRUE(game.EnterLeagues());
  EXPECT_EQ(started, 1);
  EXPECT_TRUE(Contains(game.Read("Message/Text"), "removed"));
  EXPECT_EQ(LeaguesDataController::Pref_GuildId(), -1);
  ASSERT_TRUE(game.CloseWindows());
  LeaguesUIMainManager::Instance()->OnDataUpdate();
  EXPECT_FALSE(game.Find("Message"));

  ASSERT_TRUE(Joins());
  ASSERT_TRUE(game.CloseWindows());
  Data()->MyProfile()->Officer = true;
  LeaguesUIMainManager::Instance()->OnDataUpdate();
  EXPECT_TRUE(Contains(game.Read("Message/Text"), "CO-LEADER"));
  ASSERT_TRUE(game.CloseWindows());

  // A player who asked to leave isn't told, whether the game ends now or an answer comes late.
  const int club = Data()->MyGuild()->Id();
  auto hear = [](int ofClub) {
    const Json me = Json::MakeMap({{"id", Data()->MyId}, {"guild_id", ofClub}});
    LeaguesManager::API()->Receive("", Json::MakeMap({{"myself", me}}), {});
  };
  Data()->RemoveGuildMember(Data()->MyProfile());
  hear(club);
  EXPECT_FALSE(LeaguesDataController::PrefSaysIsInGuild());
  ASSERT_TRUE(PlayUntil([] { return !Data()->MyGuild(); }));
  hear(club);
  hear(-1);
  EXPECT_FALSE(game.Find("Message"));

  for (bool answers : {true, false}) {
    ASSERT_TRUE(Joins());
    ASSERT_EQ(Data()->MyGuild()->Id(), club);
    if (!answers) server.Stop();
    Data()->JoinPrivateGuild(club);  // which is refused, or not even heard
    ASSERT_TRUE(PlayUntil([] { return Data()->LeftGuildId == -1; }));
    if (!answers) {
      LeaguesUIMainManager::Instance()->OnDataUpdate();
      EXPECT_FALSE(LeaguesDataController::PrefSaysIsInGuild()) << "the server may have heard it";
    }
    hear(club);
    hear(-1);
    EXPECT_TRUE(Contains(game.Read("Message/Text"), "removed"));
    ASSERT_TRUE(game.CloseWindows());
  }
}

TEST_F(LeaguesScene, WhoIsRemovedStillGetsTheFirstClubsPrizeThatHeSees) {
  ASSERT_TRUE(game.EnterLeagues() && Joins());
  ASSERT_TRUE(PlayUntil([&] { return game.Find("LeaguesUIFirstGuildPopup"); }));
  const Json me = Json::MakeMap({{"id", Data()->MyId}, {"guild_id", -1}});
  LeaguesManager::API()->Receive("", Json::MakeMap({{"myself", me}}), {});
  game.Wait(1.5f);
  ASSERT_TRUE(game.Tap("Message/Close"));  // it says so
  game.Wait(1);
  const Decimal before = Player::Instance().credits();
  ASSERT_TRUE(game.Tap("LeaguesUIFirstGuildPopup/Buttons/First"));
  EXPECT_EQ(Player::Instance().credits(), before + LeaguesEconomy::Numbers().FirstGuildBonus);
}

TEST_F(LeaguesScene, WaitsNoLongerThanItMust) {
  ASSERT_TRUE(game.EnterLeagues());
  auto shows = [&](const char* popup) {
    game.Wait(1);
    return game.Find(popup) != nullptr;
  };
  auto post = [](Notice<> notice) { NotificationCenter::PostNotification(nullptr, notice); };
  LeaguesScreenSlots::ShowWait("Joining", kMyGuildUpdate);
  ASSERT_TRUE(shows("LeaguesUIWaitMessagePopup"));
  post(kLeaguesDataUpdate);
  EXPECT_TRUE(shows("LeaguesUIWaitMessagePopup"));
  post(kMyGuildUpdate);
  EXPECT_FALSE(shows("LeaguesUIWaitMessagePopup"));

  LeaguesScreenSlots::ShowWait("Joining", kMyGuildUpdate);
  ASSERT_TRUE(shows("LeaguesUIWaitMessagePopup"));
  LeaguesManager::Instance()->HandleError("", Json::Parse(R"({"errors": ["Club is full"]})"));
  EXPECT_TRUE(shows("LeaguesUIErrorPopup")) << "in its place";
  EXPECT_EQ(game.Read("LeaguesUIErrorPopup/Title"), "CLUB NEWS");
  EXPECT_TRUE(Contains(game.Read("LeaguesUIErrorPopup/Text"), "last spot")) << "no server's word";
  EXPECT_FALSE(game.Find("LeaguesUIWaitMessagePopup"));
  post(kMyGuildUpdate);
  EXPECT_TRUE(shows("LeaguesUIErrorPopup")) << "until the player has read it";

  LeaguesScreenSlots::ShowWait("Leaving", kMyProfileUpdate);  // behind the error
  LeaguesScreenSlots::CloseWait();
  game.Press("Escape");
  EXPECT_FALSE(shows("LeaguesUIWaitMessagePopup"));
  EXPECT_FALSE(game.Find("LeaguesUIErrorPopup"));
  EXPECT_TRUE(game.Tap("SearchTab")) << "nothing is left in the way";
}

TEST_F(LeaguesScene, TellsOnceThatTheServerIsGone) {
  ASSERT_TRUE(game.EnterLeagues());
  const auto clubs = Data()->GuildsToJoin();
  server.Stop();
  const auto isTold = [&] { return game.Find("NoConnectionPopup") != nullptr; };
  Data()->UpdateEligibleGuildsToJoin();
  ASSERT_TRUE(PlayUntil(isTold));
  ASSERT_TRUE(game.CloseWindows());
  Data()->UpdateEligibleGuildsToJoin();
  EXPECT_FALSE(PlayUntil(isTold, 1000)) << "nobody has asked";
  bool hasEnded = false;
  Data()->JoinGuild(clubs.front()->Id(), [&](bool) { hasEnded = true; });
  ASSERT_TRUE(PlayUntil([&] { return hasEnded; }));
  EXPECT_TRUE(PlayUntil(isTold, 1000)) << "the player has";
}

TEST_F(LeaguesScene, KeepsAMachineForMembers) {
  const auto isKept = [] {
    const auto* display = MachineStateManager_03::Instance()->GetAMachineForLevel("Age1");
    return display && display->currentState == MachineButtonState::leagueExclusiveNormal;
  };
  const auto tapIt = [] {
    MachineStateManager_03::Instance()
        ->GetAMachineForLevel("Age1")
        ->Get<MachineButton>()
        ->FireAction();
  };
  ASSERT_TRUE(game.EnterMachine("Knight") && game.EnterLobby() && game.CloseWindows());
  ASSERT_TRUE(PlayUntil(isKept));
  tapIt();
  game.Wait(1);
  ASSERT_TRUE(game.Find("LeagueExclusiveInfoPopup"));
  TakePicture("leagues-exclusive");
  ASSERT_TRUE(game.Tap("LeagueExclusiveInfoPopup/Buttons/First"));
  ASSERT_TRUE(Arrives());

  ASSERT_TRUE(Joins() && game.EnterLobby() && game.CloseWindows());
  ASSERT_TRUE(PlayUntil(isKept));
  tapIt();
  EXPECT_TRUE(game.WaitUntil(WholeGame::InMachine, 30));
}

TEST(LeaguesDoor, TriesToConnectNoLongerThanItTakesToKnow) {
  WholeGame game;
  game.SetLevel(20);
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  ASSERT_TRUE(PlayUntil([] { return !JsonApiRequester::Instance().Reachable(); }));
  game.Step(2);
  EXPECT_EQ(game.Read("OpenLeagues/Status"), "Internet Required");
}

TEST(LeaguesDoor, SaysSoWithoutAServer) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(20);
  ASSERT_TRUE(game.CloseWindows());
  ASSERT_TRUE(PlayUntil([&] { return game.Read("OpenLeagues/Status") == "Internet Required"; }));
  ASSERT_TRUE(game.Tap("OpenLeagues"));
  ASSERT_TRUE(PlayUntil([&] { return game.Find("NoConnectionPopup"); }));
  game.Wait(0.5f);

  const LocalServer server;
  JsonApiRequester::Instance().SetServerURL(server.url);
  ASSERT_TRUE(game.Tap("NoConnectionPopup/Buttons/First"));
  EXPECT_TRUE(PlayUntil([&] { return game.Find("LeaguesUIPromoPopup"); })) << "tried again";
}

TEST(LeaguesDoor, KnowsUnreadLinesOfTheChat) {
  WholeGame game;
  Object* home = Object::Make("Leagues");
  home->KeepAcrossLoads();
  if (!LeaguesManager::Instance()) home->Add<LeaguesManager>();
  LeaguesDataController& data = *LeaguesManager::DAO();
  const GuildRef club = data.DecodeAndAddOrMergeGuild(Json::Parse(R"({"id": 5})"));
  data.MyProfile()->GuildServerId = 5;
  struct {
    std::vector<std::string> chat;
    const char* seen;
    bool isUnread;
  } cases[] = {{{"A", "B", "A"}, "A", false},
               {{"A", "B", "A", "B", "C"}, "B", true},
               {{"A", "B"}, "B", false},
               {{"A", "B"}, "gone", true},
               {{}, "", false}};
  for (const auto& [chat, seen, isUnread] : cases) {
    club->chat = Conversation(chat.begin(), chat.end());
    Preferences::Set(ThisServer::Key("leagues_last_message_seen"), std::string(seen));
    EXPECT_EQ(LeaguesUILobbyNotif::HasUnreadChat(), isUnread) << seen;
  }
}

TEST(LeagueExclusiveEvents, KeepWhatTheNewsDontTell) {
  Stage stage;
  const DateTime now = DateTimeCheat::UtcNow();
  GameEventV2 news;
  auto highlight = [&](double daysAgo) { return (now - TimeSpan::Days(daysAgo)).ToText(); };
  news.eventDataJson =
      Json::MakeMap({{"machines", Json::MakeList({"A", "B"})},
                     {"days", "3"},
                     {"machines_highlight", Json::MakeMap({{"Old", highlight(4)},
                                                           {"Bad", "some day"},
                                                           {"Now", highlight(2)},
                                                           {"Next", highlight(-1)}})}})
          .Write();
  LeagueExclusiveEvent event(news);
  EXPECT_EQ(event.HighlightedMachine, "Now");
  EXPECT_EQ(event.HighlightSchedule.size(), 3u);
  for (const char* data : {"", R"({"days": 1, "machines": []})"}) {
    news.eventDataJson = data;
    event.UpdateData(news);
    EXPECT_EQ(event.HighlightedMachine, "Now") << "worked out when its own news come";
  }
  EXPECT_EQ(event.Days, 1);
  EXPECT_TRUE(event.LeagueExclusiveMachines.empty());
}

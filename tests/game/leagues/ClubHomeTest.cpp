#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/badges/GuildDisplays.h"
#include "game/leagues/screens/home/LeaguesUIClubRace.h"
#include "game/leagues/screens/home/LeaguesUIMemberGridItem.h"
#include "game/leagues/screens/home/LeaguesUIWelcomeView.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/TextInput.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// The player's private club, some hours after it was founded, in the leagues' scene.
class ClubHome : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(20);
    Player::Instance().SetCredits(100'000'000'000);
    ASSERT_TRUE(game.CloseWindows() && PlayUntil([] { return Data() && Data()->MyId != -1; }));
    Data()->PurchaseGuild(3, "Owls", "[b]Up late", true, 0);
    ASSERT_TRUE(PlayUntil([] { return Data()->MyGuild() != nullptr; }));
    Set("");
    Data()->CollectFirstGuildReward();  // its window has gone, and that for the new leader
    LeaguesDataController::SetIsMaster(true);
    ASSERT_TRUE(game.EnterLeagues() && game.CloseWindows());
  }
  void Set(const char* trouble) {
    server.Set(Json::MakeMap({{"time_shift", 5 * 3600}, {"trouble", trouble}}));
  }
  void Look(const char* name) {
    game.Wait(1);
    TakePicture(Str("club-", name));
  }
  static LeaguesDataController* Data() { return LeaguesManager::DAO(); }
  static std::size_t Members() { return Data()->MyGuild()->GetMembers().size(); }

  LocalServer server;
  WholeGame game{{.server = server.url}};
};

}  // namespace

TEST_F(ClubHome, ItsLeaderAdmitsAppointsAndRemoves) {
  ASSERT_TRUE(PlayUntil([] { return !Data()->MyGuild()->pendingRequests.empty(); }));
  const std::size_t asking = Data()->MyGuild()->pendingRequests.size();
  EXPECT_TRUE(PlayUntil(
      [&] { return game.Read("LeaderTabs/MembersTab/Label") == Str("MEMBERS (", asking, ")"); }));
  ASSERT_TRUE(game.Tap("LeaderTabs/MembersTab"));
  Look("requests");
  EXPECT_FALSE(game.Find("Appoint")) << "nobody to appoint yet";
  ASSERT_TRUE(game.Tap("Accept"));
  EXPECT_EQ(Data()->MyGuild()->pendingRequests.size(), asking - 1);
  ASSERT_TRUE(PlayUntil([&] { return Members() == 2 && game.Find("Appoint"); }));
  const GuildMemberRef member = Data()->MyGuild()->GetMembers().back();

  auto* list = game.Find("Appoint")->GetAbove<ScrollView>();
  list->Jump(list->Range());  // members stand below those who ask
  ASSERT_TRUE(game.Tap("Appoint"));
  EXPECT_TRUE(member->Officer);
  EXPECT_TRUE(PlayUntil([&] { return Contains(game.Read("Appoint/Words"), "DEMOTE"); }));
  ASSERT_TRUE(game.Tap("Remove"));
  Look("remove");
  EXPECT_TRUE(Contains(game.Read("RemovePlayer/Text"), member->name.Raw()));
  ASSERT_TRUE(game.Tap("RemovePlayer/Buttons/Second"));
  EXPECT_TRUE(PlayUntil([&] { return Members() == 1 && !game.Find("Appoint"); }));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(ClubHome, TakesAGiftOnceADayAndFreesItsButtonsWithoutAnAnswer) {
  const Decimal before = Player::Instance().credits();
  ASSERT_TRUE(game.Tap("GiveNow"));
  game.Wait(1);
  Set("error");
  ASSERT_TRUE(game.Tap("Content/Give"));
  EXPECT_FALSE(game.Find("Content/Give")->Get<Button>()->IsUsable());
  ASSERT_TRUE(PlayUntil([&] { return game.Find("Content/Give")->Get<Button>()->IsUsable(); }));
  EXPECT_EQ(Player::Instance().credits(), before);

  Set("");
  ASSERT_TRUE(game.Tap("Gifts/Gift1"));
  TimedSalesHandler::GrantSale(SaleType::TimedSale13_VipStatusBoost);  // and a gift is to be larger
  ASSERT_TRUE(game.Tap("Content/Give"));
  ASSERT_TRUE(PlayUntil([&] { return Player::Instance().credits() < before; }));
  EXPECT_EQ(Player::Instance().credits(), before - LeaguesEconomy::GetCreditsForCoinsMultiplier(
                                                       LeaguesEconomy::GetSupportOption(0, 0)));
  game.Wait(0.8f);
  TakePicture("club-gift");
  EXPECT_TRUE(PlayUntil([&] { return Contains(game.Read("Content/Give/Label"), ":"); }));
  EXPECT_FALSE(game.Find("Content/Give")->Get<Button>()->IsUsable());
  game.Press("Escape");
  game.Wait(1);
  EXPECT_TRUE(Contains(game.Read("GiveNow/Label"), ":"));
  Look("home");
}

TEST_F(ClubHome, ChatsInPlainWords) {
  ASSERT_TRUE(game.Tap("LeaderTabs/ChatTab"));
  EXPECT_FALSE(game.Find("Send")->Get<Button>()->IsUsable());
  auto* line = game.Find("Writing/Line")->Get<TextInput>();
  auto write = [&](const char* text) {
    line->SetText(text);
    line->onChange.Fire();
    return game.Tap("Send");
  };
  ASSERT_TRUE(write("I <3 this: <i>all</i> of [ff0000]you"));
  EXPECT_EQ(line->Text(), "");
  ASSERT_TRUE(PlayUntil([] { return Data()->MyGuild()->chat.size() == 1; }));
  EXPECT_EQ(Data()->MyGuild()->chat[0],
            Data()->MyProfile()->name.Raw() + ": I <3 this: <i>all</i> of [ff0000]you");
  Look("chat");

  // News leave a player who reads further back where they are.
  auto* view = game.Find("Chat/View")->Get<ScrollView>();
  auto hear = [&](int lines) {
    while (lines-- > 0) Data()->MyGuild()->chat.emplace_back(Str("Lena: ", lines));
    NotificationCenter::PostNotification(nullptr, kMyGuildChatUpdate);
    game.Step(20);
  };
  hear(20);
  EXPECT_GT(view->Range(), 0);
  EXPECT_EQ(view->Offset(), view->Range());
  view->Jump(100);
  hear(1);
  EXPECT_EQ(view->Offset(), 100);
  Set("error");
  ASSERT_TRUE(write("Again"));
  EXPECT_TRUE(PlayUntil([&] { return line->Text() == "Again"; })) << "to be sent once more";
}

TEST(ClubMembers, OffersWhatARoleMayDo) {
  WholeGame game;
  if (!LeaguesManager::Instance()) Object::Make("Leagues")->Add<LeaguesManager>();
  LeaguesDataController& data = *LeaguesManager::DAO();
  data.MyId = 1;
  data.AddOrMergeKnownMember(GuildMember::From(Json::Parse(R"({"id": 1, "guild_id": 5})")));
  const GuildRef club = data.DecodeAndAddOrMergeGuild(
      Json::Parse(R"({"id": 5, "private": true, "member_count": 15, "max_members": 15})"));
  Object* row = game.Make("leagues/home/OwnMember");
  enum Role { Plain, CoLeader, Leader };
  struct {
    Role mine, theirs;
    bool asks, appoints, removes, decides;
  } cases[] = {{Leader, Plain, false, true, true, false},
               {Leader, CoLeader, false, true, true, false},
               {CoLeader, Plain, false, false, true, false},
               {CoLeader, CoLeader, false, false, false, false},
               {CoLeader, Leader, false, false, false, false},
               {Plain, Plain, false, false, false, false},
               {CoLeader, Plain, true, false, false, true}};
  for (const auto& c : cases) {
    data.MyProfile()->GuildMaster = c.mine == Leader;
    data.MyProfile()->Officer = c.mine == CoLeader;
    auto member = std::make_shared<GuildMember>();
    member->GuildMemberId = 2;
    member->GuildMaster = c.theirs == Leader;
    member->Officer = c.theirs == CoLeader;
    LeaguesUIMemberGridItem::Entry entry{.member = member, .showsLeadersOptions = true};
    if (c.asks) entry.request = GuildJoinRequest{member, 5, 9}, entry.rank = 0;
    int tapped = 0;
    entry.onClickAction = [&tapped](int id) { tapped = id; };
    row->Get<LeaguesUIMemberGridItem>()->UpdateUIFromMember(entry);
    row->Get<Button>()->Click();
    const std::string who = Str(int{c.mine}, " over ", int{c.theirs}, c.asks ? " who asks" : "");
    EXPECT_EQ(tapped, c.asks ? 0 : 2) << who;
    EXPECT_EQ(row->Child("Appoint")->IsOn(), c.appoints) << who;
    EXPECT_EQ(row->Child("Remove")->IsOn(), c.removes) << who;
    EXPECT_EQ(row->Child("Decide")->IsOn(), c.decides) << who;
  }
  EXPECT_FALSE(row->FindBelow("Accept")->Get<Button>()->IsUsable()) << "the club is full";
}

TEST(ClubHomeNumbers, PlaceTheClubsAndCountTheEvents) {
  EXPECT_FLOAT_EQ(LeaguesUIClubRace::TrackFraction(75, 100, 50), 0.5f);
  EXPECT_FLOAT_EQ(LeaguesUIClubRace::TrackFraction(7, 7, 7), 0);
  EXPECT_FLOAT_EQ(LeaguesUIClubRace::TrackFraction(0, 0, 0), 0);
  for (float shared : {-700.f, 0.f, 700.f}) {  // by all clubs, as when a season begins
    std::vector<float> places(15, shared);
    LeaguesUIClubRace::KeepApart(places, 700);
    for (int i = 0; i < 14; ++i) EXPECT_GT(places[i], places[i + 1] + 40) << shared << ", " << i;
    EXPECT_GE(places.back(), -700);
  }
  EXPECT_EQ(ZoneOf(15, 14), LeagueZone::demotion);
  EXPECT_EQ(ZoneOf(15, 15), LeagueZone::normal) << "nothing lies below";

  WholeGame game;
  if (!LeaguesManager::Instance()) Object::Make("Leagues")->Add<LeaguesManager>();
  EXPECT_EQ(LeaguesUIWelcomeView::EventCompletion(), 0);
  const Decimal whole = LeaguesEconomy::GetReqForEvent(2, 1);
  LeagueEvent event;
  event.Level = 1;
  for (const auto& [coins, isCurrent] :
       {std::pair(whole * 3, true), {whole / 2, true}, {whole, false}}) {
    event.CoinsMultiplier = coins.ToText();
    event.Current = isCurrent;
    LeaguesManager::EVENTS_API()->CurrentEvents.push_back(event);
  }
  EXPECT_EQ(LeaguesUIWelcomeView::EventCompletion(), 0.75_d);
}

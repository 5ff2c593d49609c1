#include <gtest/gtest.h>

#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/badges/GuildDisplays.h"
#include "game/leagues/screens/clubs/LeaguesUIGuildGridItem.h"
#include "game/leagues/screens/clubs/LeaguesUIGuildInfoPopup.h"
#include "game/leagues/screens/frame/LeaguesUIMainManager.h"
#include "game/player/Player.h"
#include "game/player/VipTiers.h"
#include "runtime/input/Keys.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class ClubScreens : public testing::Test {
 protected:
  using Row = LeaguesUIGuildGridItem;

  void SetUp() override {
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(22);
    ASSERT_TRUE(game.EnterLeagues());
    ASSERT_TRUE(PlayUntil([] { return !Rows().empty(); }));
    game.Wait(1);
  }

  static LeaguesDataController& Data() { return *LeaguesManager::DAO(); }
  static std::vector<Row*> Rows() {  // from above
    std::vector<Row*> rows = Scenes::FindAll<Row>();
    std::ranges::stable_sort(rows, std::greater(),
                             [](Row* row) { return row->Owner()->WorldPosition().y; });
    return rows;
  }
  bool IsUsable(const char* button) { return game.Find(button)->Get<Button>()->IsUsable(); }
  void Write(const char* field, const char* text) {
    ASSERT_TRUE(game.Tap(field));
    Keys::Type(text);
    game.Press("Enter");
    game.Step(30);
  }

  LocalServer server;
  WholeGame game{{.server = server.url}};
};

}  // namespace

TEST_F(ClubScreens, APlayerLooksAroundFoundsAClubAndChangesIt) {
  TakePicture("Clubs-Open");
  const int first = Rows()[0]->GuildDisplaying();
  ASSERT_TRUE(game.Tap(Rows()[0]->Owner()));
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("LeaguesUIGuildInfoPopup"); }));
  ASSERT_TRUE(PlayUntil([&] { return !Data().GetGuild(first)->GetMembers().empty(); }));
  game.Wait(1);
  EXPECT_EQ(game.Read("LeaguesUIGuildInfoPopup/Content/Club/ClubName"),
            Data().GetGuild(first)->Name);
  EXPECT_EQ(game.Read("LeaguesUIGuildInfoPopup/Content/Count"),
            Str("MEMBERS ", Data().GetGuild(first)->MemberCount, "/",
                Data().GetGuild(first)->maximumMembers));
  Data().GetGuild(first)->requiredVIPLevel = 20;
  NotificationCenter::PostNotification(nullptr, kGuildListUpdate);
  ASSERT_TRUE(game.Tap("LeaguesUIGuildInfoPopup/Content/Info/Join"));
  game.Wait(0.5f);
  EXPECT_EQ(game.Read("Info/Hint/Words"), "VIP REQUIREMENT NOT MET.");
  TakePicture("Clubs-Info");
  ASSERT_TRUE(game.CloseWindows());

  // What the server finds comes later than what is known, and only while it is wanted.
  ASSERT_TRUE(game.Tap("SearchTab"));
  const std::string wanted = Data().GetGuild(first)->Name.Raw();
  Write("SearchClubs/Field", wanted.substr(0, 5).c_str());
  game.Wait(1);
  ASSERT_FALSE(Rows().empty());
  for (Row* row : Rows()) {
    EXPECT_TRUE(
        Data().GetGuild(row->GuildDisplaying())->Name.Raw().starts_with(wanted.substr(0, 5)));
  }
  TakePicture("Clubs-Search");
  Write("SearchClubs/Field", "#");
  EXPECT_TRUE(Rows().empty());

  ASSERT_TRUE(game.Tap("CreateTab"));
  game.Wait(0.5f);
  const Decimal price = LeaguesEconomy::Numbers().CostToCreate;
  Player::Instance().SetCredits(price - 1);
  ASSERT_TRUE(game.Tap("CreateClub/Go"));
  EXPECT_TRUE(game.Find("CreateClub/Trouble/Reason"));
  Write("CreateClub/ClubName", "The Bold");
  ASSERT_TRUE(game.Tap("CreateClub/Go"));
  game.Wait(0.5f);
  EXPECT_TRUE(game.Find("CreateClub/Trouble/TooPoor"));
  TakePicture("Clubs-TooPoor");
  Player::Instance().SetCredits(price + 5);
  ASSERT_TRUE(game.Tap("CreateClub/VipTiers/Tier1"));
  ASSERT_TRUE(game.Tap("CreateClub/Go"));
  EXPECT_FALSE(IsUsable("CreateClub/Go"));
  ASSERT_TRUE(PlayUntil([] { return Data().MyGuild() != nullptr; }));
  EXPECT_EQ(Player::Instance().credits(), 5);
  EXPECT_EQ(Data().MyGuild()->requiredVIPLevel, VipTiers::GetMinLevelForTier(TierName::bronze));
  game.Wait(3);  // the game congratulates
  ASSERT_TRUE(game.CloseWindows());

  ASSERT_TRUE(game.Tap("EditTab"));
  game.Wait(0.5f);
  EXPECT_FALSE(IsUsable("EditClub/Go"));
  Write("EditClub/Motto", "Onward");
  EXPECT_TRUE(IsUsable("EditClub/Go"));
  TakePicture("Clubs-Edit");
  ASSERT_TRUE(game.Tap("EditClub/Go"));
  EXPECT_FALSE(IsUsable("EditClub/Go"));
  Data().MyGuild()->Motto = {};
  EXPECT_TRUE(
      PlayUntil([] { return Data().MyGuild()->Motto == "Onward"; }, 3000));  // from the server
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(ClubScreens, APrivateClubIsAskedOnce) {
  Data().RequestGuildsByTier(static_cast<int>(GuildTier::Bronze_VI));
  ASSERT_TRUE(PlayUntil([] { return !Data().GuildsInSearchedTier().empty(); }));
  const auto clubs = Data().GuildsInSearchedTier();
  const auto closed = std::ranges::find(clubs, true, &Guild::InviteRequired);
  ASSERT_NE(closed, clubs.end());
  auto opens = [&](const char* button) {
    LeaguesUIMainManager::Instance()->ShowGuildInfoPopup((*closed)->Id());
    game.Wait(1);
    return game.Read("LeaguesUIGuildInfoPopup/Content/Info/Join") == button;
  };
  ASSERT_TRUE(opens("REQUEST"));
  ASSERT_TRUE(game.Tap("LeaguesUIGuildInfoPopup/Content/Info/Join"));
  ASSERT_TRUE(PlayUntil([] { return Data().MyProfile()->PendingGuildRequestId > 0; }));
  EXPECT_TRUE(opens("REQUESTED"));
  ASSERT_TRUE(game.Tap("LeaguesUIGuildInfoPopup/Content/Info/Join"));
  game.Wait(0.5f);
  EXPECT_EQ(game.Read("Info/Hint/Words"), "REQUEST ALREADY SENT");
}

TEST_F(ClubScreens, AnInvitationIsAnsweredInItsRow) {
  server.Set(Json::MakeMap({{"time_shift", 24 * 3600}}));
  Data().UpdateMyGuildInvites();
  ASSERT_TRUE(PlayUntil([] { return !Data().GuildsInvited().empty(); }));
  ASSERT_TRUE(game.Tap("InvitesTab"));
  game.Wait(0.5f);
  ASSERT_EQ(Rows().size(), 1u);
  TakePicture("Clubs-Invites");
  Row* row = Rows()[0];
  const int inviting = row->GuildDisplaying();

  // A full club can't be joined, nor one that asks for more than the player has.
  const struct {
    int members, vip;
    const char* text;
    bool isOpen;
  } kCases[] = {
      {14, 0, "JOIN CLUB", true}, {15, 0, "CLUB FULL", false}, {14, 99, "JOIN CLUB", false}};
  auto other = std::make_shared<Guild>(*Data().GuildsToJoin().back());
  for (const auto& c : kCases) {
    other->maximumMembers = 15;
    other->MemberCount = c.members;
    other->requiredVIPLevel = c.vip;
    row->UpdateUIFromGuild(other, {});
    EXPECT_EQ(row->joinButton->Text(), c.text);
    EXPECT_EQ(row->joinButton->IsUsable(), c.isOpen);
  }
  ASSERT_TRUE(game.Tap(row->ignoreButton->Owner()));
  EXPECT_FALSE(row->IsActive());  // before the server has answered

  NotificationCenter::PostNotification(nullptr, kGuildListUpdate);
  game.Wait(0.5f);
  ASSERT_EQ(row->GuildDisplaying(), inviting);
  ASSERT_TRUE(game.Tap(row->joinButton->Owner()));
  ASSERT_TRUE(PlayUntil([] { return Data().MyGuild() != nullptr; }));
  EXPECT_EQ(Data().MyGuild()->Id(), inviting);
}

TEST_F(ClubScreens, ARankShowsWhereItLeadsUntilTheSeasonIsCounted) {
  const struct {
    int tier, rank;
    const char *row, *arrow;
  } kCases[] = {{1, 1, "leagues/row-normal", ""},
                {2, 2, "leagues/row-promotion", "Up"},
                {15, 3, "leagues/row-normal", ""},
                {1, 12, "leagues/row-demotion", "Down"}};
  auto* badge = game.Make("leagues/TierBadge")->Get<LeaguesUIGuildTierDisplay>();
  auto arrows = [&] {
    return std::string(badge->upArrow->IsOn() ? "Up" : "") +
           (badge->downArrow->IsOn() ? "Down" : "");
  };
  auto club = std::make_shared<Guild>(*Data().GuildsToJoin()[0]);
  for (const auto& c : kCases) {
    club->tier = c.tier;
    club->rank = c.rank;
    Rows()[0]->UpdateUIFromGuild(club, {.ranking = true});
    EXPECT_EQ(Rows()[0]->bgImage->Picture(), c.row) << c.tier << ", " << c.rank;
    badge->UpdateRankUI(c.rank, c.tier, true);
    EXPECT_EQ(arrows(), c.arrow);
    EXPECT_EQ(badge->tierRank->Text(), std::to_string(c.rank));
  }
  LeaguesManager::Instance()->IsInSeasonRollover = true;
  badge->UpdateRankUI(1, 2, true);
  EXPECT_EQ(arrows() + badge->tierRank->Text(), "?");
}

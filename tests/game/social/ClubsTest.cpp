#include <gtest/gtest.h>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "game/social/clubs/ClubManager.h"
#include "game/social/graph/SocialManager.h"
#include "runtime/Preferences.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/WholeGame.h"

namespace {

struct DayOfRewards : ClubRewards {
  DayOfRewards(const Decimal& today, const Decimal& yesterday) {
    curr_total_milestone = today;
    prev_total_milestone = yesterday;
  }
  using ClubRewards::rankBonus;
  using ClubRewards::UpdateDay;
};

ClubManager& Clubs() { return *ClubManager::Instance(); }

}  // namespace

TEST(ClubRewardsTest, ADayPaysItsMilestonesOnceAndIsCarriedOverOneDay) {
  WholeGame game;
  const DateTime monday(2026, 3, 2, 0, 0, 0);
  auto credits = [] { return Player::Instance().credits(); };
  {
    DayOfRewards joined(10000, 400);  // nothing of what the club had reached before
    joined.UpdateDay(monday);
    EXPECT_EQ(joined.availableClubMilestoneBonus + joined.availablePrevClubMilestoneBonus, 0);
  }
  {
    DayOfRewards tuesday(2500, 10000);
    EXPECT_EQ(tuesday.UpdateDay(monday + TimeSpan::Days(1)), 1);
    EXPECT_EQ(tuesday.availableClubMilestoneBonus, 3);
    EXPECT_EQ(tuesday.availablePrevClubMilestoneBonus, 0);
    const Decimal before = credits();
    EXPECT_EQ(tuesday.collectClubMilestoneBonus(4), 0);  // not reached
    EXPECT_EQ(tuesday.collectClubMilestoneBonus(2), 25);
    EXPECT_EQ(tuesday.collectClubMilestoneBonus(2), 0);
    EXPECT_EQ(tuesday.collectClubMilestoneBonus(1), 0);
    EXPECT_EQ(tuesday.ClubsWelcomeBonusCollect(), 500);
    EXPECT_EQ(tuesday.ClubsWelcomeBonusCollect(), 0);
    EXPECT_EQ(credits(), before + 525);
  }
  for (auto [days, ready] : {std::pair{2, 1}, {4, 0}}) {  // the next day, and after a missed one
    DayOfRewards later(0, 2500);
    later.rankBonus = {50000, 0, 0};
    later.UpdateDay(monday + TimeSpan::Days(days));
    EXPECT_EQ(later.availablePrevClubMilestoneBonus, ready) << days;
    EXPECT_EQ(later.collectClubRankBonus(), ready ? 50000 : 0);
    EXPECT_FALSE(later.UpdateDay(monday + TimeSpan::Days(days)));
  }
  DayOfRewards aYearAhead(0, 0);  // as the clock was once
  aYearAhead.UpdateDay(monday + TimeSpan::Days(365));
  EXPECT_FALSE(aYearAhead.UpdateDay(monday + TimeSpan::Days(5)));
  EXPECT_EQ(aYearAhead.UpdateDay(monday + TimeSpan::Days(7)), 1);

  EXPECT_EQ(ClubRewards::getMilestoneFromClubsScore(2000000), 12);
  EXPECT_EQ(ClubRewards::nextThreshold(500), 1000);
  EXPECT_EQ(DayOfRewards(0, 0).getClubRankReward(11), 0);
}

TEST(ClubManagerTest, SyncsJoinsWritesAndLosesWhomThePlayerBlocks) {
  LocalServer server;
  WholeGame game({.server = server.url});
  ASSERT_TRUE(game.EnterLobby());
  ASSERT_TRUE(PlayUntil([] { return Player::Instance().id != " "; }));
  game.SetLevel(20);
  auto club = []() -> ClubInfo* { return ClubManager::userClubInfo.get(); };

  NotificationCenter::PostNotification(nullptr, kLobbyLoadingComplete);
  ASSERT_TRUE(PlayUntil([&] { return club() != nullptr; })) << "the lobby asks for it";
  ASSERT_TRUE(club()->userMemberInfo);
  Clubs().contributeClubs(100, ContributionCondition::BIG_WIN);
  EXPECT_TRUE(PlayUntil([] { return ClubManager::OwnContribution() == 100; }));
  EXPECT_EQ(Clubs().clubUserRank, club()->userMemberInfo->rank);
  EXPECT_GT(Clubs().clubDayCountdown(), TimeSpan());

  const std::string other = club()->publicId == "club-2" ? "club-3" : "club-2";
  Clubs().GetClubInformation(other);
  ASSERT_TRUE(PlayUntil([] { return ClubManager::visitedClubInfo != nullptr; }));
  EXPECT_FALSE(ClubManager::visitedClubInfo->userMemberInfo);
  Clubs().JoinClub(other);
  ASSERT_TRUE(PlayUntil([&] { return club()->publicId == other; }));
  Clubs().GetLeaderboards();
  ASSERT_TRUE(PlayUntil([] { return !Clubs().leaderboard.empty(); }));
  EXPECT_EQ(Clubs().leaderboard.size(), 10u);
  EXPECT_EQ(Clubs().leaderboard[0].prizePoints, 50000);
  EXPECT_EQ(Clubs().LeaderboardUserClubStat.publicId, other);

  Clubs().ClubWallPost(other, "Hello <b>all</b>");
  ASSERT_TRUE(PlayUntil([&] { return !club()->wallPosts.empty(); }));
  EXPECT_EQ(club()->wallPosts[0]->message, "Hello <b>all</b>");
  EXPECT_EQ(ClubManager::NewClubPosts(*club()), 0);

  SocialManager& social = *SocialManager::Instance();
  social.GetPlayerProfile("me");
  ASSERT_TRUE(PlayUntil([&] { return social.GetCachedProfile("me") != nullptr; }));
  const int members = club()->MembersCount();
  const ClubMembers all = club()->members;
  social.BlockMember((all[0]->me ? all[1] : all[0])->MemberId());
  EXPECT_TRUE(PlayUntil([&] { return club()->MembersCount() == members - 1; }));
  EXPECT_EQ(club()->membersCountIncludingHackers, members);
}

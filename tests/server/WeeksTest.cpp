// The made-up players over ten weeks, as a player who looks in each evening meets them.
#include <gtest/gtest.h>

#include <algorithm>
#include <iostream>
#include <map>
#include <set>

#include "core/DeviceClock.h"
#include "server/LeagueWorld.h"
#include "server/Letters.h"
#include "server/Profiles.h"
#include "tests/server/ServerAtHand.h"

namespace {

constexpr long long kDay = LeagueWorld::kDay, kWeek = LeagueWorld::kSeason;
constexpr int kWeeks = 10;

class Weeks : public testing::Test {
 protected:
  Weeks() {
    GoTo(monday);
    for (const char* user : {"anna", "bruno"}) {
      Server().Data().Run("INSERT INTO users VALUES(?1, ?1, ?1, '', '{}')", {user});
    }
  }
  GameServer& Server() { return home.Server(); }
  void GoTo(long long time) {
    home.Set({});
    home.Set(Json::MakeMap({{"time_shift", time - Server().Now()}}));
    Server().Data().Transact([&] { LeagueWorld(Server()).CatchUp(); });
  }
  int Seasons() {
    return std::stoi(Server().Data().Run("SELECT MAX(seasons) FROM league_clubs")[0][0]);
  }
  // Of the season that runs or has just ended, for a player who has joined a club.
  std::string Pay(const std::string& user) {
    LeagueWorld world(Server());
    Json news;
    world.HandOutNews(world.MemberOfUser(user).id, "", news);
    return news["season_rewards"]["reward"].AsText();
  }

  ServerAtHand home;
  long long monday = (Server().Now() / kWeek + 2) * kWeek - 3 * kDay + 3600;
};

TEST_F(Weeks, TheRaceIsOpenAndAClubRisesByItsPlayers) {
  const int club = LeagueWorld(Server()).Ranking(8)[0];
  const int anna = LeagueWorld(Server()).MemberOfUser("anna").id;
  Server().Data().Transact([&] {
    LeagueWorld world(Server());
    world.Join(world.MemberById(anna), club);
  });
  int changed = 0, behind = 0, wins = 0;
  std::string tiers;
  std::set<std::string> pageful;
  int repeated = 0, lines = 0;
  for (int week = 0; week < kWeeks; ++week) {
    GoTo(monday + week * kWeek + 20 * 3600);
    LeagueWorld world(Server());
    const int tier = world.ClubById(club).tier;
    const std::vector<int> first = world.Ranking(tier);
    for (int day = 1; day < 7; ++day) {
      GoTo(monday + week * kWeek + day * kDay + 20 * 3600);
      const Json chat = LeagueWorld(Server()).Read(club, "chat");
      std::multiset<std::string> said;
      for (const Json& line : chat.Items()) {
        const std::string text = line.AsText();
        said.insert(text.substr(text.find(": ")));
      }
      lines += static_cast<int>(said.size());
      repeated += static_cast<int>(said.size() - std::set(said.begin(), said.end()).size());
    }
    const std::vector<int> last = LeagueWorld(Server()).Ranking(tier);
    for (std::size_t place = 0; place < last.size(); ++place)
      changed += first[place] != last[place];
    const int rank = LeagueWorld(Server()).ClubById(club).rank;
    wins += rank == 1;
    behind += rank * 2 > std::ssize(last);
    tiers += Str(tier, "/", rank, " ");
  }
  std::cerr << "tier/rank " << tiers << "changed places a week " << changed / 10.0
            << ", repeated lines " << repeated << " of " << lines << "\n";
  EXPECT_GE(changed, 6 * kWeeks);
  EXPECT_LT(wins, kWeeks / 2);
  EXPECT_GT(behind, 0);
  EXPECT_LT(repeated, lines / 4);  // usually a sixth
}

TEST_F(Weeks, PeopleComeAndGoAndGetOn) {
  std::string day;
  std::vector<std::size_t> online;
  for (int hour = 0; hour < 24; ++hour) {
    GoTo(monday + hour * 3600);
    online.push_back(OnlineMembers(Server(), 0).size());
    day += Str(online.back(), " ");
  }
  auto levels = [&] {
    return std::stod(Server().Data().Run(
        "SELECT AVG(level) FROM profiles WHERE user IS NULL AND m_id <= 600")[0][0]);
  };
  const double before = levels();
  for (int i = 1; i <= kWeeks * 7; ++i) GoTo(monday + i * kDay);
  std::cerr << "online " << day << ", levels risen " << levels() - before << "\n";
  const auto [least, most] = std::ranges::minmax(online);
  EXPECT_GT(least, 5u);
  EXPECT_GT(most, 2 * least);
  EXPECT_NEAR(levels() - before, kWeeks, 2);
}

TEST_F(Weeks, WhoComesForThePayGetsNone) {
  GoTo(monday + 6 * kDay + 22 * 3600);
  Server().Data().Transact([&] {
    LeagueWorld world(Server());
    const int best = world.Ranking(3)[0];
    world.Join(world.MemberOfUser("anna"), best);
    world.Join(world.MemberOfUser("bruno"), best);
    world.Run("UPDATE league_members SET points = 100000 WHERE user = 'bruno'");
  });
  GoTo(monday + kWeek + 3600);
  EXPECT_EQ(Pay("anna"), "");
  EXPECT_NE(Pay("bruno"), "");
}

TEST_F(Weeks, AnAbsenceBringsLettersFromAllOfIt) {
  const int anna = MemberOf(Server(), "anna");
  auto count = [&] {
    DeliverLetters(Server(), anna);
    return Server().Data().Run("SELECT 1 FROM messages WHERE receiver = ?", {Str(anna)}).size();
  };
  EXPECT_EQ(count(), 1u);
  EXPECT_EQ(count(), 1u);
  GoTo(monday + 14 * kDay);
  EXPECT_EQ(count(), 7u);
  EXPECT_EQ(count(), 7u);
}

TEST_F(Weeks, ADonationCountsAllMonthHoweverManyFollow) {
  Server().Data().Run("INSERT INTO users VALUES('a1', 'a1', 'a1', '', '{}')");
  Server().Data().Run(
      "WITH RECURSIVE wins(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM wins WHERE n < 10000) "
      "INSERT INTO donations(donor, receiver, amount, at, collected) "
      "SELECT ?, 7, '0.01', ?, 1 FROM wins",
      {Str(MemberOf(Server(), "a1")), Str(Server().Now())});
  home.Ask("GET", "/api/donations/a1");
  const Json more = Json::MakeMap({{"m_id", 7}, {"donation", "1"}});
  const Json answer = home.Ask("PUT", "/api/donations/a1", more).json;
  EXPECT_TRUE(Contains(answer.Write(), "Beyond the monthly limit."));
}

TEST_F(Weeks, AClockThatWasAheadStopsNothing) {
  GoTo(monday + 365 * kDay);
  GoTo(monday + kDay);
  LeagueWorld world(Server());
  const int club = world.Ranking(5)[0];
  const Decimal before = world.ClubById(club).points;
  GoTo(monday + 2 * kDay);
  EXPECT_GT(LeagueWorld(Server()).ClubById(club).points, before);
}

TEST_F(Weeks, NoSeasonIsSkippedWhenTheDayComesThatAWrongClockShowed) {
  long long sunday = monday + 6 * kDay;
  for (long long ahead : {kDay * 3 / 2, 8 * kDay}) {
    GoTo(sunday + ahead);
    const int before = Seasons();
    for (int day = 0; day <= 8; ++day) GoTo(sunday + day * kDay + kDay / 4);
    EXPECT_EQ(Seasons(), before + 2) << ahead;
    sunday += 2 * kWeek;
  }
}

TEST_F(Weeks, NoSeasonEndsTwiceWhenTheClockWasBehindForAnHour) {
  const long long tuesday = monday + kWeek + kDay;
  GoTo(tuesday);
  const int before = Seasons();
  for (int days : {1, 2, 3, 40}) {
    GoTo(tuesday - days * kDay);
    GoTo(tuesday - days * kDay + 3600);
    GoTo(tuesday + 3600);
    EXPECT_EQ(Seasons(), before) << days;
  }
}

TEST(WrongClock, WhatTheServerStoredAYearAheadIsOfTodayAfterARestart) {
  ServerAtHand home(true);
  const long long now = home.Server().Now();
  const long long friday = (now / kWeek + 2) * kWeek + kDay + 3600;
  auto goTo = [&](long long time) {
    const Json gift = Json::MakeMap({{"gift", "credits"}, {"value", "5"}, {"msg", "For you"}});
    home.Set(Json::MakeMap({{"time_shift", time - now}, {"inbox_gifts", Json::MakeList({gift})}}));
  };
  auto play = [&] {
    return home.Ask("PUT", "/api/clubs/a1", Json::MakeMap({{"contribution", 70}})).json;
  };
  auto donate = [&] {
    const Json most = Json::MakeMap({{"m_id", 7}, {"donation", "100"}});
    return home.Ask("PUT", "/api/donations/a1", most).json["success"].AsBool();
  };
  auto letters = [&] { return home.Ask("GET", "/api/profiles/a1/inbox/").json.Write(); };
  auto run = [&](const std::string& sql) { return home.Server().Data().Run(sql); };
  run("INSERT INTO users VALUES('a1', 'a1', 'a1', '', '{}')");

  goTo(friday + 365 * kDay);
  EXPECT_TRUE(Contains(letters(), "For you"));
  EXPECT_TRUE(donate());
  play();
  home.Ask("GET", "/api/game_events");
  const std::string ahead = Str(home.Server().Now());
  run("INSERT INTO subscriptions VALUES('t', 'a1', '', '', " + ahead + ", 0)");
  run("INSERT INTO wall_posts VALUES(1, 2, 'Hi', " + ahead + "), (1, 2, 'Ho', 1 + " + ahead + ")");

  goTo(friday);
  home.Restart();
  const Json pass = home.Ask("GET", "/api/subscriptions/a1").json["subscriptions"]["leagues_pro"];
  EXPECT_NEAR(pass["expire_at"].AsDecimal().ToDouble(), friday + 7 * kDay, 60);
  EXPECT_EQ(run(Str("SELECT DISTINCT at FROM wall_posts WHERE at <= ", friday + 60)).size(), 2u);
  EXPECT_TRUE(Contains(letters(), "For you"));
  play();
  goTo(friday + kDay + 60);
  EXPECT_TRUE(Contains(play().Write(), R"("previous_contribution":140)"));
  EXPECT_TRUE(Contains(home.Ask("GET", "/api/game_events").json.Write(), "WeekendBenefit"));
  goTo(friday + 32 * kDay);
  EXPECT_TRUE(donate());
}

// A server for friends isn't started anew for weeks.
TEST(WrongClock, IsSetRightWhileTheServerRuns) {
  ServerAtHand home;
  auto ask = [&](int hours) {
    home.Set(Json::MakeMap({{"time_shift", hours * 3600}}));
    home.Ask("GET", "/api/game_events");
    return home.Server().Now();
  };
  const long long ahead = ask(0);
  home.Server().Data().Run(Str("INSERT INTO wall_posts VALUES(1, 2, 'Hi', ", ahead, ")"));
  DeviceClock::Set(TimeSpan::Days(-365));
  EXPECT_NEAR(ask(0), ahead, 60);  // somebody plays
  const long long right = ask(2);
  DeviceClock::Set({});
  EXPECT_NEAR(right, ahead - 365 * kDay + 2 * 3600, 60);
  EXPECT_LE(std::stoll(home.Server().Data().Run("SELECT at FROM wall_posts")[0][0]), right);
}

TEST(Settings, HoldWhileOthersAreWritten) {
  ServerAtHand home;
  home.Set(Json::MakeMap({{"time_shift", 365 * kDay}}));
  const std::string file = home.Folder() + "/settings.json";
  const long long then = home.Server().Now();
  std::ofstream(file) << "{\"time_shift\"";
  home.Server().ReadSettings();
  EXPECT_NEAR(home.Server().Now(), then, 60);
  std::filesystem::remove(file);
  home.Server().ReadSettings();
  EXPECT_NEAR(home.Server().Now(), then, 60);
}

// A computer whose clock is weeks behind until it has found the network.
TEST(WrongClock, WhatTheServerStoredOutlastsAStartLongAgo) {
  ServerAtHand home(true);
  const long long now = home.Server().Now();
  const long long friday = (now / kWeek + 2) * kWeek + kDay + 3600;
  auto run = [&](const std::string& sql) { return home.Server().Data().Run(sql); };
  // What the server finds at its start. Then somebody plays for an hour.
  auto startAt = [&](long long days) {
    auto goTo = [&](long long time) { home.Set(Json::MakeMap({{"time_shift", time - now}})); };
    goTo(friday + days * kDay);
    home.Restart();
    const Database::Row found =
        run("SELECT start, trial_end, (SELECT pro_until FROM league_members WHERE id = 3), "
            "(SELECT group_concat(at) FROM (SELECT at FROM donations WHERE id <= 3 ORDER BY id)), "
            "(SELECT level FROM event_progress WHERE event = '9'), "
            "(SELECT SUM(seasons) FROM league_clubs) FROM subscriptions")[0];
    goTo(friday + days * kDay + 3600);
    home.Ask("GET", "/api/league/clubs/?user_id=a1");
    home.Ask("GET", "/api/donations/a1");
    home.Ask("PUT", "/api/game_events/8", Json::MakeMap({{"user_id", "a1"}}));
    return found;
  };
  auto donate = [&](int id, long long at) {
    run(Str("INSERT INTO donations(id, donor, receiver, amount, at, collected) VALUES(", id,
            ", 1, 2, '1', ", at, ", 1)"));
  };
  run("INSERT INTO users VALUES('a1', 'a1', 'a1', '', '{}')");
  run(Str("INSERT INTO subscriptions VALUES('t', 'a1', '', '', ", friday, ", ", friday + 3 * kDay,
          ")"));
  run("INSERT INTO event_progress VALUES('9', 'a1', 12)");
  for (int i = 0; i < 3; ++i) donate(i + 1, friday - i);
  startAt(0);  // a new season begins
  run(Str("UPDATE league_members SET pro_until = ", friday + 20 * kDay, " WHERE id = 3"));
  Database::Row before = startAt(0);
  EXPECT_EQ(before[2], Str(friday + 20 * kDay));

  const Database::Row behind = startAt(-40);
  EXPECT_NEAR(std::stod(behind[0]), friday - 40 * kDay, 60);
  EXPECT_NEAR(std::stod(behind[1]), friday - 37 * kDay, 60);
  startAt(-50);
  run("DELETE FROM donations WHERE id = 3");
  donate(3, 5);  // another one
  before[3] = Str(friday, ",", friday - 1, ",5");
  EXPECT_EQ(startAt(0), before);

  startAt(365);
  run(Str("UPDATE subscriptions SET start = ", home.Server().Now()));
  const Database::Row after = startAt(0);
  EXPECT_NEAR(std::stod(after[0]), friday, 60);
  EXPECT_EQ(after[3], before[3]);
  startAt(-40);
  EXPECT_EQ(startAt(0), after);
}

TEST_F(Weeks, AClubsChatWelcomesAndAnswers) {
  const int club = LeagueWorld(Server()).Ranking(8)[0];
  auto hear = [&](long long seconds) {
    GoTo(monday + seconds);
    LeagueWorld world(Server());
    world.SayWhatIsDue(club);
    return world.Read(club, "chat");
  };
  {
    LeagueWorld world(Server());
    world.Run("UPDATE league_members SET name = 'Anna' WHERE id = ?",
              world.MemberOfUser("anna").id);
    world.Join(world.MemberOfUser("anna"), club);
  }
  const Json found = hear(1);
  EXPECT_GE(found.Size(), 5u);
  const Json welcomed = hear(30);
  EXPECT_TRUE(Contains(welcomed[welcomed.Size() - 1].AsText(), "Anna"));
  LeagueWorld(Server()).AnswerInChat(LeagueWorld(Server()).MemberOfUser("anna"), "Hello all!");
  const Json answered = hear(60);
  EXPECT_EQ(answered.Size(), welcomed.Size() + 1);
  EXPECT_TRUE(Contains(answered[answered.Size() - 1].AsText(), "Anna"));
}

}  // namespace

// Several real players on one server.
#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "server/LeagueWorld.h"
#include "server/PlayerGifts.h"
#include "tests/server/ServerAtHand.h"

namespace {

class Friends : public testing::Test {
 protected:
  Json Ask(const std::string& method, const std::string& address, const Json& body = {}) {
    return home.Ask(method, address, body).json;
  }

  // Somebody who plays on a device of his own.
  struct Player {
    std::string id, support, link;
  };
  Player Begin(const std::string& name, int level = 20) {
    const Json user = Ask("POST", "/api/users", Json::MakeMap({{"device", name}}))["user"];
    const Player player{user["id"].AsText(), user["support"].AsText(), user["link_code"].AsText()};
    const Json record = Json::MakeMap({{"level", level}, {"credits", "1000"}});
    Ask("PUT", "/api/users/" + player.id, Json::MakeMap({{"user", record}}));
    const Json profile = Json::MakeMap({{"name", name}, {"avatar", 7}, {"level", level}});
    Ask("POST", "/api/profiles/", Json::MakeMap({{"id", player.id}, {"profile", profile}}));
    return player;
  }
  Json ProfileOf(const Player& player) {
    return Ask("GET", "/api/profiles/?id=" + player.id)["profile"];
  }
  std::string NameOf(const Player& player) { return ProfileOf(player)["name"].AsText(); }
  int MemberOf(const Player& player) { return ProfileOf(player)["m_id"].AsInt(); }
  Json Restore(const Player& from, const Player& to) {
    return Ask("POST", "/api/imports",
               Json::MakeMap(
                   {{"support_id", from.support}, {"link_code", from.link}, {"user_id", to.id}}));
  }
  Json League(const std::string& method, const std::string& path, const Player& player, Json more) {
    more.Set("user_id", player.id);
    return Ask(method, "/api/league" + path, more);
  }
  // What the server says about him in the leagues.
  Json MyselfOf(const Player& player) {
    return Ask("GET", "/api/league/clubs/?user_id=" + player.id)["myself"];
  }
  Json NewcomersFor(const Player& player) {
    return Ask("GET", Str("/api/social/new_player_gifts?membership_id=me&user_id=",
                          player.id))["rewardable_players"];
  }
  bool IsToBeWelcomed(const Player& newcomer, const Player& player) {
    return std::ranges::count(NewcomersFor(player).Items(), Json(Str(MemberOf(newcomer)))) > 0;
  }
  void Follow(const Player& one, const Player& other) {
    Ask("POST", "/api/social/follows",
        Json::MakeMap({{"user_id", one.id}, {"membership_id", MemberOf(other)}}));
  }

  ServerAtHand home;
};

TEST_F(Friends, ADonorIsThankedWithOneLetterHoweverOftenHeIsNamed) {
  const Player anna = Begin("Anna"), bea = Begin("Bea"), cleo = Begin("Cleo");
  const int donor = MemberOf(bea), stranger = MemberOf(cleo);
  Ask("PUT", "/api/donations/" + bea.id,
      Json::MakeMap({{"m_id", MemberOf(anna)}, {"donation", "1"}, {"key", "1"}}));
  const Json thanks = Json::MakeMap(
      {{"m_ids", Str(donor, ",", stranger, ",", donor, ",", donor)}, {"message", "Thanks!"}});
  EXPECT_TRUE(
      Ask("POST", Str("/api/profiles/", anna.id, "/mass_message"), thanks)["success"].AsBool());
  auto letters = [&](const Player& reader) {
    return Ask("GET", Str("/api/profiles/", reader.id, "/inbox/?m_id=", MemberOf(anna)))["messages"]
        .Size();
  };
  EXPECT_EQ(letters(bea), 1u);
  EXPECT_EQ(letters(cleo), 0u);
}

TEST_F(Friends, ManySmallDonationsAreKeptAsFewAndNoneIsLostOrCountedTwice) {
  const Player anna = Begin("Anna"), bea = Begin("Bea");
  const int member = MemberOf(anna);
  int given = 0;
  auto give = [&](int count) {
    for (int last = given + count; given < last; ++given) {
      Ask("PUT", "/api/donations/" + bea.id,
          Json::MakeMap({{"m_id", member}, {"donation", "0.01"}, {"key", Str(given)}}));
    }
  };
  Decimal received;
  std::set<int> known;
  auto receive = [&](const std::string& seen) {
    const Json news = Ask("GET", Str("/api/donations/", anna.id, "?seen=", seen));
    for (const Json& donation : news["uncollected"].Items()) {
      if (!known.insert(donation["serial"].AsInt()).second) continue;
      received += donation["donation"].AsDecimal();
    }
  };
  give(150);  // while she is away
  receive("");
  give(150);  // she has them, but the server hasn't heard
  receive("");
  std::vector<std::string> seen;
  for (int serial : known) seen.push_back(Str(serial));
  receive(Join(seen, ","));
  give(60);
  Ask("PUT", "/api/donations/" + bea.id,  // once more, as the answer was lost
      Json::MakeMap({{"m_id", member}, {"donation", "0.01"}, {"key", Str(given - 1)}}));
  receive("");
  EXPECT_EQ(received, 3.6_d);
  EXPECT_LT(home.Server().Data().Run("SELECT 1 FROM donations").size(), 150u);
  const Json told = Ask("GET", "/api/donations/" + bea.id)["given"];
  EXPECT_EQ(told[0]["total"].AsDecimal(), 3.6_d);
}

// By chance he has the same number on both.
TEST_F(Friends, ASeasonIsPaidThoughThePlayerHasTakenOthersElsewhere) {
  ServerAtHand own;
  std::string taken;
  for (ServerAtHand* server : {&own, &home}) {
    const std::string user = server == &own ? "a1" : "a2";
    server->Set(Json::MakeMap({{"season_pause", 0}}));
    server->Server().Data().Run("INSERT INTO users VALUES(?1, ?1, ?1, '', '{}')", {user});
    server->Server().Data().Run("INSERT INTO profiles(m_id, user) VALUES(9000, ?)", {user});
    const std::string path = Str("/api/league/clubs/?user_id=", user, "&news_taken=");
    server->Ask("GET", path);
    server->Server().Data().Run(
        "INSERT INTO league_results(member, key, news) "
        "VALUES(9000, 'season', '{\"season_rewards\": {\"reward\": \"1\"}}')");
    const Json answer = server->Ask("GET", path + taken).json;
    EXPECT_EQ(answer["season_rewards"]["reward"], "1");
    taken = answer["news"]["last"].AsText();
    EXPECT_FALSE(server->Ask("GET", path + taken).json.Has("season_rewards"));
  }
}

TEST_F(Friends, ARestoredPlayerKeepsNameFriendsClubAndLetters) {
  const Player anna = Begin("Anna"), bea = Begin("Bea"), laptop = Begin("Earnest Jackal", 1);
  const int annasMember = MemberOf(anna), jackalsMember = MemberOf(laptop);
  League("POST", "/clubs/", anna, Json::MakeMap({{"guild", Json::MakeMap({{"name", "Übermut"}})}}));
  const int club = MyselfOf(anna)["guild_id"].AsInt();
  ASSERT_GT(club, 0);
  Follow(anna, bea);
  Follow(bea, anna);
  Ask("POST", Str("/api/profiles/", bea.id, "/inbox/"),
      Json::MakeMap({{"m_id", annasMember}, {"message", "See you tomorrow"}}));

  auto expectAnnaAt = [&](const Player& device, const Player& other) {
    EXPECT_EQ(ProfileOf(device)["avatar"], 7);
    EXPECT_EQ(NameOf(device), "Anna");
    EXPECT_EQ(NameOf(other), "Earnest Jackal");
    const Json me = MyselfOf(device);
    EXPECT_EQ(me["guild_id"], club);
    EXPECT_TRUE(me["leader"].AsBool());
    EXPECT_EQ(MyselfOf(other)["guild_id"], -1);
    EXPECT_TRUE(Contains(Ask("GET", Str("/api/profiles/", device.id, "/inbox/")).Write(),
                         "See you tomorrow"));
    const Json online = Ask("GET", Str("/api/profiles/", device.id, "/online/"));
    EXPECT_TRUE(Contains(online["frnds"].Write(), "Bea"));
  };
  const Json answer = Restore(anna, laptop);
  EXPECT_TRUE(answer["success"].AsBool());
  EXPECT_EQ(answer["profile"]["name"], "Anna");
  expectAnnaAt(laptop, anna);
  EXPECT_TRUE(Restore(anna, laptop)["success"].AsBool());  // the first answer was lost
  expectAnnaAt(laptop, anna);

  // The old computer plays on, and still takes itself for her.
  const Json before = Json::MakeMap({{"m_id", annasMember}, {"name", "Anna"}, {"avatar", 7}});
  EXPECT_EQ(Ask("PUT", "/api/profiles/" + anna.id, before)["profile"]["m_id"], jackalsMember);
  EXPECT_EQ(League("PUT", Str("/memberships/", annasMember), anna, before)["errors"][0],
            "Forbidden");
  expectAnnaAt(laptop, anna);

  EXPECT_TRUE(Restore(laptop, anna)["success"].AsBool());
  expectAnnaAt(anna, laptop);
  // Codes that lead to nothing yet move nobody.
  const std::string empty = home.Ask("POST", "/api/users", Json::MakeMap({{"device", "new"}}))
                                .json["user"]["id"]
                                .AsText();
  const Json codes =
      Ask("PUT", "/api/users/" + empty, Json::MakeMap({{"user", Json::MakeMap()}}))["user"];
  EXPECT_FALSE(
      Restore({empty, codes["support"].AsText(), codes["link_code"].AsText()}, anna)["success"]
          .AsBool());
  expectAnnaAt(anna, laptop);
}

TEST_F(Friends, CodesThatAreTypedOnTwoComputersAgainMoveNobodyBack) {
  const Player anna = Begin("Anna"), laptop = Begin("Jackal", 1), tablet = Begin("Magpie", 1);
  for (const Player& device : {laptop, tablet, laptop, tablet}) Restore(anna, device);
  EXPECT_EQ(NameOf(laptop), "Anna");
  EXPECT_EQ(NameOf(tablet), "Jackal");
  Restore(laptop, tablet);
  EXPECT_EQ(NameOf(tablet), "Anna");
}

TEST_F(Friends, WhoComesFromAServerThatLostItsMemoryKeepsHisName) {
  const std::string id =
      Ask("POST", "/api/users", Json::MakeMap({{"device", "a"}}))["user"]["id"].AsText();
  const Json before = Json::MakeMap({{"m_id", 4711}, {"name", "Anna"}});
  EXPECT_EQ(Ask("PUT", "/api/profiles/" + id, before)["profile"]["name"], "Anna");
}

TEST_F(Friends, ARealNewcomerFindsTheWelcomeInTheInboxOnce) {
  const Player anna = Begin("Anna"), newcomer = Begin("New", 1);
  auto welcome = [&] {
    Ask("POST", "/api/social/donations",
        Json::MakeMap({{"user_id", anna.id},
                       {"membership_id", MemberOf(newcomer)},
                       {"amount", "25000"},
                       {"source", "new_gift"}}));
    return home.Server()
        .Data()
        .Run("SELECT 1 FROM messages WHERE receiver = ? AND value = '25000' AND NOT claimed",
             {Str(MemberOf(newcomer))})
        .size();
  };
  home.Set(Json::MakeMap({{"time_shift", 5 * 86400}}));  // made-up ones have come since
  EXPECT_TRUE(IsToBeWelcomed(newcomer, anna));
  EXPECT_EQ(welcome(), 1u);
  EXPECT_EQ(welcome(), 1u);
  EXPECT_FALSE(IsToBeWelcomed(newcomer, anna));
}

TEST_F(Friends, AReleaseEventNamesItsPlayersAndCountsForWhoAsks) {
  const Player anna = Begin("Anna"), bea = Begin("Bea");
  auto reportOf = [&](const Player& player, int level) {
    const Json events = Ask("GET", "/api/game_events")["game_events"];
    int release = 0;
    for (const Json& event : events.Items()) {
      if (event["type"] == "ReleaseEvent") release = event["id"].AsInt();
    }
    const Json told = Json::MakeMap({{"user_id", player.id}, {"myFortuneLevel", level}});
    return Json::Parse(Ask("PUT", Str("/api/game_events/", release), told)["data"].AsText());
  };
  reportOf(anna, 200);
  const Json board = reportOf(bea, 200);
  EXPECT_EQ(board["rank_count"], 1);
  EXPECT_EQ(board["leaderBoard"][0]["name"], "Anna");
  EXPECT_EQ(board["leaderBoard"][0]["avatar"], 7);
  EXPECT_FALSE(Contains(Ask("GET", "/api/game_events").Write(), "rank_count"));
}

TEST_F(Friends, WhoBeginsTakesNoEventFromTheOthers) {
  Begin("Anna");
  constexpr long long kWeek = 7 * 86400;
  const long long now = home.Server().Now();
  auto hasWeekend = [&](long long time) {
    home.Set(Json::MakeMap({{"time_shift", time - now}}));
    return Contains(Ask("GET", "/api/game_events").Write(), "WeekendBenefit");
  };
  const long long friday = (now / kWeek + 1) * kWeek + 86400 + 3600;
  EXPECT_FALSE(hasWeekend(friday));
  Begin("Bea");
  EXPECT_TRUE(hasWeekend(friday + 86400));
}

TEST_F(Friends, NewFacesComeThoughNobodyOpensTheLeagues) {
  const Player anna = Begin("Anna", 5);
  auto newest = [&] { return NewcomersFor(anna)[0].AsInt(); };
  const int before = newest();
  home.Set(Json::MakeMap({{"time_shift", 3 * 86400}}));
  EXPECT_GE(newest(), before + 3);
}

TEST_F(Friends, VipPointsAreHeardOfAfterTheServerHasLostItsMemory) {
  const Player anna = Begin("Anna"), bea = Begin("Bea");
  Follow(anna, bea);
  Follow(bea, anna);
  constexpr int kHeardBefore = 500;
  GiveVipPoints(home.Server(), bea.id, 5);
  EXPECT_EQ(VipGiftsFor(home.Server(), MemberOf(anna), kHeardBefore).points[MemberOf(bea)], 5);
}

TEST_F(Friends, AClubIsFoundInAnyCase) {
  const Player anna = Begin("Anna");
  League("POST", "/clubs/", anna, Json::MakeMap({{"guild", Json::MakeMap({{"name", "Übermut"}})}}));
  for (const char* start : {"%C3%BCb", "%C3%9CBER"}) {
    const Json found = Ask("GET", Str("/api/league/clubs/search/?q=", start, "&user_id=", anna.id));
    EXPECT_EQ(found["guilds"][0]["name"], "Übermut") << start;
  }
}

// Three a day for two weeks.
TEST_F(Friends, LettersFitTheirReaderAndNoneComesAgainSoon) {
  const Player anna = Begin("Anna"), bea = Begin("Bea");
  League("POST", "/clubs/", bea, Json::MakeMap({{"guild", Json::MakeMap({{"name", "Bees"}})}}));
  std::set<std::string> kinds;
  for (const Player& reader : {anna, bea}) {
    std::vector<std::string> letters;
    for (int i = 1; i <= 42; ++i) {
      home.Set(Json::MakeMap({{"time_shift", i * 8 * 3600}}));
      home.Ask("GET", Str("/api/profiles/", reader.id, "/inbox/"));
    }
    for (const auto& row :
         home.Server().Data().Run("SELECT text FROM messages WHERE receiver = ? AND "
                                  "name LIKE 'letter-%' ORDER BY id",
                                  {Str(MemberOf(reader))})) {
      const std::string& text = row[0];
      EXPECT_FALSE(Contains(text, "{")) << text;
      EXPECT_LE(text.size(), 110u) << text;
      const auto first = letters.end() - std::min<std::ptrdiff_t>(std::ssize(letters), 8);
      EXPECT_EQ(std::count(first, letters.end(), text), 0) << text;
      EXPECT_FALSE(Contains(text, reader.id == bea.id ? "in a club already" : "Bees")) << text;
      letters.push_back(text);
      kinds.insert(text);
    }
    EXPECT_GT(letters.size(), 42u);
  }
  EXPECT_GT(kinds.size(), 30u);
}

}  // namespace

#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "tests/server/ServerAtHand.h"

namespace {

// Asks every path there is, also those that will be added, in the name of whom `user` says, and
// about a member. What a path wants to know it finds among these values.
template <class Visit>
void AskAll(ServerAtHand& home, const std::string& user, const std::string& member, Visit visit) {
  const Json body = Json::Parse(Replace(
      Replace(R"({"id": "USER", "user_id": "USER", "user": {"level": 30}, "user_public_id": "USER",
                  "membership_id": "MEMBER", "m_id": MEMBER, "m_ids": "MEMBER", "frnd": "MEMBER",
                  "invited_membership_id": MEMBER, "guild_id": 1, "guild": {"name": "Bees"},
                  "name": "Bea", "message": "Hello", "text": "Hello", "amount": "1", "donation": "1",
                  "coins": 1, "points": 5, "myFortuneLevel": 9, "type": "standard", "value": "5",
                  "fields": ["followers", "following", "wall_posts", "donations", "blockers"]})",
              "USER", user),
      "MEMBER", member));
  for (const std::string& path : home.Server().Paths()) {
    const std::string method = path.substr(0, path.find(' '));
    std::string address = path.substr(path.find(' ') + 1);
    for (const auto& [pattern, value] :
         {std::pair<const char*, std::string>{R"(\(\[0-9a-f\]\+\)|\(\[\^/\]\+\))", user},
          {R"(\(-\?\[0-9\]\+\))", member},
          {R"(\[0-9\](\+|\{[^}]*\}))", "1"},
          {R"(\|\w+|[()])", ""}}) {
      address = std::regex_replace(address, std::regex(pattern), value);
    }
    if (method == "GET" || method == "DELETE") {
      address += Str("?user_id=", user, "&id=", user, "&user=", user, "&membership_id=", member,
                     "&frnds=", member);
    }
    visit(path, home.Ask(method, address, method == "GET" ? Json() : body));
  }
}

class Secrets : public testing::Test {
 protected:
  struct Player {
    std::string id, member;
  };
  Player Begin(const std::string& device) {
    const std::string id = home.Ask("POST", "/api/users", Json::MakeMap({{"device", device}}))
                               .json["user"]["id"]
                               .AsText();
    const Json profile = home.Ask("POST", "/api/profiles/", Json::MakeMap({{"id", id}})).json;
    return {id, profile["profile"]["m_id"].AsText()};
  }
  ServerAtHand home;
};

// A path that is missing in the list must ask for the player's secret id, unless it tells of nobody
// and changes nothing that is a player's.
TEST_F(Secrets, NobodyActsByAnIdThatOthersCanRead) {
  const Player anna = Begin("uia-of-anna");
  std::set<std::string> open;
  AskAll(home, anna.member, anna.member, [&](const std::string& path, const auto& answer) {
    EXPECT_NE(answer.status, 500) << path;
    const bool isRefused = answer.status != 200 || !answer.json["success"].AsBool(true) ||
                           answer.json.Has("validated");
    if (!isRefused) open.insert(path);
  });
  EXPECT_EQ(open, (std::set<std::string>{
                      "GET /api/byoc_tournaments", "GET /api/game_events", "GET /api/gdpr",
                      "GET /api/health", "GET /api/jackpots", "GET /api/network_games",
                      "GET /api/subscriptions/([^/]+)", "GET /api/support/unread",
                      "POST /api/(events|errors|builds)", "POST /facebook/credentials",
                      "PUT /api/(machine_math_stats)", "PUT /api/game_events/([0-9]{1,9})"}));
}

TEST_F(Secrets, NobodyIsToldHowAnotherPlayerIsKnown) {
  const Player anna = Begin("uia-of-anna"), bea = Begin("uia-of-bea");
  const auto secrets = home.Server().Data().Run(
      "SELECT id, device, support, link_code FROM users WHERE id = ?", {anna.id})[0];
  int mentions = 0;
  for (int round = 0; round < 2; ++round) {
    AskAll(home, anna.id, bea.member, [](const std::string&, const auto&) {});
    AskAll(home, bea.id, anna.member, [&](const std::string& path, const auto& answer) {
      const std::string told = answer.json.Write();
      mentions += Contains(told, anna.member);
      for (const std::string& secret : secrets) EXPECT_FALSE(Contains(told, secret)) << path;
    });
  }
  EXPECT_GT(mentions, 0);
}

}  // namespace

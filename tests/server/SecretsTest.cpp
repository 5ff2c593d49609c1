#include <gtest/gtest.h>

#include <regex>

#include "tests/server/ServerAtHand.h"

namespace {

// An address that the pattern of a path matches.
std::string AddressFor(std::string pattern) {
  pattern = std::regex_replace(pattern, std::regex(R"(\[[^\]]*\](\+|\{[^}]*\}))"), "1");
  pattern = std::regex_replace(pattern, std::regex(R"(\|\w+|[()]|-\?)"), "");
  return pattern;
}

TEST(Secrets, EveryPathNeedsTheKeyButThoseThatTellOfNobody) {
  ServerAtHand home;
  home.Set(Json::MakeMap({{"signing_key", "ours"}}));
  std::string open;
  for (const std::string& path : home.Server().Paths()) {
    const std::string method = path.substr(0, path.find(' '));
    const std::string address = AddressFor(path.substr(path.find(' ') + 1));
    const int status = home.Ask(method, address, Json::MakeMap(), "theirs").status;
    if (status == 200) open += address + " ";
    EXPECT_TRUE(status == 200 || status == 403) << path << " at " << address << ": " << status;
  }
  EXPECT_EQ(open, "/api/health /api/gdpr ");
  EXPECT_EQ(home.Ask("GET", "/api/events", {}, "ours").status, 200);
}

TEST(Secrets, NoListNamesAnIdOrADevice) {
  ServerAtHand home;
  const std::string device = "uia-of-anna";
  const Json created = home.Ask("POST", "/api/users", Json::MakeMap({{"device", device}})).json;
  const std::string id = created["user"]["id"].AsText();
  ASSERT_EQ(id.size(), 24u);
  const std::string member = home.Ask("POST", "/api/profiles/", Json::MakeMap({{"id", id}}))
                                 .json["profile"]["m_id"]
                                 .AsText();

  home.Ask("POST", "/api/events", Json::MakeMap({{"user_public_id", id}}));
  home.Ask("POST", "/api/errors",
           Json::MakeMap({{"user_id", id},
                          {"deviceId", device},
                          {"errorLog", Json::MakeList({"DoPost(). url: /api/users/" + id})}}));
  home.Server().Data().Run("INSERT INTO purchases VALUES('token', ?, 'credits1', 199)", {id});
  for (const char* list : {"/api/events", "/api/errors", "/api/purchases"}) {
    const std::string told = home.Ask("GET", list).json.Write();
    EXPECT_TRUE(Contains(told, member)) << told;
    EXPECT_FALSE(Contains(told, id) || Contains(told, device)) << told;
  }
}

}  // namespace

#include "game/net/ImageRequest.h"
#include "game/net/JsonApiRequester.h"
#include "platform/Device.h"
#include "runtime/scene/Scenes.h"
#include "tests/game/app/AppTest.h"
#include "tests/game/net/LocalServer.h"
#include "tests/runtime/files/NoRoom.h"

namespace {

class JsonApiRequesterTest : public AppTest {
 protected:
  struct Heard {
    int calls = 0;
    JsonDictionary answer;
  };
  JsonApiRequester::Callback Into(Heard& heard) {
    return [&heard](const std::string&, const JsonDictionary& answer) {
      ++heard.calls;
      heard.answer = answer;
    };
  }
};

TEST_F(JsonApiRequesterTest, EveryTroubleOfTheLineGivesOneEmptyAnswer) {
  LocalServer server;
  JsonApiRequester requester(server.url);
  Heard good;
  requester.DoGet("/api/health", Into(good));
  ASSERT_TRUE(PlayUntil([&] { return good.calls > 0; }));
  EXPECT_EQ(good.answer.getString("status"), "ok");
  EXPECT_TRUE(requester.Reachable());

  for (const char* trouble : {"error", "malformed", "huge", "cut", "late"}) {
    server.Set(Json::MakeMap({{"trouble", trouble}}));
    Heard bad;
    requester.DoGet("/api/health", Into(bad), {.timeout = 2});
    EXPECT_TRUE(PlayUntil([&] { return bad.calls > 0; })) << trouble;
    EXPECT_TRUE(bad.answer.IsNone()) << trouble;
    Frame::Step(60);
    EXPECT_EQ(bad.calls, 1) << trouble;
  }
  EXPECT_FALSE(requester.Reachable());  // too late is no answer

  JsonApiRequester nobody("http://127.0.0.1:1");
  Heard none;
  nobody.DoPost("/api/users", Json::MakeMap(), Into(none), {});
  EXPECT_TRUE(PlayUntil([&] { return none.calls > 0; }));
  EXPECT_TRUE(none.answer.IsNone());
  EXPECT_FALSE(nobody.Reachable());
}

TEST_F(JsonApiRequesterTest, NoServerHearsOfWhatTheDiskRefuses) {
  LocalServer server;
  JsonApiRequester requester(server.url);
  Preferences::Open(Device::DataFolder() + "/save");
  auto hears = [&](const char* note) {
    Heard heard;
    Preferences::Set("payment", note);
    requester.DoGet("/api/health", Into(heard));
    EXPECT_TRUE(PlayUntil([&] { return heard.calls > 0; }));
    return !heard.answer.IsNone();
  };
  {
    NoRoom full(0);
    EXPECT_FALSE(hears("first"));
  }
  EXPECT_TRUE(hears("second"));
}

TEST_F(JsonApiRequesterTest, NobodyIsCalledForAnOwnerOrSceneThatIsGone) {
  LocalServer server;
  JsonApiRequester requester(server.url);
  Heard owned, ofScene, kept;
  Object* owner = Object::Make("Owner");
  requester.DoGet("/api/health", Into(owned), {.owner = owner});
  requester.DoGet("/api/health", Into(ofScene), {.destroy = true});
  requester.DoGet("/api/health", Into(kept));
  owner->DestroyNow();
  Scenes::Load("Elsewhere");
  EXPECT_TRUE(PlayUntil([&] { return kept.calls > 0; }));
  Frame::Step(60);
  EXPECT_EQ(owned.calls, 0);
  EXPECT_EQ(ofScene.calls, 0);
}

TEST_F(JsonApiRequesterTest, WhatPlayersTypeStaysInItsParameter) {
  EXPECT_EQ(JsonApiRequester::ToGetParams({{"name", "A & B=?"}, {"ids", Json::MakeList({1, 2})}}),
            "name=A+%26+B%3D%3F&ids=%5B1%2C2%5D");
}

TEST_F(JsonApiRequesterTest, LeaguesHaveAHostOfTheirOwn) {
  struct Case {
    const char *server, *path, *url;
  } cases[] = {
      {"https://play.example.com", "/api/league/clubs/",
       "https://play-leagues-2.example.com/api/league/clubs/"},
      {"https://play.example.com", "/api/users?name=league",
       "https://play.example.com/api/users?name=league"},
      {"http://unix:/a.b.c:", "/api/league", "http://unix:/a.b.c:/api/league"},
      {"https://localhost", "/api/league", "https://localhost/api/league"},
  };
  for (const Case& c : cases) EXPECT_EQ(JsonApiRequester(c.server).UrlOf(c.path), c.url);
}

TEST(LocalFileTest, NamesFromOutsideStayInTheirFolder) {
  for (const char* name : {"../../.profile", "/etc/passwd", "..", ".", "", "a\nb", "a b"}) {
    std::string safe = LocalFile::SafeName(name);
    EXPECT_EQ(safe.find_first_of("/\n "), safe.npos) << name;
    EXPECT_FALSE(safe.empty() || safe.starts_with('.')) << name;
  }
  EXPECT_EQ(LocalFile::SafeName("fbavatar_12.png"), "fbavatar_12.png");
  EXPECT_NE(LocalFile::SafeName("a b"), LocalFile::SafeName("a_b"));
}

}  // namespace

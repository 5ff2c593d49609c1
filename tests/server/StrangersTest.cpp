#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <thread>
#include <vector>

#include "tests/server/ServerAtHand.h"

namespace {

using Clock = std::chrono::steady_clock;

// Whoever has an account on the host's computer can call at the friends' door, as often as he
// likes.
TEST(Strangers, DribblersHoldNobodyUp) {
  for (const char* start : {"GET /api/health HTTP/1.1\r\nX: ",
                            "POST /api/users HTTP/1.1\r\nContent-Length: 1000000\r\n\r\n"}) {
    ServerAtHand home;
    std::vector<RawLine> lines;
    for (int i = 0; i < 600; ++i) lines.emplace_back(home.Door()).Say(start);
    for (int i = 0; i < 5; ++i) {
      for (RawLine& line : lines) line.Say("x");
      const auto begin = Clock::now();
      EXPECT_EQ(home.Ask("GET", "/api/game_events").status, 200);
      EXPECT_LT(Clock::now() - begin, std::chrono::seconds(1));
    }
  }
}

// Lets another account do something at the door, and waits until it has.
bool LetAStranger(ServerAtHand& home, void (*act)(const std::string& folder)) {
  const std::string folder = home.Door();
  chmod(folder.c_str(), 0755);
  chmod((folder + "/server").c_str(), 0666);
  // The server's thread is at rest by then: a lock that it held would stay locked for the stranger.
  std::this_thread::sleep_for(std::chrono::milliseconds(300));
  const pid_t stranger = fork();
  if (stranger == 0) {
    alarm(30);
    const bool isOne = setgid(65534) == 0 && setuid(65534) == 0 && RawLine(folder).IsOpen();
    if (isOne) act(folder);
    _exit(!isOne);
  }
  int status = -1;
  waitpid(stranger, &status, 0);
  return status == 0;
}

// All callers share one short queue, in which they would leave no room for a game.
TEST(Strangers, AnAccountThatCallsWithoutAPauseIsShutOut) {
  if (getuid() != 0) GTEST_SKIP() << "only root can be somebody else";
  ServerAtHand home;
  EXPECT_TRUE(LetAStranger(home, [](const std::string& folder) {
    while (RawLine(folder).IsOpen()) {
    }
  }));
  EXPECT_EQ(home.Ask("GET", "/api/health").status, 200);
}

TEST(Strangers, ManyLongRequestsOfOneAccountHoldNobodyElseUp) {
  if (getuid() != 0) GTEST_SKIP() << "only root can be somebody else";
  ServerAtHand home;
  home.Server().On("GET", "/api/long", [](const Question&) {
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    return Json();
  });
  EXPECT_TRUE(LetAStranger(home, [](const std::string& folder) {
    std::vector<RawLine> lines;
    for (int i = 0; i < 50; ++i) {
      lines.emplace_back(folder).Say("GET /api/long HTTP/1.1\r\n\r\n");
    }
  }));
  const auto begin = Clock::now();
  EXPECT_EQ(home.Ask("GET", "/api/health").status, 200);
  EXPECT_LT(Clock::now() - begin, std::chrono::seconds(1));
}

TEST(Strangers, OneAccountFillsTheServerForNobody) {
  ServerAtHand home;
  std::vector<std::string> players;
  auto begin = [&] {
    const Json device = Json::MakeMap({{"device", Str("d", players.size())}});
    const ServerAtHand::Answer answer = home.Ask("POST", "/api/users", device);
    players.push_back(answer.json["user"]["id"].AsText());
    return answer.status;
  };
  while (begin() == 200) ASSERT_LT(players.size(), 100u);
  players.pop_back();
  EXPECT_GE(players.size(), 20u);  // a family that shares the account

  std::size_t clubs = 0;
  const Json club = Json::MakeMap({{"name", "Owls"}});
  while (home.Ask("POST", "/api/league/clubs/",
                  Json::MakeMap({{"user_id", players[clubs]}, {"guild", club}}))
             .status == 200) {
    ASSERT_LT(++clubs, players.size());
  }
  EXPECT_GE(clubs, 5u);
  home.Set(Json::MakeMap({{"time_shift", 90000}}));  // tomorrow
  EXPECT_EQ(begin(), 200);

  // What was stored before there was a limit is still there.
  const std::string path = "/api/users/" + players[0], text(20000, 'x');
  const Json record = Json::MakeMap({{"level", 9}, {"junk", text}});
  EXPECT_EQ(home.Ask("PUT", path, Json::MakeMap({{"user", record}})).status, 413);
  EXPECT_EQ(home.Ask("POST", "/api/blobs", Json::MakeMap({{"user_id", players[0]}, {"data", text}}))
                .status,
            413);
  home.Server().Data().Run("UPDATE users SET record = ? WHERE id = ?",
                           {record.Write(), players[0]});
  const Json asked = Json::MakeMap({{"user", Json::MakeMap({{"level", 8}})}});
  EXPECT_EQ(home.Ask("PUT", path, asked).json["user"]["junk"], text);
}

TEST(Strangers, AreRefusedBeforeTheirBodiesTakeMemory) {
  ServerAtHand home;
  for (const auto& [request, status] :
       {std::pair<std::string, const char*>{
            "POST /api/users HTTP/1.1\r\nContent-Length: 2000000\r\n\r\n", "413"},
        {"GET /" + std::string(2000, 'x') + " HTTP/1.1\r\n\r\n", "413"},
        {"GET / HTTP/1.1\r\nX: " + std::string(1 << 16, 'x'), "431"},
        {"GET / HTTP/1.1\r\nX: 1\r\nX: 2\r\n\r\n", "400"}}) {
    RawLine line(home.Door());
    line.Say(request);
    EXPECT_TRUE(line.HearAll().starts_with(Str("HTTP/1.1 ", status))) << request.substr(0, 50);
  }
}

}  // namespace

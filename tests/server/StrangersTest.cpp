#include <gtest/gtest.h>
#include <sys/resource.h>

#include <chrono>
#include <cstring>
#include <vector>

#include "core/Signature.h"
#include "tests/core/RawLine.h"
#include "tests/server/ServerAtHand.h"

namespace {

using Clock = std::chrono::steady_clock;

// Whoever has an account on the computer can connect, as often as he likes.
class Strangers : public testing::Test {
 protected:
  void SetUp() override { home.Set(Json::MakeMap({{"signing_key", "ours"}})); }

  std::string Head(const SignedRequest& request, const std::string& first, std::size_t size) {
    return Str(first, " HTTP/1.1\r\nHost: 127.0.0.1\r\nContent-Type: application/json\r\n",
               kTicketHeader, ": ", request.ticket, "\r\n", kSignatureHeader, ": ",
               request.signature, "\r\nContent-Length: ", size, "\r\n\r\n");
  }
  std::string Say(const std::string& bytes) {
    RawLine line(home.Port());
    line.Say(bytes);
    return line.HearAll();
  }
  std::string Session() {
    const std::string answer =
        Say(Head({"ours", "", "GET", "/api/health", ""}, "GET /api/health", 0));
    const std::size_t start = answer.find(kSessionHeader) + std::strlen(kSessionHeader) + 2;
    return answer.substr(start, answer.find('\r', start) - start);
  }

  ServerAtHand home{true};
};

TEST_F(Strangers, WhoDribblesHoldsNobodyUp) {
  rlimit files{};
  getrlimit(RLIMIT_NOFILE, &files);
  files.rlim_cur = 1000;  // as on most computers: they could take all that a program may open
  setrlimit(RLIMIT_NOFILE, &files);
  std::vector<RawLine> lines;
  for (int i = 0; i < 600; ++i) {
    lines.emplace_back(home.Port()).Say("GET /api/health HTTP/1.1\r\nX: ");
  }
  for (int i = 0; i < 5; ++i) {
    for (RawLine& line : lines) line.Say("x");
    const auto start = Clock::now();
    EXPECT_EQ(home.Ask("GET", "/api/events", {}, "ours").status, 200);
    EXPECT_LT(Clock::now() - start, std::chrono::seconds(1));
  }
}

TEST_F(Strangers, AreRefusedBeforeTheirBodiesTakeMemory) {
  struct Case {
    const char *key, *address, *status;
  } cases[] = {
      {"theirs", "/api/users", "403"},
      {"theirs", "/api/health", "413"},  // which answers everybody
      {"ours", "/api/users", "413"},     // an overheard head
  };
  for (const Case& c : cases) {
    RawLine line(home.Port());
    line.Say(Head({c.key, Session(), "POST", c.address, ""}, Str("POST ", c.address), 2 << 20));
    EXPECT_TRUE(line.HearAll().starts_with(Str("HTTP/1.1 ", c.status)))  // and doesn't wait for it
        << c.key << " " << c.address;
  }
  EXPECT_TRUE(Say("GET / HTTP/1.1\r\nX: " + std::string(1 << 16, 'x')).starts_with("HTTP/1.1 431"));
}

TEST_F(Strangers, CantSendAgainWhatTheyHaveOverheard) {
  const std::string body = R"({"device": "annas"})";
  const SignedRequest request("ours", Session(), "POST", "/api/users", body);
  const std::string sent = Head(request, "POST /api/users", body.size()) + body;
  EXPECT_TRUE(Say(sent).starts_with("HTTP/1.1 200"));
  EXPECT_TRUE(Say(sent).starts_with("HTTP/1.1 403"));
  home.Restart();
  home.Set(Json::MakeMap({{"signing_key", "ours"}}));
  EXPECT_TRUE(Say(sent).starts_with("HTTP/1.1 428"));

  // Nor one that the server hasn't heard yet, with a change.
  const SignedRequest next("ours", Session(), "POST", "/api/users", body);
  for (const char* other : {"POST /api/imports", "PUT /api/users"}) {
    EXPECT_TRUE(Say(Head(next, other, body.size()) + body).starts_with("HTTP/1.1 403")) << other;
  }
  // Else he could tell the game, in the server's place, that all is done.
  EXPECT_FALSE(Contains(Say(Head(next, "GET /api/health", 0)), kSignatureHeader));
  EXPECT_TRUE(Say(Head(next, "POST /api/users", body.size()) + R"({"device": "theirs"})")
                  .starts_with("HTTP/1.1 403"));
}

}  // namespace

#include <gtest/gtest.h>
#include <poll.h>

#include <atomic>
#include <cstring>
#include <mutex>
#include <thread>
#include <vector>

#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "game/sync/ServerHandler.h"
#include "tests/core/RawLine.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// Another user of the computer at the server's port. While the server is there he passes on what he
// hears, with a change if he likes, and keeps it; then he answers from what he kept.
class Impostor {
 public:
  explicit Impostor(int server) : server_(server), listener_(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in here{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
    socklen_t size = sizeof here;
    bind(listener_, reinterpret_cast<sockaddr*>(&here), size);
    listen(listener_, 100);
    getsockname(listener_, reinterpret_cast<sockaddr*>(&here), &size);
    url = Str("http://127.0.0.1:", ntohs(here.sin_port));
    runner_ = std::thread([this] { Run(); });
  }
  ~Impostor() {
    isDone_ = true;
    runner_.join();
    close(listener_);
  }

  struct Change {
    const char *from, *to;
  };
  std::string url;
  std::atomic<const Change*> change = nullptr;
  std::atomic<bool> isAlone = false;
  std::atomic<int> told = 0;  // changed and old answers

 private:
  void Run() {
    while (!isDone_) {
      pollfd next{listener_, POLLIN, 0};
      if (poll(&next, 1, 50) == 1) Serve(accept(listener_, nullptr, nullptr));
    }
  }
  void Serve(int line) {
    const std::string request = HearRequest(line);
    std::string answer;
    if (!isAlone) {
      RawLine there(server_);
      there.Say(request);
      answer = there.HearAll();
      if (Contains(answer, "override_user_data")) kept_ = answer;
      if (const Change* wanted = change; wanted && Contains(answer, wanted->from)) {
        answer = Replace(answer, wanted->from, wanted->to);
        ++told;
      }
    } else {
      answer = kept_;
      ++told;
    }
    send(line, answer.data(), answer.size(), MSG_NOSIGNAL);
    close(line);
  }
  static std::string HearRequest(int line) {
    std::string heard;
    char bytes[4096];
    for (std::size_t whole = std::string::npos; heard.size() < whole;) {
      const long count = recv(line, bytes, sizeof bytes, 0);
      if (count <= 0) break;
      heard.append(bytes, count);
      const std::size_t end = heard.find("\r\n\r\n"), size = heard.find("Content-Length: ");
      if (end != heard.npos) {
        whole = end + 4 + (size < end ? std::atoi(heard.c_str() + size + 16) : 0);
      }
    }
    return heard;
  }

  const int server_, listener_;
  std::string kept_;
  std::atomic<bool> isDone_ = false;
  std::thread runner_;
};

TEST(Impostor, AtTheServersPortTouchesNoCoin) {
  LocalServer server;
  Impostor impostor(ParseInt(server.url.substr(server.url.rfind(':') + 1)).value_or(0));
  WholeGame game({.server = impostor.url});
  ASSERT_TRUE(game.EnterLobby());
  ASSERT_TRUE(PlayUntil([] { return Player::Instance().id != " "; }));
  const std::string id = Player::Instance().id;
  auto sync = [] {
    ServerHandler::RequestDataFlush();
    return Player::Instance().credits() == 5;
  };
  // The server's word counts, and somebody hears it.
  server.Set(Json::Parse(R"({"user": {"level": 50, "credits": "5", "override_user_data": true}})"));
  ASSERT_TRUE(PlayUntil(sync));

  auto hears = [&](int lies) {
    return PlayUntil([&, enough = impostor.told + lies] {
      JsonApiRequester::Instance().SetReachable(true);  // it asks now and then
      sync();
      return impostor.told >= enough;
    });
  };
  for (const Impostor::Change& change : {Impostor::Change{R"("credits":"5")", R"("credits":"4")"},
                                         {"HTTP/1.1 200", "HTTP/1.1 404"}}) {
    impostor.change = &change;
    EXPECT_TRUE(hears(3)) << change.to;
    game.Wait(2);
    EXPECT_EQ(Player::Instance().credits(), 5) << change.to;
    EXPECT_EQ(Player::Instance().id, id) << change.to;
    impostor.change = nullptr;
  }

  impostor.isAlone = true;
  server.Stop();
  Player::Instance().AddCredits(Decimal(1000000), "test");
  const Decimal credits = Player::Instance().credits();
  EXPECT_TRUE(hears(5));
  game.Wait(2);
  EXPECT_EQ(Player::Instance().credits(), credits);
  EXPECT_EQ(Player::Instance().id, id);
  EXPECT_FALSE(JsonApiRequester::Instance().Reachable());
}

}  // namespace

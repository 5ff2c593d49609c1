#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>

#include "tests/game/net/LocalServer.h"

namespace {

int PortOf(const LocalServer& server) {
  return ParseInt(server.url.substr(server.url.rfind(':') + 1)).value_or(0);
}

// All that the server answers to these bytes.
std::string SendRaw(const LocalServer& server, const std::string& request) {
  int line = socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{AF_INET, htons(PortOf(server)), {htonl(INADDR_LOOPBACK)}};
  std::string answer;
  if (connect(line, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0) {
    send(line, request.data(), request.size(), MSG_NOSIGNAL);
    char bytes[4096];
    for (long size; (size = read(line, bytes, sizeof bytes)) > 0;) answer.append(bytes, size);
  }
  close(line);
  return answer;
}

TEST(GameServerTest, ServesOnlyWhatTheGameWouldSend) {
  LocalServer server;
  const std::string home = "Host: 127.0.0.1:8777\r\n", json = "Content-Type: application/json\r\n";
  auto body = [](std::string text) {
    return Str("Content-Length: ", text.size(), "\r\n\r\n", text);
  };
  const std::string create = "POST /api/users HTTP/1.1\r\n", device = body(R"({"device":"d"})");
  const std::pair<std::string, const char*> cases[] = {
      {create + home + json + device, "200"},
      {create + home + "Content-Type: text/plain\r\n" + device, "415"},
      {create + home + json + "Origin: https://example.com\r\n" + device, "403"},
      {create + "Host: localhost.example.com\r\n" + json + device, "403"},
      {create + home + json + "Content-Encoding: gzip\r\n" + device, "415"},
      {create + home + json + "Transfer-Encoding: chunked\r\n\r\nffffff\r\n", "411"},
      {create + home + json + "\r\n", "411"},
      // A good request hidden in the body of a refused one.
      {create + home + body(std::string(8192, '\n') + create + home + json + device), "415"},
      {"PUT /api/users/abc HTTP/1.1\r\n" + home + json + body(R"({"user":{}})"), "404"},
      {"POST /api/blobs HTTP/1.1\r\n" + home + json + body(R"({"user_id":"abc"})"), "404"},
  };
  for (const auto& [request, status] : cases) {
    std::string answer = SendRaw(server, request);
    EXPECT_TRUE(answer.starts_with(Str("HTTP/1.1 ", status))) << request << answer;
    EXPECT_EQ(answer.rfind("HTTP/1.1"), 0u) << answer;
  }
}

TEST(GameServerTest, AwardsWaitForASyncWhoseAnswerIsRead) {
  LocalServer server(Json::Parse(R"({"awards": [{"kind": "credits", "amount": 7654321}]})"));
  auto sync = [&](const std::string& body) {
    return SendRaw(server,
                   Str("POST /api/users HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: close\r\n"
                       "Content-Type: application/json\r\nContent-Length: ",
                       body.size(), "\r\n\r\n", body));
  };
  EXPECT_FALSE(Contains(sync(R"({"device": "d", "no_update": true})"), "7654321"));
  EXPECT_TRUE(Contains(sync(R"({"device": "d"})"), "7654321"));
  EXPECT_FALSE(Contains(sync(R"({"device": "d"})"), "7654321"));
}

TEST(GameServerTest, ASecondServerDoesNotShareThePort) {
  LocalServer server;
  auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "game_server";
  int status = std::system(
      Str("timeout 20 '", program.string(), "' --data :memory: --port ", PortOf(server)).c_str());
  EXPECT_EQ(WEXITSTATUS(status), 1);
}

}  // namespace

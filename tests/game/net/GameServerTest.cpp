#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>

#include <chrono>
#include <vector>

#include "core/Signature.h"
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

std::string SignatureOf(const char* method, const char* path, const std::string& body) {
  return Str(kSignatureHeader, ": ", SignRequest("", method, path, body), "\r\n");
}

TEST(GameServerTest, ServesOnlyWhatTheGameWouldSend) {
  LocalServer server;
  const std::string home = "Host: 127.0.0.1:8777\r\n", json = "Content-Type: application/json\r\n";
  auto body = [](std::string text) {
    return Str("Content-Length: ", text.size(), "\r\n\r\n", text);
  };
  auto put = [&](const char* method, const char* path, const char* text) {
    return Str(method, " ", path, " HTTP/1.1\r\n", home, json, SignatureOf(method, path, text),
               body(text));
  };
  const std::string create = "POST /api/users HTTP/1.1\r\n", device = body(R"({"device":"d"})");
  const std::pair<std::string, const char*> cases[] = {
      {put("POST", "/api/users", R"({"device":"d"})"), "200"},
      {create + home + json + device, "403"},
      {create + home + "Content-Type: text/plain\r\n" + device, "415"},
      {create + home + json + "Origin: https://example.com\r\n" + device, "403"},
      {create + "Host: localhost.example.com\r\n" + json + device, "403"},
      {create + home + json + "Content-Encoding: gzip\r\n" + device, "415"},
      {create + home + json + "Transfer-Encoding: chunked\r\n\r\nffffff\r\n", "411"},
      {create + home + json + "\r\n", "411"},
      // A good request hidden in the body of a refused one.
      {create + home + body(std::string(8192, '\n') + create + home + json + device), "415"},
      {put("PUT", "/api/users/abc", R"({"user":{}})"), "404"},
      {put("POST", "/api/blobs", R"({"user_id":"abc"})"), "404"},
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
                       "Content-Type: application/json\r\n",
                       SignatureOf("POST", "/api/users", body), "Content-Length: ", body.size(),
                       "\r\n\r\n", body));
  };
  EXPECT_FALSE(Contains(sync(R"({"device": "d", "no_update": true})"), "7654321"));
  EXPECT_TRUE(Contains(sync(R"({"device": "d"})"), "7654321"));
  EXPECT_FALSE(Contains(sync(R"({"device": "d"})"), "7654321"));
}

// The port on which a second server, started for that port, sends its game to ask.
int PortOfASecond(int port, const char* key) {
  auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "game_server";
  std::FILE* said = popen(Str("said=$HOME/", key, "; SKARNHOLT_SIGNING_KEY=", key, " '",
                              program.string(), "' --data :memory: --port ", port,
                              " >\"$said\" & for i in $(seq 600); do [ -s \"$said\" ] && break; "
                              "sleep 0.1; done; cat \"$said\"; kill $! 2>/dev/null")
                              .c_str(),
                          "r");
  int answer = 0;
  EXPECT_EQ(std::fscanf(said, "%d", &answer), 1);
  pclose(said);
  return answer;
}

TEST(GameServerTest, CopiesOfOnePlayerMeetAndOtherPeopleHaveAServerOfTheirOwn) {
  setenv("SKARNHOLT_SIGNING_KEY", "hanna", 1);
  LocalServer server;
  const int port = PortOf(server);
  EXPECT_EQ(PortOfASecond(port, "hanna"), port);
  const int other = PortOfASecond(port, "gustav");
  EXPECT_TRUE(other > 0 && other != port) << other;
}

TEST(GameServerTest, SilentConnectionsHoldNobodyUp) {
  LocalServer server;
  std::vector<int> silent;
  for (int i = 0; i < 60; ++i) {
    const int line = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{AF_INET, htons(PortOf(server)), {htonl(INADDR_LOOPBACK)}};
    ASSERT_EQ(connect(line, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    silent.push_back(line);
  }
  const auto start = std::chrono::steady_clock::now();
  SendRaw(server, "GET /api/health HTTP/1.1\r\nHost: 127.0.0.1\r\nConnection: close\r\n\r\n");
  EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10));  // else 35
  for (int line : silent) close(line);
}

}  // namespace

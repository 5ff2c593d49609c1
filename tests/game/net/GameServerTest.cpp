#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>

#include "core/File.h"
#include "core/Signature.h"
#include "runtime/Resources.h"
#include "tests/core/RawLine.h"
#include "tests/game/net/LocalServer.h"

namespace {

int PortOf(const LocalServer& server) {
  return ParseInt(server.url.substr(server.url.rfind(':') + 1)).value_or(0);
}

// All that the server answers to these bytes.
std::string SendRaw(const LocalServer& server, const std::string& request) {
  RawLine line(PortOf(server));
  line.Say(request);
  return line.HearAll();
}

// The headers of a good signature, in the server's present session.
std::string SignatureOf(const LocalServer& server, const char* method, const char* path,
                        const std::string& body) {
  static std::map<std::string, std::string> sessions;
  std::string& session = sessions[server.url];
  auto headers = [&](const SignedRequest& request) {
    return Str(kTicketHeader, ": ", request.ticket, "\r\n", kSignatureHeader, ": ",
               request.signature, "\r\n");
  };
  if (session.empty()) {
    const std::string told =
        SendRaw(server, Str("GET /api/health HTTP/1.1\r\nHost: 127.0.0.1\r\n",
                            headers({"", "", "GET", "/api/health", ""}), "\r\n"));
    const std::size_t start = told.find(kSessionHeader) + std::strlen(kSessionHeader) + 2;
    session = told.substr(start, told.find('\r', start) - start);
  }
  return headers({"", session, method, path, body});
}

TEST(GameServerTest, ServesOnlyWhatTheGameWouldSend) {
  LocalServer server;
  const std::string home = "Host: 127.0.0.1:8777\r\n", json = "Content-Type: application/json\r\n";
  auto body = [](std::string text) {
    return Str("Content-Length: ", text.size(), "\r\n\r\n", text);
  };
  auto put = [&](const char* method, const char* path, const char* text) {
    return Str(method, " ", path, " HTTP/1.1\r\n", home, json,
               SignatureOf(server, method, path, text), body(text));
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
                       SignatureOf(server, "POST", "/api/users", body),
                       "Content-Length: ", body.size(), "\r\n\r\n", body));
  };
  EXPECT_FALSE(Contains(sync(R"({"device": "d", "no_update": true})"), "7654321"));
  EXPECT_TRUE(Contains(sync(R"({"device": "d"})"), "7654321"));
  EXPECT_FALSE(Contains(sync(R"({"device": "d"})"), "7654321"));
}

// The port on which a second server, started for that port, sends its game to ask.
int PortOfASecond(int port, const char* key) {
  auto program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "game_server";
  std::FILE* said = popen(Str("said=$HOME/", key, "; mkfifo \"$said\"; SKARNHOLT_SIGNING_KEY=", key,
                              " '", program.string(), "' --data :memory: --port ", port,
                              " >\"$said\" & read -r port key <\"$said\"; echo $port; "
                              "kill $! 2>/dev/null")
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

TEST(GameServerTest, PlayTellsTheGameWhereToAskAndHowToSign) {
  namespace fs = std::filesystem;
  const fs::path project = fs::path(Resources::Root()).parent_path(), home = std::getenv("HOME"),
                 house = home / "house", built = house / "build/play", keys = home / "skarnholt";
  fs::create_directories(built);
  fs::create_directories(house / "tools");
  fs::copy(project / "play", house);
  fs::copy(project / "tools/house.sh", house / "tools");
  std::ofstream(built / "skarnholt")
      << "#!/bin/sh\necho $SKARNHOLT_SERVER \"$SKARNHOLT_SIGNING_KEY\"\n";
  fs::permissions(built / "skarnholt", fs::perms::owner_all);
  fs::create_symlink(fs::read_symlink("/proc/self/exe").parent_path() / "game_server",
                     built / "game_server");
  for (const char* program : {"skarnholt.built", "game_server.built"}) {
    std::ofstream(built / program);
  }
  auto told = [&](const char* given) {
    std::FILE* game = popen(Str("env -u SKARNHOLT_SERVER -u SKARNHOLT_SIGNING_KEY ", given,
                                " SDL_VIDEODRIVER=dummy '", house.string(), "/play'")
                                .c_str(),
                            "r");
    char said[200] = {};
    std::fgets(said, sizeof said, game);
    pclose(game);
    return std::string(Trim(said));
  };

  const std::string first = told(""), key = ReadFile(keys / "signing_key").value_or("");
  EXPECT_TRUE(!key.empty() && first.ends_with(" " + key)) << first;
  EXPECT_TRUE(told("SKARNHOLT_SIGNING_KEY=given").ends_with(" given"));
  std::ofstream(keys / "friends_key") << "friends";
  EXPECT_EQ(told(""), "http://127.0.0.1:8777 friends");
  fs::remove(keys / "friends_key");
  // Without a server, at the usual port may be a stranger's.
  fs::remove(built / "game_server");
  fs::create_symlink("/bin/false", built / "game_server");
  EXPECT_EQ(told(""), "http://127.0.0.1:1");
}

}  // namespace

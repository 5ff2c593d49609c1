#include <grp.h>
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <filesystem>
#include <fstream>
#include <optional>

#include "core/File.h"
#include "runtime/Resources.h"
#include "tests/game/net/AskServer.h"

namespace {

namespace fs = std::filesystem;

void Connect(const LocalServer& server) {
  JsonApiRequester::Instance() = JsonApiRequester(server.url);
}
std::string FolderOf(const LocalServer& server) {
  return server.url.substr(12, server.url.size() - 13);
}
std::string PlayerOn(const char* device) {
  const Json body = Json::MakeMap({{"device", device}});
  return AskServer("POST", "/api/users", body)["user"]["id"].AsText();
}

TEST(GameServerTest, AwardsWaitForASyncWhoseAnswerIsRead) {
  LocalServer server(Json::Parse(R"({"awards": [{"kind": "credits", "amount": 7654321}]})"));
  Connect(server);
  auto sync = [](const char* body) {
    return AskServer("POST", "/api/users", Json::Parse(body)).Write();
  };
  sync(R"({"device": "d", "no_update": true})");
  EXPECT_TRUE(Contains(sync(R"({"device": "d"})"), "7654321"));
  EXPECT_FALSE(Contains(sync(R"({"device": "d"})"), "7654321"));
}

TEST(GameServerTest, TheNextOneTakesOverAndKnowsThePlayers) {
  const std::string folder = Str(std::getenv("HOME"), "/", std::string(150, 'x'));
  std::optional<LocalServer> first(std::in_place, Json(), folder);
  LocalServer second({}, folder);
  Connect(second);
  const std::string id = PlayerOn("d");
  EXPECT_EQ(id.size(), 24u);
  first.reset();
  std::string later;
  EXPECT_TRUE(PlayUntil([&] { return !(later = PlayerOn("d")).empty(); }, 1000));
  EXPECT_EQ(later, id);
}

TEST(GameServerTest, OtherAccountsNeitherReachItNorPassForIt) {
  if (getuid() != 0) GTEST_SKIP() << "only root can be somebody else";
  constexpr int kNobody = 65534;
  LocalServer server;
  const std::string folder = FolderOf(server);
  chmod(folder.c_str(), 0755);  // as careless as a player can be
  const pid_t stranger = fork();
  if (stranger == 0) {
    const bool isOne = setgroups(0, nullptr) == 0 && setgid(kNobody) == 0 && setuid(kNobody) == 0;
    _exit(!isOne || access(folder.c_str(), X_OK) != 0 ? 2 : RawLine(folder).IsOpen());
  }
  int status = -1;
  waitpid(stranger, &status, 0);
  EXPECT_EQ(status, 0);

  Connect(server);
  EXPECT_TRUE(AskServer("GET", "/api/health").Has("status"));
  ASSERT_EQ(chown(folder.c_str(), kNobody, kNobody), 0);
  EXPECT_FALSE(AskServer("GET", "/api/health").Has("status"));
}

// A copy of the house whose game says where it would ask.
class PlayTest : public testing::Test {
 protected:
  void SetUp() override {
    const fs::path project = fs::path(Resources::Root()).parent_path(),
                   built = house / "build/play";
    fs::create_directories(built);
    fs::create_directories(settings);
    fs::create_directories(house / "tools");
    for (const char* file : {"play", "tools/house.sh", "tools/friends-server"}) {
      fs::copy(project / file, house / file);
    }
    Write(built / "skarnholt",
          "folder=${SKARNHOLT_SERVER#http://unix:} folder=${folder%:}\n"
          "[ -S \"$folder/server\" ] && echo there || echo \"$folder\"");
    fs::create_symlink(fs::read_symlink("/proc/self/exe").parent_path() / "game_server",
                       built / "game_server");
    for (const char* program : {"skarnholt.built", "game_server.built"}) {
      std::ofstream(built / program);
    }
  }
  static void Write(const fs::path& program, const std::string& text) {
    std::ofstream(program) << "#!/bin/bash\n" << text << "\n";
    fs::permissions(program, fs::perms::owner_all);
  }
  std::string Play(const std::string& data = "data") {
    std::FILE* game =
        popen(Str("PATH=$HOME:$PATH SKARNHOLT_DATA=\"$HOME\"/", data,
                  " SDL_VIDEODRIVER=dummy; export PATH SKARNHOLT_DATA SDL_VIDEODRIVER;"
                  " unset SKARNHOLT_SERVER; '",
                  house.string(), "/play' 2>&1")
                  .c_str(),
              "r");
    char said[400] = {};
    std::fgets(said, sizeof said, game);
    pclose(game);
    return std::string(Trim(said));
  }

  const fs::path home = std::getenv("HOME"), house = home / "house", settings = home / "skarnholt";
};

TEST_F(PlayTest, TellsTheGameWhereToAsk) {
  EXPECT_EQ(Play(), "there");
  EXPECT_EQ(Play(std::string(200, 'x')), "there");  // longer than a socket's name may be

  std::ofstream(settings / "friends_key") << "once";
  EXPECT_TRUE(Contains(Play(), "friends_key"));
  std::ofstream(settings / "friend") << "4711\n";
  EXPECT_EQ(Play(), "/tmp/skarnholt-4711");
  EXPECT_FALSE(fs::exists(settings / "friends_key"));

  Write(home / "ssh", "touch $HOME/called");
  for (const char* text :
       {"../etc", "1 -oProxyCommand=x", "1 a@-b", "1 $(x)", "1 a b", "1 'a", "1 a;b"}) {
    std::ofstream(settings / "friend") << text;
    EXPECT_TRUE(Contains(Play(), "friend is wrong. ")) << text;
  }
  EXPECT_FALSE(fs::exists(home / "called"));
}

TEST_F(PlayTest, AsksOnAnotherComputerOnlyInTheFriendsOwnFolder) {
  LocalServer server;
  // What the other computer says of the folder's owner.
  Write(home / "ssh", Str("ln -s '", FolderOf(server), "/server' line\n",
                          "while cat $HOME/owner; do sleep 0.05; done"));
  std::ofstream(settings / "friend") << "4711 anna@tower\n";
  for (const char* owner : {"4712 41ed\n", "4711 41ff\n"}) {
    std::ofstream(home / "owner") << owner;
    EXPECT_EQ(Play(), home / "data/4711-anna@tower");
  }
  std::ofstream(home / "owner") << "4711 41ed\n";
  EXPECT_EQ(Play(), "there");

  // The line also holds when the game has opened without waiting for its first word.
  const int ran = std::system(
      "cd \"$HOME\"; { sleep 0.2; PATH=$HOME:$PATH timeout 1 house/tools/friends-server "
      "4711 anna@tower data; echo $? >end; } | true");
  EXPECT_EQ(ran, 0);
  EXPECT_EQ(ReadFile(home / "end"), "124\n");
}

}  // namespace

// game_server [--port N] [--data FILE] [--settings FILE] [--key FILE]
//
// ./play starts it and reads where to ask, and with which key, unless it gave one: on another port
// than N when somebody else's server is there, and where one of this player's own is there already,
// that does the work. Started by hand, without ./play at the other end, it stays for the player's
// friends, and says how they come.
#include <sys/prctl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <string>
#include <string_view>
#include <utility>

#include "core/Text.h"
#include "server/GameServer.h"
#include "server/SigningKey.h"

static std::string Environment(const char* name, const std::string& otherwise) {
  const char* value = std::getenv(name);
  return value && *value ? value : otherwise;
}

static bool IsPipe(int file) {
  struct stat facts{};
  return fstat(file, &facts) == 0 && S_ISFIFO(facts.st_mode);
}

static constexpr const char* kKeyName = "SKARNHOLT_SIGNING_KEY";
static constexpr const char* kForFriends =
    "Friends can play here for as long as this runs. Once, each of them enters\n\n"
    "    install -Dm600 <(echo %s) ~/.config/skarnholt/friends_key\n\n"
    "and on another computer, before each game,\n\n"
    "    ssh -fNL 8777:127.0.0.1:%d ACCOUNT@THIS-COMPUTER\n\n"
    "with an account on this computer, which needs an SSH server. Then everybody starts ./play as\n"
    "ever, and meets in a club.\n";

static constexpr const char* kIsTaken = " is taken, perhaps by a friend's game. Close that first";

int main(int argc, char** argv) {
  const std::string home = Environment("HOME", "."),
                    folder = Environment(
                        "SKARNHOLT_DATA",
                        Environment("XDG_DATA_HOME", home + "/.local/share") + "/skarnholt");
  int port = 8777;
  std::string data = folder + "/game_server.db", settings = folder + "/game_server.json",
              key = Environment("XDG_CONFIG_HOME", home + "/.config") + "/skarnholt/signing_key";
  for (int i = 1; i + 1 < argc; i += 2) {
    std::string_view option = argv[i];
    if (option == "--port")
      port = ParseInt(argv[i + 1]).value_or(port);
    else if (option == "--data")
      data = argv[i + 1];
    else if (option == "--settings")
      settings = argv[i + 1];
    else if (option == "--key")
      key = argv[i + 1];
    else
      return std::fprintf(stderr, "unknown option %s\n", argv[i]), 2;
  }
  umask(077);  // the players' secrets are in the data
  const bool isForOneGame = IsPipe(STDOUT_FILENO);
  try {
    const bool isGiven = key.empty() || !Environment(kKeyName, "").empty();
    if (!isGiven) setenv(kKeyName, KeepSigningKey(key).c_str(), 1);
    GameServer server(data, settings);
    const int asked = std::exchange(port, server.Bind(port));
    const bool isThere = port < 0 && server.IsOurs(asked);
    if (!isForOneGame) {
      if (isThere) throw std::runtime_error("yours runs already. Close the game that brought it");
      if (port < 0) throw std::runtime_error(Str("port ", asked, kIsTaken));
      std::printf(kForFriends, server.SigningKey().c_str(), port);
      std::fflush(stdout);
      return server.Run(), 0;
    }
    if (isThere) port = asked;
    if (port < 0) port = server.Bind(0);  // somebody else plays here, too
    if (port < 0) throw std::runtime_error("no port is free");
    prctl(PR_SET_PDEATHSIG, SIGTERM);  // whoever started it may be killed at any moment
    std::printf("%d %s\n", port, isGiven ? "" : server.SigningKey().c_str());
    std::fflush(stdout);
    if (!isThere) server.Run();
  } catch (const std::exception& error) {
    return std::fprintf(stderr, "The game server didn't start: %s\n", error.what()), 1;
  }
}

// game_server [--game PID] [--data FILE] [--settings FILE]
//
// Listens on the file "server" beside its data. ./play starts one for each game, with the game's
// process id, and waits for its line. The first of them serves all copies of a player's game, and
// when it ends, the next takes its place. Started by hand it serves the player's friends, too, and
// says how they come.
#include <fcntl.h>
#include <sys/file.h>
#include <sys/prctl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <exception>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>

#include "core/File.h"
#include "core/Text.h"
#include "server/GameServer.h"

static void Say(const std::string& text) {
  std::puts(text.c_str());
  std::fflush(stdout);
}

// The lock ends with its process, however that ends.
static void WaitForTurn(const std::string& folder, const char* whileWaiting) {
  const int lock = open((folder + "/server.lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  if (LockFile(lock)) return;
  Say(whileWaiting);
  LockFile(lock, true);
}

// Others can look into it, and only this player can fill it: by his number in its name, the game
// knows whose it is (game/net/HttpExchange.cpp, tools/friends-server). It stays when the server
// ends, so that nobody else makes one in the meantime.
static std::string FriendsFolder() {
  const std::string folder = Str("/tmp/skarnholt-", getuid());
  mkdir(folder.c_str(), 0755);
  // No clean-up takes what is old in a folder that is locked.
  const int held = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_NOFOLLOW | O_CLOEXEC);
  struct stat facts{};
  if (held < 0 || fstat(held, &facts) != 0 || facts.st_uid != getuid()) {
    throw std::runtime_error(
        Str(folder, " must be yours. Remove what is there with: sudo rm -r ", folder));
  }
  fchmod(held, 0755);
  flock(held, LOCK_SH | LOCK_NB);
  return folder;
}

static constexpr const char* kOneRuns =
    "Your game server is already running, perhaps because your game is open. Close the game, and "
    "friends can join.";
static constexpr const char* kForFriends =
    "Friends can join for as long as this runs. Each of them enters this once, even if "
    "they have played here before:\n\n"
    "    mkdir -p ~/.config/skarnholt; echo %1$u >~/.config/skarnholt/friend\n\n"
    "Friends on another computer need an account on this one, which must run an SSH server. "
    "They enter:\n\n"
    "    mkdir -p ~/.config/skarnholt; echo %1$u ACCOUNT@COMPUTER >~/.config/skarnholt/friend\n\n"
    "Then everybody starts ./play as usual, and from level 16 on you can join the same club. "
    "Whoever deletes that file plays alone again.\n";

int main(int argc, char** argv) {
  const char* set = std::getenv("SKARNHOLT_DATA");
  const std::string ours = set && *set ? set : UserFolder("XDG_DATA_HOME", ".local/share");
  std::string data = ours + "/game_server.db", settings = ours + "/game_server.json";
  int game = 0;
  for (int i = 1; i + 1 < argc; i += 2) {
    std::string_view option = argv[i];
    if (option == "--game")
      game = ParseInt(argv[i + 1]).value_or(0);
    else if (option == "--data")
      data = argv[i + 1];
    else if (option == "--settings")
      settings = argv[i + 1];
    else
      return std::fprintf(stderr, "unknown option %s\n", argv[i]), 2;
  }
  umask(077);  // the players' secrets are in the data
  std::signal(SIGPIPE, SIG_IGN);
  try {
    if (game) prctl(PR_SET_PDEATHSIG, SIGTERM);  // it may be killed at any moment
    if (game && getppid() != game) return 0;     // and has been
    const std::string folder = std::filesystem::path(data).parent_path();
    WaitForTurn(folder, game ? "" : kOneRuns);
    const Door door = OpenDoor(folder, 0600);
    if (game) Say("");  // whoever asks before the data is read waits at the door
    GameServer server(data, settings);
    server.Listen(door);
    if (!game) {
      server.Data().Run("PRAGMA max_page_count = 250000");  // 1 GB: no visitor fills the disk
      server.Listen(OpenDoor(FriendsFolder(), 0666));
      std::printf(kForFriends, getuid());
      std::fflush(stdout);
    }
    server.Run();
  } catch (const std::exception& error) {
    return std::fprintf(stderr, "The game server didn't start: %s\n", error.what()), 1;
  }
}

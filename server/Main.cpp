// game_server [--port N] [--data FILE] [--settings FILE]
//
// Says on which port to ask: another than N when somebody else's server is there. Where one of this
// player's own is there already, it leaves the work to that.
#include <sys/prctl.h>
#include <sys/stat.h>

#include <csignal>
#include <cstdio>
#include <cstring>
#include <exception>
#include <optional>
#include <utility>

#include "core/Text.h"
#include "server/GameServer.h"

int main(int argc, char** argv) {
  int port = 8777;
  std::string data = "game_server.db", settings = "game_server.json";
  for (int i = 1; i + 1 < argc; i += 2) {
    std::string_view option = argv[i];
    if (option == "--port")
      port = ParseInt(argv[i + 1]).value_or(port);
    else if (option == "--data")
      data = argv[i + 1];
    else if (option == "--settings")
      settings = argv[i + 1];
    else
      return std::fprintf(stderr, "unknown option %s\n", argv[i]), 2;
  }
  umask(077);  // the players' secrets are in the data
  try {
    std::optional<GameServer> server(std::in_place, data, settings);
    const int asked = std::exchange(port, server->Bind(port));
    const bool isThere = port < 0 && server->IsOurs(asked);
    if (isThere) port = asked;
    if (port < 0) {  // somebody else plays here too, and who was refused a port may not ask again
      server.emplace(data, settings);
      port = server->Bind(0);
    }
    if (port < 0) throw std::runtime_error(Str("port ", asked, " is taken"));
    prctl(PR_SET_PDEATHSIG, SIGTERM);  // whoever started it may be killed at any moment
    std::printf("%d\n", port);
    std::fflush(stdout);
    if (!isThere) server->Run();
  } catch (const std::exception& error) {
    return std::fprintf(stderr, "The game server didn't start: %s\n", error.what()), 1;
  }
}

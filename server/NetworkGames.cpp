// The maker's other games, and the one that is promoted: another each week.
#include "core/Text.h"
#include "server/GameServer.h"

static Json MadeUpGames() {
  Json games;
  for (const char* name : {"Pellwick", "Twinvale", "Auremont", "Lindqvast", "Hollowmere",
                           "Ferrowind", "Emberlis", "Cindervane", "Kellamount", "Larkholm"}) {
    games.Add(Json::MakeMap({{"name", name},
                             {"package_name", Str("com.", ToLower(name), ".slots")},
                             {"asset", ToLower(name) + ".png"}}));
  }
  return games;
}

static const Feature networkGames([](GameServer& server) {
  server.On("GET", "/api/network_games", [&server](const Question&) {
    constexpr long long kWeek = 7 * 86400;
    Json settings = server.Settings();
    Json games = settings.Has("network_games") ? settings["network_games"].Items() : MadeUpGames();
    Json promos = settings["network_promos"].Items();
    if (!settings.Has("network_promos") && games.Size() > 0) {
      promos.Add(games[static_cast<std::size_t>(server.Now() / kWeek) % games.Size()]);
    }
    return Json::MakeMap({{"network_games", games}, {"network_promos", promos}});
  });
});

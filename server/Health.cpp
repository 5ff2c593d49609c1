// Whether the server is there.
#include "server/GameServer.h"

static const Feature health([](GameServer& server) {
  server.On("GET", "/api/health",
            [](const Question&) { return Json::MakeMap({{"status", "ok"}}); });
});

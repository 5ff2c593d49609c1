// What the wrappers of the phone's plug-ins ask. The settings may hold "ask_for_consent".
#include "server/GameServer.h"

static const Feature phone([](GameServer& server) {
  server.On("GET", "/api/gdpr", [&](const Question&) {
    return Json::MakeMap(
        {{"success", true}, {"show", server.Settings()["ask_for_consent"].AsBool()}});
  });
  // There is no social network to use a token on, so it isn't kept.
  server.On("POST", "/facebook/credentials",
            [](const Question&) { return Json::MakeMap({{"success", true}}); });
});

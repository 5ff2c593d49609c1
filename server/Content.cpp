// Content bundles, as files below the folder "content" beside the server's data.
#include "server/GameServer.h"

static const Feature content([](GameServer& server) { server.ServeFiles("/content", "content"); });

#pragma once
// The players that the server knows.
#include "server/GameServer.h"

// What every sync brings back: the player's record with awards and notices, remote settings, time.
Json SyncAnswer(GameServer& server, const std::string& userId);

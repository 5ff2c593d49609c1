#pragma once
// The remote settings that every sync brings.
#include "server/GameServer.h"

// All that the game has built in, with the server's own merged in: in the game a section that is
// sent replaces the built-in one whole, and some knobs are read only from what was sent.
Json KnobsOf(const GameServer& server);

#pragma once
#include "server/GameServer.h"

// The simulated write to a player by themselves, some with a gift. At each look into the inbox:
// letters come at once to somebody new, then every few hours, also some for the time of an absence,
// unless the settings say "letters": false.
void DeliverLetters(GameServer& server, int member);

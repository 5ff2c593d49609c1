#pragma once
// The receipts of the stand-in store.
#include "server/GameServer.h"

// A receipt counts when it is sealed and paid, and tells of that product and the report's "token".
// Whoever grants for it must remember the token, as one receipt buys once.
bool IsSoundReceipt(GameServer& server, const Json& report, const Json& product);

#pragma once
// On a server for friends, no single account of the computer may begin so much in a day that it
// fills the server for all:
//
//   TakeFromAllowance(server, question, "players", 50);
//
// A family that shares an account, with all its new computers and second tries, stays far below.
#include "server/GameServer.h"

void TakeFromAllowance(GameServer& server, const Question& question, const char* what, int aDay);

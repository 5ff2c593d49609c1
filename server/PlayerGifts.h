#pragma once
// What other players give a player unasked.
#include <map>
#include <string>

#include "server/GameServer.h"

// The welcome of a new player waits in their inbox, one from each.
void WelcomeWithCredits(GameServer& server, int from, int to, const Decimal& credits);

// To all friends of a player who has bought something.
void GiveVipPoints(GameServer& server, const std::string& user, int points);

// VIP points by friend, listed until the game says up to which gift it has them.
struct VipGiftList {
  std::map<int, int> points;
  long long newest = 0;
};
VipGiftList VipGiftsFor(GameServer& server, int member, long long heard);

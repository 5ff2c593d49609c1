#pragma once
// What other players do for a player unasked: the simulated write letters, some with a gift, and
// the purchases of friends bring VIP points.
#include <map>
#include <string>

#include "server/GameServer.h"

// At each look into the inbox. Letters come at once to somebody new, then every few hours, also
// some for the time of an absence, unless the settings say "letters": false.
void DeliverLetters(GameServer& server, int member);

// To all friends of who has bought something.
void GiveVipPoints(GameServer& server, const std::string& user, int points);

// VIP points by friend, listed until the game says up to which gift it has them.
struct VipGiftList {
  std::map<int, int> points;
  long long newest = 0;
};
VipGiftList VipGiftsFor(GameServer& server, int member, long long heard);

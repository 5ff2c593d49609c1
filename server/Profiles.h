#pragma once
// Everybody whom a player can meet, real or simulated, is one row of the table
//
//   profiles(m_id, user, name, hometown, level, vip, abl, big_win, llp, avatar, fbid, use_fb,
//            guild_id, seen, balance, introduced, record_at)
//
// `m_id` is the member id of profiles, leagues and the social layer alike. `user` is the player's
// secret id, NULL for the simulated; it is never sent to anybody. The leagues keep `guild_id` and
// `llp`. `record_at` is when a player's `big_win` last rose.
#include <string>
#include <vector>

#include "server/GameServer.h"

constexpr int kSimulatedPlayers = 600;  // the members 1 to 600; the leagues add more as they need
constexpr int kStaffMember = kSimulatedPlayers + 1;

// Features join in no fixed order, so each that reads the table calls this when it joins.
void EnsureProfiles(GameServer& server);

// Of the player who asks, who then counts as online. Refuses one whom the server doesn't know.
int MemberOf(GameServer& server, const std::string& userId);
Json ProfileOf(GameServer& server, int member);  // all 14 keys; none for an unknown member
// Takes what a player may say of themselves, where it is given and sound: "name", "hometown",
// "level", "vip", "abl", "big_win", "balance", "avatar", "fbid", "use_fb". An "m_id" says for whom
// the device thinks that it speaks.
void UpdateProfile(GameServer& server, int member, const Json& said);
int NewSimulatedPlayer(GameServer& server, bool isBeginner = false);
// Some rise a level, which takes each about a week, and somebody new arrives.
void LetSimulatedPlayersLiveADay(GameServer& server);
bool IsSimulated(GameServer& server, int member);

std::vector<int> FriendsOf(GameServer& server, int member);      // followers who are followed back
bool IsBlockBetween(GameServer& server, int member, int other);  // by either
std::vector<int> OnlineMembers(GameServer& server, int viewer);  // without the blocked
// From one player to another; answers that it was sent, or why it can't be.
Json SendMessage(GameServer& server, int from, int to, const std::string& text);
bool IsFitText(const std::string& text, std::size_t mostLetters);  // one line, not blank

// The body of a question, or else its query, as one map.
Json ParametersOf(const Question& question);
Json Declined(const std::string& why);  // {"success": false, "errors": [why]}

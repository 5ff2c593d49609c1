#pragma once
// A player may have several servers, his own and friends', and each knows him by an id of its own
// (Player::id). What the game remembers of one, such as his club there, it keeps by that id:
//
//   Preferences::Set(ThisServer::Key("guild_id"), club);
#include <string>
#include <string_view>

namespace ThisServer {
std::string Key(std::string_view name);
// When the game starts, before anybody asks: gives the player the id that he has on the server that
// he plays on today, or none if he is new there. That server would refuse all that names another.
void TakeUpId();
}  // namespace ThisServer

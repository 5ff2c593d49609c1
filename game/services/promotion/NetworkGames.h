#pragma once
// What the windows that promote the maker's other games share.
#include <string>
#include <string_view>

namespace NetworkGames {
// Goes to the game or its page in the store, and says which promotion sent the player.
void Open(const std::string& package, std::string_view campaign);
// Shows until an icon has been downloaded; the local server's games have one of their own.
std::string Placeholder(const std::string& assetName);
}  // namespace NetworkGames

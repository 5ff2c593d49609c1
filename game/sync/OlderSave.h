#pragma once
// What an older game has left in the save in another form; called when the game starts.
namespace OlderSave {
// It kept what it had from servers as if there were only one. All of it belongs to the last that it
// asked, which the player's id is still from.
void GiveToItsServer();
// It named them by the folders in which they listened. The player's own was his data folder, and
// may have moved since.
void NameServers();
// It was killed after a jackpot had been won, and before that was paid.
void PayJackpots();
}  // namespace OlderSave

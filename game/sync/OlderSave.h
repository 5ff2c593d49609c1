#pragma once
// An older game kept what it had from servers as if there were only one. All of it belongs to the
// last that it asked, which the player's id is still from when the game starts.
namespace OlderSave {
void GiveToItsServer();
}

#pragma once
// An older game kept what it had from servers as if there were one. It belongs to the server that
// was asked last, by which the player still has his id when the game starts.
namespace OlderSave {
void GiveToItsServer();
}

#pragma once
// What the player is told when progress can't be kept. While the game runs, SaveWatch in the first
// scene does the telling.
#include <string>

#include "runtime/Preferences.h"

namespace Troubles {
std::string SecondCopy();
std::string CannotSave(Preferences::Trouble trouble);
// Loads a scene that says this and then ends the game.
void ShowInsteadOfTheGame(const std::string& why);
}  // namespace Troubles

#pragma once
// The rules of a machine that the player only reads about, in the player's language. The engine
// keeps the one that it plays.
#include <memory>

class MachineFront;
struct LevelDefinition;

std::unique_ptr<MachineFront> MachineToRead(const LevelDefinition& level);  // none: no such rules

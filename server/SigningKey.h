#pragma once
// The key by which a player's game and server know each other (core/Signature.h).
#include <string>

// Kept in that file, for the player's eyes alone; made when there is none, or only what a full
// disk left of it. Where none can be kept, a new one serves this time: with an empty one,
// everybody on the computer could sign.
std::string KeepSigningKey(const std::string& file);

#pragma once
// Where the game's content lies: the folder assets/ of the repository, or the one that the
// environment's SKARNHOLT_ASSETS names.
#include <string>
#include <string_view>

std::string AssetPath(std::string_view below);   // "art/ui/coin.svg"
std::string ReadFile(const std::string& path);   // empty when it can't be read
std::string ReadAsset(std::string_view below);

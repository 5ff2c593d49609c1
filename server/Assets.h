#pragma once
// The game's own files, which the server reads too.
#include <filesystem>

#include "core/Json.h"

std::filesystem::path AssetsFolder();
std::string NameOfMachine(const std::string& machine);  // as players read it
Json ReadAsset(const std::filesystem::path& file);  // a map; an empty one, and a complaint, if not

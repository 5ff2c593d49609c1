#pragma once
// Files of this machine, for reading.
#include <optional>
#include <string>

bool IsFile(const std::string& path);                          // not a folder
std::optional<std::string> ReadFile(const std::string& path);  // all of it; none if that fails

#pragma once
// Files of this machine.
#include <optional>
#include <string>

bool IsFile(const std::string& path);                          // not a folder
std::optional<std::string> ReadFile(const std::string& path);  // all of it; none if that fails
// Beside a damaged file, the name under which it is kept: each has its own.
std::string NameOfDamaged(const std::string& path);
// What was made, renamed or removed in it outlasts a power cut from now on.
void SyncFolder(const std::string& folder);

#pragma once
// Files on this computer.
#include <optional>
#include <string>

bool IsFile(const std::string& path);                          // not a folder
std::optional<std::string> ReadFile(const std::string& path);  // all of it; none if that fails
// Beside a damaged file, the name under which it is kept: each has its own.
std::string NameOfDamaged(const std::string& path);
// From then on a power cut can't undo what was made, renamed or removed in it.
void SyncFolder(const std::string& folder);

#pragma once
// Files on this computer.
#include <optional>
#include <string>

bool IsFile(const std::string& path);                          // not a folder
std::optional<std::string> ReadFile(const std::string& path);  // all of it; none if that fails
// The player's own for this game: UserFolder("XDG_DATA_HOME", ".local/share"). A variable that
// doesn't begin at the root is ignored: else he would be somebody else in each current folder.
std::string UserFolder(const char* variable, const char* belowHome);
// Beside a damaged file, the name under which it is kept: each has its own.
std::string NameOfDamaged(const std::string& path);
// From then on a power cut can't undo what was made, renamed or removed in it.
void SyncFolder(const std::string& folder);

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
// Keeps other programs of this computer from locking an open file or folder; false when one of them
// has done so. It ends with the file, or, where a drive knows no locks, with this program.
bool LockFile(int file, bool waits = false);
// From then on a power cut can't undo what was made, renamed or removed in it.
void SyncFolder(const std::string& folder);

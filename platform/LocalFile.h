#pragma once
// Whole files on this computer. A write is all or nothing, whenever the game is killed.
#include <optional>
#include <string>
#include <string_view>

namespace LocalFile {
std::optional<std::string> Read(const std::string& path);
bool Write(const std::string& path, std::string_view bytes);  // makes the folder when it is missing
// Without waiting for the disk, which takes longer than a frame: a power cut may leave it empty.
bool WriteInPassing(const std::string& path, std::string_view bytes);
bool Remove(const std::string& path);
bool Exists(const std::string& path);
// Under another name, too. It stays where it is until a Write takes its place: if the disk refuses
// that, the next start can still read what is left.
bool KeepDamaged(const std::string& path);
// What writers that were killed have left in a folder and below it.
void RemoveDrafts(const std::string& folder);
// Turns a text from outside into a file's name: no folders, no spaces, no surprises.
std::string SafeName(std::string_view name);
}  // namespace LocalFile

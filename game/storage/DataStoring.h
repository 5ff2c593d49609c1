#pragma once
// Data sets of the game as JSON files of their own on this computer, one a name.
#include <string>

#include "core/Json.h"

namespace DataStoring {
bool SaveData(const Json& value,
              const std::string& name);           // false for none, or when the disk refuses
Json LoadData(const std::string& name);           // none unless the file holds an object
Json LoadFromResources(const std::string& name);  // the same of assets/data/NAME.json
bool CreateBaseFile(const std::string& name);     // with nothing but version 0

bool MainDirectoryExists();
void CreateBaseDirectory();
void DeleteBaseDirectory();  // with all that is in it

// Whether the data folder is set and holds this game's save; nothing is deleted in another.
bool OwnsDataFolder();
void DeleteFolder(const std::string& name);  // of the data folder
}  // namespace DataStoring

#pragma once
#include <filesystem>
#include <string>

#include "runtime/Preferences.h"

// A copy of the save, as a kill would leave it now. The game may go on.
inline std::string SaveOfAKilledGame(const std::string& save) {
  Preferences::Flush();
  const std::string copy = save + ".killed";
  for (const char* part : {"", "-wal"}) {
    std::filesystem::copy_file(save + part, copy + part,
                               std::filesystem::copy_options::overwrite_existing);
  }
  return copy;
}

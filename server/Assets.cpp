#include "server/Assets.h"

#include <cstdlib>
#include <fstream>
#include <sstream>

#include "core/Log.h"

namespace fs = std::filesystem;

// Where the game looks too.
fs::path AssetsFolder() {
  if (const char* set = std::getenv("SKARNHOLT_ASSETS")) return set;
  std::error_code error;
  fs::path at = fs::read_symlink("/proc/self/exe", error).parent_path();
  while (at.has_relative_path() && !fs::is_directory(at / "assets", error)) at = at.parent_path();
  return at / "assets";
}

Json ReadAsset(const fs::path& file) {
  std::ostringstream text;
  text << std::ifstream(AssetsFolder() / file).rdbuf();
  std::string error;
  Json map = Json::Parse(text.str(), &error);
  if (!map.IsMap()) Log::Error(file.string() + ": no map. " + error);
  return map.IsMap() ? map : Json::MakeMap();
}

std::string NameOfMachine(const std::string& machine) {
  const fs::path entry = AssetsFolder() / "machines" / machine / "lobby.json";
  return exists(entry) ? ReadAsset(entry)["displayName"].AsText(machine) : machine;
}

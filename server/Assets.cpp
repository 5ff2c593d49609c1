#include "server/Assets.h"

#include <cstdlib>
#include <map>

#include "core/File.h"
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
  std::string error;
  Json map = Json::Parse(ReadFile(AssetsFolder() / file).value_or(""), &error);
  if (!map.IsMap()) Log::Error(file.string() + ": no map. " + error);
  return map.IsMap() ? map : Json::MakeMap();
}

std::string NameOfMachine(const std::string& machine) {
  static const std::map<std::string, std::string> titles = [] {
    std::map<std::string, std::string> found;
    std::error_code error;
    for (const auto& folder : fs::directory_iterator(AssetsFolder() / "../machines", error)) {
      const Json entry = ReadAsset("../machines" / folder.path().filename() / "lobby.json");
      found.emplace(entry["levelName"].AsText(), entry["displayName"].AsText());
    }
    return found;
  }();
  const auto title = titles.find(machine);
  return title == titles.end() ? machine : title->second;
}

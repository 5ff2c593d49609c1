#include "server/Knobs.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

#include "core/Log.h"

namespace fs = std::filesystem;

namespace {

// Where the game looks too.
fs::path AssetsFolder() {
  if (const char* set = std::getenv("SKARNHOLT_ASSETS")) return set;
  std::error_code error;
  fs::path at = fs::read_symlink("/proc/self/exe", error).parent_path();
  while (at.has_relative_path() && !fs::is_directory(at / "assets", error)) at = at.parent_path();
  return at / "assets";
}

Json ReadKnobs(const fs::path& file) {
  std::ostringstream text;
  text << std::ifstream(file).rdbuf();
  std::string error;
  Json knobs = Json::Parse(text.str(), &error);
  if (!knobs.IsMap()) Log::Error(file.string() + ": no knobs. " + error);
  return knobs.IsMap() ? knobs : Json::MakeMap();
}

}  // namespace

Json KnobsOf(const GameServer& server) {
  const fs::path config = AssetsFolder() / "config";
  std::set<fs::path> features;
  std::error_code error;
  for (const auto& file : fs::directory_iterator(config / "knobs", error)) {
    if (file.path().extension() == ".json") features.insert(file.path());
  }
  Json knobs = ReadKnobs(config / "knobs.json");
  for (const fs::path& feature : features) knobs.Merge(ReadKnobs(feature));
  if (Json settings = server.Settings(); settings["knobs"].IsMap()) knobs.Merge(settings["knobs"]);
  return knobs;
}

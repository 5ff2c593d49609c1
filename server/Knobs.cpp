#include "server/Knobs.h"

#include <filesystem>
#include <set>

#include "server/Assets.h"

namespace fs = std::filesystem;

Json KnobsOf(const GameServer& server) {
  const fs::path config = AssetsFolder() / "config";
  std::set<fs::path> features;
  std::error_code error;
  for (const auto& file : fs::directory_iterator(config / "knobs", error)) {
    if (file.path().extension() == ".json") features.insert(file.path());
  }
  Json knobs = ReadAsset(config / "knobs.json");
  for (const fs::path& feature : features) knobs.Merge(ReadAsset(feature));
  if (Json settings = server.Settings(); settings["knobs"].IsMap()) knobs.Merge(settings["knobs"]);
  return knobs;
}

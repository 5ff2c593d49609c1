#include "server/Knobs.h"

#include <filesystem>
#include <set>

#include "core/DateTime.h"
#include "server/Assets.h"

namespace fs = std::filesystem;

// The jackpot offer's seasons begin with the months: the one that runs, or else the next.
static Json SeasonsAt(DateTime now, int days) {
  DateTime start(now.Year(), now.Month(), 1);
  if (now >= start + TimeSpan::Days(days + 1)) start = start.AddMonths(1);  // in every time zone
  const Json season = Json::MakeMap({{"start", start.ToText("MM/dd/yyyy")}});
  return Json::MakeMap({{"jackpotofferv2", Json::MakeMap({{"a", season}})}});
}

Json KnobsOf(const GameServer& server) {
  const fs::path config = AssetsFolder() / "config";
  std::set<fs::path> features;
  std::error_code error;
  for (const auto& file : fs::directory_iterator(config / "knobs", error)) {
    if (file.path().extension() == ".json") features.insert(file.path());
  }
  Json knobs = ReadAsset(config / "knobs.json");
  for (const fs::path& feature : features) knobs.Merge(ReadAsset(feature));
  const DateTime now = DateTime::FromUnix(static_cast<double>(server.Now()));
  const int days = knobs["seasonal"]["jackpotofferv2"]["a"]["duration"].AsInt();
  knobs.Merge(Json::MakeMap({{"seasonal", SeasonsAt(now, days)}}));
  if (Json settings = server.Settings(); settings["knobs"].IsMap()) knobs.Merge(settings["knobs"]);
  return knobs;
}

/*
 * The file is loaded once, at first use, into a list that lasts for the run; Finished lends out
 * that list, and Add changes it and writes it back whole.
 */
#include "game/storage/TournamentHistory.h"

#include "game/storage/DataStoring.h"
#include "runtime/Preferences.h"

static constexpr const char* kName = "tournament_history";
static constexpr std::size_t kMost = 20;

static std::vector<Json>& Read() {
  static std::vector<Json> finished = [] {
    std::vector<Json> read;
    Json data = DataStoring::LoadData(kName);
    for (const Json& entry : data["tournaments"].Items()) {
      if (entry.IsMap()) read.push_back(entry);  // a damaged one doesn't cost the others
    }
    return read;
  }();
  return finished;
}

const std::vector<Json>& TournamentHistory::Finished() { return Read(); }

void TournamentHistory::Add(Json tournament) {
  std::vector<Json>& finished = Read();
  finished.push_back(std::move(tournament));
  // With 21 entries, end() - 20 points at the second, so just the oldest goes.
  if (finished.size() > kMost) finished.erase(finished.begin(), finished.end() - kMost);
  DataStoring::SaveData(Json::MakeMap({{"tournaments", finished}}), kName);
  Preferences::Set("player_tournament_played", 2);
  Preferences::Save();
}

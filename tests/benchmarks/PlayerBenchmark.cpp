#include <benchmark/benchmark.h>
#include <unistd.h>

#include <filesystem>

#include "core/Text.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "runtime/Preferences.h"

namespace {

// What a start costs: the player is read and the economy brought to his level.
void LoadAPlayerOfLevel(benchmark::State& state) {
  Preferences::Open("");
  Player& player = Player::Instance();
  player.Load();
  player.SetLevel(static_cast<int>(state.range(0)));
  player.SaveState(true);
  for (auto _ : state) {
    Economy::setLevel(1, true);
    player.Load();
  }
}
BENCHMARK(LoadAPlayerOfLevel)->Arg(1)->Arg(1000);

void PayForASpinAndCreditTheWin(benchmark::State& state) {
  Preferences::Open("");
  Player::Instance().Load();
  for (auto _ : state) {
    PlayerScore::RemoveCredits(2500);
    PlayerScore::AddCredits(2500, 0, false, true, "Not Tracked");
    Player::Instance().SoftSave();
  }
}
BENCHMARK(PayForASpinAndCreditTheWin);

void SaveEverythingToDisk(benchmark::State& state) {
  std::string folder = std::filesystem::temp_directory_path() / Str("skarnholt_save_", getpid());
  Preferences::Open(folder + "/preferences.db");
  Player& player = Player::Instance();
  player.Load();
  for (auto _ : state) {
    player.AddCredits(1, "Not Tracked");
    player.SaveState(true);
    Preferences::Flush();
  }
  Preferences::Open("");
  std::filesystem::remove_all(folder);
}
BENCHMARK(SaveEverythingToDisk);

}  // namespace

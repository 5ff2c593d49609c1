// Lets restless players tap for hours, and kills them now and then; build it with
// `ninja -C build/play soak`:
//   soak --folder /tmp/soak --taps 1000000 --seed 1
// Every life goes on where the last one was killed. Faults are written to the terminal, with the
// seed of the life and what was tapped before. The folder of such a life is kept as it was at its
// start, beside the others; `soak --again FOLDER` plays that life once more.
//   soak --folder /tmp/soak --days 60 --seed 1
// lets one keep the game for weeks; his journal is /tmp/soak/weeks-1/journal.txt.
//   soak --folder /tmp/soak --days 10 --players 5 --seed 1
// lets five play together on one server.
//   soak --folder /tmp/soak --spins 200 --seed 1
// kills the game amid 200 spins, paid and won ones; nothing that they had shown may be lost.
#include <algorithm>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <string>

#include "core/Text.h"
#include "platform/LocalFile.h"
#include "tests/game/soak/Companions.h"
#include "tests/game/soak/CutOffSpins.h"
#include "tests/game/soak/PatientPlayer.h"

namespace fs = std::filesystem;

namespace {

constexpr int kTapsOfALife = 1200, kLivesOfAPlayer = 40;

// What the life found: the player's folder, and what he knew of the game.
void KeepDiary(const Diary& diary, const std::string& folder, std::uint64_t seed) {
  LocalFile::Write(folder + "/diary", {reinterpret_cast<const char*>(&diary), sizeof diary});
  LocalFile::Write(folder + "/seed", Str(seed));
}

}  // namespace

int main(int argc, char** argv) {
  std::string folder = "/tmp/soak", again;
  int taps = 10000, first = 1, days = 0, players = 0, spins = 0;
  for (int i = 1; i + 1 < argc; i += 2) {
    const std::string what = argv[i], value = argv[i + 1];
    if (what == "--folder") folder = value;
    if (what == "--taps") taps = ParseInt(value).value_or(taps);
    if (what == "--seed") first = ParseInt(value).value_or(first);
    if (what == "--again") again = value;
    if (what == "--days") days = ParseInt(value).value_or(days);
    if (what == "--players") players = ParseInt(value).value_or(players);
    if (what == "--spins") spins = ParseInt(value).value_or(spins);
  }
  Diary& diary = Diary::Shared();
  if (!again.empty()) {
    const std::string state = LocalFile::Read(again + "/diary").value_or("");
    if (state.size() != sizeof diary) return std::fprintf(stderr, "no life in %s\n", argv[2]), 2;
    std::memcpy(static_cast<void*>(&diary), state.data(), sizeof diary);
    const std::string copy = again + ".again";
    fs::remove_all(copy);
    fs::copy(again, copy, fs::copy_options::recursive);
    const std::string seed = LocalFile::Read(again + "/seed").value_or("0");
    return !LiveUntilKilled(diary, copy, std::stoull(seed), kTapsOfALife);
  }

  if (spins > 0) return !LoseSpins(Str(folder, "/spins-", first), spins, first);
  if (players > 0) {
    const Company company = {.players = players,
                             .evenings = std::max(days, 1),
                             .seed = static_cast<std::uint64_t>(first)};
    return !LiveTogether(Str(folder, "/company-", first), company);
  }
  if (days > 0) {
    const Weeks weeks = {.days = days, .seed = static_cast<std::uint64_t>(first)};
    return !LiveForDays(diary, Str(folder, "/weeks-", first), weeks);
  }

  const auto start = time(nullptr);
  int kills = 0;
  for (std::uint64_t life = 0; diary.taps < taps; ++life) {
    const std::uint64_t seed = first * 1'000'000ull + life;
    const std::string home = Str(folder, "/", first, "-", life / kLivesOfAPlayer);
    if (life % kLivesOfAPlayer == 0) {
      fs::remove_all(home);
      fs::create_directories(home);
      diary.clock = 0;
      diary.leftWith = -1;
    }
    KeepDiary(diary, home, seed);
    const std::string before = Str(folder, "/life-", seed);
    fs::remove_all(before);
    fs::remove(home + "/server/server");  // the last life's socket, which can't be copied
    fs::copy(home, before, fs::copy_options::recursive);
    const bool isSound = LiveUntilKilled(diary, home, seed, kTapsOfALife);
    if (isSound) fs::remove_all(before);
    kills += diary.isDying;
    const auto places = std::size(diary.tapped) - std::ranges::count(diary.tapped, 0);
    std::printf("%lld s: %d taps on %td things, %d kills, %d rests, %d faults\n",
                static_cast<long long>(time(nullptr) - start), diary.taps.load(), places, kills,
                diary.rests.load(), diary.faults.load());
    std::fflush(stdout);
  }
  return diary.faults > 0;
}

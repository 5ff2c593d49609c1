#pragma once
// A game that is killed at a random moment, again and again. Each start says what is amiss in what
// the last one left, or plays on until it is killed.
#include <gtest/gtest.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <string>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/player/Player.h"
#include "runtime/Preferences.h"

// `start(steps)` runs with the player loaded. `steps` is memory that outlives the game.
template <class Start>
void KillAgainAndAgain(int kills, const Start& start) {
  std::string folder = std::filesystem::temp_directory_path() / Str("skarnholt_crash_", getpid());
  void* shared = mmap(nullptr, 4096, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  ASSERT_NE(shared, MAP_FAILED);
  volatile int* steps = new (shared) int(0);
  auto* faults = static_cast<char*>(shared) + 64;
  for (int run = 0; run < kills; ++run) {
    pid_t game = fork();
    ASSERT_GE(game, 0);
    if (game == 0) {
      Log::Quiet(true);
      Random::Rules().Seed(static_cast<std::uint64_t>(run));
      Preferences::Open(folder + "/preferences.db");
      Player::Initialize();
      std::string found = start(*steps);
      found.copy(faults, 1000);
      _exit(1);
    }
    // Most are killed while they play, however slow the machine; some while they start.
    const int before = *steps;
    int status = 0;
    pid_t ended = 0;
    while (run % 4 != 0 && *steps == before && ended == 0) {
      usleep(100);
      ended = waitpid(game, &status, WNOHANG);
    }
    if (ended == 0) {
      usleep(static_cast<useconds_t>(Random::Looks().Next(10000)));
      kill(game, SIGKILL);
      waitpid(game, &status, 0);
    }
    ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL)
        << "start " << run << " found: " << faults;
  }
  EXPECT_GE(*steps, kills / 2);  // it was played, not only started
  munmap(shared, 4096);
  std::filesystem::remove_all(folder);
}

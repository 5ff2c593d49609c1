#pragma once
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <utility>

#include "game/purchases/InAppPurchasesManager.h"
#include "runtime/Preferences.h"
#include "tests/game/whole/WholeGame.h"

// Plays in a process of its own, which is killed right after the first write to the disk at which
// `isDue` holds.
inline void PlayUntilKilled(const WholeGame::Options& options, bool (*isDue)(),
                            void (*play)(WholeGame&)) {
  const pid_t process = fork();
  if (process == 0) {
    WholeGame game(options);
    game.EnterLobby();
    game.WaitUntil([] { return InAppPurchasesManager::Instance()->Initialized(); });
    Preferences::BeforeWrite([isDue, isDying = false]() mutable {
      if (!isDue() || std::exchange(isDying, true)) return;
      Preferences::Flush();
      raise(SIGKILL);
    });
    play(game);
    game.Wait(1);
    _exit(0);
  }
  int status = 0;
  waitpid(process, &status, 0);
  ASSERT_TRUE(WIFSIGNALED(status) && WTERMSIG(status) == SIGKILL) << status;
}

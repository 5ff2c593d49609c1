#include <gtest/gtest.h>
#include <sys/wait.h>

#include "server/Database.h"
#include "tests/runtime/files/PowerCut.h"

namespace {

// A player who has paid for a club doesn't pay again.
TEST(Database, WhatPlayersWereToldOutlastsAPowerCut) {
  const std::string folder = std::string(std::getenv("HOME")) + "/server", file = folder + "/data";
  PowerCut disk(folder);
  const pid_t process = fork();
  if (process == 0) {
    Database data(file);
    data.Run("CREATE TABLE clubs(name TEXT)");
    data.Transact([&] { data.Run("INSERT INTO clubs VALUES('Owls')"); });
    _exit(0);  // closes nothing
  }
  waitpid(process, nullptr, 0);
  disk.Strike();
  EXPECT_EQ(Database(file).Run("SELECT name FROM clubs").size(), 1u);
}

}  // namespace

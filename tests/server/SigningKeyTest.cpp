#include <gtest/gtest.h>
#include <sys/stat.h>

#include <filesystem>
#include <fstream>

#include "core/File.h"
#include "server/SigningKey.h"

namespace {

TEST(SigningKey, IsNeverEmptyAndStaysWhereItCanBeKept) {
  const std::string file = std::filesystem::path(std::getenv("HOME")) / "new" / "signing_key";
  const std::string key = KeepSigningKey(file);
  EXPECT_GE(key.size(), 32u);
  EXPECT_EQ(KeepSigningKey(file), key);
  struct stat facts{};
  ASSERT_EQ(stat(file.c_str(), &facts), 0);
  EXPECT_EQ(facts.st_mode & 0777, 0600u);

  // As a full or damaged disk leaves it.
  for (const std::string& rest : {std::string(), key.substr(0, 4), std::string(32, '\0')}) {
    std::ofstream(file) << rest;
    const std::string next = KeepSigningKey(file);
    EXPECT_EQ(next.size(), 32u);
    EXPECT_NE(next, rest);
    EXPECT_EQ(ReadFile(file), next);
  }

  EXPECT_GE(KeepSigningKey(file + "/in/no/folder").size(), 32u);
}

}  // namespace

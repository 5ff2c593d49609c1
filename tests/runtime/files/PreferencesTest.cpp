#include <gtest/gtest.h>
#include <sys/resource.h>
#include <unistd.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "core/Log.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Frame.h"
#include "tests/runtime/files/SaveLock.h"

namespace {

using Trouble = Preferences::Trouble;

// No file grows beyond this size: a full disk, as near as a test can get without being root.
class NoRoom {
 public:
  explicit NoRoom(rlim_t bytes) {
    std::signal(SIGXFSZ, SIG_IGN);
    getrlimit(RLIMIT_FSIZE, &former_);
    rlimit limit{bytes, former_.rlim_max};
    setrlimit(RLIMIT_FSIZE, &limit);
  }
  ~NoRoom() { setrlimit(RLIMIT_FSIZE, &former_); }

 private:
  rlimit former_;
};

class PreferencesTest : public testing::Test {
 protected:
  PreferencesTest() {
    Log::Quiet(true);
    Preferences::Open(file_);
    Preferences::Set("coins", 100);
    Preferences::Set("gone", 1);
    Preferences::Close();
  }
  ~PreferencesTest() override {
    Preferences::Close();
    std::filesystem::remove_all(std::filesystem::path(file_).parent_path());
  }
  int CoinsAtTheNextStart() {
    EXPECT_EQ(Preferences::Open(file_), Trouble::None);
    return Preferences::GetInt("coins");
  }

  std::string file_ = std::string(std::getenv("HOME")) + "/save/preferences.db";
};

TEST_F(PreferencesTest, TroubleAtTheStartLeavesAHealthySaveAlone) {
  {
    SaveLock lock(file_);
    EXPECT_EQ(Preferences::Open(file_), Trouble::Locked);
  }
  {
    NoRoom full(1000);
    EXPECT_NE(Preferences::Open(file_), Trouble::None);
  }
  using enum std::filesystem::perms;
  std::filesystem::permissions(file_, owner_read);
  if (geteuid() != 0) {  // root writes all the same
    EXPECT_EQ(Preferences::Open(file_), Trouble::ReadOnly);
  }
  std::filesystem::permissions(file_, owner_read | owner_write);
  EXPECT_FALSE(std::filesystem::exists(file_ + ".damaged"));
  EXPECT_EQ(CoinsAtTheNextStart(), 100);
}

TEST_F(PreferencesTest, EachDamagedSaveIsKept) {
  for (std::string aside : {".damaged", ".damaged2"}) {
    std::ofstream(file_) << aside << std::string(5000, '?');
    EXPECT_EQ(CoinsAtTheNextStart(), 0);
    Preferences::Close();
    EXPECT_EQ(std::filesystem::file_size(file_ + aside), aside.size() + 5000);
  }
}

TEST_F(PreferencesTest, AFailedWriteIsTriedAgainUnasked) {
  Preferences::Open(file_);
  {
    SaveLock lock(file_);
    Preferences::Set("coins", 200);
    Preferences::Save();
    Frame::Step(100);
    EXPECT_EQ(Preferences::LastTrouble(), Trouble::Locked);
  }
  Frame::Step(60);
  EXPECT_EQ(Preferences::LastTrouble(), Trouble::None);
  Preferences::Set("coins", 300);  // what waited in the spare file must not come back
  EXPECT_EQ(CoinsAtTheNextStart(), 300);
}

TEST_F(PreferencesTest, AFolderThatIsDeletedDuringPlayIsMadeAnewWithEverything) {
  const std::filesystem::path folder = std::filesystem::path(file_).parent_path();
  Preferences::Open(file_);
  std::filesystem::remove_all(folder);
  std::ofstream(folder) << "in the way";
  Preferences::Set("spins", 1);
  EXPECT_FALSE(Preferences::Flush());
  std::filesystem::remove(folder);
  Frame::Step(60);
  EXPECT_EQ(Preferences::LastTrouble(), Trouble::None);
  EXPECT_EQ(CoinsAtTheNextStart(), 100);
  EXPECT_EQ(Preferences::GetInt("spins"), 1);
  std::filesystem::remove_all(folder);  // with nothing new to write
  EXPECT_EQ(CoinsAtTheNextStart(), 100);
}

TEST_F(PreferencesTest, WhatAFullDiskRefusedToTheEndIsThereAtTheNextStart) {
  const std::string text("two\nlines \xff\0", 12);
  Preferences::Open(file_);
  {
    NoRoom full(std::filesystem::file_size(file_ + "-wal"));
    Preferences::Set("coins", 200);
    Preferences::Set("volume", 0.1f);
    Preferences::Set("text", text);
    Preferences::Remove("gone");
    EXPECT_NE(Preferences::Close(), Trouble::None);
  }
  EXPECT_EQ(CoinsAtTheNextStart(), 200);
  EXPECT_EQ(Preferences::GetFloat("volume"), 0.1f);
  EXPECT_EQ(Preferences::GetText("text"), text);
  EXPECT_FALSE(Preferences::Has("gone"));
}

}  // namespace

/*
 * Harms a game's save with locks, full disks, kills, power cuts and zeroed blocks, then starts
 * again and looks at what is left. The fixture makes a save of 100 coins; a test plays on it,
 * often in a forked process that ends without closing, and the parent opens the same file to
 * judge. Beside the save may stand its log, a spare file for what couldn't be written, a copy from
 * an earlier start, and a damaged save set aside. Purse keys, replaced system calls and the names
 * for `rename` hold for the whole process, so they must be put back.
 */
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <fstream>
#include <optional>
#include <string_view>
#include <thread>
#include <utility>

#include "core/File.h"
#include "core/Log.h"
#include "core/Text.h"
#include "runtime/BeginFlush.h"
#include "runtime/Preferences.h"
#include "runtime/SaveFile.h"
#include "runtime/scene/Frame.h"
#include "tests/runtime/files/NoLocks.h"
#include "tests/runtime/files/NoRoom.h"
#include "tests/runtime/files/PowerCut.h"
#include "tests/runtime/files/SaveLock.h"

namespace {

// Both are compared with the old name in each rename. Clear them before this process opens a save
// again: with `lastRenamed` still set it could end itself with status 0.
std::string lastRenamed;   // with this file the game is killed,
std::string neverRenamed;  // and this one the disk refuses to rename

}  // namespace

// In place of the system's, for this program and its libraries.
extern "C" int rename(const char* from, const char* to) noexcept {
  errno = EIO;
  // Through renameat, as a call of rename would come back here. The errno above counts for a
  // refusal; a real failure sets its own.
  const int result = from == neverRenamed ? -1 : renameat(AT_FDCWD, from, AT_FDCWD, to);
  if (from == lastRenamed) _exit(0);
  return result;
}

namespace {

using Trouble = Preferences::Trouble;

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
    // Closed first, so that nothing is written into a folder that is gone.
    Preferences::Close();
    SaveFile::KeysOfThePurse.Restore();
    std::filesystem::remove_all(std::filesystem::path(file_).parent_path());
  }
  // Leaves the save open for more questions, and may be called while one is open: what was set
  // before must then be there, too. A key that is missing counts as 0.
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

// Also a save that comes from another drive.
TEST_F(PreferencesTest, ADriveWithoutLocksIsPlayedOn) {
  int coins = 100;
  for (int error : {ENOLCK, ENOSYS, EOPNOTSUPP}) {
    NoLocks drive(error);
    EXPECT_EQ(CoinsAtTheNextStart(), coins);
    Preferences::Set("coins", ++coins);
    EXPECT_TRUE(Preferences::Flush());
  }
  EXPECT_EQ(CoinsAtTheNextStart(), coins);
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
  // Nobody calls Save again: passing time alone must bring the write about once the lock is gone.
  Frame::Step(60);
  EXPECT_EQ(Preferences::LastTrouble(), Trouble::None);
  Preferences::Set("coins", 300);  // what waited in the spare file must not come back
  EXPECT_EQ(CoinsAtTheNextStart(), 300);
}

TEST_F(PreferencesTest, AFolderThatIsDeletedDuringPlayIsMadeAnewWithEverything) {
  const std::filesystem::path folder = std::filesystem::path(file_).parent_path();
  auto deleteIt = [&] {  // also while the copy of this start is being made there
    // Tried until it is gone, as a file that is made meanwhile can make remove_all fail.
    for (std::error_code error; std::filesystem::exists(folder);)
      std::filesystem::remove_all(folder, error);
  };
  Preferences::Open(file_);
  deleteIt();
  std::ofstream(folder) << "in the way";
  Preferences::Set("spins", 1);
  EXPECT_FALSE(Preferences::Flush());
  std::filesystem::remove(folder);
  Frame::Step(60);
  EXPECT_EQ(Preferences::LastTrouble(), Trouble::None);
  // The coins were not changed since the start, so the whole save has to be written again, not
  // just what is new.
  EXPECT_EQ(CoinsAtTheNextStart(), 100);
  EXPECT_EQ(Preferences::GetInt("spins"), 1);
  deleteIt();  // with nothing new to write
  EXPECT_EQ(CoinsAtTheNextStart(), 100);
}

TEST_F(PreferencesTest, WhatAFullDiskRefusedToTheEndIsThereAtTheNextStart) {
  // The length is given because the text ends with a zero byte, and 0xff is no UTF-8: neither may
  // be lost on the way.
  const std::string text("two\nlines \xff\0", 12);
  Preferences::Open(file_);
  {
    // The log can't grow beyond what it has, while a smaller file can still be written.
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

TEST_F(PreferencesTest, ADiskThatRefusesForAMomentAtTheVeryEndCostsNothing) {
  Preferences::Open(file_);
  Preferences::Set("coins", 200);
  // Not a byte can be written to a file until the other thread lifts the limit after 200 ms, which
  // it does for the whole process. Close has to keep trying that long.
  std::optional<NoRoom> refusal(0);  // of the spare file, too
  std::thread recovery([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(200));
    refusal.reset();
  });
  Preferences::Close();
  recovery.join();
  EXPECT_EQ(CoinsAtTheNextStart(), 200);
}

// A start that ends with a kill.
template <class Life>
void LiveUntilKilled(const Life& life) {
  // The child runs `life` and ends without destructors, so its save stays as a kill leaves it. An
  // expectation that fails there is not counted here; only a status other than 0 tells of trouble,
  // which is why lives call _exit with a number.
  const pid_t process = fork();
  if (process == 0) {
    life();
    _exit(0);  // closes nothing
  }
  int status = 0;
  waitpid(process, &status, 0);
  ASSERT_EQ(status, 0);
}

template <class Life>
void LiveUntilThePowerFails(PowerCut& disk, const Life& life) {
  LiveUntilKilled(life);
  disk.Strike();
}

TEST_F(PreferencesTest, WhatWasFlushedOutlastsAPowerCut) {
  PowerCut disk(std::filesystem::path(file_).parent_path());
  // The old name stays on the imitated disk until the folder is synced. A start that synced just
  // the new file would get the old save back, with 100 coins.
  std::filesystem::remove(file_);  // so that the first start makes the save
  for (int start = 1; start <= 3; ++start) {
    LiveUntilThePowerFails(disk, [&] {
      Preferences::Open(file_);
      Preferences::Set("spins", Preferences::GetInt("spins") + 1);
      Preferences::Save();
      Frame::Step();
      Preferences::Set("coins", start);
      if (!Preferences::Flush()) _exit(1);
      // Written but not flushed, so the cut takes it back: start 2 ends with 2 coins and 2 spins,
      // not with 77.
      Preferences::Set("coins", 77);
      Preferences::Save();
      Frame::Step();
    });
    EXPECT_EQ(CoinsAtTheNextStart(), start);
    EXPECT_EQ(Preferences::GetInt("spins"), start);
    Preferences::Close();
  }
}

TEST_F(PreferencesTest, NoPowerCutBringsBackWhatOnceWaitedInTheSpareFile) {
  PowerCut disk(std::filesystem::path(file_).parent_path());
  LiveUntilThePowerFails(disk, [&] {
    Preferences::Open(file_);
    {
      SaveLock lock(file_);
      Preferences::Set("coins", 200);
      // The save is locked, so Flush has to fail, yet BeginFlush has to succeed by way of the
      // spare file.
      if (Preferences::Flush() || !Preferences::BeginFlush()()) _exit(1);
    }
    Preferences::Set("coins", 300);
    if (!Preferences::Flush()) _exit(2);
  });
  EXPECT_EQ(CoinsAtTheNextStart(), 300);
}

TEST_F(PreferencesTest, AKillAmidAWriteOfTheSpareFileLeavesTheOneBefore) {
  LiveUntilKilled([&] {
    Preferences::Open(file_);
    SaveLock lock(file_);
    Preferences::Set("coins", 200);
    Preferences::Flush();
    Preferences::Set("novel", std::string(2 << 20, 'x'));  // has no room there
    Preferences::Flush();
    Preferences::Remove("novel");
    Preferences::Set("coins", 250);
    Preferences::Flush();
  });
  std::string spare = ReadFile(file_ + "-spare").value();
  // Of equal length, so the write of 250 is there in full size but no longer whole; the one before
  // it, 200, has to count.
  spare.replace(spare.find("250"), 3, "999");  // a part of it is of another write
  std::ofstream(file_ + "-spare") << spare;
  EXPECT_EQ(CoinsAtTheNextStart(), 200);
}

TEST_F(PreferencesTest, WhatWaitedInTheSpareFileNeverComesBackThoughNothingCanBeWrittenThere) {
  // The spare file is written once, with 200, or twice, with 200 and 201. Neither may come back
  // over the 400 that were set after the lock was gone.
  for (int waits : {1, 2}) {
    LiveUntilKilled([&] {
      Preferences::Open(file_);
      {
        SaveLock lock(file_);
        for (int coins = 200; coins < 200 + waits; ++coins) {
          Preferences::Set("coins", coins);
          Preferences::Flush();
        }
      }
      NoRoom full(1 << 20);  // nor for a second place in the spare file
      for (int coins : {300, 400}) {
        Preferences::Set("coins", coins);
        Preferences::Flush();
      }
    });
    EXPECT_EQ(CoinsAtTheNextStart(), 400) << waits;
    Preferences::Close();
  }
}

TEST_F(PreferencesTest, NobodyPlaysWhileTheSpareFileCanNotBeReadOrWhatWaitsThereNotRemoved) {
  const std::string waiting = R"({"coins":200})";
  const int sealed = memfd_create("spare", MFD_ALLOW_SEALING);
  ASSERT_EQ(write(sealed, waiting.data(), waiting.size()), std::ssize(waiting));
  // Sealed, it can be read but neither overwritten nor cut short. The other, /proc/self/mem, can
  // be opened, but reading its start fails, as no memory lies at 0.
  ASSERT_EQ(fcntl(sealed, F_ADD_SEALS, F_SEAL_WRITE | F_SEAL_SHRINK), 0);
  for (const std::string& spare : {std::string("/proc/self/mem"), Str("/proc/self/fd/", sealed)}) {
    std::filesystem::create_symlink(spare, file_ + "-spare");
    EXPECT_NE(Preferences::Open(file_), Trouble::None) << spare;
    // The link has to be there still: a start that gives up may not delete it.
    EXPECT_TRUE(std::filesystem::remove(file_ + "-spare")) << spare;
  }
  close(sealed);
}

TEST_F(PreferencesTest, TheSpareFileOfAnOlderGameIsReadOnce) {
  // Plain JSON padded with zeros, where null stands for a removed key. The child is killed, so the
  // next start shows whether the 200 return.
  std::ofstream(file_ + "-spare") << R"({"coins":200,"gone":null})" << '\n'
                                  << std::string(1 << 20, '\0');
  LiveUntilKilled([&] {
    if (CoinsAtTheNextStart() != 200 || Preferences::Has("gone")) _exit(1);
    Preferences::Set("coins", 300);
    Preferences::Flush();
  });
  EXPECT_EQ(CoinsAtTheNextStart(), 300);
}

// One of two novels is damaged, and 200 coins wait in the spare file.
class DamagedSaveTest : public PreferencesTest {
 protected:
  DamagedSaveTest() {
    SaveFile::KeysOfThePurse.Replace([] { return std::vector<std::string>{"coins"}; });
    const std::string novel(100'000, 'x');
    Preferences::Open(file_);
    Preferences::Set("novel", novel);
    Preferences::Set("sequel", novel);
    Preferences::Remove("coins");
    Preferences::Close();
    LiveUntilKilled([&] {
      Preferences::Open(file_);
      SaveLock lock(file_);
      Preferences::Set("coins", 200);
      Preferences::Flush();
    });
    std::string save = ReadFile(file_).value();
    // The last block but one, of 4096 bytes, lies within one of the novels, each of which takes
    // about 25 such blocks.
    std::ofstream(file_) << save.replace(save.size() - 8192, 4096, 4096, '\0');
  }
};

TEST_F(DamagedSaveTest, StaysUntilWhatCouldBeReadOfItIsOnTheDisk) {
  {
    NoRoom full(50'000);
    EXPECT_NE(Preferences::Open(file_), Trouble::None);
  }
  PowerCut disk(std::filesystem::path(file_).parent_path());
  LiveUntilThePowerFails(disk, [&] { Preferences::Open(file_); });
  EXPECT_EQ(CoinsAtTheNextStart(), 200);
  EXPECT_NE(Preferences::Has("novel"), Preferences::Has("sequel"));
  EXPECT_TRUE(IsFile(file_ + ".damaged"));
}

TEST_F(DamagedSaveTest, GivesItsPlaceToNoNewGameWhenTheDiskRefusesARename) {
  for (const char* part : {"", "-next"}) {
    neverRenamed = file_ + part;
    EXPECT_NE(Preferences::Open(file_), Trouble::None) << part;
  }
  neverRenamed.clear();
  EXPECT_EQ(CoinsAtTheNextStart(), 200);
  EXPECT_TRUE(IsFile(file_ + ".damaged"));
}

TEST_F(DamagedSaveTest, StaysWhenTheDiskHasNoRoomToReadIt) {
  sqlite3_vfs* files = sqlite3_vfs_find(nullptr);
  // SQLite's own open is replaced to fail for one file alone, the shared memory of the new save.
  // The plus turns the lambda into a plain function pointer, and the null below brings the
  // system's open back.
  files->xSetSystemCall(
      files, "open", reinterpret_cast<sqlite3_syscall_ptr>(+[](const char* file, int how, int as) {
        errno = ENOSPC;
        return std::string_view(file).ends_with("-next-shm") ? -1 : open(file, how, as);
      }));
  EXPECT_NE(Preferences::Open(file_), Trouble::None);
  files->xSetSystemCall(files, "open", nullptr);
  EXPECT_EQ(CoinsAtTheNextStart(), 200);
  EXPECT_NE(Preferences::Has("novel"), Preferences::Has("sequel"));
}

TEST_F(DamagedSaveTest, IsKeptOnTheDiskBeforeTheNewOneTakesItsPlace) {
  PowerCut disk(std::filesystem::path(file_).parent_path());
  lastRenamed = file_ + "-next";
  LiveUntilKilled([&] { Preferences::Open(file_); });
  lastRenamed.clear();
  // Names come sorted, and the save's is the first: luck puts the new save on the disk at once,
  // while the others are there only if they were synced. The damaged one must have been, before
  // the rename.
  disk.Strike([isFirst = true]() mutable { return std::exchange(isFirst, false); });  // the save
  EXPECT_EQ(CoinsAtTheNextStart(), 200);
  EXPECT_TRUE(IsFile(file_ + ".damaged"));
}

TEST_F(PreferencesTest, AKillBetweenADamagedSaveAndTheNewOneInItsPlaceBeginsNoNewGame) {
  const std::string next = ReadFile(file_).value();
  LiveUntilKilled([&] {
    Preferences::Open(file_);
    Preferences::Set("coins", 300);
    Preferences::Flush();  // to the log, which would change the new save, too
  });
  // Made by hand: the save is set aside, the new one waits beside it, and the old log is still
  // there. Reading 300 would mean that the log was applied to the wrong save.
  std::filesystem::rename(file_, file_ + ".damaged");
  std::ofstream(file_ + "-next") << next;
  EXPECT_EQ(CoinsAtTheNextStart(), 100);
}

TEST_F(PreferencesTest, ASaveThatIsDamagedInPartIsKeptAndPlayGoesOnWithThePurse) {
  constexpr int kThings = 300;
  const std::string novel(20'000, 'x');  // goes over several blocks
  SaveFile::KeysOfThePurse.Replace([] { return std::vector<std::string>{"coins"}; });
  Preferences::Open(file_);
  for (int i = 0; i < kThings; ++i) Preferences::Set(Str("thing", i), std::string(100, 'x'));
  Preferences::Set("novel", novel);
  Preferences::Close();
  const std::string sound = ReadFile(file_).value(), aside = file_ + ".damaged";
  for (bool isCut : {false, true}) {
    int rescued = 0, lost = 0;
    for (std::size_t block = 4096 * isCut; block < sound.size(); block += 4096) {
      std::string damaged = sound.substr(0, block);
      if (!isCut) damaged += std::string(4096, '\0') + sound.substr(block + 4096);
      std::ofstream(file_) << damaged;
      const int coins = CoinsAtTheNextStart();
      // The novel counts as one more thing, so 301 means that all is there.
      int things = Preferences::GetText("novel") == novel;
      for (int i = 0; i < kThings; ++i) things += Preferences::Has(Str("thing", i));
      Preferences::Close();
      if (coins == 100 && things == kThings + 1 && !IsFile(aside)) continue;  // an unused block
      EXPECT_TRUE(ReadFile(aside) == damaged) << "block at " << block;
      EXPECT_TRUE(coins == 100 || (coins == 0 && things == 0)) << "block at " << block;
      ++(coins == 100 ? rescued : lost);
      std::filesystem::remove(aside);
    }
    EXPECT_GT(rescued, 5);
    // With the tree's root and the purse itself, or all that comes before it.
    EXPECT_LE(lost, isCut ? 8 : 2);
  }
}

TEST_F(PreferencesTest, ASaveWithADamagedHeadIsKeptAndPlayGoesOnWithAllOfIt) {
  SaveFile::KeysOfThePurse.Replace([] { return std::vector<std::string>{"coins"}; });
  Preferences::Open(file_);
  Preferences::Set("novel", std::string(20'000, 'x'));
  Preferences::Close();
  const std::string sound = ReadFile(file_).value(), aside = file_ + ".damaged";
  // The head of an SQLite file is 100 bytes long; one bit of each is flipped in turn. A flip may
  // do no harm, and then nothing is set aside.
  for (int at = 0; at < 100; ++at) {
    std::string damaged = sound;
    damaged[at] ^= 0x80;
    std::ofstream(file_) << damaged;
    EXPECT_EQ(CoinsAtTheNextStart(), 100) << at;
    EXPECT_EQ(Preferences::GetText("novel").size(), 20'000u) << at;
    Preferences::Close();
    EXPECT_TRUE(!IsFile(aside) || ReadFile(aside) == damaged) << at;
    std::filesystem::remove(aside);
  }
}

TEST_F(PreferencesTest, WhatStandsInTheLogOutlastsTheSaveBesideIt) {
  LiveUntilKilled([&] {
    std::filesystem::remove(file_);
    Preferences::Open(file_);
    Preferences::Set("coins", 300);
    if (!Preferences::Flush()) _exit(1);
  });
  std::filesystem::resize_file(file_, 0);
  EXPECT_EQ(CoinsAtTheNextStart(), 300);
}

TEST_F(PreferencesTest, ADamagedLogTakesBackNoEarlierStart) {
  for (int coins : {200, 300}) {
    LiveUntilKilled([&] {
      Preferences::Open(file_);
      Preferences::Set("coins", coins);
      Preferences::Flush();
    });
  }
  std::string log = ReadFile(file_ + "-wal").value();
  // Without its head of 32 bytes the log is worthless. The 200 are expected because the second
  // start has to bring them from the log into the save before it sets 300.
  std::ofstream(file_ + "-wal") << log.replace(0, 32, 32, '\0');
  EXPECT_EQ(CoinsAtTheNextStart(), 200);
}

// The save of the last start counts when the purse can't be read.
class LostPurseTest : public PreferencesTest {
 protected:
  LostPurseTest() {
    SaveFile::KeysOfThePurse.Replace([] { return std::vector<std::string>{"coins"}; });
    Preferences::Open(file_);
    Preferences::Set("novel", std::string(100'000, 'x'));
    Preferences::Close();
    // A second start, as a copy holds what stood in the save at a start, and the novel was added
    // after the first.
    EXPECT_EQ(CoinsAtTheNextStart(), 100);
    Preferences::Close();
  }
  void LoseIt(const std::string& rest = "") { std::ofstream(file_) << rest; }
};

TEST_F(LostPurseTest, GivesWayToThatOfTheLastStart) {
  // The copy is made at a start, so the 200 set later are not in it and each loss leads back to
  // 100.
  for (const std::string& rest : {std::string(), std::string("?"), std::string(5000, '\0')}) {
    EXPECT_EQ(CoinsAtTheNextStart(), 100) << rest.size();
    Preferences::Set("coins", 200);
    Preferences::Close();
    LoseIt(rest);
  }
  EXPECT_EQ(CoinsAtTheNextStart(), 100);
  EXPECT_EQ(Preferences::GetInt("gone"), 1);
}

TEST_F(LostPurseTest, IsNotLostHoweverTheCopyingEnded) {
  auto start = [&] {
    Preferences::Open(file_);
    Preferences::Close();
  };
  auto expectCopy = [&](const char* after) {
    LoseIt();
    EXPECT_EQ(CoinsAtTheNextStart(), 100) << after;
    EXPECT_EQ(Preferences::GetText("novel").size(), 100'000u) << after;
    Preferences::Close();
  };
  {
    NoRoom full(50'000);
    start();
  }
  expectCopy("a full disk");
  PowerCut disk(std::filesystem::path(file_).parent_path());
  LiveUntilThePowerFails(disk, start);
  expectCopy("a power cut");
  lastRenamed = file_ + "-before-new";
  LiveUntilThePowerFails(disk, start);
  // Cleared first, as the next start copies, too, and would end the test.
  lastRenamed.clear();
  expectCopy("a power cut as the new copy took its place");
}

TEST_F(LostPurseTest, BeginsNoNewGameWhileTheCopyCanNotBeRead) {
  const std::string copy = file_ + "-before";
  LoseIt();
  std::filesystem::rename(copy, copy + "2");
  std::filesystem::create_symlink("/proc/self/mem", copy);
  EXPECT_NE(Preferences::Open(file_), Trouble::None);
  std::filesystem::rename(copy + "2", copy);
  EXPECT_EQ(CoinsAtTheNextStart(), 100);
}

TEST_F(LostPurseTest, ADeletedSaveGivesWayToANewGameWhichLeavesTheCopy) {
  std::filesystem::remove(file_);
  // The second start makes a copy of its own, which must not overwrite the one with 100 coins;
  // that one is found as `.damaged`.
  for (int coins : {0, 1}) {
    EXPECT_EQ(CoinsAtTheNextStart(), coins);
    Preferences::Set("coins", 1);
    Preferences::Close();
  }
  std::filesystem::rename(file_ + ".damaged", file_);
  EXPECT_EQ(CoinsAtTheNextStart(), 100);
}

TEST_F(PreferencesTest, ASoundSaveThatTheDiskFailsToReadOnceIsNotPutAside) {
  static int readsLeft;
  auto readBy = [](ssize_t (*read)(int, void*, size_t, off_t)) {
    sqlite3_vfs* files = sqlite3_vfs_find(nullptr);
    for (const char* name : {"pread", "pread64"}) {  // SQLite uses one, as it was built
      files->xSetSystemCall(files, name, reinterpret_cast<sqlite3_syscall_ptr>(read));
    }
  };
  for (int failing = 0; failing < 12; ++failing) {
    readsLeft = failing;
    readBy([](int file, void* bytes, size_t count, off_t from) -> ssize_t {
      // For `failing` 2, two reads pass, the third fails and the count goes below 0, so later ones
      // pass again.
      if (readsLeft-- != 0) return pread(file, bytes, count, from);
      errno = EIO;
      return -1;
    });
    const Trouble trouble = Preferences::Open(file_);
    readBy(nullptr);
    EXPECT_TRUE(failing > 0 || readsLeft < 0) << "nothing was read";
    if (trouble == Trouble::None) {
      EXPECT_EQ(Preferences::GetInt("coins"), 100) << failing;
    }
    Preferences::Close();
    EXPECT_FALSE(IsFile(file_ + ".damaged")) << failing;
  }
  EXPECT_EQ(CoinsAtTheNextStart(), 100);
}

}  // namespace

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "core/File.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/player/Player.h"
#include "game/start/Troubles.h"
#include "platform/Device.h"
#include "platform/LocalFile.h"
#include "runtime/widgets/Label.h"
#include "tests/game/whole/WholeGame.h"
#include "tests/runtime/files/SaveLock.h"

namespace {

std::string SavePath() { return Device::DataFolder() + "/preferences.db"; }

TEST(TroublesTest, ALockedSaveIsToldOnceAndCostsNoCoin) {
  std::optional<SaveLock> lock;
  Decimal credits;
  {
    WholeGame game({.save = SavePath()});
    ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
    lock.emplace(SavePath());
    for (bool first : {true, false}) {
      Player::Instance().AddCredits(1234, "Not Tracked");
      Player::Instance().SaveState(true);
      game.Wait(6);
      EXPECT_EQ(Contains(game.Read("SaveTroublePopup/Text"), "locked"), first);
      ASSERT_TRUE(game.CloseWindows());
    }
    credits = Player::Instance().credits();
  }
  lock.reset();
  WholeGame game({.save = SavePath()});
  EXPECT_EQ(Player::Instance().credits(), credits);
}

TEST(TroublesTest, APlayerIsToldThatHisSaveIsThatOfTheLastStart) {
  Decimal credits;
  auto play = [&] {
    WholeGame game({.save = SavePath()});
    game.EnterLobby();
    credits = Player::Instance().credits();
    Player::Instance().AddCredits(1234, "Not Tracked");
    Player::Instance().SaveState(true);
    game.Step();
  };
  play();
  play();  // with a copy
  std::ofstream(SavePath()) << "cut";
  WholeGame game({.save = SavePath()});
  EXPECT_EQ(Player::Instance().credits(), credits);
  ASSERT_TRUE(game.EnterLobby());
  EXPECT_TRUE(game.WaitUntil([&] { return game.Find("SaveTroublePopup"); }, 60));
  EXPECT_TRUE(Contains(game.Read("SaveTroublePopup/Text"), "damaged"));
}

TEST(TroublesTest, APlayerIsToldThatHisSaveIsLostAndWhereItIsKept) {
  {
    WholeGame game({.save = SavePath()});
    ASSERT_TRUE(game.EnterLobby());
  }
  for (const char* part : {"", "-before"}) std::ofstream(SavePath() + part) << "cut";
  WholeGame game({.save = SavePath()});
  ASSERT_TRUE(game.EnterLobby());
  EXPECT_TRUE(game.WaitUntil([&] { return game.Find("SaveTroublePopup"); }, 60));
  EXPECT_TRUE(Contains(game.Read("SaveTroublePopup/Text"), Device::DataFolder()));
  EXPECT_TRUE(IsFile(SavePath() + ".damaged"));
}

TEST(TroublesTest, TheDataFolderIsThePlayersAlone) {
  namespace fs = std::filesystem;
  fs::create_directories(Device::DataFolder());
  fs::permissions(Device::DataFolder(), fs::perms(0755));
  ASSERT_TRUE(Device::ClaimDataFolder());
  EXPECT_EQ(fs::status(Device::DataFolder()).permissions(), fs::perms::owner_all);
}

TEST(TroublesTest, ASecondCopyIsTurnedAwayInAWindow) {
  ASSERT_TRUE(Device::ClaimDataFolder());
  EXPECT_FALSE(Device::ClaimDataFolder());
  Stage stage;
  Troubles::ShowInsteadOfTheGame(Troubles::SecondCopy());
  stage.Wait(1);
  EXPECT_TRUE(Contains(stage.Read("Message"), "already open"));
  auto* title = stage.Find("Title")->Get<Label>();
  const Vec2 shown = title->NaturalSize();
  title->SetText(Localization::Localize(title->Key()));
  EXPECT_EQ(shown, title->NaturalSize()) << "the words, not their key";
  EXPECT_TRUE(stage.Tap("Quit"));
  EXPECT_EQ(stage.Complaints(), "");
  Device::LeaveDataFolder();
  EXPECT_TRUE(Device::ClaimDataFolder());
}

TEST(TroublesTest, ADeletedFolderIsMadeAnewForThisCopyAlone) {
  ASSERT_TRUE(Device::ClaimDataFolder());
  Preferences::Open(SavePath());
  for (const std::string& deleted : {SavePath(), Device::DataFolder()}) {
    std::filesystem::remove_all(deleted);
    Preferences::Set("deleted", deleted);
    EXPECT_TRUE(Preferences::Flush()) << deleted;
    EXPECT_FALSE(Device::ClaimDataFolder()) << deleted;
  }
}

TEST(TroublesTest, TheStartClearsWhatAKilledWriterLeft) {
  constexpr int kNobody = 2'000'000'000;  // beyond all numbers of processes
  const std::string folder = Device::DataFolder() + "/bundles/art-1.2-3/";
  const std::string draft = Str(folder, "billing.json.", kNobody, "-2");
  const std::string kept[] = {Str(folder, "billing.json.", getpid(), "-2"), folder + "v-1.2",
                              folder + "billing.json"};
  for (const std::string& file : kept) LocalFile::Write(file, "{}");
  LocalFile::Write(draft, "{");
  ASSERT_TRUE(Device::ClaimDataFolder());
  EXPECT_FALSE(LocalFile::Exists(draft));
  for (const std::string& file : kept) EXPECT_TRUE(LocalFile::Exists(file)) << file;
  std::filesystem::remove_all(Device::DataFolder() + "/bundles");
}

TEST(TroublesTest, TheDeviceKeepsItsIdWhenTheSaveIsDamaged) {
  ASSERT_TRUE(Device::ClaimDataFolder());
  Preferences::Open(SavePath());
  std::string id = Device::Id();
  Preferences::Close();
  std::ofstream(SavePath()) << std::string(5000, '?');
  Preferences::Open(SavePath());
  ASSERT_FALSE(Preferences::Has("device_id"));
  EXPECT_EQ(Device::Id(), id);
  Preferences::Close();
}

}  // namespace

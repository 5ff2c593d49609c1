// What the staff change and measure: the player, the machines' statistics, and auto play.
#include <gtest/gtest.h>

#include <optional>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/debug/tools/AutoPlay.h"
#include "game/debug/tools/StaffTools.h"
#include "game/engine/controller/MachineStatistics.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/goals/achievements/AchievementLevelingManager.h"
#include "game/goals/daily/DailyGoalsManager.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/staff/StaffPage.h"
#include "game/sync/ServerHandler.h"
#include "game/tracking/TrackerManager.h"
#include "platform/Device.h"
#include "platform/LocalFile.h"
#include "runtime/Preferences.h"
#include "runtime/draw/Art.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

const StaffOption& RowOf(const char* page, std::string_view label, std::string_view category = {}) {
  for (const StaffOption& row : StaffPage::Find(page)->Options()) {
    if (row.label == label && (category.empty() || row.category == category)) return row;
  }
  throw std::runtime_error(Str(page, " has no row ", label));
}

Player& Me() { return Player::Instance(); }

TEST(StaffPlayerTest, LevelsAndCreditsMoveByWholeSteps) {
  CompanyDevices::ReturnType(true);
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  constexpr const char* kPage = "DebugOptions_Player";
  const Decimal before = Me().credits();
  RowOf(kPage, "+50%").press();
  EXPECT_EQ(Me().credits(), before);  // only at a machine
  for (auto [label, from, to] : {std::tuple("-25%", 1, 1),
                                 {"-25%", 2, 1},
                                 {"-25%", 3, 2},
                                 {"-25%", 100, 75},
                                 {"-", 1, 1},
                                 {"+", 1, 2},
                                 {"+100", 1, 101}}) {
    game.SetLevel(from);
    RowOf(kPage, label, "Level").press();
    EXPECT_EQ(Me().level(), to) << label << " from " << from;
    EXPECT_EQ(Economy::currentLevel, to) << label << " from " << from;
  }

  ASSERT_TRUE(game.EnterMachine("Knight"));
  const SlotMachine& machine = *SlotsEngine::Instance()->rules();
  const Decimal base = machine.betBaseMult(), price = machine.currentPlayPrice();
  for (auto [label, from, to] : {std::tuple("-50%", base * 5 + 1, base * 2),
                                 {"+50%", base * 5, base * 7},
                                 {"-bet", price - 1, Decimal(0)},
                                 {"+10 bet", price, price * 11}}) {
    Me().SetCredits(from);
    RowOf(kPage, label).press();
    EXPECT_EQ(Me().credits(), to) << label;
  }
}

// Of a device's player, as another start of it would hear.
int LevelAtTheServer(const std::string& device) {
  std::optional<int> level;
  JsonApiRequester::Instance().DoPost("/api/users", Json::MakeMap({{"device", device}}),
                                      [&](const std::string&, const JsonDictionary& answer) {
                                        level = answer.getDictionary("user")["level"].AsInt(-1);
                                      },
                                      {});
  PlayUntil([&] { return level.has_value(); });
  return level.value_or(-1);
}

TEST(StaffPlayerTest, AResetLeavesNothingOfTheOldPlayerAndNoForeignFolderIsTouched) {
  CompanyDevices::ReturnType(true);
  const std::string folder = Device::DataFolder(), save = folder + "/preferences.db";
  const std::string settings = folder + "/config_files/knobs.txt",
                    photo = folder + "/scrapbooks/face.png", other = folder + "/billing.json";
  for (const std::string& file : {settings, photo, other}) LocalFile::Write(file, "{}");
  const StaffOption& reset = RowOf("DebugOptions_Player", "Reset Player");
  {
    WholeGame game;  // its save is elsewhere
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(30);
    reset.press();
    EXPECT_EQ(Me().level(), 30);
    EXPECT_TRUE(LocalFile::Exists(settings) && LocalFile::Exists(photo));
  }
  LocalServer server;
  std::string device;
  {
    WholeGame game({.server = server.url, .save = save});
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(30);
    AchievementLevelingManager::Instance()->CompleteLevel(false);
    DailyGoalsManager::Instance()->QAHACKCompleteATier();
    Preferences::Set("an old journey", "far");
    device = Me().uuid;
    auto serverKnows = [&] {
      ServerHandler::RequestDataFlush();
      return LevelAtTheServer(device) == 30;
    };
    ASSERT_TRUE(PlayUntil(serverKnows, 100));
    reset.press();
    Preferences::Set("an old journey", "further");  // a feature that doesn't know
    Preferences::Save();
    PlayUntil([] { return false; }, 180);  // the server answers
    EXPECT_EQ(AchievementLevelingManager::Instance()->CurrentLevelIndex(), 0);
  }
  EXPECT_FALSE(LocalFile::Exists(settings) || LocalFile::Exists(photo));
  EXPECT_TRUE(LocalFile::Exists(other));

  WholeGame game({.server = server.url, .save = save});
  ASSERT_TRUE(game.EnterLobby());
  EXPECT_TRUE(PlayUntil([&] { return LevelAtTheServer(device) == 1; }, 100));
  EXPECT_FALSE(Preferences::Has("an old journey"));
  EXPECT_EQ(Me().level(), 1);
  EXPECT_EQ(Me().credits(), Economy::initialCredits);
  EXPECT_EQ(AchievementLevelingManager::Instance()->CurrentLevelIndex(), 0);
  EXPECT_EQ(DailyGoalsManager::Instance()->completedGoals(0), 0);
}

TEST(StaffPlayerTest, TheTraceOfGainsNamesASpin) {
  CompanyDevices::ReturnType(true);
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  ASSERT_TRUE(ForceWin(1, 3) && game.Spin());
  EXPECT_TRUE(Contains(Me().DebugTracedCreditGains().back(), ": Spin <"))
      << Me().DebugTracedCreditGains().back();
}

TEST(StaffStatisticsTest, CountWhatAMachineTakesAndPaysOnStaffDevicesAlone) {
  for (bool isStaff : {false, true}) {
    CompanyDevices::ReturnType(isStaff);
    WholeGame game;
    ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
    Random::Rules().Seed(3);
    const PlayerProperties before = Me().properties;
    const int spins = isStaff ? 5 : 1;
    for (int i = 0; i < spins; ++i) ASSERT_TRUE(game.Spin());
    const auto stats = MachineStatistics::Of("Knight");
    if (!isStaff) {
      EXPECT_EQ(stats.spins, 0);
      continue;
    }
    EXPECT_GE(stats.spins, spins);
    EXPECT_EQ(stats.spent, Me().properties.total_spent - before.total_spent);
    EXPECT_EQ(stats.won + stats.wonFreeSpins + stats.wonMiniGame,
              Me().properties.total_won - before.total_won);
    RowOf("DebugOptions_Tools", "Machine Statistics").press();
    game.Step(20);
    TakePicture("machine statistics");
    EXPECT_NE(game.Read("DebugStats/Rows/Words").find("Knight"), std::string::npos);
    RowOf("DebugOptions_Tools", "Event Audit").press();
    game.Step(20);
    TakePicture("event audit");
    ASSERT_TRUE(game.Tap("AuditTracker/Shut"));
    RowOf("DebugOptions_Tools", "Capture Screen").press();
    ASSERT_TRUE(game.WaitUntil([&] { return game.Find("CaptureScreen/Taken") != nullptr; }, 2));
    TakePicture("capture");
  }
}

TEST(StaffAutoPlayTest, SpinsMachineAfterMachineUntilItIsStopped) {
  CompanyDevices::ReturnType(true);
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(20);
  Me().SetCredits(1000);  // it must not end for want of coins
  RowOf("DebugOptions_Tools", "Auto Play").write(true);
  const auto hasPlayed = [] {
    Art::Prepare({});  // a curtain waits for the pictures, which are drawn in real time
    return AutoPlaySelf::spinsPlayed > 25 && Me().properties.machineTotals.size() > 1;
  };
  EXPECT_TRUE(game.WaitUntil(hasPlayed, 1200)) << game.Read("Info/Words");
  TakePicture("auto play");
  RowOf("DebugOptions_Tools", "Auto Play").write(false);
  game.Wait(20);
  const int played = AutoPlaySelf::spinsPlayed;
  game.Wait(20);
  EXPECT_EQ(AutoPlaySelf::spinsPlayed, played);
}

}  // namespace

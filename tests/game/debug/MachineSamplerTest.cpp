// What the staff read and measure: windows of text, outcome control, and the sampler of machines.
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/debug/console/DebugConsole.h"
#include "game/debug/console/DebugDisplays.h"
#include "game/debug/sampler/DebugMachineSamplerGrid.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/staff/StaffPage.h"
#include "runtime/Preferences.h"
#include "runtime/input/Keys.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

void Press(const char* page, std::string_view label) {
  for (const StaffOption& row : StaffPage::Find(page)->Options()) {
    if (row.label == label) return row.press();
  }
  throw std::runtime_error(Str(page, " has no row ", label));
}

TEST(MachineSamplerDataTest, TheColourTellsHowFarAMachineIsOff) {
  const Colour usual{0, 1, 0, 1};
  DebugMachineSamplerData data;  // 95%, give or take 1.5
  const std::pair<const char*, Colour> cases[] = {{"", {0.33f, 0.4f, 0.8f, 1}},
                                                  {"90.49%", {0.33f, 0.4f, 0.8f, 1}},
                                                  {"91%", {0.5f, 0.6f, 0.8f, 1}},
                                                  {"93%", {0.66f, 0.8f, 1, 1}},
                                                  {"93.5%", usual},
                                                  {"96.5%", usual},
                                                  {"96.51%", {1, 0.8f, 0.8f, 1}},
                                                  {"98.01%", {1, 0.6f, 0.6f, 1}},
                                                  {"99.51%", {1, 0.4f, 0.4f, 1}}};
  for (const auto& [rtp, colour] : cases) {
    data.rtpResult = rtp;
    EXPECT_EQ(data.RTPColour(usual), colour) << rtp;
  }
}

TEST(MachineSamplerDataTest, ModesAreKeptApartAndADamagedCopyIsNoResult) {
  DebugMachineSamplerData data{MachineType::ZovozidAruzide, FactoryMode::Tarvossen, "FTUX"};
  data.samplingResults = "all is well";
  data.expectedRTP = 0.9_d;
  data.Save();
  DebugMachineSamplerData copy{data.machineType, data.factoryMode, "FTUX"};
  copy.Load();
  EXPECT_EQ(copy.Encode(), data.Encode());
  copy = {data.machineType, data.factoryMode, "Default"};
  copy.Load();
  EXPECT_FALSE(copy.hasResults());
  Preferences::Set("Sample - Tarvossen - Default", "[1, {\"exp_rtp\"");
  copy.Load();
  EXPECT_FALSE(copy.hasResults());
  EXPECT_EQ(copy.expectedRTP, 0.95_d);
}

class StaffReadsTest : public testing::Test {
 protected:
  bool isStaff = CompanyDevices::ReturnType(true);
  LocalServer server;
  WholeGame game{{.server = server.url}};

  std::string Hud(const char* label) {
    Press("DebugOptions_DebugHUDs", label);
    game.Step(2);
    return game.Read("Sheet/Text/Words");
  }
};

TEST_F(StaffReadsTest, TheTextsFollowThePlayerAndTheMachine) {
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  EXPECT_EQ(Hud("Slots Engine"), "Cannot show: No Machine\n");
  for (const char* row : {"Set Last Load -8 days", "Make Lucky Day", "Set Mini Boosted Spins"}) {
    Press("DebugOptions_RNGGod", row);
  }
  const std::string info = Hud("Player Info HUD");
  for (const char* line : {"last load: 8 days ago\n\n", "\nlucky day: yes (next try 23:",
                           "\nmini boosted spins: 50\n", "\nTwinvale 2x wins: 0 / 0 (0%)\n"}) {
    EXPECT_TRUE(Contains(info, line)) << line << "is not in\n" << info;
  }
  TakePicture("player info");
  const int level = Economy::currentLevel;
  EXPECT_TRUE(Contains(Hud("Player Level Econ HUD"), "\n100, Xp "));
  EXPECT_EQ(Economy::currentLevel, level);

  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows() && game.Spin());
  EXPECT_TRUE(Contains(Hud("Slots Engine"), "\n  machine.type: Knight\n"));
  TakePicture("slots engine");
  EXPECT_TRUE(Contains(Hud("Last Spin Breakdown"), "Start Balance: "));
  Press("DebugOptions_Sampling", "1k Plays");
  game.Step(2);
  EXPECT_EQ(game.Read("Sheet/Text/Words"), "Running 1,000 samples");
  game.Wait(1);
  EXPECT_TRUE(Contains(game.Read("Sheet/Text/Words"), "Spins in Knight"));
  for (const StaffOption& row : StaffPage::Find("DebugOptions_DebugHUDs")->Options()) {
    if (row.kind == StaffOption::Kind::Button) {
      row.press();
      game.Step(2);
    }
    for (const std::string& choice : row.choices) {
      row.write(choice);
      game.Step(2);
      if (choice == "Machine") TakePicture("info panel");
    }
  }
}

TEST_F(StaffReadsTest, TickedMachinesAreSampledInTurnAndTheServerIsTold) {
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  const Decimal credits = Player::Instance().credits();
  Press("DebugOptions_Sampling", "Machine Sampler Window...");
  game.Wait(1);
  ASSERT_TRUE(game.Tap("Controls/Fewer") && game.Tap("Controls/Fewer"));
  EXPECT_EQ(game.Read("Controls/Count"), "250,000");
  ASSERT_TRUE(game.Tap("Sampler/Search"));
  Keys::Type("knight");
  game.Step(5);
  auto* grid = game.Find("View/Machines")->Get<DebugMachineSamplerGrid>();
  auto* row = grid->Owner()->GetBelow<DebugMachineSamplerButton>();
  ASSERT_TRUE(row && row->Data().machineName() == "Knight");
  ASSERT_TRUE(game.Tap(row->Owner()->FindBelow("Ticked")) && game.Tap("Controls/Send"));

  ASSERT_TRUE(game.Tap("Sampler/SampleAll"));
  game.Wait(2);
  TakePicture("sampling");
  EXPECT_FALSE(game.Tap("Sampler/Close") && !game.Find("Sampler"));  // not while it runs
  ASSERT_TRUE(game.WaitUntil([&] { return !grid->IsSampling(); }, 60));
  EXPECT_EQ(row->Data().numberOfSamples, "250,000 samples");
  EXPECT_TRUE(row->Data().rtpResult.ends_with('%'));
  EXPECT_TRUE(
      PlayUntil([&] { return game.Read("Toast/Words") == "Send Knight Request Completed! "; }));
  EXPECT_TRUE(Preferences::Has("Sample - Knight - Default"));

  game.Wait(4);  // the message lies over the controls
  // Cancelled, what was played counts; another mode has results of its own.
  ASSERT_TRUE(game.Tap("Controls/Next"));
  EXPECT_FALSE(row->Data().hasResults());
  ASSERT_TRUE(game.Tap("Sampler/SampleAll"));
  game.Wait(1);
  ASSERT_TRUE(game.Tap("Sampler/Cancel"));
  game.Wait(1);
  EXPECT_FALSE(grid->IsSampling());
  EXPECT_TRUE(Contains(row->Data().samplingResults, "Machine sampled running FTUX"));
  ASSERT_TRUE(game.Tap(row->Owner()->FindBelow("Info")));
  game.Wait(1);
  TakePicture("details");
  ASSERT_TRUE(game.Tap("Details/Shut") && game.Tap("Sampler/Close"));
  EXPECT_EQ(Player::Instance().credits(), credits);
  game.Wait(1);
  EXPECT_TRUE(game.EnterMachine("Knight") && game.CloseWindows() && game.Spin());
}

}  // namespace

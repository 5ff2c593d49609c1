// The staff's tools, by their keys and buttons, on the real scenes.
#include <gtest/gtest.h>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/debug/DebugConsole_Instantiator.h"
#include "game/debug/console/DebugConsole.h"
#include "game/debug/console/DebugDisplays.h"
#include "game/debug/console/UIButtonEventSpeedUpTIme.h"
#include "game/debug/reels/ReelColumns.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypeAnticipation.h"
#include "game/reels/view/ReelsManager.h"
#include "game/staff/CheatSlots.h"
#include "game/staff/LoadTimer.h"
#include "game/staff/StaffPage.h"
#include "runtime/input/Keys.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/ScrollView.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class StaffConsoleTest : public testing::Test {
 protected:
  void SetUp() override {
    ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
    Random::Rules().Seed(1);  // or a spin might start a feature that nobody asked for
  }
  void TearDown() override { EXPECT_EQ(Troubles(), ""); }

  // There is no server here, which "Upload info" rightly reports some frames later.
  std::string Troubles() {
    std::string said = Replace(game.Complaints(), "Forcing sale: TMR_default_saletype\n", "");
    said = Replace(said, "CS: RESET MORE GAMES\n", "");
    return Replace(
        said, "SdkVersionsTracker request to upload sdk info failed response: \n{empty}\n", "");
  }

  void Key(const char* key) {
    game.Press(key);
    game.Step(20);
  }
  bool Row(const std::string& label) {
    Object* row = game.Find("View/Rows/" + label);
    if (!row) return false;
    row->GetAbove<ScrollView>()->ScrollToChild(row);
    game.Wait(1);
    bool tapped = game.Tap(row);
    game.Step(2);
    return tapped;
  }
  bool JumpTo(const std::string& search) {
    Key("F2");
    if (game.Tap("Picker/Cancel")) game.Step(2);  // the last search is kept
    TakePicture("machine select");
    Keys::Type(search);
    game.Step(5);
    if (!game.Find("View/Machines")) return false;
    const auto& rows = game.Find("View/Machines")->Children();
    auto found = std::ranges::find_if(rows, &Object::IsActive);
    if (found == rows.end() || !game.Tap(*found)) return false;
    game.Wait(1);
    return game.WaitForTheCurtain();
  }

  // Not by the pointer: what an earlier row has opened may lie over the drawer.
  void Click(const std::string& page, const std::string& row, const char* part = nullptr) {
    DebugConsole::Instance()->ShowPanel();
    DebugConsole::Instance()->ShowPage(page);
    game.Step();
    const auto& cells = game.Find("View/Rows")->Children();
    const auto named = std::ranges::find(cells, row, &Object::Name);  // a label may hold a "/"
    ASSERT_NE(named, cells.end()) << page << ": " << row;
    Object* cell = *named;
    (part ? cell->FindBelow(part) : cell)->Send("OnClick");
    Time::SetScale(1);
    game.Step(5);
    EXPECT_EQ(Troubles(), "") << page << ": " << row;
    EXPECT_EQ(game.Read("Toast/Words").find("<b>"), std::string::npos) << page << ": " << row;
  }
  // Also those of the pages behind it. Switches and numbers are left as they were.
  void PressEveryRow(const std::string& page) {
    using Kind = StaffOption::Kind;
    for (const StaffOption& row : StaffPage::Find(page)->Options()) {
      if (row.kind == Kind::Button || row.kind == Kind::Link) Click(page, row.label);
      if (row.kind == Kind::Link) PressEveryRow(row.page);
      if (!row.write) continue;
      const Json before = row.read();
      for (const std::string& choice : row.choices) Click(page, choice);
      if (row.kind == Kind::Number) Click(page, row.label, "More");
      if (row.kind == Kind::Toggle) Click(page, row.label);
      if (row.kind == Kind::Toggle && WholeGame::InMachine()) {
        EXPECT_NE(row.read().AsBool(), before.AsBool()) << page << ": " << row.label;
      }
      row.Change(before);
    }
  }

  const bool isStaff = CompanyDevices::ReturnType(true);
  WholeGame game;
};

TEST(StaffGateTest, APlayersDeviceHasNoTraceOfTheTools) {
  CompanyDevices::ReturnType(false);
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Knight"));
  for (const char* key : {"F1", "F2", "F3"}) game.Press(key);
  game.Wait(1);
  EXPECT_FALSE(DebugConsole_Instantiator::Instance() || DebugConsole::Instance());
  EXPECT_FALSE(LoadTimer::IfMade() || StaffPage::Find(StaffPage::kMain));
  for (const char* name : {"HackMachinesWindow", "ReelFXTypeDebugFixedLine"}) {
    EXPECT_FALSE(Scenes::FindClass(name, Inactive::Include)) << name;
  }
}

TEST_F(StaffConsoleTest, EveryPageOpensWhereItIsAvailable) {
  Key("F1");
  TakePicture("main");
  ASSERT_TRUE(Row("Reel Cheats"));
  EXPECT_EQ(game.Read("Toast/Words"), "Only available in the Machine / Game scene");
  EXPECT_EQ(game.Read("Options/Title"), "Staff Console");
  Key("Escape");
  EXPECT_FALSE(DebugConsole::Instance()->IsPanelVisible());

  ASSERT_TRUE(game.EnterMachine("Knight"));
  Key("F1");
  for (const StaffOption& link : StaffPage::Find(StaffPage::kMain)->Options()) {
    if (link.page.empty() || !StaffPage::Find(link.page)->IsAvailable()) continue;
    DebugConsole::Instance()->ShowPage(link.page);
    game.Step(20);
    TakePicture(link.page);
    EXPECT_TRUE(game.Tap("Options/Back")) << link.page;
    EXPECT_EQ(game.Read("Options/Title"), "Staff Console");
  }
  ASSERT_TRUE(game.Tap("SystemTab"));
  game.Step(2);
  TakePicture("system");
  EXPECT_NE(game.Read("System/Words").find("Skarnholt"), std::string::npos);
  EXPECT_NE(LoadTimer::Instance()->GetLoadTimeInfo().find(" -> Generic_Game, "), std::string::npos);
}

// A page stays open when its scene is left, so each must bear both.
TEST_F(StaffConsoleTest, EveryRowCanBePressedInTheLobby) { PressEveryRow(StaffPage::kMain); }

TEST_F(StaffConsoleTest, EveryRowCanBePressedInAMachine) {
  static bool managersSwitch;  // a row without its manager stays off
  const auto slots = {&CheatSlots::guaranteeMultiplierHitHack,
                      &CheatSlots::guaranteeBestRewardAvailable};
  for (auto* slot : slots) slot->Replace([] { return &managersSwitch; });
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  PressEveryRow(StaffPage::kMain);
  for (auto* slot : slots) slot->Restore();
}

TEST_F(StaffConsoleTest, MovesTheClockAndShowsTheDateMeanwhile) {
  Key("F1");
  ASSERT_TRUE(Row("Date & Time") && Row("+1") && Row("-10 min"));
  EXPECT_EQ(DateTimeCheat::Seconds(), 86400 - 600);
  EXPECT_TRUE(TMRDateTimeDisplay::Instance()->uiobject->IsOn());
  ASSERT_TRUE(Row("Reset Date"));
  EXPECT_EQ(DateTimeCheat::Seconds(), 0);
  EXPECT_FALSE(TMRDateTimeDisplay::Instance()->uiobject->IsOn());
}

TEST_F(StaffConsoleTest, NumbersStepWithinTheirRangeAndAPauseLastsUntilTheNextPress) {
  Key("F1");
  ASSERT_TRUE(Row("General") && Row("Toggle Pause Button"));
  for (int i = 0; i < 2; ++i) ASSERT_TRUE(Row("Slow Speed Multiplier/Right/Less"));
  TakePicture("numbers");
  EXPECT_FLOAT_EQ(UIButtonEventSpeedUpTIme::slowTimeScale, 0.1f);
  Key("F1");
  for (float scale : {0.f, 1.f}) {
    ASSERT_TRUE(game.Tap("Others/Pause"));
    game.Wait(1);
    EXPECT_EQ(Time::Scale(), scale);
  }
}

TEST_F(StaffConsoleTest, JumpsToALockedMachineAndOnFromTheMiddleOfAForcedFeature) {
  ASSERT_TRUE(JumpTo("AGE2"));
  EXPECT_EQ(LevelManager::currentLevelName(), "Age2");
  ASSERT_TRUE(game.CloseWindows() && game.Tap("Controls/Spin"));
  ASSERT_TRUE(JumpTo("knight"));
  EXPECT_EQ(LevelManager::currentLevelName(), "Knight");
  ASSERT_TRUE(game.CloseWindows());

  Key("F3");
  ASSERT_TRUE(game.Tap("Pinned/Rows/Trigger Feature 1"));
  game.Step(20);
  TakePicture("pinned");
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(game.WaitUntil([] { return PlayedMachine().NextToken() == SpinType::FREESPIN; }, 30));
  ASSERT_TRUE(game.Tap("Pinned/Rows/Trigger Feature 1"));
  Key("F3");
  EXPECT_FALSE(game.Find("Pinned"));
  game.Wait(8);
  ASSERT_TRUE(JumpTo("age1"));
  ASSERT_TRUE(game.CloseWindows());
  EXPECT_TRUE(game.Spin());
}

TEST_F(StaffConsoleTest, TickedReelsStopWhereTheyWereTurnedTo) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  Key("F1");
  ASSERT_TRUE(Row("Reel Cheats") && Row("Set Fixed Reel Results..."));
  game.Wait(1);
  const int length = static_cast<int>(PlayedMachine().reelsData[0].size());
  const int first = (PlayedMachine().stops[0] + length - 1) % length,
            third = PlayedMachine().stops[2];
  ASSERT_TRUE(game.Tap("FixedColumn 0/Foot/Down") && game.Tap("FixedColumn 2/Head/Fixed"));
  game.Wait(1);
  TakePicture("fixed stops");
  ASSERT_TRUE(game.Tap("Bar/Apply"));
  EXPECT_EQ(SlotsEngine::Instance()->debug.debugReelStops, std::vector({first, -1, third, -1, -1}));
  game.Wait(1);
  ASSERT_TRUE(game.Spin());
  EXPECT_EQ(PlayedMachine().stops[0], first);
  EXPECT_EQ(PlayedMachine().stops[2], third);

  ASSERT_TRUE(game.CloseWindows());
  Click("DebugOptions_ReelCheats", "Set Fixed Reel Results...");
  game.Wait(1);
  ASSERT_TRUE(game.Find("Bar/Apply"));
  game.Press("Escape");
  game.Wait(1);
  EXPECT_FALSE(game.Find("Bar/Apply"));
  ASSERT_TRUE(ReelsManager::Instance()) << "the key only shuts the bar";

  Key("F1");
  DebugConsole::Instance()->ShowPage("DebugOptions_DebugHUDs");
  game.Step();
  ASSERT_TRUE(Row("SlotMachine Arrays"));
  Key("F1");
  TakePicture("arrays");
  EXPECT_EQ(game.Read("ArrayColumn 2/1"), PlayedMachine().slotResults[2][1].ToText());
  ASSERT_TRUE(game.Tap("Bar/Shut"));
  ReelsManager::Instance()->SetDebugReelDisplay(true);
  game.Step(20);
  TakePicture("reels info");
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  game.Step(40);
  TakePicture("reels info of a spin");
  ASSERT_TRUE(game.WaitUntil([] { return SlotsEngine::Instance()->IsIdle(); }));

  ReelFXRoot::debugInfo.clear();
  Keys::Press("2");
  game.Step();
  ReelsManager::Instance()->reelFX()->Play<ReelFXTypeAnticipation>(3, 1);
  EXPECT_TRUE(ReelFXRoot::debugInfo.ends_with(" [Override]"));
}

TEST_F(StaffConsoleTest, TheGridsOfAMachinesOwnClassFollowTheCommonOnes) {
  ASSERT_TRUE(game.EnterMachine("ReverAvuve") && game.CloseWindows());
  Key("F1");
  ASSERT_TRUE(Row("Debug HUDs") && Row("SlotMachine Arrays"));
  Key("F1");
  std::string names;
  for (int turn = 0; turn < 8; ++turn) {
    const std::string name = game.Read("Bar/Array/Label");
    names += name + " ";
    if (name == "frozenSymbols") {
      TakePicture("own array");
      EXPECT_EQ(game.Read("ArrayColumn 0/0"), "[CCFFCC]T[-]");
    }
    ASSERT_TRUE(game.Tap("Bar/Array"));
  }
  EXPECT_TRUE(names.ends_with("excitedSymbols frozenSymbols meltedSymbols slotResults ")) << names;
}

TEST_F(StaffConsoleTest, AStaticHudAsksOnceAndALaterMessageGetsItsWholeTime) {
  int asked = 0;
  StaffSlots::ShowHud("Count", [&] { return std::to_string(++asked) + "\nsecond line"; }, false);
  StaffSlots::DisplayMessage("first", 3);
  game.Wait(1);
  StaffSlots::DisplayMessage("second", 3);
  game.Wait(2.9f);
  TakePicture("hud");
  EXPECT_EQ(asked, 1);
  EXPECT_EQ(game.Read("Sheet/Title"), "Count(static)");
  EXPECT_EQ(game.Read("Toast/Words"), "second");
  game.Wait(0.5f);
  EXPECT_FALSE(game.Find("DebugMessageDisplay/Toast"));
}

TEST(StaffHudTest, LongTextsKeepTheirLastLinesWhole) {
  const std::string full(11000, 'x');
  const std::pair<std::string, std::string> cases[] = {
      {full, full},
      {"a\nb\nc" + full, "\nc" + full},
      {"abc" + full, full},
      {"ä" + full.substr(1), "ä" + full.substr(1)}};
  for (const auto& [text, shown] : cases) {
    EXPECT_TRUE(TMRHUDWindow::ClipStringForTextDisplay(text) == shown) << text.substr(0, 8);
  }
}

}  // namespace

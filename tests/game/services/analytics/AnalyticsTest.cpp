#include <sqlite3.h>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/CompanyDevices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/events/GameEventsManager.h"
#include "game/services/analytics/AdjustTracking.h"
#include "game/services/analytics/AmplitudePlugin.h"
#include "game/services/analytics/CurrencyTracker.h"
#include "game/services/analytics/ErrorReporter.h"
#include "game/tracking/SdkVersionsTracker.h"
#include "game/tracking/TrackerManager.h"
#include "platform/Device.h"
#include "tests/game/app/AppTest.h"
#include "tests/game/net/AskServer.h"
#include "tests/game/whole/WholeGame.h"

namespace {

Json::List Journal(const char* name) {
  std::string text =
      LocalFile::Read(Str(Device::DataFolder(), "/analytics/", name, ".jsonl")).value_or("");
  Json::List entries;
  for (std::string_view line : Split(text, '\n')) {
    if (!line.empty()) entries.push_back(Json::Parse(line));
  }
  return entries;
}

std::string Column(const char* journal, const char* key) {
  std::string values;
  for (const Json& entry : Journal(journal)) values += entry[key].AsText() + ",";
  return values;
}

class AnalyticsTest : public AppTest {
 protected:
  AnalyticsTest() { JsonApiRequester::Instance() = JsonApiRequester(server.url); }
  // As the server's host finds them.
  Json Reports(const char* kind, std::size_t count) {
    Json reports;
    int tries = 0;
    do {
      AskServer("GET", "/api/health");
      reports = Json::MakeList();
      sqlite3* data = nullptr;
      sqlite3_open(server.DataFile().c_str(), &data);
      sqlite3_exec(
          data, Str("SELECT report FROM reports WHERE kind = '", kind, "' ORDER BY id").c_str(),
          [](void* list, int, char** row, char**) {
            static_cast<Json*>(list)->Add(Json::Parse(row[0]));
            return 0;
          },
          &reports, nullptr);
      sqlite3_close(data);
    } while (reports.Size() < count && ++tries < 200);
    return reports;
  }
  LocalServer server;
};

TEST(AnalyticsGameTest, ASessionReachesTheJournalWithoutAnyAdvertService) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Stacked"));
  SlotsEngine::Instance()->debug.debugForceLoss = true;  // a feature would wait for the player
  ASSERT_TRUE(game.Spin());
  ASSERT_TRUE(game.WaitUntil(TrackerManager::Initialized, 11));
  EXPECT_TRUE(GameEventsManager::Instance()->isAvailable());
  TrackerManager::track(Events::CURRENT_LEVEL, "Level", "2");
  Frame::Quit();

  Json last = Journal("amplitude").back();
  EXPECT_TRUE(Contains(Column("amplitude", "event"), "Spin Complete,"));
  EXPECT_EQ(last["event"].AsText(), "End Session");
  EXPECT_EQ(last["user"]["last_machine_played"].AsText(), "Stacked");
  EXPECT_EQ(last["user"]["Lifetime Spins"].AsInt(), 1);
  EXPECT_FALSE(last["user"]["corvane_crashed"].AsBool(true));
  EXPECT_TRUE(Column("adjust", "token").ends_with("local_level_up,local_level_up_2,"));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(AnalyticsTest, KnobsSwitchFamiliesOfEventsOff) {
  struct {
    const char *knobs, *event;
    bool isSent;
  } cases[] = {{R"({"enabled": false})", "Login", false},
               {R"({"enabled": true, "spins": false})", "Spin Complete", false},
               {R"({"enabled": true, "maxbet": false})", "Spin Complete", true},
               {R"({"enabled": true, "maxbet": false})", "Max Bet Hit", false},
               {R"({"session": false})", "Slot Game Session Complete", false},
               {R"({"slotgamesessioncomplete": false})", "Slot Game Session Complete", true}};
  AmplitudePlugin amplitude("device");
  for (auto& c : cases) {
    Preferences::Set("amplitude", c.knobs);
    Json data = Json::MakeMap({{"level", "mine"}});
    amplitude.trackEvent(c.event, data);
    EXPECT_EQ(data.Has("credits"), c.isSent) << c.knobs << c.event;
    EXPECT_EQ(data["level"].AsText(), "mine");
  }
}

TEST_F(AnalyticsTest, AttributionGoesByTokensIntoABoundedFile) {
  AdjustTracking adjust("app");
  for (auto [name, token] : {std::pair("buy_button", "b"),
                             {"buy_button", "x"},
                             {"revenue", "r"},
                             {"level_up_5", "5"},
                             {"level_25", "token"}}) {
    adjust.AddEventToken(name, token);
  }
  complaints.clear();
  for (const char* event : {"Buy Button", "level_25", "level_25"}) adjust.trackEvent(event, "", "");
  for (const char* level : {"5", "7"}) adjust.trackEvent("Current Level", "Level", level);
  adjust.trackCharge("4.99", {});
  EXPECT_TRUE(Journal("adjust").empty());
  adjust.Initialize();
  EXPECT_EQ(Column("adjust", "token"), "b,5,r,");
  EXPECT_EQ(std::ranges::count(complaints, '\n'), 2) << complaints;

  for (int i = 0; i < 13000; ++i) adjust.trackCharge("1", {});
  for (const char* ending : {".jsonl", ".old.jsonl"})
    EXPECT_LE(std::filesystem::file_size(adjust.JournalPath(ending)), JournalTracker::kMostBytes);
}

TEST_F(AnalyticsTest, EconomyMetricsOutliveAFailedSend) {
  CurrencyTracker tracker;
  auto track = [&](const char* event, int value) { tracker.trackEvent(event, "", Str(value)); };
  track("Spin Win A", 5);
  track("Periodic Credits", 900);
  track("Spin Spend A", 100);
  track("Free Spin Win A", 70);
  server.Set(Json::MakeMap({{"trouble", "error"}}));
  SystemClock::Advance(TimeSpan::Minutes(4));
  track("Spin Win A", 50);
  track("Spin Spend A", 100);  // while the batch is on its way
  ASSERT_TRUE(PlayUntil([&] { return !complaints.empty(); }));

  server.Set({});
  SystemClock::Advance(TimeSpan::Minutes(4));
  track("Out of Credits", 0);
  Json report = Reports("events", 1)[0];
  EXPECT_EQ(report["data"]["Spin Spend A"].AsInt(), 200);
  EXPECT_EQ(report["data"]["Spin Win A"].AsInt(), 55);
  EXPECT_EQ(report["weighted_data"].Size(), 3u);
  EXPECT_EQ(report["weighted_data"]["Weighted Spin RTP A"]["f_amount"].AsFloat(), 0.5f);
  EXPECT_EQ(report["weighted_data"]["Plays From Bonus to OOC"]["amount"].AsInt(), 2);
  EXPECT_FALSE(report.Has("economy"));
}

TEST_F(AnalyticsTest, APlayersErrorOnlyMarksTheInstall) {
  Object::Make("Errors")->Add<ErrorReporter>();
  Log::Warning("harmless");
  Frame::Step();
  EXPECT_FALSE(Preferences::Has("corvane_crashed"));
  Log::Error("broken");
  Frame::Step();
  EXPECT_EQ(Preferences::GetInt("corvane_crashed"), 1);
  EXPECT_EQ(Reports("errors", 0).Size(), 0u);
}

TEST_F(AnalyticsTest, TheStaffReportFiveDifferentErrorsFromAnyThread) {
  CompanyDevices::ReturnType(true);
  Object::Make("Errors")->Add<ErrorReporter>();
  std::thread([] {
    for (int number : {1, 1, 2, 3, 4, 5, 6}) Log::Error(Str("fault ", number));
  }).join();
  Json reports = Reports("errors", 5);
  ASSERT_EQ(reports.Size(), 5u);
  Json fullest = std::ranges::max(reports.Items(), {},
                                  [](const Json& report) { return report["errorLog"].Size(); });
  ASSERT_EQ(fullest["errorLog"].Size(), 5u);
  std::string last = fullest["errorLog"][4]["exception"].AsText();
  EXPECT_TRUE(last.starts_with("[DEV]") && last.ends_with("fault 5")) << last;
}

TEST_F(AnalyticsTest, TheStaffEnterTheirBuildInTheRegistry) {
  setenv("SKARNHOLT_SERVER", server.url.c_str(), 1);
  AppConfigs::Reload();
  CompanyDevices::ReturnType(true);
  SdkVersionsTracker::Instance()->Init();
  NotificationCenter::PostNotification(
      nullptr, kAdSdkInitialized,
      {{"version", std::string("2")}, {"networks", Json::MakeMap({{"House", "1"}})}});
  SdkVersionsTracker::Instance()->TrackingRequest();
  Json sdks = Reports("builds", 1)[0]["sdks"];
  EXPECT_EQ(sdks["House"].AsText() + sdks["MaxSdk"].AsText(), "12");
}

}  // namespace

#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/phone/links/DeeplinkComponent.h"
#include "game/tracking/EventCalculators.h"
#include "game/tracking/LogStash.h"
#include "game/tracking/TrackingComponent.h"
#include "tests/game/app/AppTest.h"
#include "tests/game/tracking/TrackedEvents.h"

namespace {

using TrackingTest = AppTest;

struct NotingTracker : Tracker {
  NotingTracker() { TrackerManager::addTracker(this); }
  void trackEvent(std::string_view event, Json& data) override {
    if (event == "Fails") throw std::runtime_error("no service");
    noted += Str(event, " ");
    data.Set("seen", true);
  }
  void trackEvent(std::string_view event, std::string_view, std::string_view value) override {
    noted += Str(event, "=", value, " ");
  }
  std::string noted;
};

TEST_F(TrackingTest, ABackEndHearsWhatItListensToAndStopsNoOther) {
  NotingTracker first;
  TrackedEvents second;
  TrackerManager::addTracker(&first);
  for (const char* event : {"Whole", "Fails"}) first.AddEvent(event);
  first.AddEvent("Level", "Number");
  first.AddEvent("Level", "Other");
  first.AddEvent(Tracker::Pattern{"^Spin "}, "Amount");

  for (const char* event : {"Whole", "Unheard", "Level", "Fails"}) TrackerManager::track(event);
  TrackerManager::track("Level", "Number", 5);
  for (const char* event : {"Spin Win", "Free Spin Win", "Spin Win"})
    TrackerManager::trackOnce(event, "Amount", "7");
  EXPECT_EQ(first.noted, "Whole Level=5 Spin Win=7 ");
  EXPECT_TRUE(second.last["Whole"].Has("seen"));
  EXPECT_EQ(second.count["Fails"], 1);
  EXPECT_EQ(first.EventCounter().at("Whole"), 0);

  CompanyDevices::ReturnType(true);
  TrackerManager::track("Whole");
  CompanyDevices::SwitchDevice();
  TrackerManager::track("Whole");
  EXPECT_EQ(first.EventCounter().at("Whole"), 1);
}

TEST_F(TrackingTest, CachedEventsWaitForAFlush) {
  TrackedEvents events;
  auto cache = [](const char* event) {
    TrackerManager::track(event, {}, TrackerManager::CacheEvent::Yes);
  };
  cache("Dropped");
  TrackerManager::flush();
  TrackerManager::clearCache();
  Wait(1);
  for (const char* event : {"A", "B"}) cache(event);
  Wait(1);
  EXPECT_TRUE(events.count.empty());
  for (int twice = 0; twice < 2; ++twice) TrackerManager::flush();
  Wait(1);
  EXPECT_EQ(events.count, (std::map<std::string, int>{{"A", 1}, {"B", 1}}));
}

TEST_F(TrackingTest, AStashKeepsTheNewestTwenty) {
  for (int i = 0; i < 22; ++i) LogStash::Stash("S", "E", Json::MakeMap({{"a", "1"}, {"b", 2}}));
  EXPECT_EQ(LogStash::GetStash("S")->back().index, 3);
  EXPECT_EQ(LogStash::GetStash("S")->front().ToString(),
            R"(22) [ff0000]E[-] with: [00ff00]{"a":"1", "b":2}[-])");
}

TEST_F(TrackingTest, CalculatorsKeepTotalsAndDailyAverages) {
  for (int twice = 0; twice < 2; ++twice) AggregateEventCalculator("n").Calculate(123456789.25_d);
  AggregateEventCalculator("n").Calculate(Decimal::Max());
  EXPECT_EQ(AggregateEventCalculator("n").Aggregate(), 246913578.5_d);
  EXPECT_TRUE(Contains(complaints, "Won't aggregate"));
  AggregateEventCalculator("n").Calculate(Decimal::Max(), true);
  EXPECT_EQ(AggregateEventCalculator("n").Aggregate(), Decimal::Max());

  SystemClock::Freeze(SystemClock::ToUtc(DateTime(2026, 3, 2)));
  for (int value : {4, 6}) {
    DailyAverageAggregateCalculator("posts").Calculate(value);
    SystemClock::Advance(TimeSpan::Hours(13));
  }
  EXPECT_EQ(DailyAverageAggregateCalculator("posts").Average(), 10);
  DailyAverageAggregateCalculator("posts").Calculate(2);
  EXPECT_EQ(DailyAverageAggregateCalculator("posts").Average(), 6);
}

TEST_F(TrackingTest, ALoginSaysWhatBroughtThePlayerAndTheEndWhyTheyLeft) {
  TrackedEvents events;
  AppComponent::All().push_back(std::make_unique<DeeplinkComponent>());
  auto login = [&](DeeplinkRequests link, bool hasReward) {
    DeeplinkComponent::Instance()->Requests() = link;
    TrackingComponent::TrackLogin(false, hasReward);
    const Json& start = events.last["Start Session"];
    return start["login_trigger"].AsText() + ":" + start["login_trigger_value"].AsText();
  };
  SystemClock::Freeze(DateTime(2026, 3, 2));
  EXPECT_EQ(login({}, false), "Organic:");
  EXPECT_EQ(login({}, true), "Deeplink:Currency_Reward");
  EXPECT_EQ(login({.scene = "Knight"}, true), "Deeplink:Knight");
  EXPECT_EQ(login({.notificationType = "4"}, true), "Push_Notification:4");
  EXPECT_EQ(events.count["Promo Opened TMR_default_saletype"], 2);
  EXPECT_EQ(events.count["Notification Opened 4"], 1);

  SystemClock::Advance(TimeSpan::Seconds(1234.6));
  TrackingComponent::CurrentIntent = AppPauseIntent::Ratings;
  TrackingComponent::TrackSession(true, false);
  EXPECT_EQ(events.last["End Session"]["Session Duration"].AsText(), "1,235");
  EXPECT_EQ(events.last["End Session"]["Intent"].AsText(), "Ratings");
  EXPECT_EQ(TrackingComponent::CurrentIntent, AppPauseIntent::None);
}

}  // namespace

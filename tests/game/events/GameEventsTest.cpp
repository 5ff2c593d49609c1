/*
 * Runs the game events manager against a local server and checks what it keeps, drops and
 * announces as answers and clocks change. A test publishes a list, waits until a listening
 * component has heard the matching notification, then asks the manager for its events. The
 * manager, the server and the device clock share one notion of time, so tests move the clock to
 * make events end or expire. Opening the manager again stands for a restart of the game; the
 * server and the stored preferences carry over.
 */
#include <set>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/events/GameEventsManager.h"
#include "game/net/JsonApiRequester.h"
#include "game/sync/ServerAwards.h"
#include "runtime/scene/Describe.h"
#include "tests/game/app/AppTest.h"
#include "tests/game/net/AskServer.h"
#include "tests/game/net/LocalServer.h"

namespace {

// Records what the manager announces, by notification name and in order of arrival. Describe and
// OnCreated both walk kHeard, so a name added there is both callable and observed.
class EventFeature : public Component {
 public:
  static void Describe(ClassTable<EventFeature>& t) {
    for (NoticeName name : kHeard) t.Call(name, &EventFeature::Hear);
  }
  void OnCreated() override {
    for (NoticeName name : kHeard) NotificationCenter::AddObserver(this, name);
  }
  void Hear(const Notification& notice) { heard[notice.name].push_back(notice.data); }
  std::map<std::string, std::vector<NotificationData>> heard;

 private:
  static constexpr NoticeName kHeard[] = {kGameEventDataReceived, kGameEventDataPutResponse,
                                          kGameEventDataDownloaded, kAddEventCurrency};
};
REGISTER_COMPONENT(EventFeature, Component)

class GameEventsTest : public AppTest {
 protected:
  GameEventsTest() {
    JsonApiRequester::Instance() = JsonApiRequester(server.url);
    Open();
  }
  void Open() {
    // Nothing is open on the first call. Later the old manager is destroyed and a frame passes
    // before its successor is made. The listener comes before the manager so that it misses
    // nothing, and it is a new one each time, so its counts start again from zero.
    if (events) events->Owner()->Destroy();
    Frame::Step();
    feature = Object::Make("Feature")->Add<EventFeature>();
    events = Object::Make("Events")->Add<GameEventsManager>();
  }
  void Publish(const char* descriptions) {
    server.Set(Json::MakeMap({{"game_events", Json::Parse(descriptions)}}));
  }
  // Notifications pile up in heard, so a test that waits for a second answer asks for two in all,
  // not for one more.
  bool Hears(const char* name, std::size_t times = 1) {
    return PlayUntil([&] { return feature->heard[name].size() >= times; }, 5000);
  }

  LocalServer server;
  Ref<GameEventsManager> events;
  Ref<EventFeature> feature;
};

// Times are seconds from now: event 2 began 5 seconds ago, ends in 100 and expires in 200. Several
// of the other entries are malformed on purpose, and one bad entry must not cost the list its good
// ones.
TEST_F(GameEventsTest, EventsAreMergedFollowTheClockAndExpire) {
  Publish(R"([{"id": 1, "type": "A", "enable": false}, {"id": 2, "type": "A", "name": "Two",
              "start": -5, "end": 100, "expire": 200}, {"id": 3, "type": "A"}, {"type": "B"}, 7,
              {"id": 6, "type": "B", "dlc": {"path": "fair", "name": "../../home"}},
              {"id": 4, "type": "B", "end": "soon"}, {"id": 5, "type": "B", "dlc": "[]"}])");
  ASSERT_TRUE(Hears(kGameEventDataReceived));
  EXPECT_EQ(events->getActiveEvents().size(), 3u);
  EXPECT_TRUE(Contains(complaints, "Unable to parse Game Event"));
  GameEventRef event = events->getEvent("A", GameEventPhase::Running);
  ASSERT_EQ(event->id, 2);

  // Its end is the moment to ask again.
  Publish(R"([{"id": 2, "type": "A", "data": "{\"won\": 1}"}])");
  Wait(1.1f);
  // 150 seconds lie past the end at 100 but before the expiry at 200, so the event is still held,
  // as Ended. The new answer has no name for it, and "Two" stays while the data is filled in.
  SystemClock::Advance(TimeSpan::Seconds(150));
  ASSERT_TRUE(Hears(kGameEventDataReceived, 2));
  EXPECT_EQ(event->getPhase(), GameEventPhase::Ended);
  EXPECT_EQ(event->name + event->eventDataJson, "Two{\"won\": 1}");
  // Now 250 seconds have passed, beyond the expiry at 200. Event 3 takes over although the second
  // answer did not list it: absence alone removes nothing.
  SystemClock::Advance(TimeSpan::Seconds(100));
  Wait(1.1f);
  EXPECT_EQ(events->getEvent("A")->id, 3);
}

TEST_F(GameEventsTest, StaffWhoShiftTheClockSeeAnEventEnd) {
  Publish(R"([{"id": 1, "type": "A", "start": -5, "end": 100, "expire": 900}])");
  ASSERT_TRUE(Hears(kGameEventDataReceived));
  Wait(1.1f);
  CompanyDevices::ReturnType(true);
  // Only the game's own time moves past the end at 100. The server still publishes the same event
  // as running, and its answer must not bring it back from Ended.
  DateTimeCheat::AddSeconds(150, false);
  ASSERT_TRUE(Hears(kGameEventDataReceived, 2));  // the server knows nothing of that
  EXPECT_EQ(events->getEvent("A")->getPhase(), GameEventPhase::Ended);
  DateTimeCheat::ResetDate();
  CompanyDevices::ReturnType(false);
}

TEST_F(GameEventsTest, AnEventWaitsForItsBundle) {
  server.AddFile("fair/v0/lights/manifest.json", "[]");
  // Version 0 makes the bundle's folder "fair/v0", where the file above was put. Event B names a
  // bundle the server does not have, so it is never handed out.
  GameEventsManager::DLC_Version.Replace([] { return 0; });
  Publish(R"([{"id": 1, "type": "A", "dlc": "{\"path\": \"fair\", \"name\": \"lights\"}"},
              {"id": 2, "type": "B", "dlc": "{\"path\": \"fair\", \"name\": \"none\"}"}])");
  ASSERT_TRUE(Hears(kGameEventDataDownloaded));
  EXPECT_TRUE(events->getEvent("A")->downloadedBundle);
  EXPECT_FALSE(events->getEvent("B"));
}

TEST_F(GameEventsTest, TheListOutlivesARestartUnlessTheClockWasSetBack) {
  Publish(R"([{"id": 1, "type": "A", "machine": "Knight"}, {"id": 2, "type": "B"}])");
  ASSERT_TRUE(Hears(kGameEventDataReceived));
  events->OnAppQuit();
  Publish("[]");
  // A positive number sets the clock back before the manager opens again. The server's list is
  // empty by now, so whatever events turn up come from the preferences.
  auto restart = [&](int secondsBack) {
    SystemClock::Advance(TimeSpan::Seconds(-secondsBack));
    Open();
    AwardSlots::AddTicketsToAllEvents(4);
    Wait(2.5f);
    return Str(events->getActiveEvents().size(), " events, ",
               feature->heard[std::string(kAddEventCurrency)].size(), " gifts");
  };
  // Five seconds back are tolerated. The tickets are announced once, not once for each of the two
  // events.
  EXPECT_EQ(restart(5), "2 events, 1 gifts");
  EXPECT_EQ(events->getEvent("A")->machineName, "Knight");
  EXPECT_EQ(restart(60), "0 events, 0 gifts");

  std::string stored = Preferences::GetText("GameEventsDataV2");
  // Renames the last "me" key to one of equal length, which spoils a single entry while the text
  // remains valid JSON.
  Preferences::Set("GameEventsDataV2", stored.replace(stored.rfind("\"me\""), 4, "\"xx\""));
  // A negative number moves the clock forward: -5 - 60 + 100 puts it about 35 seconds after the
  // quit, so the list is accepted again. The spoiled entry is dropped, the other survives, and the
  // stored text is gone afterwards.
  EXPECT_EQ(restart(-100), "1 events, 1 gifts");
  EXPECT_FALSE(Preferences::Has("GameEventsDataV2"));
}

TEST_F(GameEventsTest, WhatWasAnnouncedAYearAheadHidesNoEventOfToday) {
  constexpr TimeSpan kYear = TimeSpan::Days(365);
  auto publish = [&](int id, TimeSpan ahead) {
    const Json event = Json::MakeMap({{"id", id}, {"type", "A"}, {"start", -5}, {"end", 900}});
    server.Set(Json::MakeMap({{"game_events", Json::MakeList({event})},
                              {"time_shift", static_cast<int>(ahead.TotalSeconds())}}));
  };
  // Server and device both move a year ahead, so the event is current to both when it is stored at
  // the quit.
  publish(1, kYear);
  SystemClock::Advance(kYear);
  ASSERT_TRUE(Hears("OnGameEventDataReceived"));
  events->OnAppQuit();

  publish(2, {});
  // Back in the present, the stored list is a year ahead of the clock. One run may pass without
  // events, but the next must get today's. Each Open brings a new listener, so Hears below counts
  // the last run alone.
  SystemClock::Advance(-kYear);
  Open();
  Wait(2.5f);  // this run has no events
  Open();
  ASSERT_TRUE(Hears("OnGameEventDataReceived"));
  EXPECT_EQ(events->getEvent("A")->id, 2);
}

TEST_F(GameEventsTest, TheCalendarAlwaysHasAReleaseAndBesideItOneEventAtMost) {
  std::string player =
      AskServer("POST", "/api/users", Json::MakeMap({{"device", "d"}}))["user"]["id"].AsText();
  ASSERT_TRUE(Hears(kGameEventDataReceived));  // later, it would bring another week's release
  std::set<std::string> types;
  for (int day = 0; day <= 15; ++day) {
    // Day 0 is asked without a shift, each later day one minute past its full number of days: day
    // 1 is 86,460 seconds ahead.
    server.Set(
        Json::MakeMap({{"time_shift", day * 86400 + (day > 0) * 60}, {"release_events", true}}));
    Json answer = AskServer("GET", "/api/game_events");
    int releases = 0, others = 0;
    for (const Json& event : answer["game_events"].Items()) {
      types.insert(event["type"].AsText());
      EXPECT_LE(event["start"].AsInt(), 0);
      // Types are collected before this line, so the four expected at the end include events that
      // are skipped here or have already ended.
      if (event["type"] == "LeagueExclusiveMachines" || event["end"].AsInt() <= 0) continue;
      ++(event["type"] == "ReleaseEvent" ? releases : others);
      if (event["type"] != "ReleaseEvent") continue;

      // Emptied so that index 0 below is the answer to this very update and not to one of an
      // earlier day.
      feature->heard.clear();
      events->PutUpdate(event["id"].AsInt(),
                        Json::MakeMap({{"user_id", player}, {"myFortuneLevel", 250}}));
      ASSERT_TRUE(Hears(kGameEventDataPutResponse));
      EXPECT_EQ(feature->heard[std::string(kGameEventDataPutResponse)][0].Get<std::string>("type"),
                "ReleaseEvent");
      const auto& known = events->getActiveEvents();
      auto release = std::ranges::find(known, event["id"].AsInt(), &GameEventV2::id);
      Json data = Json::Parse((*release)->eventDataJson);
      EXPECT_EQ(data["leaderBoard"][0]["m_id"].AsText(),
                feature->heard[std::string(kGameEventDataPutResponse)][0].Get<std::string>("m_id"));
      // The board marks players by m_id, which the response tells its own player; the user id
      // itself must not show up in data that goes to everyone.
      EXPECT_FALSE(Contains(data.Write(), player));
    }
    EXPECT_EQ(releases, 1) << day;
    EXPECT_LE(others, day == 0 ? 0 : 1) << day;
  }
  EXPECT_EQ(types.size(), 4u);
}

}  // namespace

#include "core/Text.h"
#include "game/app/bus/FD.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/data/JsonDictionary.h"
#include "game/app/data/Localization.h"
#include "game/app/singletons/DefaultHandler.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/app/time/AsyncExecution.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/app/time/FrameSkipper.h"
#include "game/app/time/GameThreadingHandler.h"
#include "game/app/time/Timer.h"
#include "platform/Device.h"
#include "platform/LocalFile.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"
#include "tests/game/app/AppTest.h"

namespace {

constexpr Notice<int> kRing{"OnRing", "times"};
std::string heard;

class Listener : public Component {
 public:
  static void Describe(ClassTable<Listener>& t);
  void OnRing(const Notification& notice) {
    heard += Str(tag, notice.Get(kRing, 1), " ");
    if (friendToInvite) NotificationCenter::AddObserver(friendToInvite, kRing);
  }
  std::string tag;
  Ref<Listener> friendToInvite;
};
REGISTER_COMPONENT(Listener, Component)
void Listener::Describe(ClassTable<Listener>& t) { t.Call(kRing, &Listener::OnRing); }

Listener* MakeListener(std::string tag) {
  Listener* listener = Object::Make(tag)->Add<Listener>();
  listener->tag = tag;
  NotificationCenter::AddObserver(listener, kRing);
  return listener;
}

class Kiosk : public SceneSingleton<Kiosk> {};
REGISTER_COMPONENT(Kiosk, Component)

class Cashier : public DefaultHandler<Cashier> {
 public:
  void AwakeLogic() override { ++awoken; }
  int awoken = 0;
};
REGISTER_COMPONENT(Cashier, Component)

class Club : public Component, public IFeature {
 public:
  bool IsAvailable() const override { return open; }
  int Members(int least) {
    if (least < 0) throw std::runtime_error("nobody");
    return least + 2;
  }
  bool open = true;
};
REGISTER_COMPONENT(Club, Component)

using NotificationCenterTest = AppTest;
using SingletonTest = AppTest;
using TimingTest = AppTest;
using FeatureDelegatorTest = AppTest;
using JsonDictionaryTest = AppTest;
using LocalizationTest = AppTest;

TEST_F(NotificationCenterTest, CallsLivingObserversInOrderOnceEach) {
  heard.clear();
  Listener* a = MakeListener("A");
  Listener* b = MakeListener("B");
  Listener* c = MakeListener("C");
  NotificationCenter::AddObserver(a, kRing);
  NotificationCenter::PostNotification({nullptr, std::string(kRing), {{"times", "3"}}});
  EXPECT_EQ(heard, "A3 B3 C3 ");

  heard.clear();
  NotificationCenter::RemoveObserver(c, kRing);
  a->friendToInvite = c;  // hears the next post, not this one
  b->SetActive(false);
  NotificationCenter::PostNotification(nullptr, kRing, std::nullopt);
  EXPECT_EQ(heard, "A1 ");
  b->Owner()->DestroyNow();
  NotificationCenter::PostNotification(nullptr, kRing, std::nullopt);
  EXPECT_EQ(heard, "A1 A1 C1 ");

  heard.clear();
  Listener* neighbour = a->Owner()->Add<Listener>();
  neighbour->tag = "N";
  NotificationCenter::AddObserver(neighbour, kRing);
  NotificationCenter::PostNotification(nullptr, kRing, std::nullopt);
  EXPECT_EQ(heard, "A1 N1 C1 ") << "two observers on one object";
  EXPECT_EQ(complaints, "");
}

TEST_F(SingletonTest, ASecondOfASceneGoesAndAMissingHandlerIsMade) {
  EXPECT_EQ(Kiosk::Instance(), nullptr);
  Kiosk* first = Object::Make("First")->Add<Kiosk>();
  Ref<Object> second = Object::Make("Second");
  second->Add<Kiosk>();
  Frame::Step();
  EXPECT_EQ(Kiosk::Instance(), first);
  EXPECT_FALSE(second);

  Cashier* cashier = Cashier::Instance();
  EXPECT_EQ(cashier->Name(), "[HANDLER] Cashier (self-generated)");
  EXPECT_EQ(Cashier::Instance(), cashier);
  EXPECT_EQ(cashier->awoken, 1);
  Frame::Quit();
  cashier->Owner()->DestroyNow();
  EXPECT_EQ(Cashier::Instance(), nullptr);
}

TEST_F(TimingTest, SkipperRunsFirstAndThenEveryFewFrames) {
  auto* skipper = Object::Make("Skipper")->Add<FrameSkipper>();
  skipper->framesToSkip = 3;
  std::string frames;
  int frame = 0;
  skipper->updateLogic.Add(skipper, [&] { frames += Str(frame, " "); });
  for (frame = 1; frame <= 8; ++frame) Frame::Step();
  EXPECT_EQ(frames, "1 4 7 ");
}

TEST_F(TimingTest, TimerTicksPausesAndStops) {
  auto* timer = Object::Make("Timer")->Add<Timer>();
  std::string ticks;
  timer->onTimerUpdate.Add(timer, [&] { ticks += Str(timer->TotalSeconds(), " "); });
  timer->onTimerStop.Add(timer, [&] { ticks += "stop "; });
  timer->SetupTimer(5, 2);
  timer->StartTimer();
  Wait(2.5f);
  timer->PauseTimer();
  Wait(10);
  EXPECT_EQ(ticks, "5 3 ");
  timer->StartTimer();
  Wait(5);
  EXPECT_EQ(ticks, "5 3 3 1 stop 0 ");
}

TEST_F(TimingTest, LaterWorkRunsUnlessItsOwnerOrTheSceneIsGone) {
  std::string done;
  Object* owner = Object::Make("Owner");
  AsyncExecution::Async([&] { done += "now "; }, 0);
  AsyncExecution::Async(owner, [&] { done += "owned "; }, 0.2f);
  AsyncExecution::Async([&] { throw std::runtime_error("on purpose"); }, 0.1f);
  AsyncExecution::Async([&] { done += "late "; }, 0.3f);
  EXPECT_EQ(done, "");
  Frame::Step();
  EXPECT_EQ(done, "now ");
  owner->DestroyNow();
  Wait(0.25f);
  AsyncExecution::HaltActions();
  Wait(1);
  EXPECT_EQ(done, "now ");
  EXPECT_TRUE(Contains(complaints, "on purpose"));
}

TEST_F(TimingTest, BatchesWrapTheRestToTheFirstFrames) {
  auto* runner = Object::Make("Runner")->Add<Timer>();
  std::vector<std::string> frames(4);
  std::size_t frame = 0;
  RoutineHandle all = runner->Start(AsyncExecution::MultiAsync<int>(
      {0, 1, 2, 3, 4, 5, 6}, [&](int i) { frames[frame] += Str(i); }, 3));
  for (frame = 1; frame < 4; ++frame) {
    EXPECT_TRUE(all.IsRunning());
    Frame::Step();
  }
  EXPECT_EQ(frames, (std::vector<std::string>{"0126", "345", "", ""}));
  EXPECT_FALSE(all.IsRunning());
}

TEST_F(TimingTest, QueuedTasksRunOneByOneThoughOneFails) {
  std::string done;
  GameThreadingHandler::Execute([&] { done += "a"; });
  GameThreadingHandler::Execute([] { throw std::runtime_error("on purpose"); }, {},
                                [&](std::exception_ptr) { done += "!"; });
  GameThreadingHandler::Execute([&] { done += "b"; }, [&] { done += "+"; });
  Frame::Step(2);
  EXPECT_EQ(done, "a");
  Frame::Step(4);
  EXPECT_EQ(done, "a!b+");
}

TEST_F(FeatureDelegatorTest, AnswersTheDefaultWheneverTheFeatureCannot) {
  auto ask = [](FD::Arguments arguments) {
    return FD::Execute<int>("Club", "Members", 7, arguments);
  };
  EXPECT_EQ(ask({1}), 7);
  Club* club = Object::Make("Club")->Add<Club>();
  FD::RegisterManager(club).Action("Members", &Club::Members);
  std::string results;
  FD::AddListener<int>("Club", "Members", club, [&](int members) { results += Str(members, " "); });
  EXPECT_EQ(ask({1}), 3);
  EXPECT_EQ(ask({}), 7);
  EXPECT_EQ(ask({1, 2}), 7);
  EXPECT_EQ(ask({-1}), 7);
  EXPECT_EQ(FD::Execute<std::string>("Club", "Members", "none", {2}), "none");
  EXPECT_EQ(results, "3 4 ");

  FD::ApplyFeatures(Json::Parse(R"({"amb": 1, "Club": {"a": {"v": 99999}}})"));
  EXPECT_EQ(ask({1}), 7);
  FD::ApplyFeatures(Json::Parse(R"({"Club": {"i": {"v": 99999}}})"));
  EXPECT_EQ(ask({1}), 3);
  club->open = false;
  EXPECT_EQ(ask({1}), 7);
  club->open = true;
  club->Owner()->DestroyNow();
  EXPECT_EQ(ask({1}), 7);
}

TEST_F(JsonDictionaryTest, ReadsWhatFitsAndDefaultsTheRest) {
  JsonDictionary d = Json::Parse(
      R"json({"whole": 12.0, "half": 12.5, "none": null, "text": "TRUE", "one": "1", "empty": "",
          "debt": "(5)", "big": 7000000000, "map": {"a": {"b": 4}}, "time": 86401,
          "later": 2147483648})json");
  EXPECT_EQ(d.getInt("whole", 7), 12);
  for (const char* key : {"half", "none", "text", "big", "missing"}) {
    EXPECT_EQ(d.getInt(key, 7), 7) << key;
  }
  EXPECT_TRUE(d.getBool("text"));
  EXPECT_TRUE(d.getBool("half"));
  EXPECT_FALSE(d.getBool("one"));
  EXPECT_EQ(d.getSafeString("empty", "x"), "x");
  EXPECT_EQ(d.getString("empty", "x"), "");
  EXPECT_EQ(d.getDecimal("debt"), -5);
  EXPECT_EQ(d.getDecimal("big"), Decimal(7000000000));
  EXPECT_EQ(d.getEpochInUTC("time"), DateTime(1970, 1, 2, 0, 0, 1));
  EXPECT_EQ(d.getEpochInUTC("later"), DateTime(2038, 1, 19, 3, 14, 8));  // than an int can tell
  EXPECT_TRUE(d.getJsonDictionary("missing").IsNone());
  EXPECT_FALSE(d.getJsonDictionary("text").IsNone());
  JsonDictionary part = d.getJsonDictionary("map").getJsonDictionary("a");
  d = {};
  EXPECT_EQ(part.getInt("b"), 4);  // outlives the whole
  EXPECT_EQ(JsonDictionary::TotalSeconds(DateTime(1970, 1, 1) - TimeSpan::Seconds(0.5)), 0);
}

TEST_F(LocalizationTest, FillsInTheCurrencyAndFallsBackToDefaults) {
  Localization::SetCurrentLanguage("en");
  Localization::setLocalizedCurrency("Coins");
  EXPECT_EQ(Localization::Localize("no such key", "#currency_l, not #currency"),
            "coins, not #currency");
  EXPECT_EQ(Localization::Localize("no such key", "1 #currency_s of #currency"), "1 Coin of Coins");
  EXPECT_EQ(Localization::Localize(" no such key ", "", true), "no such key_singular");
  Localization::SetCurrentLanguage("Nowhere");
  EXPECT_EQ(Localization::Localize("Coins", "?"), "?");
  EXPECT_FALSE(Preferences::Has("Language"));
  Localization::setLocalizedCurrency("Coins");
  Localization::SetCurrentLanguage("en");
  EXPECT_EQ(Localization::Localize("Coins", "?"), "Coins");
  EXPECT_EQ(Localization::Localize("no such key", "1 #currency_s"), "1 Coin");
}

TEST_F(LocalizationTest, WhatATranslationLacksIsShownInEnglish) {
  const std::string folder = Device::DataFolder() + "/translated";
  LocalFile::Write(folder + "/Common.txt", "Coins = Münzen");
  Resources::Mount(folder, "texts/xx");
  Localization::SetCurrentLanguage("xx");
  EXPECT_EQ(Localization::Localize("Coins"), "Münzen");
  EXPECT_EQ(Localization::Localize("settings_upper"), "SETTINGS");
  EXPECT_EQ(Localization::Localize("covers_lines"), "LINES");  // of a machine
  Resources::Forget();
  Localization::SetCurrentLanguage("en");
}

TEST(ClockTest, OnlyTheStaffCanShiftIt) {
  Preferences::Open("");
  SystemClock::Freeze(DateTime(2024, 3, 7, 18, 5, 9));
  CompanyDevices::ReturnType(false);
  DateTimeCheat::AddDays(2, false);
  EXPECT_EQ(DateTimeCheat::UtcNow(), DateTime(2024, 3, 7, 18, 5, 9));
  EXPECT_EQ(DateTimeCheat::GetSimulatedUTCDateTime(), DateTime(2024, 3, 9, 18, 5, 9));
  CompanyDevices::ReturnType(true);
  EXPECT_EQ(DateTimeCheat::UtcNow(), DateTime(2024, 3, 9, 18, 5, 9));
  DateTimeCheat::AddSeconds(2147483647, false);
  EXPECT_GT(DateTimeCheat::UtcNow(), DateTime(2090, 1, 1));
  DateTimeCheat::ResetDate();
  CompanyDevices::ReturnType(false);
  SystemClock::Thaw();
}

TEST(ConfigTest, ThePlayersOwnServerGoesBeforeTheOneOfTheHouse) {
  unsetenv("SKARNHOLT_SERVER");
  AppConfigs::Reload();
  EXPECT_EQ(AppConfigs::Get().appConfig.ProductionServerURL, "http://127.0.0.1:1");
  setenv("SKARNHOLT_SERVER", "http://unix:/folder:", 1);
  AppConfigs::Reload();
  EXPECT_EQ(AppConfigs::Get().appConfig.ProductionServerURL, "http://unix:/folder:");
  const std::string settings = Device::DataFolder() + "/settings.json";
  ASSERT_TRUE(LocalFile::Write(settings, R"({"ProductionServerURL": "https://play.example"})"));
  setenv("SKARNHOLT_SETTINGS", settings.c_str(), 1);
  AppConfigs::Reload();
  EXPECT_EQ(AppConfigs::Get().appConfig.ProductionServerURL, "https://play.example");
}

TEST(ConfigTest, StoreKnowsItsProductsBothWays) {
  const AppConfigs& config = AppConfigs::Get();
  EXPECT_EQ(config.appConfig.gamePathName, "Skarnholt");
  ASSERT_GE(config.appConfig.EnabledScenes.size(), 3u);
  EXPECT_EQ(config.appConfig.EnabledScenes[1], "Generic_MainMenu");
  EXPECT_EQ(config.appConfig.Key("noAdsUpgrade"), std::nullopt);
  const StoreConfig& store = config.storeConfig;
  EXPECT_EQ(store.GetId(*store.GetSku("id_vault3")), "id_vault3");
  EXPECT_EQ(store.GetSkusBy(StoreConfig::Category::SUBS).size(),
            store.GetSkusBy(StoreConfig::Category::INAPP).size() + 1);
  EXPECT_EQ(store.GetOldStandardPackagePrefix(), "slots_");
  EXPECT_EQ(StoreConfig().GetOldStandardPackagePrefix(), "");
}

}  // namespace

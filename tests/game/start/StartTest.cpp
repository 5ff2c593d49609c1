#include <cstdlib>
#include <ctime>
#include <filesystem>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/leagues/LeaguesDataController.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/services/progress/ProgressWindows.h"
#include "game/start/SlotsApp.h"
#include "game/storage/KnobsModel.h"
#include "game/sync/ServerAwards.h"
#include "game/sync/ServerHandler.h"
#include "game/sync/ServerMessages.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "runtime/scene/Describe.h"
#include "tests/game/app/AppTest.h"
#include "tests/game/net/LocalServer.h"

namespace {

class Watcher : public Component {
 public:
  static void Describe(ClassTable<Watcher>& t);
  void OnCreated() override {
    Owner()->KeepAcrossLoads();
    NotificationCenter::AddObserver(this, {kDataReady, kServerSync, kServerFailed,
                                           kServerImportResponded, kServerImportFailed});
  }
  void OnDataReady() { ++ready; }
  void OnServerSync() { ++synced; }
  void OnServerFailed() { ++failed; }
  void OnServerImportResponded() { ++imported; }
  void OnServerImportFailed() { ++failed; }
  int ready = 0, synced = 0, failed = 0, imported = 0;
};
REGISTER_COMPONENT(Watcher, Component)
void Watcher::Describe(ClassTable<Watcher>& t) {
  t.Call(kDataReady, &Watcher::OnDataReady).Call(kServerSync, &Watcher::OnServerSync);
  t.Call(kServerFailed, &Watcher::OnServerFailed);
  t.Call(kServerImportResponded, &Watcher::OnServerImportResponded);
  t.Call(kServerImportFailed, &Watcher::OnServerImportFailed);
}

// Opens and closes the game on one device.
class StartTest : public AppTest {
 protected:
  StartTest() {
    std::filesystem::remove(file_);
    Connect("http://127.0.0.1:1");
  }
  static void Connect(const std::string& url) {
    JsonApiRequester::Instance() = JsonApiRequester(url);
  }
  Watcher* Open() {
    Frame::Reset();
    Preferences::Open(file_);
    auto* watcher = Object::Make("Watcher")->Add<Watcher>();
    Object::Make("App")->Add<SlotsApp>();
    return watcher;
  }
  // One more exchange with the server, to its end.
  static bool Sync(Watcher* watcher) {
    int before = watcher->synced + watcher->failed;
    ServerHandler::RequestDataFlush();
    return PlayUntil([&] { return watcher->synced + watcher->failed > before; });
  }

  std::string file_ = std::string(std::getenv("HOME")) + "/save";  // the test's own
};

TEST_F(StartTest, WithoutAServerDataAreReadyAfterEightyFramesAndAgainInEachScene) {
  auto secondsOfWork = [] {  // of this thread, whatever else keeps the computer busy
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
  };
  const double began = secondsOfWork();
  Watcher* watcher = Open();
  Frame::Step(79);
  EXPECT_EQ(watcher->ready, 0);
  Frame::Step();
  EXPECT_EQ(watcher->ready, 1);
  EXPECT_LT(secondsOfWork() - began, 2);  // with sanitizers; a release takes a few milliseconds

  Frame::Step(120);
  TMRWrapper::LoadLevel("Bar_MainMenu");
  EXPECT_EQ(GameLevelLoadLogic::LoadedLevel(), "Generic_MainMenu");
  Frame::Step(2);  // the first scene since the start
  TMRWrapper::LoadLevel("Bar_Game");
  EXPECT_TRUE(GameLevelLoadLogic::InGame());
  Frame::Step(82);
  EXPECT_EQ(watcher->ready, 2);
  EXPECT_EQ(watcher->synced, 0);
}

TEST_F(StartTest, TheFirstTextsNameTheCurrency) {
  Localization::setLocalizedCurrency("");  // as in a new process
  Open();
  EXPECT_EQ(Localization::Localize("#currency"), "Coins");
}

TEST_F(StartTest, PlayerIsFoundAgainOnThisDeviceAndOnTheServer) {
  LocalServer server;
  Connect(server.url);
  Watcher* watcher = Open();
  Player& player = Player::Instance();
  EXPECT_EQ(player.id, " ");
  EXPECT_TRUE(player.isNew);
  ASSERT_TRUE(PlayUntil([&] { return watcher->synced > 0; }));
  std::string id = player.id;
  EXPECT_GT(id.size(), 10u);
  player.SetLevel(4);
  ASSERT_TRUE(Sync(watcher));
  player.AddCredits(1234, "Not Tracked");
  Decimal credits = player.credits();
  Frame::Quit();

  watcher = Open();
  EXPECT_EQ(player.id, id);
  EXPECT_EQ(player.credits(), credits);
  EXPECT_FALSE(player.isNew);

  // Another device takes the progress over by the codes.
  std::string support = player.support, link = player.linkCode;
  Preferences::Close();  // else it would be written anew
  std::filesystem::remove(file_);
  watcher = Open();
  player.uuid = "another";
  ASSERT_TRUE(PlayUntil([&] { return watcher->synced > 0; }));
  EXPECT_NE(player.id, id);
  EXPECT_EQ(player.level(), 1);
  ServerHandler::Instance()->importProgress(support, "wrong");
  ASSERT_TRUE(PlayUntil([&] { return watcher->failed > 0; }));
  EXPECT_EQ(player.level(), 1);
  ServerHandler::Instance()->importProgress(support, link);
  ASSERT_TRUE(PlayUntil([&] { return watcher->imported > 0; }));
  EXPECT_EQ(player.level(), 4);
  EXPECT_EQ(player.credits(), credits);
  EXPECT_EQ(player.properties.importedUserOldSupportId, support);
}

TEST_F(StartTest, AServerThatLostItsMemoryLearnsThePlayerAgain) {
  LocalServer first, second;
  Connect(first.url);
  Watcher* watcher = Open();
  ASSERT_TRUE(PlayUntil([&] { return watcher->synced > 0; }));
  Player& player = Player::Instance();
  player.SetLevel(9);
  player.AddCredits(777, "Not Tracked");
  Decimal credits = player.credits();
  std::string id = player.id;
  LeaguesDataController::SetPref_GuildId(7);

  Connect(second.url);
  for (int i = 0; i < 3; ++i) ASSERT_TRUE(Sync(watcher));
  EXPECT_EQ(watcher->failed, 1);
  ASSERT_TRUE(ServerMessages::First());  // that the club is gone, once
  ServerMessages::PopFirstMessage();
  EXPECT_FALSE(ServerMessages::First());
  EXPECT_NE(player.id, id);
  EXPECT_EQ(player.level(), 9);
  EXPECT_EQ(player.credits(), credits);
}

TEST_F(StartTest, AwardsNoticesAndSettingsArriveOnceAndOutliveARestart) {
  LocalServer server(Json::Parse(R"({
      "awards": [{"kind": "credits", "amount": 50000000000000000000}, {"amount": 7},
                 {"kind": "bonus_chances", "amount": 3},
                 {"kind": "credits", "amount": "many"},
                 {"kind": "vip_points", "amount": 70}, {"kind": "total_purchase", "amount": 1999},
                 {"kind": "total_purchase"}, {"kind": "vault", "amount": {}},
                 {"kind": "command", "amount": "{\"cmd\": \"Player\", \"mtd\": \"ZeroCredits\"}"}],
      "notices": [{"msg": "Hello", "ack": "CLOSE", "loc": "true"}, {"msg": "Bye"}],
      "knobs": {"gameplay": {"nrng_threshold": 200, "lvl_c": 2}, "vip": {"email": "x"}},
      "time_shift": 3600})"));
  Connect(server.url);
  Watcher* watcher = Open();
  ASSERT_TRUE(PlayUntil([&] { return watcher->synced > 0; }));
  ASSERT_TRUE(Sync(watcher));
  Frame::Step();
  EXPECT_NE(complaints.find("ProcessCommand failed"), std::string::npos);
  EXPECT_NEAR((ServerHandler::serverTime() - SystemClock::UtcNow()).TotalSeconds(), 3600, 5);

  Open();
  Player& player = Player::Instance();
  EXPECT_FLOAT_EQ(player.total_purchased, 19.99f);
  EXPECT_EQ(KnobsModel::negativeRNGThreshold(), 200);
  EXPECT_EQ(KnobsModel::rngPostUpdateSpins(), 30);
  EXPECT_TRUE(KnobsModel::SentSection("gameplay").getBool("dg_e"));  // built in, sent along
  EXPECT_EQ(KnobsModel::SentSection("sales_logic").getInt("android_reset_time"), 240);
  EXPECT_FALSE(Preferences::Has("vip"));
  EXPECT_EQ(Economy::LevelCurveEcon(), 2);

  ASSERT_EQ(ServerAwards::Awards().size(), 1u);
  EXPECT_EQ(ServerAwards::Awards().size(), 1u);
  EXPECT_EQ(player.properties.wheel_spins, 3);  // once, however often the list is read
  Decimal before = player.credits();
  std::string award = ServerAwards::Awards()[0].id;
  ServerAwards::CashOutAward(award);
  ServerAwards::CashOutAward(award);
  EXPECT_EQ(player.credits(), before + 50000000000000000000_d);

  ASSERT_TRUE(ServerMessages::First());
  EXPECT_EQ(ServerMessages::First()->Prompt, PromptType::CLOSE);
  EXPECT_TRUE(ServerMessages::First()->Localize);
  ServerMessages::PopFirstMessage();
  EXPECT_EQ(ServerMessages::First()->Message, "Bye");
  ServerMessages::PopFirstMessage();
  EXPECT_FALSE(ServerMessages::First());
}

TEST_F(StartTest, AServerThatIsBackIsFoundAtTheNextSceneChange) {
  Watcher* watcher = Open();
  ASSERT_TRUE(PlayUntil([&] { return watcher->failed > 0; }));
  LocalServer server;
  JsonApiRequester::Instance().SetServerURL(server.url);
  TMRWrapper::LoadLevel("Generic_MainMenu");
  EXPECT_TRUE(PlayUntil([&] { return watcher->synced > 0; }, 3000));
}

TEST_F(StartTest, ABadLineOrAnOldServerCostsNothing) {
  LocalServer server;
  Connect(server.url);
  Watcher* watcher = Open();
  ASSERT_TRUE(PlayUntil([&] { return watcher->synced > 0; }));
  Player& player = Player::Instance();
  player.SetLevel(9);
  player.AddCredits(777, "Not Tracked");
  Decimal credits = player.credits();
  for (const char* trouble : {"error", "malformed", "cut", "huge"}) {
    server.Set(Json::MakeMap({{"trouble", trouble}}));
    ASSERT_TRUE(Sync(watcher)) << trouble;
    EXPECT_EQ(player.credits(), credits) << trouble;
  }
  EXPECT_EQ(watcher->failed, 4);

  // A record that is behind, and values that are none of their kind.
  server.Set(Json::Parse(R"({"user": {"level": 2, "credits": "5", "experience_bind": [],
      "keys": "many", "troll": {}, "last_more_games": 7, "support": "11-22"},
      "knobs": "none", "awards": {"kind": 5}, "notices": [4]})"));
  ASSERT_TRUE(Sync(watcher));
  EXPECT_EQ(watcher->synced, 2);
  EXPECT_EQ(player.level(), 9);
  EXPECT_EQ(player.credits(), credits);
  EXPECT_EQ(player.support, "11-22");
}

}  // namespace

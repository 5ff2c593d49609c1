#include <gtest/gtest.h>

#include "game/engine/controller/SlotsEngine.h"
#include "game/events/GameEventsManager.h"
#include "game/jackpots/ProgressiveJackpot.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/sales/spin_event/SpinnersParadiseEventHandler.h"
#include "game/sales/vault/VaultEconomy.h"
#include "game/sales/weekend/VIPComplimentaryPerkWindow.h"
#include "game/sales/weekend/WeekendBenefitController.h"
#include "game/store/StoreViewUI.h"
#include "runtime/Preferences.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class ServerEvents : public testing::Test {
 protected:
  void TearDown() override { SystemClock::Thaw(); }

  // Starts the game, with the save of the start before, while the server runs this event.
  void StartWith(const char* type, int id, const Json& data) {
    server.Set(Json::MakeMap(
        {{"game_events", Json::MakeList({Json::MakeMap({{"id", id},
                                                        {"timestamp", id},
                                                        {"type", type},
                                                        {"start", -60},
                                                        {"end", 37'859},
                                                        {"data", data.Write()}})})}}));
    game.reset();
    game.emplace(WholeGame::Options{.server = server.url, .save = save.path});
    ASSERT_TRUE(PlayUntil([&] {
      auto* events = GameEventsManager::Instance();
      return events && events->getEvent(type) &&
             (Spinners()->IsAvailable() || WeekendBenefitController::IsThisActive());
    }));
    ASSERT_TRUE(game->EnterLobby());
  }
  bool Shows(const char* name) {
    bool found = game->WaitUntil([&] { return game->Find(name); });
    game->Wait(1);
    return found;
  }
  static SpinnersParadiseEventHandler* Spinners() {
    return SpinnersParadiseEventHandler::Instance();
  }
  static Json Goal(int spins) {
    Json goal = Json::MakeMap({{"rew", "2.5"}, {"req_spins", Str(spins)}});
    Json buckets = Json::MakeMap({{"A", goal}, {"B", goal}});
    return Json::MakeMap({{"economy", Json::MakeMap({{"android", buckets}})}});
  }

  struct SaveFolder {
    SaveFolder() {
      char pattern[] = "/tmp/events_save_XXXXXX";
      folder = mkdtemp(pattern);
      path = folder + "/preferences";
    }
    ~SaveFolder() { std::filesystem::remove_all(folder); }
    std::string folder, path;
  } save;
  LocalServer server;
  std::optional<WholeGame> game;
};

TEST_F(ServerEvents, AWeekendsBoostIsGrantedOnceForTheTimeThatIsLeft) {
  auto boostMinutes = [] {
    return TimedSalesHandler::GetRemainingTimeForLTO(SaleType::TimedSale13_VipStatusBoost)
        .TotalMinutes();
  };
  for (int start = 0; start < 2; ++start) {
    ASSERT_NO_FATAL_FAILURE(
        StartWith("WeekendBenefit", 7, Json::MakeMap({{"benefit_perk", "StatusBoost"}})));
    ASSERT_TRUE(Shows("WeekendBenefitPopup"));
    EXPECT_NEAR(boostMinutes(), 630, 5);
  }
  ASSERT_TRUE(game->Tap("StatusBoost/Status") && Shows("VipStatusBoostWindow"));
  ASSERT_TRUE(game->CloseWindows());
  EXPECT_FALSE(game->Find("BoostFace"));
  ASSERT_TRUE(game->Tap("WeekendFace") && Shows("WeekendBenefitPopup"));
  ASSERT_TRUE(game->Tap("StatusBoost/Go"));
  EXPECT_TRUE(game->WaitUntil(StoreViewUI::IsShowing));
}

TEST_F(ServerEvents, EachWeekendHasItsBenefitUntilItEnds) {
  game.emplace();
  ASSERT_TRUE(game->EnterLobby() && game->CloseWindows());
  SystemClock::Freeze(SystemClock::UtcNow());
  struct Case {
    const char *data, *panel, *timer;
    int seconds;
  };
  int run = 0;
  for (Case c : {Case{"", "VaultPurchases", "1:02:03:04", 93'784},
                 Case{R"({"benefit_perk": 3})", "LevelReward", "2:03:04", 7'384},
                 Case{R"({"benefit_perk": "OpenJackpot"})", "OpenJackpot", "03:04", 184},
                 Case{R"({"benefit_perk": "StatusBoost"})", "StatusBoost", "00:30", 30},
                 Case{R"({"benefit_perk": "Rain"})", "VaultPurchases", "00:30", 30}}) {
    SCOPED_TRACE(c.data);
    GameEventRef event = WeekendBenefitController::GetTestData();
    event->serverTimestamp = ++run;
    event->eventDataJson = c.data;
    event->timeEnd = SystemClock::UtcNow() + TimeSpan::Seconds(c.seconds);
    WeekendBenefitController::Instance()->Run(event);
    ASSERT_TRUE(Shows(Str("WeekendBenefitPopup/Content/", c.panel).c_str()));
    TakePicture(Str("weekend ", c.panel));
    EXPECT_EQ(game->Read("WeekendFace/Plate/Left"), c.timer);
    EXPECT_EQ(VaultEconomy::IsPlus50Percent(), Str(c.panel) == "VaultPurchases");
    EXPECT_EQ(ProgressiveJackpot::IsAvailableForTotalBet(1), Str(c.panel) == "OpenJackpot");
    EXPECT_FALSE(TimedSalesHandler::IsAnyTimedSaleActive());  // not a day for half a minute

    SystemClock::Advance(TimeSpan::Seconds(c.seconds));
    game->Wait(1.1f);
    EXPECT_FALSE(game->Find("WeekendBenefitPopup") || game->Find("WeekendFace"));
    EXPECT_FALSE(VaultEconomy::IsPlus50Percent());
  }
}

TEST_F(ServerEvents, TheComplimentaryPerkIsTheOneThatWasPicked) {
  game.emplace();
  ASSERT_TRUE(game->EnterLobby() && game->CloseWindows());
  auto* window = ConnectionlessPopupManager::EnableWindow<VIPComplimentaryPerkWindow>(1, true);
  ASSERT_TRUE(Shows("RightPerk") && game->Tap("RightPerk"));
  EXPECT_NE(window->leftSaleType, window->rightSaleType);
  ASSERT_TRUE(game->Tap("VIPComplimentaryPerkWindow/Buttons/First"));
  auto perks = TimedSalesHandler::GetAllActiveTimedSales();
  ASSERT_EQ(perks.size(), 1u);
  EXPECT_EQ(perks[0].saleType, window->rightSaleType);
  EXPECT_NEAR(TimedSalesHandler::GetRemainingTimeForLTO(perks[0]).TotalMinutes(), 60, 2);
}

TEST_F(ServerEvents, SpinsAreCountedOverARestartAndPaidOnce) {
  auto enterBehindTheCurtain = [&] {
    MachineStateManager_03::Instance()->RunLaunchLevelSequence("Age1");
    return game->WaitUntil(WholeGame::InMachine, 30) && game->WaitForTheCurtain();
  };
  auto spin = [&] {
    SlotsEngine::Instance()->debug.debugForceLoss = true;
    return game->Spin();
  };
  ASSERT_NO_FATAL_FAILURE(StartWith("SpinnersParadise", 5, Goal(2)));
  ASSERT_TRUE(enterBehindTheCurtain() && Shows("SpinnersParadisePopup/Content/Counting"));
  ASSERT_TRUE(game->CloseWindows() && spin());
  for (SpinType unpaid : {SpinType::FREESPIN, SpinType::BONUS, SpinType::RESPIN}) {
    SlotsEngine::Instance()->machine()->spinType = unpaid;
    Spinners()->Call("OnSpinEnded");
  }
  SlotsEngine::Instance()->machine()->spinType = SpinType::NORMAL;

  ASSERT_NO_FATAL_FAILURE(StartWith("SpinnersParadise", 5, Goal(2)));
  ASSERT_TRUE(game->CloseWindows() && Shows("ParadiseCard"));
  MachineButtonSliderController::Instance()->JumpTo(nullptr);
  game->Wait(1);
  TakePicture("spinners' card");
  ASSERT_TRUE(game->Tap("ParadiseCard") && Shows("SpinnersParadisePopup") && game->CloseWindows());
  EXPECT_EQ(game->Read("ParadiseCard/Bar/Count"), "1 / 2");
  ASSERT_TRUE(enterBehindTheCurtain());
  EXPECT_FALSE(game->Find("SpinnersParadisePopup"));
  ASSERT_TRUE(spin() && Shows("SpinnersParadisePopup/Content/Done"));
  TakePicture("spinners' reward");
  game->Press("Escape");  // it comes again
  ASSERT_TRUE(game->WaitUntil([] { return SlotsEngine::Instance()->IsIdle(); }));
  game->Wait(0.5f);
  ASSERT_TRUE(spin() && Shows("SpinnersParadisePopup/Content/Done"));

  Decimal before = Player::Instance().credits();
  ASSERT_TRUE(game->Tap("Done/Collect"));
  game->Tap("Done/Collect");
  ASSERT_TRUE(game->WaitUntil([&] { return !game->Find("SpinnersParadisePopup"); }));
  EXPECT_EQ(Player::Instance().credits() - before, Game::base199CreditPackSize() * 2.5_d);

  ASSERT_NO_FATAL_FAILURE(StartWith("SpinnersParadise", 5, Goal(2)));
  EXPECT_FALSE(Spinners()->ReadyToCollect() || game->Find("ParadiseCard"));
}

TEST_F(ServerEvents, AnEarnedRewardIsPaidToWhoComesBackAfterTheEvent) {
  ASSERT_NO_FATAL_FAILURE(StartWith("SpinnersParadise", 5, Goal(1)));
  ASSERT_TRUE(game->EnterMachine("Age1") && game->CloseWindows());
  SlotsEngine::Instance()->debug.debugForceLoss = true;
  ASSERT_TRUE(game->Spin() && Shows("SpinnersParadisePopup/Content/Done"));
  const Decimal before = Player::Instance().credits();
  server.Set(Json());
  for (int start = 0; start < 2; ++start) {
    game.reset();
    game.emplace(WholeGame::Options{.server = server.url, .save = save.path});
    ASSERT_TRUE(game->EnterLobby());
    game->Wait(2);
    EXPECT_EQ(Player::Instance().credits() - before, Game::base199CreditPackSize() * 2.5_d);
  }
}

TEST_F(ServerEvents, ARecordThatIsDamagedOrOfAnotherEventCountsFromNothing) {
  ASSERT_NO_FATAL_FAILURE(StartWith("SpinnersParadise", 5, Goal(300)));
  for (const char* record : {"[3", R"({"id": 4, "spins": 299, "eventCollected": true})"}) {
    Preferences::Set(SpinnersParadiseEventHandler::kRecordKey, record);
    ASSERT_NO_FATAL_FAILURE(StartWith("SpinnersParadise", 5, Goal(300)));
    EXPECT_TRUE(Spinners()->IsRunning());
    EXPECT_EQ(Spinners()->spinProgress, 0);
  }
}

}  // namespace

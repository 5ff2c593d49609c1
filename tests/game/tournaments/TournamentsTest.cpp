#include <gtest/gtest.h>

#include <ctime>

#include "game/app/bus/NotificationCenter.h"
#include "game/bonuses/multiplier/MultiplierWheelManager.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/jackpots/JackpotPanels.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/player/UnpaidPrize.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/store/StoreController.h"
#include "game/tournaments/lobby/GlobalTournamentResults.h"
#include "game/tournaments/machine/TournamentJackpotPopUp.h"
#include "game/tournaments/machine/UIBYOCTournamentHandler.h"
#include "game/tournaments/rules/BYOCTournamentManager.h"
#include "game/tournaments/rules/BYOCTourneyJackpot.h"
#include "game/tracking/Events.h"
#include "game/ui/layout/ScreenPlace.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "platform/plugins/ReminderSchedule.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/tracking/TrackedEvents.h"
#include "tests/game/whole/Features.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/SaveOfAKilledGame.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class Tournaments : public testing::Test {
 protected:
  using Manager = BYOCTournamentManager;
  static constexpr const char* kResult = "TournamentResultsPopUpWithRankings";

  void SetUp() override {
    SystemClock::Freeze(SystemClock::ToUtc(DateTime(2027, 3, 2, 14, 0, 30)));
  }
  void TearDown() override {
    game.reset();
    SystemClock::Thaw();
    std::filesystem::remove_all(folder);
  }

  // With the save of the start before.
  void Start(const char* templates = R"([["Cup", 600, 0, ["Stacked", "Knight"], "1000000",
                                          60, 60, 8, 0, 1000, 0, 0, 0, 0]])") {
    const TimeSpan shift = DateTime(2027, 3, 2, 12) - DateTime::FromUnix(std::time(nullptr));
    server.Set(Json::MakeMap({{"tournaments", Json::Parse(templates)},
                              {"game_events", Json::MakeList()},
                              {"time_shift", static_cast<int>(shift.TotalSeconds())}}));
    game.reset();
    game.emplace(WholeGame::Options{.server = server.url, .save = folder + "/save"});
    ASSERT_TRUE(game->EnterLobby());
    ASSERT_TRUE(PlayUntil([] { return !Manager::Instance()->getTournamentList().empty(); }));
  }
  void SitDown() {
    Start();
    game->SetLevel(12);
    ASSERT_TRUE(game->EnterMachine("Knight"));
    game->Wait(4);
    game->CloseWindows();
  }
  static TournamentRef Running() { return UIBYOCTournamentHandler::currentTornament(); }
  static Decimal Balance() { return Player::Instance().credits(); }
  static BYOCTourneyJackpot& Streak() { return *BYOCTourneyJackpot::get("Cup"); }

  // The field stands still, with so many ahead of the player.
  static void TakePlace(int place) {
    BYOCTournament& t = *Running();
    t.secondsTilBotsPlay = 100000;
    t.playerScore = 5000000;
    for (int i = 0; i < std::ssize(t.botList); ++i) {
      t.botList[i].score = 4950000 + (place - 1 - i) * 100000 - 1;
      t.botList[i].playsToMake = 0;
    }
  }
  // The game has begun anew, and the payment comes once there is no fault.
  void BuyAndPayAfterARestart(const char* button) {
    BillingPlugin::fault = BillingFault::StaysPending;
    EXPECT_TRUE(game->Tap(button) && Till::Confirm(*game));
    game->Wait(1);
    EXPECT_TRUE(game->CloseWindows() && game->EnterLobby());
    Start();
  }
  void FinishAt(int place, const char* window) {
    TakePlace(place);
    SystemClock::Advance(TimeSpan::Seconds(Running()->getSecondsLeft() + 1));
    ASSERT_TRUE(Shows(window));
  }
  bool Shows(const char* name) {
    bool found = game->WaitUntil([&] { return game->Find(name); });
    game->Wait(1.5f);
    return found;
  }

  std::string folder = [] {
    char pattern[] = "/tmp/tournaments_XXXXXX";
    return std::string(mkdtemp(pattern));
  }();
  LocalServer server;
  std::optional<WholeGame> game;
};

TEST_F(Tournaments, FromTheLobbysListToThePrize) {
  Start(R"("of the calendar")");
  game->Wait(5);
  game->CloseWindows();
  ASSERT_EQ(Manager::Instance()->getTournamentList().size(), 4u);
  TakePicture("Tournaments-Lobby");
  ASSERT_TRUE(game->Tap("OpenTournaments"));
  ASSERT_TRUE(Shows("GlobalTournamentLobby"));
  ASSERT_TRUE(game->Tap("Spread"));
  game->Wait(1.2f);
  TakePicture("Tournaments-List");
  const TournamentRef cup = Manager::Instance()->getTournamentList().front();
  const std::string listedPool = game->Read("GamePanel/Pool");
  ASSERT_TRUE(game->Tap("Logo2"));
  ASSERT_TRUE(game->WaitUntil(WholeGame::InMachine) && game->WaitForTheCurtain());
  EXPECT_EQ(LevelManager::currentLevelName(), cup->machineList[1]);
  EXPECT_FALSE(Game::tournamentMode);  // its spins are ordinary ones
  ASSERT_EQ(Running(), cup);
  EXPECT_EQ(listedPool, FormatNumber(cup->prize, "#,##0"));

  ASSERT_TRUE(game->Spin());
  EXPECT_EQ(cup->totalPlayerPaidSpins, 1);
  SystemClock::Advance(TimeSpan::Minutes(5));
  game->Wait(2);
  EXPECT_GT(cup->botList.front().score, 0);
  EXPECT_GT(cup->prize, 15000000);
  TakePlace(12);
  SystemClock::Advance(TimeSpan::Seconds(3));
  game->Wait(2);
  game->CloseWindows();
  TakePicture("Tournaments-HUD");
  ASSERT_TRUE(game->Tap("TournamentFace"));
  game->Wait(0.5f);
  ASSERT_TRUE(game->Tap("ShowPrizes"));
  game->Wait(0.5f);
  TakePicture("Tournaments-Standings");
  EXPECT_EQ(game->Read("Lower/Who"), "YOU");
  game->Press("Escape");  // puts the standings away, and stays in the machine
  game->Wait(1);
  ASSERT_FALSE(game->Find("ShowPrizes"));
  ASSERT_TRUE(game->Find("TournamentFace"));

  FinishAt(12, kResult);
  const Decimal before = Balance();
  game->Press("Escape");
  game->Wait(2);
  EXPECT_EQ(Balance() - before, (cup->prize / 100).Truncate());
  ASSERT_TRUE(Running());
  EXPECT_EQ(Running()->timeEnd - cup->timeEnd, TimeSpan::Minutes(8));
  EXPECT_EQ(game->Complaints(), "");
}

TEST_F(Tournaments, ANewDayDealsTheMachinesAnewAlsoToThoseThatRun) {
  const auto lists = [](const char* cup, const char* mug) {
    return Format(R"([["Cup", 600, 0, ["{0}"], "1000000", 60, 60, 8, 0, 1000, 0, 0, 0, 0],
                      ["Mug", 1200, 0, ["{1}"], "1000000", 60, 60, 8, 0, 1000, 0, 0, 0, 0]])",
                  {cup, mug});
  };
  Start(lists("Knight", "Bees").c_str());
  game->Wait(3);
  ASSERT_EQ(Manager::Instance()->getTournamentForMachine("Knight")->name, "Cup");
  Start(lists("Bees", "Knight").c_str());
  EXPECT_TRUE(PlayUntil([] {
    const TournamentRef t = Manager::Instance()->getTournamentForMachine("Knight");
    return t && t->name == "Mug";
  }));
  EXPECT_EQ(Manager::Instance()->getTournamentForMachine("Bees")->name, "Cup");
}

TEST_F(Tournaments, ADoubledPrizeOutlastsItsPerkAndARestartAndIsPaidOnce) {
  SitDown();
  TimedSalesHandler::GrantSale(SaleType::TimedSale10_2xTournamentWinning, 30);
  game->Wait(4);
  game->CloseWindows();
  Running()->prize = 9'000'000'000'000;
  FinishAt(1, kResult);
  TakePicture("Tournaments-Doubled");
  game->Resize(1024, 768);
  game->Wait(0.2f);
  TakePicture("Tournaments-Doubled43");
  TimedSalesHandler::RemoveSale(SaleType::TimedSale10_2xTournamentWinning);

  Start();
  ASSERT_TRUE(game->EnterMachine("Bees"));  // which has no tournament
  ASSERT_TRUE(Shows(kResult));
  const Decimal before = Balance();
  ASSERT_TRUE(game->Tap("Buttons/First"));
  UIBYOCTournamentHandler::Instance()->clearAndCollect();
  game->Wait(1);
  EXPECT_EQ(Balance() - before, 5'400'000'000'000);

  Start();
  EXPECT_FALSE(Manager::Instance()->NextUnpaid());
  EXPECT_GE(Balance() - before, 5'400'000'000'000);
  EXPECT_EQ(Streak().winStreak, 1);
}

TEST_F(Tournaments, APerkDoublesWhatTheResultShowsThoughItEndsBeforeTheButton) {
  SitDown();
  game->Wait(4);
  game->CloseWindows();
  Running()->prize = 9'000'000'000'000;
  FinishAt(1, kResult);
  Start();
  TimedSalesHandler::GrantSale(SaleType::TimedSale10_2xTournamentWinning, 30);
  ASSERT_TRUE(game->EnterMachine("Bees"));
  ASSERT_TRUE(Shows(kResult));
  TimedSalesHandler::RemoveSale(SaleType::TimedSale10_2xTournamentWinning);
  const Decimal before = Balance();
  ASSERT_TRUE(game->Tap("Buttons/First"));
  game->Wait(1);
  EXPECT_EQ(Balance() - before, 5'400'000'000'000);
}

TEST_F(Tournaments, AStreakIsBoughtBackAndCollected) {
  SitDown();
  auto win = [&](int place) {
    FinishAt(place, kResult);
    ASSERT_TRUE(game->Tap("Buttons/First"));
    ASSERT_TRUE(Shows("TournamentJackpotPopUp"));
  };
  win(2);
  game->Press("Escape");
  game->Wait(3);
  TakePicture("Tournaments-Streak");
  EXPECT_TRUE(game->Find("StreakFace"));

  FinishAt(55, "TournamentResultSale");
  TakePicture("Tournaments-Sale");
  game->Press("Escape");
  ASSERT_TRUE(Shows("SecondChance"));
  TakePicture("Tournaments-Missed");
  ASSERT_TRUE(game->Tap("SecondChance"));
  game->Wait(0.2f);
  TakePicture("Tournaments-SecondChance");
  ASSERT_TRUE(game->Tap("BuyChance"));
  ASSERT_TRUE(Till::Confirm(*game));
  game->Wait(3);
  game->CloseWindows();
  game->Wait(3);
  game->CloseWindows();
  EXPECT_EQ(Streak().prevPositions, std::vector{2});

  win(3);
  game->Press("Escape");
  win(25);
  TakePicture("Tournaments-Full");
  const Decimal due = Balance() + (150000 + 75000 + 10000) * Streak().prizeMult;
  ASSERT_TRUE(game->Tap("CollectStreak"));
  EXPECT_EQ(Balance(), due);
  EXPECT_EQ(Streak().winStreak, 0);
  EXPECT_EQ(game->Complaints(), "");
}

TEST_F(Tournaments, WhoMultipliesAPrizeIsOfferedTheSecondChanceAsWell) {
  SitDown();
  FinishAt(2, kResult);
  ASSERT_TRUE(game->Tap("Buttons/First") && Shows("TournamentJackpotPopUp"));
  game->Press("Escape");

  FinishAt(30, kResult);
  ASSERT_TRUE(game->Tap("Buttons/Second") && Shows("MultiplierWheelPopup"));
  game->Press("Escape");  // unspun
  EXPECT_TRUE(Shows("SecondChance"));
  EXPECT_EQ(game->Complaints(), "");
}

TEST_F(Tournaments, WhereTheStreakFoldsAwayTheJackpotsStay) {
  Start(R"([["Cup", 600, 0, ["RovavirUdivoror"], "1000000", 60, 60, 8, 0, 1000, 0, 0, 0, 0]])");
  game->SetLevel(15);
  ASSERT_TRUE(game->EnterMachine("RovavirUdivoror"));
  game->Wait(4);
  ASSERT_TRUE(game->CloseWindows());
  const Object* pools = Scenes::Find<UIJackpotInteractive>()->Owner();
  EXPECT_TRUE(DrawsAnything(pools));
  Streak().addWin(1000, Running()->timeEnd - TimeSpan::Minutes(10), 7);
  NotificationCenter::PostNotification(nullptr, kRefreshTournamentJackpotUI);
  game->Wait(1);
  EXPECT_TRUE(DrawsAnything(pools));
  ASSERT_TRUE(game->Tap("RightTab"));
  game->Wait(1);
  EXPECT_FALSE(DrawsAnything(pools));
}

TEST_F(Tournaments, WordOfAPaidPlaceMakesRoomForThatOfTheNext) {
  SitDown();
  auto stand = [](int place) {
    TakePlace(place);
    SystemClock::Advance(TimeSpan::Seconds(3));
  };
  stand(60);
  game->Wait(1);
  stand(20);
  EXPECT_TRUE(Shows("InTheMoney"));
  game->Wait(4);
  EXPECT_FALSE(game->Find("InTheMoney"));
  stand(3);
  EXPECT_TRUE(Shows("MovingUp"));
}

TEST_F(Tournaments, TheWheelPaysThePrizeAndTheConsolationEasesTheField) {
  SitDown();
  FinishAt(3, kResult);
  Decimal before = Balance();
  ASSERT_TRUE(game->Tap("Buttons/Second"));
  ASSERT_TRUE(Shows("MultiplierWheelPopup"));
  EXPECT_EQ(Balance(), before);
  game->CloseWindows();
  EXPECT_EQ(Balance() - before, 75000);
  EXPECT_EQ(Manager::currentTourneyDifficulty, 5);

  FinishAt(60, "TournamentResultSale");
  ASSERT_TRUE(game->Tap("Dearer"));
  const Decimal promised = Decimal::ParseOr(game->Read("TournamentResultSale/Amount"), 0);
  before = Balance();
  ASSERT_TRUE(game->Tap("Buttons/First"));
  ASSERT_TRUE(Till::Confirm(*game));
  game->Wait(3);
  EXPECT_EQ(Balance() - before, promised);
  EXPECT_EQ(Manager::currentTourneyDifficulty, 2);
  EXPECT_EQ(UIBYOCTournamentHandler::Instance()->status,
            UIBYOCTournamentHandler::TournamentStatus::enabled);
}

TEST_F(Tournaments, WhoDeclinesTheOfferIsPaidWhatTheStoreSays) {
  SitDown();
  FinishAt(60, "TournamentResultSale");
  const float price = TimedSalesHandler::Instance()->tournamentPricePoint;
  game->Press("Escape");
  game->Wait(1);
  const PurchaseRef package = StoreController::GetPackage_TargetPrice(Consumable::credits, price);
  ASSERT_EQ(package->sale_price, price);
  const Decimal before = Balance();
  ASSERT_TRUE(Till::Buy(*game, package->id));
  game->Wait(3);
  EXPECT_EQ(Balance() - before, 3 * package->Credits());  // with the first purchase's 200%
}

TEST_F(Tournaments, AnOfferThatIsPaidAfterARestartBringsWhatItPromised) {
  SitDown();
  FinishAt(60, "TournamentResultSale");
  const Decimal promised = Decimal::ParseOr(game->Read("TournamentResultSale/Amount"), 0);
  ASSERT_TRUE(game->Tap("Buttons/First") && Till::Cancel(*game));
  game->Wait(1);
  game->Press("Escape");  // it says that nothing was bought
  game->Wait(1);
  BuyAndPayAfterARestart("TournamentResultSale/Buttons/First");
  const Decimal before = Balance();
  BillingPlugin::fault = BillingFault::None;
  EXPECT_TRUE(game->WaitUntil([&] { return Balance() > before; }));
  EXPECT_EQ(Balance() - before, promised);
  EXPECT_EQ(Manager::currentTourneyDifficulty, 2);
}

TEST_F(Tournaments, OnAutospinTheResultWaitsForTheReelsAndCollectsItself) {
  SitDown();
  ButtonAutoSpin::Instance()->StartAutoSpin();
  const SlotsEngine* engine = SlotsEngine::Instance();
  ASSERT_TRUE(game->WaitUntil([&] { return engine->HasState(SlotsEngineState::SPINNING); }));
  TakePlace(30);
  SystemClock::Advance(TimeSpan::Seconds(Running()->getSecondsLeft() + 1));
  ASSERT_TRUE(game->WaitUntil([&] { return game->Find(kResult); }, 120));
  EXPECT_FALSE(engine->HasState(SlotsEngineState::SPINNING));
  EXPECT_TRUE(game->WaitUntil([&] { return !game->Find(kResult); }, 9));
  EXPECT_GT(Player::Instance().total_tournaments, 0);
  EXPECT_TRUE(game->WaitUntil([&] { return engine->HasState(SlotsEngineState::SPINNING); }));
}

TEST_F(Tournaments, AResultAndALevelThatComeWithOneSpinDoNotWaitForEachOther) {
  SitDown();
  BonusSlots::HandleLevelUpRewards.Restore();
  game->SetLevel(14);
  Player::Instance().SetExperience(Economy::xpNeeded - 1);
  ASSERT_TRUE(ForceWin(1, 5) && game->Tap("Controls/Spin"));
  game->Wait(0.5f);
  TakePlace(30);
  SystemClock::Advance(TimeSpan::Seconds(Running()->getSecondsLeft() + 1));
  ASSERT_TRUE(game->WaitUntil([&] { return game->Find("PlayerLevelUpPopup"); }, 20));
  EXPECT_EQ(Player::Instance().level(), 15);
  for (int tries = 0; Player::Instance().total_tournaments == 0; ++tries) {
    ASSERT_LT(tries, 10);
    game->Wait(2);
    game->CloseWindows();
  }
  EXPECT_TRUE(game->CloseWindows() && game->Spin());
}

TEST_F(Tournaments, AResultWaitsForTheEndOfFreeSpins) {
  SitDown();
  CuriousFinger finger;
  finger.IgnoreWhatIsThere();
  SlotsEngine& engine = *SlotsEngine::Instance();
  engine.debug.debugForceFreespin = true;
  ASSERT_TRUE(game->Tap("Controls/Spin"));
  game->Wait(0.5f);
  engine.debug = {};
  ASSERT_TRUE(game->WaitUntil([] { return PlayedMachine().NextToken() == SpinType::FREESPIN; }));
  TakePlace(30);
  SystemClock::Advance(TimeSpan::Seconds(Running()->getSecondsLeft() + 1));
  for (int i = 0; i < 300 && !game->Find(kResult); ++i) {
    finger.PressSomethingNew(*game);
    game->WaitUntil([&] { return game->Find(kResult); }, 2);
  }
  ASSERT_TRUE(Shows(kResult));
  TakePicture("Tournaments-AfterFreeSpins");
  EXPECT_EQ(PlayedMachine().NextToken(), SpinType::NONE);
  EXPECT_EQ(FreeSpinSlots::Status(), FreeSpinStatus::Disabled);
  ASSERT_TRUE(game->Tap("Buttons/First"));
  EXPECT_GT(Player::Instance().total_tournaments, 0);
  game->Wait(1);
  EXPECT_TRUE(game->CloseWindows() && game->Spin());
}

TEST_F(Tournaments, WhatTheWheelAddsIsPaidOnceEvenWhenTheMachineIsGone) {
  SitDown();
  MultiplierWheelManager& wheel = *MultiplierWheelManager::Instance();
  for (bool staysAtTheMachine : {true, false}) {
    FinishAt(50, kResult);
    const Decimal before = Player::Instance().total_tournaments;
    ASSERT_TRUE(game->Tap("Buttons/Second"));
    ASSERT_TRUE(Shows("MultiplierWheelPopup"));
    wheel.PurchaseComplete();  // two spins, of which he turns one
    wheel.SpinWheel(false);
    const Decimal added = UnpaidPrize{Events::DO_NOT_TRACK}.Amount().Truncate();
    ASSERT_GT(added, 0);
    if (!staysAtTheMachine) UIBYOCTournamentHandler::Instance()->Owner()->Destroy();
    game->Wait(1.5f);
    game->Find("MultiplierWheelPopup")->SetActive(false);
    game->Wait(1);
    const TournamentRef waiting = Manager::Instance()->NextUnpaid();
    EXPECT_EQ(!waiting, staysAtTheMachine);
    EXPECT_EQ(Player::Instance().total_tournaments - before, added + (waiting ? 0 : 5000));
  }
}

TEST_F(Tournaments, ASecondChanceThatIsPaidLateStillCounts) {
  SitDown();
  Streak().addWin(1000, Running()->timeEnd - TimeSpan::Minutes(10), 7);
  FinishAt(55, "TournamentResultSale");
  game->Press("Escape");
  ASSERT_TRUE(Shows("SecondChance") && game->Tap("SecondChance"));
  game->Wait(0.2f);
  BuyAndPayAfterARestart("BuyChance");
  BillingPlugin::fault = BillingFault::None;
  EXPECT_TRUE(game->WaitUntil([] { return Streak().purchasedExtention; }));
  EXPECT_EQ(Streak().prevPositions, std::vector{7});
}

TEST_F(Tournaments, RivalsKeepTheirOwnNamesAndFaces) {
  SitDown();
  auto rivalAhead = [&](int place) {
    TakePlace(place);
    EXPECT_TRUE(game->Tap("TournamentFace"));
    game->Wait(0.4f);
    auto face = [&](const char* row) { return game->Find(row)->Get<Sprite>()->Picture(); };
    EXPECT_NE(face("Upper/Portrait/Face"), face("Lower/Portrait/Face"));
    std::pair rival{game->Read("Upper/Who"), std::string(face("Upper/Portrait/Face"))};
    EXPECT_TRUE(game->Tap("Standings/Close"));
    return rival;
  };
  std::set<std::string> faces;
  for (int place = 2; place < 14; ++place) faces.insert(rivalAhead(place).second);
  EXPECT_GT(faces.size(), 3u);
  const auto before = rivalAhead(5);
  Manager::Instance()->OnAppPause(true);
  SitDown();
  EXPECT_EQ(rivalAhead(5), before);
}

TEST_F(Tournaments, AKillTakesNoWinFromTheScore) {
  SitDown();
  Manager::Instance()->playRound(1000, 0);
  Manager::Instance()->playRound(1000, 70'000);  // right after the other
  const std::string save = folder + "/save", killed = SaveOfAKilledGame(save);
  game.reset();
  for (const char* part : {"", "-wal"}) std::filesystem::rename(killed + part, save + part);
  Start();
  ASSERT_TRUE(game->EnterMachine("Knight"));
  EXPECT_EQ(Running()->playerScore, 70'000);
}

TEST_F(Tournaments, APayingPlaceIsRecalledAndItsEndReported) {
  SitDown();
  TrackedEvents events;
  Manager::Instance()->playRound(1001, 0);
  Manager::Instance()->playRound(0, 50);
  Manager::Instance()->playRound(2000, 0);
  TakePlace(3);
  Manager::Instance()->OnAppPause(true);
  EXPECT_TRUE(std::ranges::any_of(ReminderSchedule::Pending(), [](const Reminder& reminder) {
    return reminder.notice.message == "WAIT! You are 3rd with 10 min left in the Tournament!" &&
           Json::Parse(reminder.notice.extraData)["scene"] == Json("Knight");
  }));
  FinishAt(3, kResult);
  EXPECT_EQ(events.last["Tournament Ended"]["Average Bet"].AsDecimal(), 1500);
  EXPECT_EQ(events.last["Tournament Ended"]["Difficulty"].AsInt(), 4);
  EXPECT_EQ(events.last["Tournament Jackpot"]["progress 0"].AsInt(), 3);
}

TEST_F(Tournaments, AClaimPanelPaysADoubledPrizeOnce) {
  Start();
  game->Wait(3);
  game->CloseWindows();
  auto won = std::make_shared<BYOCTournament>();
  won->name = "Lightning Sprint";
  won->playerScore = 1;
  won->prize = 9'000'000'000'000;
  won->prizeDoubledFromPerk = true;
  ConnectionlessPopupManager::EnableWindow<GlobalTournamentResults>(1, false);
  ASSERT_TRUE(Shows("GlobalTournamentResults"));
  Object* panel = Template::Make("tournaments/ClaimPanel", game->Find("Content/Claims"));
  panel->Get<TournamentClaimPanel>()->SetUpPrize(won);
  game->Wait(0.2f);
  TakePicture("Tournaments-Claim");
  const Decimal before = Balance();
  ASSERT_TRUE(game->Tap("ClaimPanel/Claim"));
  game->Tap("ClaimPanel/Claim");
  EXPECT_EQ(Balance() - before, 5'400'000'000'000);
}

TEST_F(Tournaments, APerkThatBeginsOrEndsAtTheResultChangesNothingThatWasShown) {
  auto shown = [&] { return game->Read(Str(kResult, "/Amount/Number")); };
  auto paid = [&] {
    const Decimal before = Balance();
    EXPECT_TRUE(game->Tap("Buttons/First"));
    return FormatNumber(Balance() - before, "#,##0");
  };
  auto offerAgain = [&] {
    Start();
    ASSERT_TRUE(game->EnterMachine("Bees") && Shows(kResult));
  };
  SitDown();
  FinishAt(1, kResult);
  const std::string single = shown();
  TimedSalesHandler::GrantSale(SaleType::TimedSale10_2xTournamentWinning, 1);
  offerAgain();
  const std::string doubled = shown();
  ASSERT_NE(doubled, single);
  TimedSalesHandler::RemoveSale(SaleType::TimedSale10_2xTournamentWinning);
  offerAgain();
  EXPECT_EQ(paid(), doubled);

  SitDown();
  FinishAt(1, kResult);
  const std::string next = shown();
  TimedSalesHandler::GrantSale(SaleType::TimedSale10_2xTournamentWinning, 1);
  EXPECT_EQ(paid(), next);
}

TEST_F(Tournaments, WhoLeavesIsWarnedAndWinsNothing) {
  SitDown();
  const TournamentRef cup = Running();
  TakePlace(4);
  ASSERT_TRUE(game->Tap("TournamentFace"));
  game->Wait(0.5f);
  ASSERT_TRUE(game->Tap("LeaveTournament"));
  ASSERT_TRUE(Shows("TournamentLeavePopUp"));
  TakePicture("Tournaments-Leave");
  ASSERT_TRUE(game->Tap("Buttons/First"));
  game->Wait(1);
  game->Press("Escape");
  ASSERT_TRUE(Shows("TournamentLossAversionPopUp"));
  TakePicture("Tournaments-Warning");
  EXPECT_EQ(game->Read("Range"), "4 - 5");
  ASSERT_TRUE(game->Tap("Buttons/Second"));
  ASSERT_TRUE(game->WaitUntil(WholeGame::InLobby));
  SystemClock::Advance(TimeSpan::Seconds(cup->getSecondsLeft() + 1));
  game->Wait(2);
  EXPECT_FALSE(Manager::Instance()->NextUnpaid());
  EXPECT_EQ(Manager::tourneyBoost, 1);
}

TEST_F(Tournaments, WhetherToLeaveIsNotAskedOfOneThatHasEnded) {
  SitDown();
  TakePlace(4);
  ConnectionlessPopupManager::EnableWindow("SettingsWindow", 1, true);
  ASSERT_TRUE(Shows("SettingsWindow"));
  ASSERT_TRUE(UIBYOCTournamentHandler::Instance()->confirmBeforeBackToMenu());
  FinishAt(4, "SettingsWindow");
  game->Press("Escape");
  ASSERT_TRUE(Shows(kResult));
  game->Press("Escape");
  game->Wait(2);
  EXPECT_FALSE(game->Find("TournamentLossAversionPopUp"));
  EXPECT_EQ(game->Complaints(), "");
}

TEST_F(Tournaments, TheOneBeingPlayedOutlivesClocksThatAreSetAndASleepOverItsEnd) {
  setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  tzset();
  SystemClock::Freeze(DateTime(2027, 10, 31, 0, 54));  // six minutes later it is two o'clock again
  SitDown();
  const TournamentRef cup = Running();
  FinishAt(3, kResult);
  EXPECT_EQ(cup->timeEnd, DateTime(2027, 10, 31, 1, 0, 5));
  game->Press("Escape");
  game->Wait(2);
  game->CloseWindows();
  EXPECT_EQ(Streak().winStreak, 1);

  const TournamentRef next = Running();
  ASSERT_TRUE(next);
  TakePlace(3);
  for (TimeSpan set : {TimeSpan::Seconds(15), TimeSpan::Hours(1)}) {
    const double left = next->getSecondsLeft();
    SystemClock::Advance(-set);
    game->Wait(2);
    EXPECT_EQ(Running(), next);
    EXPECT_NEAR(next->getSecondsLeft(), left, 1);
  }

  SystemClock::Advance(TimeSpan::Hours(9));  // the computer sleeps
  ASSERT_TRUE(Shows(kResult));
  EXPECT_EQ(Streak().winStreak, 2);
  Start();
  ASSERT_TRUE(Manager::Instance()->NextUnpaid()) << "quitting before COLLECT keeps the prize";
  EXPECT_EQ(Manager::Instance()->NextUnpaid()->getPlayerPlace(), 3);
}

TEST_F(Tournaments, TemplatesAndRecordsAreReadStrictly) {
  SystemClock::Advance(TimeSpan::Seconds(25 * 60 + 10));
  Start(R"([["Bad", "soon"], ["Worse", 60, 0, [7]], ["Hourly", "3600", 0, ["Knight"], 999.0]])");
  game->Wait(4);
  ASSERT_EQ(Manager::Instance()->getTournamentList().size(), 1u);
  BYOCTournament t = *Manager::Instance()->getTournamentForMachine("Knight");
  EXPECT_EQ(t.timeEnd, SystemClock::ToUtc(DateTime(2027, 3, 2, 15, 0, 5)));
  EXPECT_EQ(t.secondsTilBotsPlay, -1540);
  EXPECT_EQ(t.getPayoutAtPlace(3), 74);
  EXPECT_EQ(t.getPlayerPlace(), t.totalPlayers);

  t.performTime(60000);
  EXPECT_EQ(t.botList.front().playsToMake, 386 + 231);  // one a second, then one in five
  t.runBots();
  t.playerScore = t.botList[1].score;  // a tie goes to the player
  EXPECT_EQ(t.getPlayerPlace(), 2);
  EXPECT_EQ(t.getBotAtPlace(3), &t.botList[1]);

  Json record = t.serialize();
  EXPECT_EQ(BYOCTournament(record).serialize(), record);
  record.Set("p", "much");
  EXPECT_EQ(BYOCTournament(record).getPlayerPayout(), 0);
  EXPECT_LT(BYOCTournament(record).getSecondsLeft(), 0);
}

}  // namespace

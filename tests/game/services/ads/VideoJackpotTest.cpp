#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/config/CompanyDevices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/reels/view/ReelsManager.h"
#include "game/staff/StaffPage.h"
#include "game/tracking/Events.h"
#include "machines/FreeMatinee/RurIdedazaSlotMachine.h"
#include "machines/FreeMatinee/screens/GildmoorJackpotManager.h"
#include "runtime/Preferences.h"
#include "tests/game/tracking/TrackedEvents.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class VideoJackpot : public testing::Test {
 protected:
  static constexpr const char* kCard = "0_GildmoorJackpotMachineButton";

  // By its card, which a player of the first level doesn't get.
  void SetUp() override {
    ASSERT_TRUE(game.EnterLobby());
    EXPECT_FALSE(game.Find(kCard));
    ASSERT_TRUE(game.EnterMachine("Age1"));
    game.SetLevel(2);
    ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
    MachineButtonSliderController::Instance()->setToLeftmostMachine();
    game.Wait(1);
    TakePicture("matinee card");
    ASSERT_TRUE(game.Tap(Str(kCard, "/Card")));
    ASSERT_TRUE(game.WaitUntil(WholeGame::InMachine, 30) && game.WaitForTheCurtain());
    ASSERT_TRUE(game.CloseWindows());
    game.SetLevel(25);
    ASSERT_EQ(Stock(), 10);
  }
  void TearDown() override {
    SystemClock::Thaw();
    EXPECT_EQ(game.Complaints(), "");
  }

  static int& Stock() { return Player::Instance().adsSpins; }
  static GildmoorJackpotManager& Mode() { return *GildmoorJackpotManager::Instance(); }
  static DebugSwitches& Staff() { return SlotsEngine::Instance()->debug; }
  static void WatchVideos(int count) {
    while (count-- > 0) NotificationCenter::PostNotification(nullptr, kVideoSpinsWatched);
  }
  bool Shows(const char* name, float seconds = 30) {
    const bool found = game.WaitUntil([&] { return game.Find(name) != nullptr; }, seconds);
    game.Wait(0.7f);
    return found;
  }

  WholeGame game;
};

TEST_F(VideoJackpot, WithoutSpinsAVideoIsOfferedAndBringsFive) {
  TrackedEvents events;
  Stock() = 2;
  Game::StartAutoSpin();
  ASSERT_TRUE(game.WaitUntil([] { return Stock() == 0; }, 60));
  game.Wait(30);
  ASSERT_TRUE(game.CloseWindows());
  EXPECT_EQ(game.Read("Controls/Spin/Caption"), "SPINS: 0");
  EXPECT_EQ(Preferences::GetText("chosenPrice"), "");

  ASSERT_TRUE(game.Tap("Controls/Spin") && Shows("Watch"));
  TakePicture("matinee offer");
  JsonApiRequester::Instance().SetReachable(true);
  ASSERT_TRUE(game.Tap("Watch") && Shows("Collect"));
  TakePicture("matinee collect");
  EXPECT_EQ(Stock(), 5);
  game.Press("Escape");
  game.Wait(1);
  EXPECT_EQ(game.Read("Controls/Spin/Caption"), "SPINS: 5");

  ASSERT_TRUE(game.EnterLobby());
  const Json& visit = events.last[std::string(Events::GAME_SESSION_COMPLETE)];
  EXPECT_EQ(visit["GMJ Spins"].AsInt(), 2);
  EXPECT_EQ(visit["GMJ GMS Trigger"].AsInt(), 1);
}

TEST_F(VideoJackpot, TheStockAndTheDayHaveLimits) {
  Stock() = 48;
  WatchVideos(1);
  EXPECT_EQ(Stock(), 50);
  EXPECT_EQ(Preferences::GetInt("spinsGetTotal"), 12);
  EXPECT_FALSE(Mode().CanEarnMoreSpins());
  NotificationCenter::PostNotification(nullptr, kCollectRewardedVideoSpins);
  EXPECT_TRUE(Shows("Max"));
  EXPECT_FALSE(game.Find("MoreSpins"));
  TakePicture("matinee full");

  WatchVideos(8);
  Stock() = 0;
  EXPECT_TRUE(Mode().CanEarnMoreSpins());
  WatchVideos(1);
  Stock() = 0;
  ASSERT_TRUE(game.Tap("Controls/Spin") && Shows("NoMoreToday"));
  TakePicture("matinee closed");
  SystemClock::Freeze(SystemClock::UtcNow() + TimeSpan::Days(1));
  EXPECT_TRUE(Mode().CanEarnMoreSpins());

  ASSERT_TRUE(game.EnterMachine("Age1"));
  WatchVideos(1);
  EXPECT_EQ(Stock(), 0);
}

TEST_F(VideoJackpot, AJackpotAndManyScattersAreCelebratedInTurnAndThePoolStartsAnew) {
  RurIdedazaSlotMachine& machine = *Mode().machine();
  for (int reel = 0; reel < 5; ++reel) machine.reelsData[reel] = {"10", "10", "06"};
  const Decimal before = Player::Instance().credits();
  ASSERT_TRUE(game.Tap("Controls/Spin") && Shows("GildmoorJackpotFiveOfAKind"));
  game.Wait(3.5f);
  TakePicture("matinee five");
  EXPECT_EQ(game.Read("GildmoorJackpotFiveOfAKind/Amount/Number"), "500,005,000");
  ASSERT_TRUE(Shows("GildmoorJackpotWin"));
  game.Wait(2);
  TakePicture("matinee scatters");
  EXPECT_EQ(game.Read("GildmoorJackpotWin/Amount/Number"), "14,000,000");
  EXPECT_FALSE(SlotsEngine::Instance()->IsIdle());
  ASSERT_TRUE(game.WaitUntil([] { return SlotsEngine::Instance()->IsIdle(); }, 30));
  EXPECT_EQ(Player::Instance().credits(), before + 514'005'000);
  EXPECT_TRUE(game.Find("Pool06/Lit"));
  EXPECT_FALSE(game.Find("Pool09/Lit"));
  EXPECT_EQ(machine.GetJackpotCurrentAmount(4), 500'000'000);
  EXPECT_EQ(machine.GetJackpotCurrentAmount(1), 100'005'000);
  EXPECT_FALSE(Mode().UltJackpotWon);
  TakePicture("matinee won");

  Staff().debugForceFeature5 = true;
  ASSERT_TRUE(game.Tap("Controls/Spin") && Shows("TopPrizeTitle"));
  game.Wait(2);
  TakePicture("matinee top prize");
  ASSERT_TRUE(game.WaitUntil([] { return SlotsEngine::Instance()->IsIdle(); }, 30));
  EXPECT_EQ(machine.finalCreditPayout, Decimal(7'500'010'000LL));
  EXPECT_EQ(machine.GetJackpotCurrentAmount(0), Decimal(7'500'000'000LL));
  EXPECT_TRUE(Mode().UltJackpotWon);
}

TEST_F(VideoJackpot, ASpinThatWasCutOffIsNotPaidTwice) {
  Stock() = 0;
  Mode().machine()->InsertToken(SpinType::NORMAL, 1'000'000, 1);  // as it is restored
  EXPECT_TRUE(game.Spin());
  EXPECT_EQ(Preferences::GetInt("spinedTotal"), 0);
}

TEST_F(VideoJackpot, WhoLeavesInMidSpinHasSpentOneSpin) {
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  game.Wait(1);
  ASSERT_TRUE(game.EnterLobby() && game.EnterMachine("GildmoorJackpot"));
  game.Wait(2);
  ASSERT_FALSE(SlotsEngine::Instance()->IsIdle());  // it is taken up again
  EXPECT_EQ(Stock(), 9);
}

TEST_F(VideoJackpot, TheLastSpinCanBeStoppedAndTheBackKeyLeaves) {
  Stock() = 1;
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  game.Wait(0.6f);
  ASSERT_EQ(Stock(), 0);
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  EXPECT_TRUE(ReelsManager::Instance()->spinCancelled);
  EXPECT_EQ(Mode().GMSTriggerTimes, 0);
  game.Wait(30);
  ASSERT_TRUE(game.CloseWindows());
  game.Press("Escape");
  EXPECT_TRUE(game.WaitUntil(WholeGame::InLobby, 5));
}

TEST_F(VideoJackpot, AVideoThatIsCutShortBringsNothingAndTheDaysLastIsStillCollected) {
  WatchVideos(9);
  Stock() = 0;
  ASSERT_TRUE(game.WaitUntil(BonusVideoController::VideoReady, 15));
  ASSERT_TRUE(game.Tap("Controls/Spin") && Shows("Watch"));
  JsonApiRequester::Instance().SetReachable(true);
  ASSERT_TRUE(game.Tap("Watch"));
  game.Wait(1);
  game.Press("Escape");
  ASSERT_TRUE(Shows("Again"));
  TakePicture("matinee cut short");
  EXPECT_EQ(Stock(), 0);

  ASSERT_TRUE(game.WaitUntil(BonusVideoController::VideoReady, 15));
  JsonApiRequester::Instance().SetReachable(true);
  ASSERT_TRUE(game.Tap("Again") && Shows("Collect") && game.Tap("Collect"));
  game.Wait(1);
  EXPECT_EQ(game.Read("Controls/Spin/Caption"), "SPINS: 5");
  EXPECT_TRUE(Mode().CappedToday());
  EXPECT_FALSE(game.Find("MoreSpins"));
}

TEST_F(VideoJackpot, StaffSetTheStockAndTheDaysLimit) {
  CompanyDevices::ReturnType(true);
  for (const StaffOption& row : StaffPage::Find("DebugOptions_Ads")->Options()) {
    if (row.category != "Video Jackpot") continue;
    if (row.label == "Spins") row.Change(Json(3));
    if (row.label == "Limit reached today") row.Change(Json(true));
  }
  game.Wait(1);
  EXPECT_EQ(game.Read("Controls/Spin/Caption"), "SPINS: 3");
  EXPECT_FALSE(game.Find("MoreSpins"));
}

TEST_F(VideoJackpot, ReelsSlowDownAfterSixScattersOrFourOfASymbol) {
  RurIdedazaSlotMachine& machine = *Mode().machine();
  machine.reelsData[0] = machine.reelsData[1] = {"10", "10", "10"};
  machine.reelsData[2] = machine.reelsData[3] = {"09", "09", "bl"};
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  game.Wait(2.5f);
  TakePicture("matinee suspense");
  using enum ReelSpinEffect;
  const ReelSpinEffect expected[] = {NONE, NONE, JACKPOT, JACKPOT, FEATURE};
  for (int reel = 0; reel < 5; ++reel) {
    EXPECT_EQ(machine.reelSpinModifiers[reel].effect, expected[reel]) << reel;
    EXPECT_EQ(machine.reelSpinModifiers[reel].timeMultiplier, reel < 2 ? 1 : reel + 2) << reel;
  }
}

TEST(VideoJackpotKnobs, TheyOverruleTheDefaultsButOneOfTheWrongKindKeepsItsValue) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  Preferences::Set("gameplay", R"({"gmj": {"en": false, "ifs": 3, "vsa": [], "dl": 1, "ms": 7}})");
  NotificationCenter::PostNotification(nullptr, kDataReady);  // after the first lobby
  game.SetLevel(2);
  ASSERT_TRUE(game.EnterMachine("GildmoorJackpot"));
  const GildmoorJackpotManager& mode = *GildmoorJackpotManager::Instance();
  EXPECT_FALSE(mode.IsAvailable());
  EXPECT_EQ(mode.SpinsPerVideo(), 5);
  EXPECT_EQ(game.Read("Controls/Spin/Caption"), "SPINS: 3");
  NotificationCenter::PostNotification(nullptr, kVideoSpinsWatched);
  EXPECT_EQ(Player::Instance().adsSpins, 7);
  EXPECT_TRUE(mode.CappedToday());
}

}  // namespace

// Comps, from the waiter's question to the jackpot.
#include <gtest/gtest.h>
#include <sys/wait.h>

#include <csignal>
#include <filesystem>

#include "core/Text.h"
#include "game/bonuses/comps/CompsJackpotPopup.h"
#include "game/bonuses/comps/CompsManager.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "runtime/Preferences.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class CompsTest : public testing::Test {
 protected:
  ~CompsTest() override { SystemClock::Thaw(); }

  void SetUp() override {
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(9);
    ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows() && ForceWin(0, 0.01_d));
  }
  bool Comes(const char* name, float seconds = 12) {
    if (!game.WaitUntil([&] { return game.Find(name); }, seconds)) return false;
    game.Wait(1.2f);
    return true;
  }
  bool TapWhenItComes(const char* name) { return Comes(name) && game.Tap(name); }
  static Decimal Purse() { return Player::Instance().credits(); }

  WholeGame game;
};

TEST_F(CompsTest, TheSixthDrinkLeadsToAJackpotAndEachPrizeIsPaidOnce) {
  CompsState& state = Comps().currentState();
  state.DrinksRecieved = {true, true, true, false, true, true};
  state.HiddenSpinCounter = 2;
  state.TimeBetweenSpins.fill(TimeSpan::Seconds(14));
  ASSERT_TRUE(game.Spin());
  EXPECT_FALSE(game.Find("NeedADrink"));
  ASSERT_TRUE(game.Spin() && TapWhenItComes("NeedADrink"));
  game.Wait(20);
  ASSERT_TRUE(game.Find("OnTheWay/Paused")) << "no spins, no drink";
  ASSERT_TRUE(game.Spin() && TapWhenItComes("DrinkReady") && Comes("TapToSpin"));

  const Decimal before = Purse();
  Comps().RewardPlayerWheel(8);
  Comps().forceGetDrink = true;
  ASSERT_TRUE(game.Tap("TapToSpin") && TapWhenItComes("CompsCollectPopup/Buttons/First"));
  game.Tap("CompsCollectPopup/Buttons/First");
  const Decimal coins = (0.005_d * Game::base199CreditPackSize()).Floor();
  ASSERT_TRUE(TapWhenItComes("BeginJackpot") && Comes("CompsJackpotPopup"));
  EXPECT_EQ(Purse(), before + coins);

  game.Wait(2);
  const auto dishes = Scenes::FindAll<CompsJackpotPrize>();
  for (int i = 0; i < 9; ++i) game.Tap(dishes.at(i)->Owner());
  const Decimal jackpot = state.JackpotWinnings;
  ASSERT_GT(jackpot, 0);
  ASSERT_TRUE(Comes("CollectJackpot"));
  EXPECT_EQ(state.PrizesLeft, (std::array{0, 0, 0, 0}));
  ASSERT_TRUE(game.Tap("CollectJackpot"));
  game.Wait(4);
  EXPECT_FALSE(game.Find("CompsJackpotPopup"));
  ASSERT_TRUE(game.EnterLobby());
  EXPECT_EQ(Purse(), before + coins + jackpot);
  EXPECT_EQ(CompsState(false).DrinkCount(), 0);
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(CompsTest, TheBackKeyAloneLeadsOutThroughEveryPrize) {
  CompsState& state = Comps().currentState();
  state.DrinksRecieved = {true, true};
  Comps().testingJackpot = true;  // whichever drink comes
  Comps().SpinReady();
  Comps().ShowPopup(CompsManager::CompsWindows::Wheel);
  Comps().forceJackpotType = 2;
  const Decimal before = Purse();
  Decimal coins;
  for (const char* next : {"TapToSpin", "CompsCollectPopup", "BeginJackpot", "CompsJackpotPopup"}) {
    ASSERT_TRUE(Comes(next, 200)) << next;
    coins += state.WheelWinnings;
    game.Press("Escape");
  }
  for (int i = 0; i < 12 && game.Find("CompsJackpotPopup"); ++i) {
    game.Press("Escape");  // an impatient player
    game.Wait(1);
  }
  EXPECT_FALSE(game.Find("CompsJackpotPopup"));
  EXPECT_EQ(Purse(), before + coins + CompsManager::GetJackpotReward(2));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(CompsTest, ABoughtSpinAndTheWheelsCoinsOutlastTheVisit) {
  ASSERT_TRUE(game.WaitUntil([] { return InAppPurchasesManager::Instance()->Initialized(); }));
  Comps().ShowPopup(CompsManager::CompsWindows::Wheel);
  ASSERT_TRUE(TapWhenItComes("TapToSpin") && Comes("BuySpin"));
  const Decimal promised = Purse() + Decimal::ParseOr(game.Read("CompsPurchasePopup/Amount"), 0);
  ASSERT_TRUE(game.Tap("BuySpin") && Till::Confirm(game));
  EXPECT_EQ(Purse(), promised);
  Comps().RewardPlayerWheel(0);
  const Decimal owed = Purse() + Comps().currentState().WheelWinnings;
  EXPECT_EQ(CompsState(false).SpinsLeft, 1);
  for (int i = 0; i < 20 && !game.Find("TapToSpin"); ++i) {
    game.Press("Escape");
    game.Wait(2);
  }
  ASSERT_TRUE(game.Find("TapToSpin"));
  game.Find("CompsWheelPopup")->SetActive(false);
  game.Step();
  ASSERT_TRUE(game.EnterLobby() && game.EnterMachine("Knight"));
  EXPECT_TRUE(Comes("DrinkReady"));
  EXPECT_EQ(Purse(), owed);
}

TEST_F(CompsTest, KnobsAndRecentDrinksShapeANewState) {
  Preferences::Set("gameplay", R"({"comps": {"en": false, "GrandPrizes": "5", "MiniPrizes": "x",
      "WheelPrizes": [1, 2], "CountdownMin": 7, "CountdownMax": 7}})");
  EXPECT_FALSE(Comps().IsAvailable());
  SystemClock::Freeze(DateTime(2030, 1, 1));
  CompsState state(false);
  EXPECT_EQ(state.PrizesLeft, (std::array{8, 6, 4, 5}));
  EXPECT_EQ(state.WheelPrizeMultipliers[0], 0.001_d);
  for (double hours : {8.0, 7.9, 0.0}) {
    state.PreviousSpinTimes.push_back(SystemClock::UtcNow() - TimeSpan::Hours(hours));
  }
  state.SaveState();
  EXPECT_EQ(CompsState(false).HiddenSpinCounter, 14);
}

TEST(CompsAfterAKill, AJackpotThatWasWonIsPaidOnce) {
  const std::string save = Str(testing::TempDir(), "comps-", getpid(), ".db");
  auto winAndDie = [&] {
    WholeGame game({.save = save});
    game.SetLevel(9);
    if (game.EnterMachine("Knight")) game.CloseWindows();
    Player::Instance().SetCredits(1000);
    Comps().forceJackpotType = 1;
    Comps().EnterJackpot();
    game.Wait(3);
    for (CompsJackpotPrize* dish : Scenes::FindAll<CompsJackpotPrize>()) dish->OnPrizeClick();
    game.Step();
    Preferences::Flush();
    raise(SIGKILL);
  };
  const pid_t child = fork();
  if (child == 0) winAndDie();
  ASSERT_EQ(waitpid(child, nullptr, 0), child);
  for (int start = 0; start < 2; ++start) {
    WholeGame game({.save = save});
    ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
    EXPECT_EQ(Player::Instance().credits(), 1000 + CompsManager::GetJackpotReward(1));
    ASSERT_TRUE(Preferences::Flush());
  }
  std::filesystem::remove(save);
}

}  // namespace

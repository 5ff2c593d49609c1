// The Larkholm challenge, from its offer to its chests.
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/goals/larkholm/LarkholmChallengeController.h"
#include "game/player/Player.h"
#include "game/reels/controls/ButtonAutoSpin.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/Preferences.h"
#include "tests/game/goals/NoSurpriseGoals.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/tracking/TrackedEvents.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class LarkholmTest : public testing::Test {
 protected:
  ~LarkholmTest() override { SystemClock::Thaw(); }

  void SetUp() override {
    OfferLarkholm(true);
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(8);
    ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
    SystemClock::Advance({});
  }
  // In this version of the challenge winnings bring the offer; in the other a loss does.
  bool EnterWhereWinningsCount(const char* machine) {
    Preferences::Set("gameplay", R"({"lkc": {"ver": "23"}})");
    return game.EnterLobby() && game.EnterMachine(machine) && game.CloseWindows();
  }
  bool Shows(const char* name) {
    if (!game.WaitUntil([&] { return game.Find(name); }, 15)) return false;
    game.Wait(1.5f);
    return true;
  }
  bool IsAnotherBetSuggested() {
    ConnectionlessPopupManager::EnableWindow("JackpotBetPrompt", 128, true);
    game.Wait(0.5f);
    return game.Find("JackpotBetPrompt") != nullptr;
  }
  bool SpinAndLose() { return ForceWin(0, 0.01_d) && game.Spin(); }
  void ExpectLeft(double seconds) { EXPECT_NEAR(Run().TimeLeft().TotalSeconds(), seconds, 3); }
  bool Begin() {
    Run().DebugLarkholmChallenge();
    return Shows("LarkholmChallengePrompt") && game.Tap("Buttons/First") &&
           Shows("LarkholmChallenge") && game.Tap("Buttons/First") && Shows("LarkholmHud") &&
           SpinAndLose();
  }
  static LarkholmChallengeController& Run() { return *LarkholmChallengeController::Instance(); }
  static Decimal Reward(int tier) { return Run().GetChallengeTier(tier).reward; }

  WholeGame game;
  Player& player = Player::Instance();
};

TEST_F(LarkholmTest, BoughtTimeDoublesTheChestInPlayAndTheChestsArePaidOnce) {
  TrackedEvents events;
  EXPECT_TRUE(IsAnotherBetSuggested());
  ASSERT_TRUE(game.CloseWindows() && Begin());
  TakePicture("Larkholm-run");
  EXPECT_FALSE(game.Tap("BetControls/Plus") || IsAnotherBetSuggested());
  Run().DebugCompleteCurrentTier();
  ASSERT_TRUE(game.Tap("LarkholmHud") && Shows("LarkholmChallenge"));
  const double left = Run().TimeLeft().TotalSeconds();
  game.Wait(60);  // behind a window
  ASSERT_TRUE(game.CloseWindows());
  ConnectionlessPopupManager::EnableWindow("DailyGoalsPopup", 1, true);  // as it comes unasked
  ASSERT_TRUE(Shows("DailyGoalsPopup"));
  game.Wait(20);
  ASSERT_TRUE(game.CloseWindows());
  SystemClock::Advance(TimeSpan::Hours(1));  // the computer sleeps
  game.Wait(20);
  ExpectLeft(left - 20);
  game.Wait(static_cast<float>(left) - 20);
  ASSERT_TRUE(Shows("LarkholmChallengeNoTime") && game.Tap("AddTime"));
  ASSERT_TRUE(Shows("LarkholmChallengeAddTime") && game.Tap("LarkholmChallengeAddTime/Info"));
  ASSERT_TRUE(Shows("LarkholmChallengeInfoWindow"));
  game.Press("Escape");
  game.Wait(1);
  ASSERT_TRUE(game.Tap("LarkholmChallengeAddTime/Buttons/First") && Till::Confirm(game));
  EXPECT_TRUE(Run().IsStarting());
  ASSERT_TRUE(game.CloseWindows() && SpinAndLose());
  Run().DebugCompleteCurrentTier();
  game.Wait(60);
  ASSERT_TRUE(Shows("LarkholmChallengeNoTime"));
  game.Press("Escape");
  const Decimal before = player.credits();
  ASSERT_TRUE(Shows("LarkholmChallengeSuccess") && game.Tap("Buttons/First"));
  Run().Collect();
  const Decimal won = Reward(0) + Reward(1) * 2;
  EXPECT_EQ(player.credits(), before + won);
  EXPECT_FALSE(Run().IsBetLocked());
  EXPECT_EQ(events.count["Larkholm Start"], 1);
  EXPECT_EQ(events.last["Larkholm End"]["Tiers Completed"].AsDecimal(), 2);
  EXPECT_EQ(events.last["Larkholm End"]["Credits Won"].AsDecimal(), won);
  EXPECT_TRUE(events.last["Larkholm End"]["Time Purchased"].AsBool());

  // They are the next one's head start.
  Run().Initialize();
  EXPECT_GT(Run().ProgressPercent(), 0);
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(LarkholmTest, ALockedBetThatAnEmptyPurseLoweredComesBackWithTheNextCoins) {
  ASSERT_TRUE(Begin());
  const Decimal locked = Run().CurrentBet();
  player.SetCredits(locked - 1);
  ASSERT_TRUE(SpinAndLose());
  ASSERT_LT(Run().CurrentBet(), locked);
  player.SetCredits(locked * 3);
  game.Wait(1);
  EXPECT_EQ(Run().CurrentBet(), locked);
  EXPECT_EQ(game.Read("LockedBet/Sum"), FormatNumber(locked, "#,##0"));

  player.SetCredits(locked - 1);
  ButtonAutoSpin::Instance()->StartAutoSpin();
  EXPECT_TRUE(game.WaitUntil([&] { return Run().CurrentBet() < locked; }));
  player.SetCredits(locked * 30);
  EXPECT_TRUE(game.WaitUntil([&] { return Run().CurrentBet() == locked; }, 20));
  EXPECT_FALSE(ButtonAutoSpin::Instance()->autoSpinActive()) << "he has begun it for less";
}

TEST_F(LarkholmTest, WinningsBringTheOfferWhichSilenceAcceptsAndTheCrossEnds) {
  ASSERT_TRUE(EnterWhereWinningsCount("Knight"));
  Run().IncrementCredits(player.credits() * 3);
  game.Wait(1);
  EXPECT_FALSE(game.Find("LarkholmChallengePrompt"));
  Run().IncrementCredits(player.credits() * 8);
  Run().IncrementCredits(0);  // a big win's wheel and its spin both report
  ASSERT_TRUE(Shows("LarkholmChallengePrompt") && Shows("LarkholmChallenge"));
  game.Press("Escape");
  game.Wait(1);
  ASSERT_TRUE(SpinAndLose());
  game.Wait(1);
  EXPECT_FALSE(game.Find("LarkholmChallengePrompt"));
}

TEST_F(LarkholmTest, AnUnattendedAutospinTakesTheOfferPlaysTheRunAndGoesOn) {
  SlotsEngine::Instance()->debug.debugForceLoss = true;
  player.SetCredits(1'000'000'000);
  const Decimal& bets = player.properties.paid_spins;
  ButtonAutoSpin::Instance()->StartAutoSpin();
  game.Wait(2);
  Run().DebugLarkholmChallenge();
  ASSERT_TRUE(Shows("LarkholmChallengePrompt"));
  const Decimal before = bets;
  ASSERT_TRUE(Shows("LarkholmChallenge"));
  EXPECT_EQ(bets, before);

  ASSERT_TRUE(game.WaitUntil([] { return Run().IsRunning(); }, 20));
  EXPECT_TRUE(game.WaitUntil([] { return !Run().IsBetLocked(); }, 240)) << "the chests are paid";
  const Decimal during = bets;
  EXPECT_GT(during, before + 1);
  EXPECT_TRUE(game.WaitUntil([&] { return bets > during; }, 20));
}

TEST_F(LarkholmTest, ALossBringsTheOffer) {
  player.SetCredits(1'000'000'000);
  ASSERT_TRUE(game.EnterLobby() && game.EnterMachine("Knight") && game.CloseWindows());
  Run().IncrementCredits(0);
  game.Wait(1);
  EXPECT_FALSE(game.Find("LarkholmChallengePrompt"));
  player.SetCredits(800'000'000);
  Run().IncrementCredits(0);
  EXPECT_TRUE(Shows("LarkholmChallengePrompt"));
}

TEST_F(LarkholmTest, TheOfferWaitsForTheEndOfTheFeatureThatEarnedIt) {
  game.SetLevel(25);
  ASSERT_TRUE(EnterWhereWinningsCount("Brassfell"));
  DebugSwitches& debug = SlotsEngine::Instance()->debug;
  debug.debugForceMinigame = debug.debugForceFeature3 = debug.debugForceJackpot = true;
  ASSERT_TRUE(game.Tap("Controls/Spin") && game.WaitUntil([&] { return game.Find("Lock"); }, 60));
  Run().IncrementCredits(player.credits() * 20);
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("PrizePick"); }, 200));
  debug = {};
  game.Wait(1);
  for (int trunk = 1; trunk <= 10; ++trunk) {
    ASSERT_TRUE(game.Tap(Str("Trunk", trunk, "/Shut")));
    game.Wait(0.5f);
  }
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("LarkholmChallengePrompt"); }, 90));
  game.Wait(1);
  TakePicture("Larkholm-after-feature");
  EXPECT_FALSE(game.Find("PrizePick") || game.Find("Collect/Number"));
}

TEST_F(LarkholmTest, TheLastTierEndsItAndItsChestsAreKeptAgainstAKill) {
  ASSERT_TRUE(Begin());
  for (int i = 0; i < 5; ++i) Run().DebugCompleteCurrentTier();
  ASSERT_TRUE(game.Tap("Controls/Spin") && Shows("LarkholmChallengeSuccess"));
  const Json unpaid = Json::Parse(Preferences::GetText("unpaid_prizes"));
  EXPECT_EQ(unpaid["Larkholm"].AsText(), Run().GetTotalRewards().ToText());
}

TEST_F(LarkholmTest, WhoLeavesTakesWhatHeHasOpened) {
  ASSERT_TRUE(Begin());
  Run().DebugCompleteCurrentTier();
  ASSERT_TRUE(SpinAndLose());
  const Decimal withTheChest = player.credits() + Reward(0);
  ASSERT_TRUE(game.EnterLobby());
  EXPECT_EQ(player.credits(), withTheChest);
}

TEST_F(LarkholmTest, APaymentThatClearsLateStillBuysTime) {
  ASSERT_TRUE(Begin());
  game.Wait(60);
  ASSERT_TRUE(Shows("LarkholmChallengeNoTime"));
  game.Press("Escape");
  ASSERT_TRUE(Shows("LarkholmChallengeSuccess"));
  const PurchaseRef time = PurchaseModel::WithId("id_credits3");
  time->AddInstruction(PurchaseCommands::LarkholmChallenge_More_Time);
  ASSERT_TRUE(Till::Buy(game, time));
  EXPECT_FALSE(game.Find("LarkholmChallengeSuccess"));
  ASSERT_TRUE(game.CloseWindows() && SpinAndLose());
  EXPECT_TRUE(Run().IsRunning());
  EXPECT_EQ(Run().GetChallengeTier(0).multiplier, 2);
}

TEST_F(LarkholmTest, FreeSpinsStopTheClockAndCountTowardTheGoals) {
  ASSERT_TRUE(Begin());
  game.Wait(30);
  DebugSwitches& debug = SlotsEngine::Instance()->debug;
  debug.debugForceFixed = false;
  debug.debugForceFreespin = true;
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(
      game.WaitUntil([] { return FreeSpinSlots::Status() != FreeSpinStatus::Disabled; }, 30));
  debug.debugForceFreespin = false;
  const double left = Run().TimeLeft().TotalSeconds();
  for (int i = 0; i < 300 && FreeSpinSlots::Status() != FreeSpinStatus::Disabled; ++i) {
    game.Press("Space");
    game.Wait(1);
  }
  ASSERT_EQ(FreeSpinSlots::Status(), FreeSpinStatus::Disabled);
  ExpectLeft(left);
  EXPECT_GT(Run().ProgressPercent(), 0);
}

TEST_F(LarkholmTest, TheOtherRulesOfferItToAFallenBalanceOnceADay) {
  Preferences::Set("gameplay",
                   R"({"lkc": {"ver": 28, "v28": {"min_bl": 50, "max_bl": 50, "int_days": 1}}})");
  auto isOfferedAt = [&](int credits) {
    player.SetCredits(100'000'000);
    EXPECT_TRUE(game.EnterLobby() && game.EnterMachine("Knight") && game.CloseWindows());
    player.SetCredits(credits);
    Run().IncrementCredits(0);
    game.Wait(1);
    return game.Find("LarkholmChallengePrompt") != nullptr;
  };
  EXPECT_FALSE(isOfferedAt(50'000'001));
  EXPECT_TRUE(isOfferedAt(50'000'000));
  EXPECT_FALSE(isOfferedAt(50'000'000));
  SystemClock::Advance(TimeSpan::Days(1));
  EXPECT_TRUE(isOfferedAt(50'000'000));
}

}  // namespace

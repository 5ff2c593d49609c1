// FREE TIME in the real scenes.
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/ads/AdsSlots.h"
#include "game/bonuses/free_time/FreeTimeBonusEconomy.h"
#include "game/bonuses/free_time/FreeTimeBonusManager.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/OwedSpins.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/machines/locks/EnhancedSpins.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/Preferences.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/Features.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class FreeTimeTest : public testing::Test {
 protected:
  ~FreeTimeTest() override { SystemClock::Thaw(); }

  static FreeTimeBonusManager& Manager() { return *FreeTimeBonusManager::Instance(); }
  static FreeTimeState State() { return Manager().GetCurrentState(); }
  static Decimal Purse() { return Player::Instance().credits(); }
  bool Enter(const std::string& machine) {
    return game.EnterMachine(machine) && game.CloseWindows();
  }
  bool Comes(const char* name, float seconds = 10) {
    if (!game.WaitUntil([&] { return game.Find(name); }, seconds)) return false;
    game.Wait(1);
    return true;
  }
  void Restart() {
    Object* home = Manager().Owner()->Parent();
    Manager().Owner()->DestroyNow();
    Object::Make("FreeTimeKeeper", home)->Add<FreeTimeBonusManager>();
  }

  WholeGame game;
};

TEST_F(FreeTimeTest, DaysAwayGiveAMinuteOfFreeSpinsAndPaidSpinsEarnAnother) {
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  EXPECT_FALSE(game.Find("FreeTimeFace"));
  SystemClock::Advance(TimeSpan::Days(5.1));
  Manager().OnAppFocus(true);
  ASSERT_TRUE(Comes("FreeTimeFace") && game.Tap("FreeTimeFace") && Comes("ReadyPage"));

  ASSERT_TRUE(Enter("Knight") && game.Find("FreeTimeReady") && ForceWin(1, 3));
  const Decimal before = Purse();
  ASSERT_TRUE(game.Spin());
  EXPECT_TRUE(game.Find("FreeTimeCountdown") && Manager().IsOn());
  SlotsEngine::Instance()->PlayerToggleAutospinButton(true);
  game.Wait(15);
  SlotsEngine::Instance()->PlayerToggleAutospinButton(false);
  ASSERT_TRUE(Comes("CollectPage", 60));
  EXPECT_GT(Manager().FreeWinnings(), 0);
  EXPECT_EQ(Purse() - before, Manager().FreeWinnings());
  game.Press("Escape");
  ASSERT_TRUE(Comes("FreeTimeLocked") && game.Tap("FreeTimeLocked") && Comes("LockedPage"));
  ASSERT_TRUE(game.CloseWindows());
  EXPECT_FALSE(Manager().IsOn()) << "drinks are served again, and there is double or nothing";

  Manager().SetRetriggerAlmostFinish();
  ASSERT_TRUE(ForceWin(0, 0.01_d));
  FreeTimeBonusEconomy::retriggerMinBetMultiplier = 1000;
  ASSERT_TRUE(game.Spin() && game.CloseWindows());
  EXPECT_EQ(State(), FreeTimeState::READY_LOCKED) << "the bet was too low";
  FreeTimeBonusEconomy::retriggerMinBetMultiplier = 0;
  ASSERT_TRUE(game.Spin());
  EXPECT_EQ(State(), FreeTimeState::READY);
  EXPECT_EQ(Manager().currentRetriggerSpinsReq(), 265);

  Manager().SetFreeTimeReadyLocked();
  SystemClock::Advance(TimeSpan::Seconds(2401));
  EXPECT_EQ(State(), FreeTimeState::UNAVAILABLE);
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(FreeTimeTest, ARestartKeepsTheSecondsAndNeitherGrantsNorDamageGiveMore) {
  ASSERT_TRUE(game.EnterLobby() && Enter("Knight") && ForceWin(0, 0.01_d));
  for (int grants = 0; grants < 2; ++grants) Manager().SetFreeTimeReady(2, 0.001_d);
  ASSERT_TRUE(game.Spin() && Comes("CollectPage") && game.Tap("CollectPage/Collect"));
  EXPECT_EQ(State(), FreeTimeState::UNAVAILABLE);

  Preferences::Set("pref_freetime_next_available_v1", "soon");
  Preferences::Set("pref_freetime_current_state_v1", 77);
  Restart();
  EXPECT_EQ(State(), FreeTimeState::UNAVAILABLE);

  Manager().SetFreeTimeReady();
  game.Wait(1);
  ASSERT_TRUE(game.Spin());
  const int left = Manager().GetFreeTimeLeft();
  Restart();
  game.Wait(3);
  EXPECT_EQ(Manager().GetFreeTimeLeft(), left) << "it waits for a spin";
  ASSERT_TRUE(game.Spin());
  EXPECT_LT(Manager().GetFreeTimeLeft(), left);
}

TEST_F(FreeTimeTest, TappingOnAtItsEndCostsNothing) {
  ASSERT_TRUE(game.EnterLobby() && Enter("Knight") && ForceWin(0, 0.01_d));
  Manager().SetFreeTimeReady(1, 0.001_d);
  const Decimal before = Purse();
  EXPECT_TRUE(game.WaitUntil([&] {
    SlotsEngine::Instance()->PlayerPressSpinButton();
    return game.Find("CollectPage");
  }));
  EXPECT_EQ(Purse(), before);
}

TEST_F(FreeTimeTest, AnAdventureHasAFreeTimeOfItsOwn) {
  ASSERT_TRUE(game.EnterLobby() && Enter("Knight") && ForceWin(0, 0.01_d));
  Manager().SetFreeTimeReady();
  AdsSlots::IsAdventureMachineRunning.Replace([] { return true; });
  EXPECT_EQ(State(), FreeTimeState::UNAVAILABLE);
  Manager().SetFreeTimeReady(2, 0.001_d);
  EXPECT_TRUE(game.Spin() && Comes("CollectPage"));
  EXPECT_FALSE(game.Find("CollectPage/Words")) << "paid spins earn none there";
  game.Press("Escape");
  EXPECT_EQ(State(), FreeTimeState::UNAVAILABLE);
  AdsSlots::IsAdventureMachineRunning.Restore();
  EXPECT_EQ(State(), FreeTimeState::READY);
}

TEST_F(FreeTimeTest, TheClockStandsDuringTheMachinesOwnFreeSpins) {
  ASSERT_TRUE(game.EnterLobby() && Enter("Knight"));
  Manager().SetFreeTimeReady();
  SlotsEngine::Instance()->debug.debugForceFreespin = true;
  SlotsEngine::Instance()->Spin();
  ASSERT_TRUE(game.WaitUntil([] { return PlayedMachine().NextToken() == SpinType::FREESPIN; }));
  SlotsEngine::Instance()->debug.debugForceFreespin = false;
  auto playUntil = [&](auto condition) {
    for (int i = 0; i < 400 && !condition(); ++i) {
      ReelsManager::Instance()->SpinButtonPressedFromWeb();  // opens the chest, and starts them
      game.WaitUntil(condition, 1);
    }
    return condition();
  };
  ASSERT_TRUE(playUntil([] { return State() == FreeTimeState::PAUSED; }));
  const int left = Manager().GetFreeTimeLeft();
  ASSERT_TRUE(playUntil([] { return FreeSpinSlots::Status() == FreeSpinStatus::Ended; }));
  EXPECT_EQ(Manager().GetFreeTimeLeft(), left);
  ASSERT_TRUE(playUntil([] { return FreeSpinSlots::Status() == FreeSpinStatus::Disabled; }));
  EXPECT_TRUE(game.WaitUntil([&] { return Manager().GetFreeTimeLeft() < left; }));
}

TEST_F(FreeTimeTest, TheSummaryHoldsTheLastSpinAndTheMachinesOwnFreeSpins) {
  ASSERT_TRUE(game.EnterLobby() && Enter("Knight") && ForceWin(1, 3));
  const Decimal before = Purse();
  Manager().SetFreeTimeReady(2, 0.001_d);
  SlotsEngine::Instance()->debug.debugForceFreespin = true;
  SlotsEngine::Instance()->Spin();  // it outlasts the two seconds
  ASSERT_TRUE(game.WaitUntil([] { return PlayedMachine().NextToken() == SpinType::FREESPIN; }));
  SlotsEngine::Instance()->debug.debugForceFreespin = false;
  for (int i = 0; i < 400 && !game.Find("CollectPage"); ++i) {
    ReelsManager::Instance()->SpinButtonPressedFromWeb();
    game.WaitUntil([&] { return game.Find("CollectPage"); }, 1);
  }
  ASSERT_TRUE(game.Find("CollectPage"));
  EXPECT_GT(PlayedMachine().totalFreespinPayout, 0);
  EXPECT_EQ(Manager().FreeWinnings(), Purse() - before);
}

TEST_F(FreeTimeTest, TheSummaryHoldsWhatWasFishedOutOfTheTraps) {
  ASSERT_TRUE(game.EnterLobby() && Enter("VeziRidor"));
  const Decimal before = Purse();
  Manager().SetFreeTimeReady(2, 0.001_d);
  SlotsEngine::Instance()->debug.debugForceFreespin = true;
  ASSERT_TRUE(game.Tap("Controls/Spin") && Comes("Fishing", 30));
  SlotsEngine::Instance()->debug.debugForceFreespin = false;
  CuriousFinger finger;
  finger.IgnoreWhatIsThere();
  ASSERT_TRUE(game.Tap("Fishing"));
  for (int i = 0; i < 100 && !game.Find("CollectPage"); ++i) {
    finger.PressSomethingNew(game);
    game.Wait(1);
  }
  ASSERT_TRUE(game.Find("CollectPage"));
  EXPECT_GT(Manager().FreeWinnings(), 0);
  EXPECT_EQ(Manager().FreeWinnings(), Purse() - before);
}

TEST_F(FreeTimeTest, ASpinThatWasCutOffComesBackAndCounts) {
  ASSERT_TRUE(game.EnterLobby() && Enter("Knight"));
  Manager().SetFreeTimeReady(60, 1);
  SlotsEngine::Instance()->debug.debugGetBigWins = true;
  const Decimal before = Purse();
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  game.Wait(0.3f);
  ASSERT_TRUE(Enter("Knight"));
  EXPECT_TRUE(game.WaitUntil([&] { return Purse() > before; }, 20));
  EXPECT_EQ(Manager().FreeWinnings(), Purse() - before);
}

TEST_F(FreeTimeTest, TheSummaryHoldsWhatAKillHasCutOff) {
  ASSERT_TRUE(game.EnterLobby() && Enter("Stacked"));
  Manager().SetFreeTimeReady();
  SlotsEngine& engine = *SlotsEngine::Instance();
  engine.debug.debugForceFreespin = true;
  const Decimal before = Purse();
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  engine.debug.debugForceFreespin = false;
  auto isInFreeSpins = [&] {
    game.Tap("Start");
    return engine.machine()->spinType == SpinType::FREESPIN;
  };
  ASSERT_TRUE(game.WaitUntil(isInFreeSpins, 60));
  Preferences::Flush();
  OwedSpins::Pay();  // as the next start does
  EXPECT_GT(OwedSpins::paidAtStart, 0);
  Restart();
  EXPECT_EQ(Manager().FreeWinnings(), Purse() - before);
}

TEST_F(FreeTimeTest, TheClockStandsWhileNoSpinCanStart) {
  ASSERT_TRUE(game.EnterLobby() && Enter("Knight") && ForceWin(0, 0.01_d));
  Manager().SetFreeTimeReady();
  ASSERT_TRUE(game.Spin());
  const int left = Manager().GetFreeTimeLeft();
  ConnectionlessPopupManager::EnableWindow("SettingsWindow", 1, true);
  game.Wait(10);
  EXPECT_GE(Manager().GetFreeTimeLeft(), left - 1);
  ASSERT_TRUE(game.CloseWindows());
  SlotsEngine::Instance()->AddOverlay("Advert");
  game.Wait(10);
  EXPECT_GE(Manager().GetFreeTimeLeft(), left - 6);
  SlotsEngine::Instance()->RemoveOverlay("Advert");
  game.Wait(10);
  EXPECT_LE(Manager().GetFreeTimeLeft(), left - 10);
}

TEST(FreeTime, TheClockStandsWhileThePlayerChoosesHisFreeSpins) {
  for (const std::string machine : {"ExpandingWays", "ZuzovozaDuduz"}) {
    WholeGame game;
    game.SetLevel(25);
    ASSERT_TRUE(game.EnterMachine(machine) && game.CloseWindows());
    SlotsEngine::Instance()->debug.debugForceFreespin = true;
    ASSERT_TRUE(game.Tap("Controls/Spin"));
    ASSERT_TRUE(game.WaitUntil([&] { return game.Find("Choice/Shade"); }, 30)) << machine;
    EXPECT_FALSE(MayBetNow()) << machine;
  }
}

TEST_F(FreeTimeTest, SpinsThatWereBoughtWaitUntilItIsOver) {
  ASSERT_TRUE(game.EnterLobby() && Enter("UpfrontRespinJackpot") && ForceWin(0, 0.01_d));
  Player::Instance().SetCredits(1'000'000'000);
  auto& seller = dynamic_cast<SellsEnhancedSpins&>(PlayedMachine());
  ASSERT_TRUE(seller.PurchaseEnhancedSpins());
  const int bought = seller.enhancedSpinsRemaining;
  Manager().SetFreeTimeReady();
  game.Wait(3);
  Game::StartAutoSpin();
  game.Wait(12);
  EXPECT_EQ(seller.enhancedSpinsRemaining, bought);
  Manager().SetFreeTimeReadyLocked();
  EXPECT_TRUE(game.WaitUntil([&] { return seller.enhancedSpinsRemaining < bought; }));
}

// Machines that sell spins, hold the bet, or keep progress for each bet; and one without free time.
TEST_F(FreeTimeTest, ItsSpinsAreFreeAtItsOwnBetAndLeaveThePlayersBetAlone) {
  ASSERT_TRUE(game.EnterLobby());
  const Decimal price = 0.0015625_d * Game::base199CreditPackSize();
  for (const char* name :
       {"UpfrontRespinJackpot", "Deza", "BoostedBonus", "MustHitByJackpot", "RerivoDavudov"}) {
    SCOPED_TRACE(name);
    ASSERT_TRUE(Enter(name));
    ASSERT_TRUE(ForceWin(0.5_d, 3));
    Manager().SetFreeTimeReady();
    const Decimal before = Purse(), bet = SlotsEngine::betLevelSelection;
    game.Wait(1);
    SlotsEngine::Instance()->Spin();
    const MachineFront& machine = PlayedMachine();
    const bool isFree = machine.type != MachineType::RerivoDavudov;
    EXPECT_EQ(Purse() == before, isFree);
    EXPECT_EQ(machine.spinBetLevel == (price / machine.betBaseMult()).Round(), isFree);
    game.Wait(8);
    EXPECT_EQ(SlotsEngine::betLevelSelection, bet);
    EXPECT_EQ(Purse(), Purse().Floor());
    EXPECT_EQ(game.Complaints(), "");
    Manager().SetFreeTimeReadyLocked();
  }
}

TEST_F(FreeTimeTest, JackpotsShowWhatThePlayersBetWinsAsSoonAsItIsOver) {
  Player::Instance().SetCredits(500'000'000);
  ASSERT_TRUE(game.EnterLobby() && Enter("DuvudidIrarez") && ForceWin(0, 0.01_d));
  ASSERT_FALSE(game.Find("TooSmall"));
  Manager().SetFreeTimeReady(2, 0.001_d);
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  game.Wait(1);
  EXPECT_TRUE(game.Find("TooSmall")) << "the bet of free time";
  ASSERT_TRUE(Comes("CollectPage") && game.Tap("CollectPage/Collect"));
  game.Wait(1);
  EXPECT_FALSE(game.Find("TooSmall"));
}

TEST_F(FreeTimeTest, SuitcasesHoldTheSpinsOfTheBetThatIsPlayed) {
  const std::string machine = "ProgressiveFreeSpins";
  ASSERT_TRUE(game.EnterLobby() && Enter(machine));
  const std::string bet = SlotsEngine::betLevelSelection.ToText();
  ASSERT_TRUE(game.EnterLobby());
  Preferences::Set("pr_fs_save", Str("[", bet, ",30,30,30]"));
  ASSERT_TRUE(Enter(machine) && ForceWin(0, 0.01_d));
  EXPECT_EQ(game.Read("Mega/Count"), "50");
  Manager().SetFreeTimeReady(2, 0.001_d);
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  game.Wait(1);
  EXPECT_EQ(game.Read("Mega/Count"), "20");
  ASSERT_TRUE(Comes("CollectPage"));
  EXPECT_EQ(game.Read("Mega/Count"), "50");
}

}  // namespace

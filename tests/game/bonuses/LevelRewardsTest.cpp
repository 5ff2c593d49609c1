#include <gtest/gtest.h>

#include "game/ads/BonusVideoController.h"
#include "game/app/config/GameNames.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/bonuses/levels/PlayerLevelUpController.h"
#include "game/bonuses/perks/BonusPerk.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/weekend/WeekendBenefitController.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/Preferences.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class LevelRewards : public testing::Test {
 protected:
  using Levels = PlayerLevelUpEconomy;
  using Controller = PlayerLevelUpController;

  LevelRewards() { BonusSlots::HandleLevelUpRewards.Restore(); }

  void Reach(int level) {
    game.SetLevel(level - 1);
    Player::Instance().SetExperience(Economy::xpNeeded);
    PlayerScore::CheckForLevelUp();
    game.Wait(2);
  }
  bool Collect() { return game.Tap("PlayerLevelUpPopup/Buttons/First"); }
  // The next window may wait for a strip that slides in, during which the key would lead away.
  bool BackOut() {
    auto isOpen = [] {
      const auto* windows = AbstractWindowsManager::Instance();
      return windows->GetActiveWindowsCount() + windows->GetQueuedWindowsCount() > 0;
    };
    for (int seconds = 0; seconds < 30 && isOpen(); ++seconds) {
      if (IsPlayCovered()) game.Press("Escape");
      game.Wait(1);
    }
    return !isOpen();
  }
  static Decimal Coins() { return Player::Instance().credits(); }
  static Decimal Pack() { return Game::base199CreditPackSize(); }

  WholeGame game;
};

TEST_F(LevelRewards, GrowWithEveryEarlierLevelOfTheirKind) {
  using enum LevelUpRewardType;
  ASSERT_TRUE(game.EnterLobby());
  const struct {
    int level;
    LevelUpRewardType kind;
    Decimal amount;
  } cases[] = {{1, FREE_COINS, Pack() * 0.0025_d},
               {2, FREE_COINS, Pack() * 0.0025_d},
               {11, FREE_COINS, Pack() * 0.00325_d},
               {901, FREE_COINS, Pack() * 0.025_d},
               {105, SECRET_GIFT, Pack() * 0.5_d},
               {205, SECRET_GIFT, Pack() * 0.75_d},
               {32, FREE_VIP_POINTS, 11},
               {932, FREE_VIP_POINTS, 30},
               {7, STATUS_BOOST, 0},
               {200, STAR_JACKPOT_SPIN, 0}};
  for (const auto& [level, kind, amount] : cases) {
    EXPECT_EQ(Levels::GetRewardForLevel(level).levelUpRewardType, kind) << level;
    EXPECT_EQ(Levels::GetRewardForLevel(level).amount, amount) << level;
  }
  for (int level : {11, 15, 98, 1050}) {
    game.SetLevel(level);
    const int next = BonusPerk::GetNextBonusPerkLevel();
    EXPECT_GT(next, level);
    EXPECT_EQ(Levels::GetRewardTypeForLevel(next), FREE_PERK) << "it was announced";
  }
  game.SetLevel(1);
  Economy::SetLevelCurveEcon(2);
  EXPECT_EQ(Levels::GetNextLevelOccurrence(1, SECRET_GIFT), 0);
  Economy::SetLevelCurveEcon(1);
}

TEST_F(LevelRewards, CoinsAndGiftsArePaidOnceAndComeBackUncollected) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  const Decimal before = Coins();
  Reach(2);
  TakePicture("coins");
  ASSERT_TRUE(Collect());
  Collect();
  game.Tap("Added/Info");
  game.Wait(3);
  EXPECT_EQ(Coins(), before + Levels::GetFreeCoinAmountForLevel(2));
  ASSERT_TRUE(game.CloseWindows());

  Preferences::Set(Controller::pendingRewardsPrefKey, "[5]");
  ASSERT_TRUE(game.EnterLobby());
  const Decimal beforeGift = Coins();
  ASSERT_TRUE(game.WaitUntil([&] { return Collect(); }, 5));
  game.Wait(1);
  ASSERT_TRUE(game.CloseWindows());
  EXPECT_EQ(Coins(), beforeGift + Levels::GetSecretGiftAmountForLevel(5));
  EXPECT_TRUE(Controller::PendingRewards().empty());
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(LevelRewards, AGiftHoldsTheReelsAndAPerkIsChosen) {
  game.SetLevel(11);
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  const Decimal before = Coins();
  Reach(12);
  ASSERT_TRUE(Collect());
  game.Wait(3);
  TakePicture("gift");
  EXPECT_TRUE(SlotsEngine::Instance()->HasOverlay("SecretGiftAnimation"));
  EXPECT_EQ(Coins(), before);
  game.Wait(3);
  EXPECT_FALSE(SlotsEngine::Instance()->HasOverlay("SecretGiftAnimation"));
  EXPECT_EQ(Coins(), before + Levels::GetSecretGiftAmountForLevel(12));
  EXPECT_EQ(game.Read("NextGift/Counter"), "15");
  ASSERT_TRUE(game.CloseWindows());

  Reach(15);
  TakePicture("perk-level");
  ASSERT_TRUE(Collect());
  game.Wait(1);
  ASSERT_TRUE(game.Tap("PerkB"));
  game.Wait(0.5f);
  TakePicture("perks");
  const auto chosen = static_cast<SaleType>(Preferences::GetInt("rolled_perk_B"));
  EXPECT_EQ(Controller::PendingRewards(), std::vector{15});
  ASSERT_TRUE(game.Tap("BonusPerkAwardWindow/Buttons/First"));
  EXPECT_TRUE(TimedSalesHandler::IsTimedSaleActive(chosen));
  EXPECT_TRUE(Controller::PendingRewards().empty());
  EXPECT_FALSE(Preferences::Has("rolled_perk_A"));
  game.Wait(1.5f);
  TakePicture("perk-list");
  EXPECT_TRUE(game.Find("LimitedTimePerksWindow"));
  game.Press("Escape");
  game.Wait(1.5f);
  EXPECT_FALSE(game.Find("LimitedTimePerksWindow")) << "once is enough";

  // A link or the back key may lead away while it is open.
  ConnectionlessPopupManager::EnableWindow("BonusPerkAwardWindow", 1, true);
  game.Wait(1);
  ASSERT_TRUE(game.Find("BonusPerkAwardWindow"));
  MachineStateManager_03::LaunchMachineFromAnyScene("Age1");
  ASSERT_TRUE(game.WaitForTheCurtain());
  EXPECT_FALSE(game.Find("LimitedTimePerksWindow")) << "it lies over the next machine";
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(LevelRewards, APerkThatIsPutOffIsOfferedAgainAtTheNextStartAlone) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  Reach(15);
  ASSERT_TRUE(Collect());
  game.Wait(1);
  ASSERT_TRUE(game.Tap("BonusPerkAwardWindow/Close"));
  game.Wait(1.5f);
  ASSERT_TRUE(game.CloseWindows() && game.EnterLobby());
  EXPECT_FALSE(game.WaitUntil([&] { return game.Find("PlayerLevelUpPopup") != nullptr; }, 5));
  EXPECT_EQ(Controller::PendingRewards(), std::vector{15});
  Controller::putOff.clear();
  ASSERT_TRUE(game.EnterMachine("Knight"));
  EXPECT_TRUE(game.WaitUntil([&] { return game.Find("PlayerLevelUpPopup") != nullptr; }, 5));
}

TEST_F(LevelRewards, WaitUntilTheLoadingScreenHasGone) {
  Preferences::Set(Controller::pendingRewardsPrefKey, "[5]");
  ASSERT_TRUE(game.WaitUntil(WholeGame::InLobby, 30));
  const auto* windows = AbstractWindowsManager::Instance();
  ASSERT_TRUE(game.WaitUntil([&] { return windows->GetQueuedWindowsCount() > 0; }, 30));
  while (Scenes::Find<MainSceneLoaderWindow>()) {
    EXPECT_EQ(windows->DebugGetCurrentWindowName(), "");
    game.Wait(0.1f);
  }
  EXPECT_TRUE(game.WaitUntil([&] { return game.Find("PlayerLevelUpPopup") != nullptr; }, 5));
}

TEST_F(LevelRewards, OnceCollectedTheyTellOfTheNextGift) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  Reach(6);
  ASSERT_TRUE(Collect());
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("SecretGiftTeaser"); }, 5));
  game.Wait(1);
  TakePicture("teaser");
  EXPECT_EQ(game.Read("Goal/Level"), "12");
  game.Wait(4);
  EXPECT_FALSE(game.Find("SecretGiftTeaser"));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(LevelRewards, SomeLevelsRaiseTheVipStatus) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  Reach(7);
  ASSERT_TRUE(Collect());
  game.Wait(1);
  EXPECT_TRUE(TimedSalesHandler::IsTimedSaleActive(SaleType::TimedSale13_VipStatusBoost));
  EXPECT_TRUE(game.Find("VipStatusBoostWindow"));
  ASSERT_TRUE(game.CloseWindows());
  const int points = Player::Instance().vipPoints();
  Reach(18);
  ASSERT_TRUE(Collect());
  EXPECT_EQ(Player::Instance().vipPoints(), points + 10);
  EXPECT_TRUE(Controller::PendingRewards().empty());
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(LevelRewards, StarsFillTheWheelThatTheTenthLevelSpins) {
  game.SetLevel(10);
  Preferences::Set(Controller::playerStarDataPrefKey,
                   R"({"wheelCoinOrdinals":[7,7],"rewardReady":true})");
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  for (int level : {11, 13, 14}) {
    Reach(level);
    ASSERT_TRUE(game.Tap("Added/Info"));
    game.Wait(4);
    TakePicture("new-star");
    ASSERT_TRUE(game.CloseWindows());
  }
  ASSERT_TRUE(game.Tap("PlayerLevel/Trough"));
  game.Wait(1);
  TakePicture("list");
  ASSERT_TRUE(game.Tap("SeeWheel"));
  game.Wait(1);
  TakePicture("locked");
  ASSERT_TRUE(game.CloseWindows());

  Controller::Instance()->guaranteeBestRewardAvailable = true;
  Reach(20);
  ASSERT_TRUE(Collect());
  SystemClock::Advance(TimeSpan::Days(2));  // an earned spin keeps its stars
  game.Wait(11);
  const Decimal before = Coins();
  ASSERT_TRUE(game.Tap("SpinStars"));
  game.Wait(7);
  TakePicture("spun");
  game.Wait(2);
  TakePicture("won");
  ASSERT_TRUE(game.Tap("CollectStars"));
  game.Tap("CollectStars");
  game.Wait(4);
  EXPECT_EQ(Coins(), before + Pack() * 2);
  ASSERT_TRUE(game.CloseWindows());

  Reach(21);
  ASSERT_TRUE(Collect());
  EXPECT_EQ(Controller::Instance()->LevelStarData().collectedStars, std::vector{21});
  SystemClock::Advance(TimeSpan::Hours(25));
  game.Wait(11);
  EXPECT_TRUE(Controller::Instance()->LevelStarData().collectedStars.empty());
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(LevelRewards, TheWeekendAndTheBoostPayTwiceTheCoins) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  auto paidAt = [&](int level) {
    const Decimal before = Coins();
    Reach(level);
    EXPECT_TRUE(Collect() && game.CloseWindows());
    return Coins() - before;
  };
  const Decimal plain = paidAt(3);
  WeekendBenefitController::Instance()->Run(WeekendBenefitController::GetTestData());
  EXPECT_EQ(paidAt(3), plain * 2);
  WeekendBenefitController::Instance()->Run(nullptr);
  TimedSalesHandler::GrantSale(SaleType::TimedSale18_2xLevelBoost);
  EXPECT_EQ(paidAt(3), plain * 2);

  Controller::Instance()->guaranteeBestRewardAvailable = true;  // the major star of level 3
  Reach(10);
  const Decimal before = Coins();
  ASSERT_TRUE(Collect() && game.WaitUntil([&] { return game.Tap("SpinStars"); }, 10));
  TimedSalesHandler::RemoveSale(SaleType::TimedSale18_2xLevelBoost);  // as the wheel turns
  ASSERT_TRUE(BackOut());
  EXPECT_EQ(Coins() - before, Pack() * 0.1_d * 2);
}

// Earlier saves hold it as it was before the boost.
TEST_F(LevelRewards, AStarPrizeOfAnEarlierSaveIsBoostedOnce) {
  ASSERT_TRUE(game.EnterLobby());
  TimedSalesHandler::GrantSale(SaleType::TimedSale18_2xLevelBoost);
  Preferences::Set(Controller::playerStarDataPrefKey,
                   R"({"rewardReady": true, "wheelRewardToCollect": {"amount": 1000}})");
  const Decimal before = Coins();
  for (int visits = 0; visits < 2; ++visits) {
    ASSERT_TRUE(game.EnterMachine("Knight") && BackOut());
    EXPECT_EQ(Coins(), before + 2000);
  }
}

TEST_F(LevelRewards, AKillAsTheStarsWheelComesToRestLeavesWhatItShows) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  Reach(10);
  ASSERT_TRUE(Collect() && game.WaitUntil([&] { return game.Tap("SpinStars"); }, 10));
  const std::string atAKill = Preferences::GetText(Controller::playerStarDataPrefKey);
  const Decimal won = Controller::Instance()->LevelStarData().wheelRewardToCollect->amount;
  ASSERT_TRUE(BackOut());
  const Decimal before = Coins();
  Preferences::Set(Controller::playerStarDataPrefKey, atAKill);
  ASSERT_TRUE(game.EnterMachine("Knight") && BackOut());
  EXPECT_EQ(Coins(), before + won);
}

TEST_F(LevelRewards, WhatWasLeftUncollectedStaysAsItWasShown) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  const Decimal before = Coins(), plain = Levels::GetFreeCoinAmountForLevel(3);
  TimedSalesHandler::GrantSale(SaleType::TimedSale18_2xLevelBoost);
  Reach(3);
  ASSERT_TRUE(game.Find("PlayerLevelUpPopup"));
  TMRWrapper::LoadLevel("Generic_MainMenu");
  TimedSalesHandler::RemoveSale(SaleType::TimedSale18_2xLevelBoost);
  ASSERT_TRUE(game.WaitUntil(
      [&] { return WholeGame::InLobby() && game.Find("PlayerLevelUpPopup") != nullptr; }, 30));
  game.Wait(2);
  ASSERT_TRUE(Collect() && game.CloseWindows());
  EXPECT_EQ(Coins(), before + plain * 2);
}

TEST_F(LevelRewards, TheBackKeyAloneCollectsEachKind) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  for (int level : {2, 5, 7, 10, 18}) {
    Reach(level);
    ASSERT_TRUE(BackOut()) << level;
    const PlayerLevelStarData& stars = Controller::Instance()->LevelStarData();
    EXPECT_FALSE(stars.spinAvailable || stars.rewardReady) << level;
    EXPECT_TRUE(Controller::PendingRewards().empty()) << level;
    EXPECT_TRUE(SlotsEngine::Instance()->IsIdle()) << level;
  }
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(LevelRewards, AreTakenByAFingerThatIsQuickerThanTheirWindow) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  game.SetLevel(22);
  Player::Instance().SetExperience(Economy::xpNeeded);
  PlayerScore::CheckForLevelUp();
  auto showsLevel = [&] { return game.Find("PlayerLevelUpPopup") != nullptr; };
  ASSERT_TRUE(game.WaitUntil(showsLevel, 5));
  game.Find("PlayerLevelUpPopup")->Call("Collect");
  EXPECT_TRUE(game.WaitUntil([&] { return !showsLevel(); }, 4));
  EXPECT_TRUE(Controller::PendingRewards().empty());
}

TEST_F(LevelRewards, InAutospinTheWinComesFirstAndTheLevelCollectsItself) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  ASSERT_TRUE(ForceWin(12, 18));
  SlotsEngine* engine = SlotsEngine::Instance();
  auto isSpinning = [&] { return engine->HasState(SlotsEngineState::SPINNING); };
  auto showsLevel = [&] { return game.Find("PlayerLevelUpPopup") != nullptr; };
  Player::Instance().SetExperience(Economy::xpNeeded - 1);
  Game::StartAutoSpin();
  ASSERT_TRUE(game.WaitUntil([] { return Player::Instance().level() == 2; }, 20));
  ASSERT_TRUE(game.WaitUntil([&] { return !isSpinning(); }, 20));
  EXPECT_FALSE(showsLevel() || game.WaitUntil(showsLevel, 2));
  ASSERT_TRUE(game.WaitUntil([&] { return showsLevel() || isSpinning(); }, 40));
  EXPECT_FALSE(game.WaitUntil(isSpinning, 2));
  TakePicture("autospin");
  ASSERT_TRUE(game.WaitUntil(isSpinning, 6));
  EXPECT_FALSE(showsLevel());
  EXPECT_TRUE(Controller::PendingRewards().empty());
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(LevelRewards, ALevelWaitsForTheFreeSpinsThatCameWithIt) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  SlotsEngine* engine = SlotsEngine::Instance();
  engine->debug.debugForceFreespin = true;
  Player::Instance().SetExperience(Economy::xpNeeded - 1);
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  ASSERT_TRUE(game.WaitUntil([] { return Player::Instance().level() == 2; }, 20));
  engine->debug.debugForceFreespin = false;
  for (int seconds = 0; !game.Find("PlayerLevelUpPopup"); ++seconds) {
    ASSERT_LT(seconds, 300);
    for (const char* button : {"Chest", "Start", "Continue"}) game.Tap(button);
    game.Wait(1);
  }
  EXPECT_EQ(engine->machine()->NextToken(), SpinType::NONE);
  EXPECT_TRUE(game.CloseWindows() && game.Spin());
}

TEST_F(LevelRewards, ThePerkOnSaleIsFeaturedUntilTheFirstSpin) {
  game.SetLevel(8);
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  SalesHandler::Instance()->ForceSpecificSale(SaleType::TimedSale8_2xXP, 4.99f, "");
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  TakePicture("featured");
  EXPECT_TRUE(game.Find("GetPerk"));
  ASSERT_TRUE(game.Spin());
  EXPECT_FALSE(game.Find("PerkBanner"));
  EXPECT_EQ(game.Complaints(), "");
}

TEST(LevelRewardsByVideo, HalfIsOfferedUntilAVideoIsWatchedToItsEnd) {
  LocalServer server;
  WholeGame game{{.server = server.url}};
  BonusSlots::HandleLevelUpRewards.Restore();
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(26);
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  ASSERT_TRUE(game.WaitUntil(BonusVideoController::VideoReady, 15));
  const auto edition =
      std::exchange(CanopexGames::currentGame, CanopexGames::GameNames::Kellamount);
  const auto offered = PlayerLevelUpController::Instance()->HandleLevelUpRewards(27);
  const Decimal before = Player::Instance().credits();
  ASSERT_TRUE(offered.isDoubleCoinsEligible);

  game.Wait(1);
  ASSERT_TRUE(game.Tap("PlayerLevelUpPopup/Buttons/Second"));
  game.Wait(1);
  game.Press("Escape");
  ASSERT_TRUE(game.WaitUntil(BonusVideoController::VideoReady, 15));
  game.Wait(2);
  ASSERT_TRUE(game.Tap("PlayerLevelUpPopup/Buttons/Second"));
  game.Wait(31);
  game.Press("Escape");
  ASSERT_TRUE(game.WaitUntil([&] { return game.Tap("PlayerLevelUpPopup/Buttons/First"); }, 5));
  EXPECT_EQ(Player::Instance().credits(), before + offered.amount * 2);
  CanopexGames::currentGame = edition;
}

}  // namespace

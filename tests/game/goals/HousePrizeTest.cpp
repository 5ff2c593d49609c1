// The house prize, from the first spin of a cycle to the master's reset.
#include <gtest/gtest.h>

#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/bonuses/multiplier/MultiplierWheelManager.h"
#include "game/goals/house_prize/HousePrizeManager.h"
#include "game/perks/SaleType.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Frame.h"
#include "tests/game/goals/NoSurpriseGoals.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class HousePrizeTest : public testing::Test {
 protected:
  void SetUp() override {
    CountForHousePrize(true);
    ASSERT_TRUE(game.EnterLobby());
    game.SetLevel(21);
    ASSERT_TRUE(Enter() && game.CloseWindows());
    pack = Game::base199CreditPackSize();
  }
  bool Enter() { return game.EnterMachine("Knight"); }
  bool Comes(const char* name) {
    if (!game.WaitUntil([&] { return game.Find(name); })) return false;
    game.Wait(1.5f);
    return true;
  }
  static HousePrizeManager& Prize() { return *HousePrizeManager::Instance(); }
  static void Charge(const Decimal& won) { HousePrizeManager::AddWinnings(won, true, true, false); }

  WholeGame game;
  Player& player = Player::Instance();
  Decimal pack;
};

TEST_F(HousePrizeTest, ACycleWithALevelEndsInAPrizeThatIsPaidOnce) {
  Charge(pack * 9);  // one level, however much it is
  Charge(pack * 0.85_d);
  game.Wait(2);
  ASSERT_TRUE(game.Tap("HouseBar") && Comes("HouseNews"));
  game.Press("Escape");
  game.Wait(1);
  EXPECT_FALSE(game.Find("HouseNews"));
  Prize().ReduceSpinsPercent(1);
  ASSERT_TRUE(ForceWin(0, 0.01_d) && game.Tap("Controls/Spin") && Comes("HousePrizeRewardPopup"));
  EXPECT_EQ(Prize().PlayerLevel(), 2);

  // A wheel that isn't played gives the prize back.
  const Decimal before = player.credits();
  ASSERT_TRUE(game.Tap("Buttons/Second") && Comes("MultiplierWheelPopup"));
  game.Press("Escape");
  ASSERT_TRUE(Comes("HousePrizeRewardPopup") && game.Tap("Buttons/First"));
  Prize().CollectRewards();
  EXPECT_EQ(player.credits(), before + pack * 0.0025_d);
  EXPECT_EQ(Prize().SpinsLeft(), 50);
  game.Wait(3);
  EXPECT_TRUE(game.Spin());
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(HousePrizeTest, WhoeverQuitsAtTheWheelIsPaidForTheSpinsThatHeHasBought) {
  Charge(pack * 9);
  Prize().ReduceSpinsPercent(1);
  Charge(0);
  const Decimal before = player.credits(), prize = Prize().RewardThisSesion();
  ASSERT_TRUE(Comes("HousePrizeRewardPopup") && game.Tap("Buttons/Second"));
  ASSERT_TRUE(Comes("MultiplierWheelPopup"));
  MultiplierWheelManager::Instance()->PurchaseComplete();
  game.Wait(2);
  Frame::Reset();  // the game ends
  EXPECT_GE(player.credits(), before + prize * 1.25_d);
}

TEST_F(HousePrizeTest, GoalsFollowTheBandsAndTheSaleDoublesOnlyWhatIsAdded) {
  const std::pair<int, int> packsAtLevel[] = {{2, 1},    {10, 9},   {51, 50},  {71, 90},
                                              {81, 120}, {96, 180}, {100, 200}};
  TimedSalesHandler::GrantSale(SaleType::TimedSale9_2xHousePrizeWinning);
  for (auto [level, packs] : packsAtLevel) {
    Prize().IncreaseLevel(level - 1 - Prize().PlayerLevel());
    EXPECT_EQ(Prize().CurrentLevelReward(), Prize().WinningsGoal() / 100);
    const Decimal expected = Prize().RewardThisSesion() + Prize().CurrentLevelReward();
    Prize().IncreaseLevel(1);
    EXPECT_EQ(Prize().RewardThisSesion(), expected) << level;
    EXPECT_EQ(Prize().WinningsGoal(), pack * packs) << level;
  }
}

TEST_F(HousePrizeTest, WinningsWaitForAChargedSpinAndACycleWithoutALevelJustRestarts) {
  HousePrizeManager::AddWinnings(pack / 4, false, true, false);
  EXPECT_EQ(Prize().CurrentProgress(), 0);
  for (int i = 0; i < 49; ++i) Charge(0);
  EXPECT_EQ(Prize().CurrentProgress(), 0.5f);
  Charge(0);
  EXPECT_EQ(Prize().CurrentProgress(), 0);
  EXPECT_EQ(Prize().SpinsLeft(), 50);
  EXPECT_TRUE(SlotsEngine::Instance()->IsIdle());

  NotificationCenter::PostNotification(nullptr, kLeftUIUpdate, 2);
  Charge(pack);
  EXPECT_EQ(Prize().PlayerLevel(), 1);
  EXPECT_FALSE(game.Find("HouseBar"));
  ASSERT_TRUE(game.EnterLobby() && Enter());
  EXPECT_TRUE(game.Find("HouseBar"));
  player.properties.queensFavorLevel = 5;  // reached on another device
  Prize().IncreaseLevel(1);
  EXPECT_EQ(Prize().PlayerLevel(), 6);
}

TEST_F(HousePrizeTest, AMastersPrizeWaitsForHimAndTheResetKeepsHisCrown) {
  player.properties.queensFavorLevel = 101;  // as a kill before the window leaves it
  Prize().SetPlayerMasters(1);
  Preferences::Set("QF_session_rewards", "1234567890123");
  ASSERT_TRUE(game.EnterLobby() && Enter() && Comes("HousePrizeRewardPopup"));
  const Decimal before = player.credits();
  ASSERT_TRUE(game.Tap("Buttons/First") && Comes("HouseNews"));
  EXPECT_EQ(player.credits(), before + 1234567890123);
  EXPECT_EQ(Preferences::GetText("QF_session_rewards"), "0");

  ASSERT_TRUE(game.Tap("Mastered/Buy") && Till::Confirm(game) && game.CloseWindows());
  EXPECT_EQ(player.lastItemPrice, 49.99f);
  EXPECT_EQ(Prize().PlayerLevel(), 1);
  Prize().SetToMaxLevel();
  EXPECT_EQ(Prize().PlayerMasters(), 2);
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(HousePrizeTest, FreeSpinsAreOneSpinOfTheCycleWhosePrizeWaitsForTheirResult) {
  Charge(pack);
  Prize().ReduceSpinsPercent(1);
  SlotsEngine::Instance()->debug.debugForceFreespin = true;
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  game.Wait(1);
  SlotsEngine::Instance()->debug.debugForceFreespin = false;
  for (int i = 0; i < 300 && !game.Find("HousePrizeRewardPopup"); ++i) {
    EXPECT_TRUE(PlayedMachine().NextToken() != SpinType::FREESPIN || Prize().SpinsLeft() == 1);
    game.Press("Space");
    game.Wait(1);
  }
  ASSERT_TRUE(Comes("HousePrizeRewardPopup"));
  EXPECT_EQ(FreeSpinSlots::Status(), FreeSpinStatus::Disabled);
  ASSERT_TRUE(game.CloseWindows());
  game.Wait(2);
  EXPECT_FALSE(game.Find("HousePrizeRewardPopup"));
  EXPECT_EQ(Prize().SpinsLeft(), 50);
}

class QuitInFreeSpins : public HousePrizeTest,
                        public testing::WithParamInterface<FreeSpinStatus> {};

TEST_P(QuitInFreeSpins, TheyCountAsOneSpin) {
  SlotsEngine::Instance()->debug.debugForceFreespin = true;
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  game.Wait(1);
  SlotsEngine::Instance()->debug.debugForceFreespin = false;
  auto areWon = [] { return PlayedMachine().NextToken() == SpinType::FREESPIN; };
  ASSERT_TRUE(game.WaitUntil(areWon, 30));  // and not announced yet
  for (int i = 0; i < 300 && FreeSpinSlots::Status() != GetParam(); ++i) {
    game.Press("Space");
    game.Wait(1);
  }
  EXPECT_EQ(Prize().SpinsLeft(), 50);
  Frame::Quit();
  EXPECT_EQ(Prize().SpinsLeft(), 49);
}
INSTANTIATE_TEST_SUITE_P(HousePrizeTest, QuitInFreeSpins,
                         testing::Values(FreeSpinStatus::Disabled,
                                         FreeSpinStatus::WaitingForUserToStartFreespins,
                                         FreeSpinStatus::InProgress, FreeSpinStatus::Ended));

TEST_F(HousePrizeTest, TheServerCanSwitchItOffAndOnAgain) {
  for (const bool isOn : {false, true}) {
    Preferences::Set("gameplay", isOn ? R"({"hp_e": true})" : R"({"hp_e": false})");
    ASSERT_TRUE(game.EnterLobby() && Enter());
    Charge(0);
    EXPECT_EQ(game.Find("HouseBar") != nullptr, isOn);
    EXPECT_EQ(Prize().SpinsLeft(), isOn ? 49 : 50);
  }
}

}  // namespace

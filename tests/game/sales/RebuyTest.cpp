#include <gtest/gtest.h>

#include <algorithm>

#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/purchases/PowerSpinPurchaseHandler.h"
#include "game/sales/rebuy/RebuyBonusHandler.h"
#include "game/sales/rebuy/RecoupYourLossesPopup.h"
#include "game/sales/rebuy/RecoupYourLossesPurchaseHandler.h"
#include "game/store/StoreController.h"
#include "game/store/StoreSlots.h"
#include "game/vip/ClubsBonusHandler.h"
#include "platform/plugins/ReminderSchedule.h"
#include "runtime/scene/Describe.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class MultiplierBuyer : public Component {
 public:
  static void Describe(ClassTable<MultiplierBuyer>& t) {
    t.Call(kPowerupPurchaseSucceeded, &MultiplierBuyer::Hear);
  }
  void OnCreated() override { NotificationCenter::AddObserver(this, kPowerupPurchaseSucceeded); }
  void Hear(const Notification& notice) { multiplier = notice.Get(kPowerupPurchaseSucceeded); }
  int multiplier = 0;
};
REGISTER_COMPONENT(MultiplierBuyer, Component)

class Rebuy : public testing::Test {
 protected:
  void SetUp() override { ASSERT_TRUE(game.EnterLobby() && game.CloseWindows()); }
  void TearDown() override { SystemClock::Thaw(); }

  static Decimal Purse() { return Player::Instance().credits(); }
  static void Lose(const Decimal& coins) {
    SlotsEngine::Instance()->totalMachineSessionLosses += coins;
  }
  bool TapAndSee(const char* button, const char* window) {
    bool shows = game.Tap(button) && game.WaitUntil([&] { return game.Find(window); });
    game.Wait(1);
    return shows;
  }

  WholeGame game;
};

TEST_F(Rebuy, TheBonusIsAQuarterForTwentyFiveHours) {
  struct Case {
    double hoursAgo;
    int credits, vipExtra, bonus;
  };
  SystemClock::Freeze(SystemClock::UtcNow());
  for (Case c : {Case{24.99, 10'000, 2'000, 3'000}, Case{25, 10'000, 0, 0}, Case{1, 10, 0, 3},
                 Case{-1, 10'000, 0, 0}, Case{1, 0, 2'000, 0}}) {
    Player::Instance().last_purchase = SystemClock::UtcNow() - TimeSpan::Hours(c.hoursAgo);
    PurchaseModel purchase;
    purchase.AddReward("credits", c.credits);
    purchase.vipAddedCredits = c.vipExtra;
    Decimal before = Purse();
    RebuyBonusHandler::ProcessPurchase(purchase);
    EXPECT_EQ(Purse() - before, c.bonus) << c.hoursAgo;
    EXPECT_EQ(purchase.ContainsInstruction(PurchaseCommands::Do_Rebuy_Bonus), c.bonus > 0);
  }
  EXPECT_EQ(std::ranges::count(ReminderSchedule::Pending(), 9, &Reminder::type), 1);
}

TEST_F(Rebuy, APurchaseOpensItAndTheNextEarnsIt) {
  EXPECT_FALSE(game.Find("RebuyFace"));
  for (bool earns : {false, true}) {
    PurchaseRef pack = StoreController::GetPackage_TargetPrice(Consumable::credits, 1.99f);
    Decimal before = Purse();
    ASSERT_TRUE(Till::Buy(game, pack));
    EXPECT_EQ(Purse() - before, (pack->Credits() + pack->vipAddedCredits) * (earns ? 1.25_d : 1_d));
    game.Wait(2);
    ASSERT_TRUE(game.CloseWindows());
  }
  game.Wait(1);
  ASSERT_TRUE(TapAndSee("RebuyFace", "RebuyBonusWindow"));
  EXPECT_EQ(game.Read("RebuyBonusWindow/Amount"), "+25%");
  ASSERT_TRUE(TapAndSee("RebuyBonusWindow/Buttons/First", "StoreRebuy"));
  TakePicture("store with the rebuy bonus");
  ASSERT_TRUE(TapAndSee("StoreRebuy", "RebuyBonusWindow"));
  SystemClock::Advance(TimeSpan::Hours(25));
  game.Wait(1);
  EXPECT_FALSE(game.Find("RebuyBonusWindow") || game.Find("StoreRebuy") || game.Find("RebuyFace"));
}

TEST_F(Rebuy, TheReceiptNamesAllThatCameAlsoWithAnExtraOfTheOffersOwn) {
  Player::Instance().total_purchased = 4.99f;
  Player::Instance().last_purchase = SystemClock::UtcNow() - TimeSpan::Hours(1);
  const Decimal before = Purse();
  const PurchaseRef pack = StoreController::GetPackage_TargetPrice(Consumable::credits, 9.99f);
  pack->AddInstruction(PurchaseCommands::Add_30_Percent_Credits);
  ASSERT_TRUE(Till::Buy(game, pack));
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("StoreReceiptConsolidated/Rebuy"); }));
  auto number = [&](const char* label) { return *Decimal::Parse(game.Read(label).substr(1)); };
  EXPECT_EQ(number("Gain/Number") + number("Rebuy/Value"), Purse() - before);
}

TEST_F(Rebuy, WhatRanAsThePlayerPaidCountsHoweverLateTheGrant) {
  Player& player = Player::Instance();
  player.total_purchased = player.lastPurchasePrice = 4.99f;
  player.last_purchase = SystemClock::UtcNow() - TimeSpan::Hours(24.5);
  TimedSalesHandler::GrantSale(SaleType::TimedSale13_VipStatusBoost, 30);
  TimedSalesHandler::GrantSale(SaleType::TimedSale6_VipFastTrack, 30);
  const PurchaseRef pack = StoreController::GetPackage_TargetPrice(Consumable::credits, 9.99f);
  const int points =
      VipHandler::HypothesizeTotalVIPPointsFromPurchase(9.99f, SaleType::normal_sale);
  const int level = VipHandler::GetVIPLevelAfterPurchase(9.99f, SaleType::normal_sale);
  const Decimal promised =
      (pack->Credits() + VipHandler::GetAdditionalAmountByAmount(pack->Credits(), true, level)) *
      1.25_d;
  const Decimal before = Purse();
  BillingPlugin::fault = BillingFault::StaysPending;
  ASSERT_TRUE(Till::Buy(game, pack));
  SystemClock::Advance(TimeSpan::Days(6));
  EXPECT_EQ(Purse(), before);
  BillingPlugin::fault = BillingFault::None;
  ASSERT_TRUE(game.WaitUntil([&] { return Purse() != before; }, 20));
  EXPECT_FALSE(VipHandler::IsStatusBoostLTOActive() || VipHandler::IsOnFastTrack());
  EXPECT_EQ(Purse() - before, promised);
  EXPECT_EQ(player.vipPoints(), points);
}

TEST_F(Rebuy, LossesAreOfferedBackOnTheWayOut) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  const Decimal pack = Game::base199CreditPackSize();
  Lose(pack);
  EXPECT_FALSE(RecoupYourLossesPopup::ShouldShow());
  Lose(pack * 2);
  ASSERT_TRUE(TapAndSee("Home/Back", "RecoupYourLossesPopup"));
  EXPECT_EQ(game.Read("Recoup/Buy/Label"), "for $4.99");
  EXPECT_FALSE(game.Find("WithBonus"));

  Decimal before = Purse();
  ASSERT_TRUE(game.Tap("Recoup/Buy"));
  RecoupYourLossesPurchaseHandler::SaveOffer(1, 1);  // a later offer doesn't change this promise
  Lose(500);
  ASSERT_TRUE(Till::Confirm(game));
  EXPECT_EQ(Purse() - before, pack * 3);
  EXPECT_EQ(RecoupYourLossesPurchaseHandler::Losses(), 500);
  game.Wait(2.5f);
  ASSERT_TRUE(game.CloseWindows() && WholeGame::InMachine());

  Lose(pack * 10'000);
  EXPECT_FALSE(RecoupYourLossesPopup::ShouldShow());
  Lose(pack * -9'998);
  PlayedMachine().InsertToken(SpinType::RESPIN, 1, 1);
  EXPECT_FALSE(RecoupYourLossesPopup::ShouldShow());  // it may win them back
  PlayedMachine().tokens.clear();
  ASSERT_TRUE(TapAndSee("Home/Back", "RecoupYourLossesPopup"));
  game.Press("Escape");
  EXPECT_TRUE(game.WaitUntil(WholeGame::InLobby));
}

TEST_F(Rebuy, WhoSpendsMoreIsOfferedAPackageOnTop) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  Player::Instance().lastPurchasePrice = 19.99f;
  const Decimal losses = Game::base199CreditPackSize() * 2;
  Lose(losses);
  ASSERT_TRUE(TapAndSee("Home/Back", "RecoupYourLossesPopup"));
  TakePicture("recoup with a bonus");
  EXPECT_EQ(game.Read("WithBonus/Buy/Label"), "for $19.99");
  Decimal promised = Decimal::ParseOr(game.Read("WithBonus/Coins"), 0), before = Purse();
  EXPECT_GE(promised, losses + Game::base1999CreditPackSize());
  ASSERT_TRUE(game.Tap("WithBonus/Buy") && Till::Confirm(game));
  EXPECT_EQ(Purse() - before, promised);
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(Rebuy, PurchasesCarryClubPointsOnceClubsAreOpen) {
  auto* buyer = Object::Make("Buyer")->Add<MultiplierBuyer>();
  PurchaseRef early = PurchaseModel::WithId("slots_powerspin7");
  ASSERT_TRUE(Till::Buy(game, early));
  EXPECT_EQ(buyer->multiplier, 4);
  EXPECT_FALSE(early->clubsApplied);

  game.SetLevel(12);
  PurchaseRef pack = StoreController::GetPackage_TargetPrice(Consumable::credits, 4.99f);
  ASSERT_TRUE(Till::Buy(game, pack));
  const int ofLevel = VipHandler::GetClubPointsByLevel(pack->vipLevel);
  EXPECT_EQ(pack->clubsContribution, ofLevel + 250);
  EXPECT_EQ(StoreSlots::OwnClubContribution(), ofLevel + 250);  // the next receipt counts on
  pack->sale_price = 2.5f;
  ClubsBonusHandler::ProcessPurchase(*pack);
  EXPECT_EQ(pack->clubsContribution, ofLevel + 100);
}

}  // namespace

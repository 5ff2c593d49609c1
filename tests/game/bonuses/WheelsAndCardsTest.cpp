// The bonus wheel, the multiplier wheel, double or nothing and the scratch card, as a player meets
// them.
#include <gtest/gtest.h>

#include "game/app/config/GameNames.h"
#include "game/bonuses/BonusCountdown.h"
#include "game/bonuses/cards/GildmoorCardCollectionsManager.h"
#include "game/bonuses/gifts/StoreGiftManager.h"
#include "game/bonuses/multiplier/MultiplierWheelManager.h"
#include "game/bonuses/wheel/BonusWheelManager.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/UnpaidPrize.h"
#include "game/player/VipHandler.h"
#include "game/player/ZuzEdara.h"
#include "game/purchases/CreditsToCome.h"
#include "game/purchases/PackagesManager.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/store/StoreViewUI.h"
#include "game/ui/wheels/SpinWheel.h"
#include "game/ui/wheels/UIRadialGrid.h"
#include "game/ui/wheels/WheelWedgeData.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/Preferences.h"
#include "runtime/widgets/Button.h"
#include "tests/game/bonuses/NoSurpriseCards.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/PlayUntilKilled.h"
#include "tests/game/whole/WholeGame.h"

namespace {

TEST(BonusCountdown, TakesTheFormThatFits) {
  for (auto [seconds, text] : {std::pair{0, "00:00"},
                               {3545, "59:05"},
                               {3600, "1:00:00"},
                               {93909, "1:02:05:09"},
                               {-90, "-01:-30"},
                               {-3690, "-01:-30"}}) {
    EXPECT_EQ(FormatBonusTimeRemaining(TimeSpan::Seconds(seconds)), text);
  }
}

TEST(WheelsAndCards, ASpinThatWasNotCollectedGreetsTheNextStart) {
  const std::string save = Str(std::getenv("HOME"), "/wheel-save");
  Decimal due;
  {
    WholeGame game({.save = save});
    ASSERT_TRUE(game.EnterLobby() && game.Tap("WheelFace"));
    game.Wait(1);
    ASSERT_TRUE(game.Tap("SpinWheel"));
    game.Wait(1);
    due = Player::Instance().credits() + BonusWheelManager::Instance()->bonusWheelResultAmount();
  }
  WholeGame game({.save = save});
  ASSERT_TRUE(game.WaitUntil(WholeGame::InLobby, 30) && game.WaitForTheCurtain());
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("Bill/Collect"); }, 20));
  ASSERT_TRUE(game.Tap("Bill/Collect"));
  EXPECT_EQ(Player::Instance().credits(), due);
  EXPECT_EQ(BonusWheelManager::NumberOfSpinsStatic(), 0);
}

TEST(WheelsAndCards, AKillAtTheGrantLosesNeitherThePackNorTheScratchCard) {
  const WholeGame::Options options{.save = Str(std::getenv("HOME"), "/pack-save")};
  PlayUntilKilled(
      options, [] { return Player::Instance().num_purchase > 0; },
      [](WholeGame& game) {
        DealCardPacks(true);
        const PurchaseRef bought =
            PurchaseModel::Of(PackagesManager::GetPackageById("id_credits3"));
        bought->allowScratchers = true;
        Till::Buy(game, bought);
      });
  WholeGame game(options);
  const Decimal before = Player::Instance().credits();
  ASSERT_TRUE(game.EnterLobby());
  game.Wait(5);
  EXPECT_EQ(Player::Instance().num_purchase, 1);
  EXPECT_GT(Player::Instance().credits(), before);  // the scratch card
  int cards = 0;
  for (const CardCollection& group : CardCatalogue::Get().collections)
    cards += Cards().progress.GetCardAmountInCollectionSet(group.collectionID);
  EXPECT_EQ(cards, 3);
}

TEST(WheelsAndCards, AKillAtTheTableLeavesTheDoubledStake) {
  const WholeGame::Options options{.save = Str(std::getenv("HOME"), "/table-save")};
  PlayUntilKilled(
      options, [] { return Game::ZuzEdara::last_awarded_amount == 2000; },
      [](WholeGame& game) {
        game.EnterMachine("Knight");
        game.CloseWindows();
        Player::Instance().SetCredits(1005);
        Game::ZuzEdara::last_awarded_amount = 1000;
        Game::ZuzEdara::cheat = true;
        ConnectionlessPopupManager::EnableWindow("TwinvaleManager", 128, true);
        game.Wait(1);
        game.Tap("Choices/Red");
      });
  WholeGame game(options);
  ASSERT_TRUE(game.EnterLobby());
  EXPECT_EQ(Player::Instance().credits(), 2005);
}

TEST(WheelsAndCards, AKillLeavesWhatTheBoughtSpinsOfTheMultiplierWheelAdd) {
  const WholeGame::Options options{.save = Str(std::getenv("HOME"), "/multiplier-save")};
  PlayUntilKilled(
      options, [] { return MultiplierWheelManager::Instance()->SpinsLeft() > 0; },
      [](WholeGame& game) {
        game.SetLevel(5);
        Player::Instance().SetCredits(1000);
        MultiplierWheelManager& wheel = *MultiplierWheelManager::Instance();
        wheel.ShowPopup(1000, {});
        wheel.PurchaseComplete();
      });
  WholeGame game(options);
  ASSERT_TRUE(game.EnterLobby());
  EXPECT_GE(Player::Instance().credits(), 1250) << "the first spin always hits a new wedge";
}

class WheelsAndCardsTest : public testing::Test {
 protected:
  ~WheelsAndCardsTest() override {
    Game::ZuzEdara::cheat = false;
    CanopexGames::currentGame = CanopexGames::GameNames::Skarnholt;
    SystemClock::Thaw();
  }

  void Enter(const char* machine = nullptr) {
    ASSERT_TRUE(game.EnterLobby());
    ASSERT_TRUE(PlayUntil([] { return InAppPurchasesManager::Instance()->Initialized(); }));
    ASSERT_TRUE(!machine || game.EnterMachine(machine));
    ASSERT_TRUE(game.CloseWindows());
  }
  bool Comes(const char* name, float seconds = 12) {
    if (!game.WaitUntil([&] { return game.Find(name); }, seconds)) return false;
    game.Wait(0.8f);
    return true;
  }
  bool TapWhenReady(const char* name) {
    return game.WaitUntil(
               [&] { return game.Find(name) && game.Find(name)->Get<Button>()->IsUsable(); }, 15) &&
           Comes(name) && game.Tap(name);
  }
  void PassTheReceipts() {
    game.Wait(1);
    for (int i = 0; i < 20 && StoreViewUI::IsShowing(); ++i) {
      game.Press("Escape");
      game.Wait(1.5f);
    }
  }
  void OpenTheTable(const Decimal& win) {
    SlotsEngine::Instance()->debug.debugForceTwinvale = true;
    Game::ZuzEdara::last_awarded_amount = win;
    GameControlUI::Instance()->ToggleTwinvaleButton(true);
    SlotsEngine::Instance()->debug.debugForceTwinvale = false;
    ASSERT_TRUE(Comes("DoubleUp"));
    TakePicture("gamble-offer");
    ASSERT_TRUE(game.Tap("DoubleUp") && Comes("TwinvaleManager"));
  }
  void LoseDuringThePerk(Decimal& stake) {
    Enter("Knight");
    game.SetLevel(2);
    TimedSalesHandler::GrantSale(SaleType::TimedSale3_Twinvale);
    game.Wait(4);
    ASSERT_TRUE(game.CloseWindows());
    OpenTheTable(1000);
    while (Game::ZuzEdara::last_awarded_amount > 0) {
      stake = Game::ZuzEdara::last_awarded_amount;
      ASSERT_TRUE(TapWhenReady("Choices/Heart"));
    }
    ASSERT_TRUE(Comes("Lost"));
  }
  static Decimal Purse() { return Player::Instance().credits(); }
  static BonusWheelManager& Wheel() { return *BonusWheelManager::Instance(); }

  LocalServer server;
  WholeGame game{{.server = server.url}};
};

TEST_F(WheelsAndCardsTest, TheFreeSpinPaysOnceWithTheVipShareAndComesAgain) {
  Enter();
  Player::Instance().SetVipPoints(5000);
  TimedSalesHandler::GrantSale(SaleType::TimedSale13_VipStatusBoost);
  const Decimal before = Purse();
  TakePicture("wheel-lobby");
  ASSERT_TRUE(game.Tap("WheelFace") && Comes("Board/Free"));
  TakePicture("wheel-free");
  ASSERT_TRUE(game.Tap("SpinWheel") && Comes("Luck"));
  const Decimal prize = Wheel().bonusWheelResultAmount(), vip = Wheel().VipBonus();
  EXPECT_GT(vip, 0);
  game.Press("Escape");
  ASSERT_TRUE(Comes("Bill/Collect"));
  TakePicture("wheel-bill");
  EXPECT_EQ(game.Read("Total/Number"), FormatNumber(prize + vip, "#,##0"));

  // Thrown out before collecting, without his boost, and with nothing but what is stored, he is
  // offered it again.
  game.Find("BonusWheelWindowV2")->SetActive(false);
  TimedSalesHandler::RemoveSale(SaleType::TimedSale13_VipStatusBoost);
  Wheel().LoadData();
  game.Wait(1);
  EXPECT_EQ(Purse(), before);
  ASSERT_TRUE(game.Tap("WheelFace") && Comes("Bill/Collect") && game.Tap("Bill/Collect"));
  Wheel().CollectLoginBonus();
  EXPECT_EQ(Purse(), before + prize + vip);
  game.Press("Escape");
  ASSERT_TRUE(Comes("WheelFace/Wait"));
  EXPECT_EQ(game.Read("UIRoot/Purse/Balance/Number"), FormatNumber(Purse(), "#,##0"));
  EXPECT_TRUE(game.Read("WheelFace/Wait/Time").starts_with("3:5"));
  TakePicture("wheel-waiting");

  ASSERT_TRUE(game.EnterMachine("Knight"));
  SystemClock::Advance(TimeSpan::Hours(4));
  ASSERT_TRUE(game.CloseWindows() && game.Tap("Home/Back") && Comes("Board/Free", 40));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(WheelsAndCardsTest, BoughtSpinsPayByThemselvesAndShortenTheWait) {
  Enter();
  Wheel().RemoveSpins(1);
  ASSERT_TRUE(game.Tap("WheelFace") && Comes("SpinWheel"));
  game.Press("Space");  // once too often
  game.Wait(1);
  EXPECT_FALSE(game.Find("Small/Buy"));
  ASSERT_TRUE(TapWhenReady("SpinWheel") && Comes("Small/Buy"));
  TakePicture("wheel-shop");
  ASSERT_TRUE(game.Tap("Small/Buy") && Till::Confirm(game));
  PassTheReceipts();
  EXPECT_EQ(game.Read("Bought/Left"), "5 SPINS REMAINING");
  EXPECT_LE(Wheel().GetTimeUntilNextBonusWheelSpin(), TimeSpan::Hours(3));
  for (int left : {4, 3}) {
    const Decimal before = Purse();
    ASSERT_TRUE(TapWhenReady("SpinWheel"));
    const Decimal prize = Wheel().bonusWheelResultAmount();
    ASSERT_TRUE(Comes("Content/Won"));
    TakePicture("wheel-won");
    game.Wait(2);
    EXPECT_EQ(Purse(), before + prize);
    EXPECT_EQ(BonusWheelManager::NumberOfSpinsStatic(), left);
  }
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(WheelsAndCardsTest, WithoutCoinsOrASpinTheStoresGiftPaysForPlayingOn) {
  Enter("Knight");
  ASSERT_TRUE(PlayUntil([] {  // the server's knob makes it that large
    return StoreGiftManager::Instance()->GetCollectAmount() >= Player::Instance().GetMinimumBet();
  }));
  Wheel().RemoveSpins(1);
  Player::Instance().SetCredits(0);
  ASSERT_TRUE(game.Tap("Spin"));
  game.Wait(1);
  EXPECT_EQ(game.Read("OutOfCreditsMessage/Text"), "A free gift is waiting for you in the store!");
  TakePicture("broke-message");
  for (int i = 0; i < 5 && !game.Find("CollectGift"); ++i) {
    game.Press("Escape");
    game.Wait(1.5f);
  }
  TakePicture("broke-store");
  ASSERT_TRUE(game.Tap("CollectGift"));
  game.Wait(3);
  ASSERT_TRUE(game.Tap("Front/Close"));
  game.Wait(2);
  ASSERT_TRUE(game.CloseWindows());
  const auto plays = Player::Instance().lifetimePlays;
  EXPECT_TRUE(game.Spin());
  EXPECT_GT(Player::Instance().lifetimePlays, plays);
}

TEST_F(WheelsAndCardsTest, EveryVersionOfTheWheelStopsOnWhatItPays) {
  Enter();
  Wheel().RemoveSpins(1);
  ASSERT_TRUE(game.Tap("WheelFace") && Comes("SpinWheel"));
  CanopexGames::currentGame = CanopexGames::GameNames::Lindqvast;  // where the knob decides
  for (int version : {2, 3, 4, 1}) {
    Preferences::Set("gameplay", Json::MakeMap({{"bc_v", version}}).Write());
    Wheel().UpdateKnobs();
    ASSERT_EQ(Wheel().WheelVersion(), version);
    const SpinWheel& shown = *Scenes::Find<SpinWheel>();
    ASSERT_EQ(shown.wedgeObjs.size(), 20u) << version;
    Wheel().AddSpins(1);
    ASSERT_TRUE(TapWhenReady("SpinWheel"));
    const float angle = shown.wedgeObjs.at(Wheel().bonusWheelResultIndex())->angle;
    ASSERT_TRUE(Comes("Content/Won") && game.WaitUntil([&] { return !shown.isSpinning(); }));
    EXPECT_NEAR(std::remainder(shown.grid->Owner()->Turn().z - angle, 360), 0, 0.1) << version;
    TakePicture(Str("wheel-version-", version));
    game.Wait(3);
  }
}

TEST_F(WheelsAndCardsTest, TheMultiplierWheelsPriceRisesWithTheWin) {
  Enter();
  MultiplierWheelManager& wheel = *MultiplierWheelManager::Instance();
  const Decimal pack = Game::base199CreditPackSize();
  game.SetLevel(4);
  EXPECT_FALSE(wheel.IsAvailable(1));
  game.SetLevel(5);
  EXPECT_FALSE(wheel.IsAvailable(pack * 75 + 1));
  for (auto [packs, price] : {std::pair{0.4_d, 1.99f}, {0.5_d, 4.99f}, {75_d, 199.99f}}) {
    wheel.ShowPopup(pack * packs, {});
    EXPECT_TRUE(wheel.Purchase());
    EXPECT_EQ(wheel.PricePoint(), price);
    EXPECT_EQ(wheel.SpinWheel(false), -1);
  }

  // The knob's table, in its own order, and as far as it is sound.
  Preferences::Set("gameplay", R"({"mult_wheel_prices":{"199.99":"2","4.99":1,"x":9,"1.99":9}})");
  wheel.Owner()->Call("OnDataReady");
  EXPECT_FALSE(wheel.IsAvailable(pack * 2 + 1));
  wheel.ShowPopup(1, {});
  EXPECT_TRUE(wheel.Purchase());
  EXPECT_EQ(wheel.PricePoint(), 199.99f);
}

TEST_F(WheelsAndCardsTest, SevenWedgesLeadToTheGoldenSpin) {
  Enter("Knight");
  game.SetLevel(5);
  MultiplierWheelManager& wheel = *MultiplierWheelManager::Instance();
  wheel.guaranteeMultiplierHitHack = true;
  std::vector<Decimal> paid;
  wheel.ShowPopup(1000000, [&](const Decimal& total, const Decimal&) { paid.push_back(total); });
  ASSERT_TRUE(Comes("Hint"));
  EXPECT_TRUE(MultiplierWheelSlots::IsNextWindow());
  EXPECT_EQ(game.Read("SpinWheel/Label"), "GET SPINS");  // they cost money
  TakePicture("multiplier-offer");
  ASSERT_TRUE(game.Tap("MultiplierWheelPopup/Info") && Comes("Rules"));
  TakePicture("multiplier-rules");
  game.Press("Escape");
  game.Wait(1);
  game.Press("Space");  // from the reels, in a hurry
  game.Wait(1);
  EXPECT_FALSE(game.Find("BuySpins"));
  ASSERT_TRUE(TapWhenReady("SpinWheel") && Comes("BuySpins"));
  TakePicture("multiplier-sale");
  ASSERT_TRUE(game.Tap("BuySpins") && Till::Confirm(game));
  PassTheReceipts();
  EXPECT_EQ(game.Read("Hint/Words"), "2 SPINS");
  EXPECT_EQ(game.Read("SpinWheel/Label"), "SPIN");
  ASSERT_TRUE(game.Tap("MultiplierWheelPopup/Info") && Comes("Rules"));
  for (int i = 0; i < 2; ++i) game.Press("Escape");  // the panel goes; the spins hold the window
  EXPECT_TRUE(!game.Find("Rules") && game.Find("Hint"));
  for (int i = 0; i < 5; ++i) wheel.PurchaseComplete();
  EXPECT_EQ(wheel.TotalSpins(), 10);
  for (int i = 0; i < 7; ++i) {
    ASSERT_TRUE(TapWhenReady("SpinWheel")) << i;
    game.Wait(5.2f);
    if (i == 3) TakePicture("multiplier-half");
  }
  EXPECT_EQ(wheel.TotalMultiplier(), 10);
  ASSERT_TRUE(TapWhenReady("SpinWheel") && Comes("Board/Continue"));
  TakePicture("multiplier-golden");
  ASSERT_TRUE(game.Tap("Board/Continue") && Comes("Result"));
  game.Wait(2);
  TakePicture("multiplier-result");
  ASSERT_TRUE(game.Tap("Box/Collect"));
  const Decimal before = Purse();
  wheel.BoundFeatureHandlePopupClose();
  UnpaidPrize::PayAll();
  EXPECT_GE(wheel.TotalMultiplier(), 20);
  EXPECT_EQ(paid, std::vector{wheel.TotalMultiplier() * 1000000});
  EXPECT_EQ(Player::Instance().properties.total_multWheel_Spins, 7);
  EXPECT_EQ(Player::Instance().properties.total_multWheel_Wins, paid.front() - 1000000);
  EXPECT_EQ(Purse(), before);
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(WheelsAndCardsTest, SpinsThatArePaidForWhenTheWheelIsGoneMultiplyAllTheSame) {
  Enter("Knight");
  game.SetLevel(5);
  MultiplierWheelManager& wheel = *MultiplierWheelManager::Instance();
  const Decimal win = Game::base199CreditPackSize() * 10;
  wheel.ShowPopup(win, [](const Decimal&, const Decimal&) {});
  ASSERT_TRUE(Comes("Hint"));
  const Decimal pack = CreditsToCome(*wheel.Purchase());
  BillingPlugin::fault = BillingFault::StaysPending;
  ASSERT_TRUE(wheel.PurchaseSpins() && Till::Confirm(game));
  ASSERT_TRUE(game.CloseWindows() && game.EnterLobby() && game.CloseWindows());
  MultiplierWheelManager& another = *MultiplierWheelManager::Instance();
  another.ShowPopup(1, [](const Decimal&, const Decimal&) {});
  const Decimal before = Purse();
  BillingPlugin::fault = BillingFault::None;
  ASSERT_TRUE(game.WaitUntil([&] { return Purse() > before; }, 20));
  EXPECT_EQ(another.TotalSpins(), 0);
  EXPECT_GE(Purse() - before, pack + win * 0.25_d);
  EXPECT_LE(Purse() - before, pack + win * 1.56_d);
}

TEST_F(WheelsAndCardsTest, ABigWinBringsTheWheelAndTheReelsPayWhatItAdds) {
  Enter("Stacked");
  game.SetLevel(5);
  game.Resize(1024, 768);
  game.Step(2);
  ASSERT_TRUE(ForceWin(25, 200) && game.Tap("Controls/Spin"));
  ASSERT_TRUE(Comes("MultiplierWheelPopup", 60));
  TakePicture("multiplier-narrow");
  MultiplierWheelManager& wheel = *MultiplierWheelManager::Instance();
  const Decimal before = Purse(), win = SlotsEngine::Instance()->machine()->finalCreditPayout;
  wheel.PurchaseComplete();
  for (int i = 0; i < 2; ++i) ASSERT_TRUE(TapWhenReady("SpinWheel"));
  ASSERT_TRUE(TapWhenReady("MultiplierWheelPopup/Close") && TapWhenReady("Box/Collect"));
  EXPECT_GT(Purse(), before);
  EXPECT_EQ(Purse(), before + win * (wheel.TotalMultiplier() - 1));

  SlotsEngine::Instance()->debug.debugForceTwinvale = true;
  game.Wait(3);
  ASSERT_TRUE(game.CloseWindows() && ForceWin(1, 2) && game.Spin());
  ASSERT_TRUE(TapWhenReady("DoubleUp") && Comes("Choices"));
  TakePicture("gamble-narrow");
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(WheelsAndCardsTest, WhatLiesOnTheTableIsThePlayersHoweverItCloses) {
  Enter("Knight");
  const Decimal win = 1234567890123_d;
  Player::Instance().SetCredits(win + 5);
  OpenTheTable(win);
  EXPECT_EQ(Purse(), 5);
  Game::ZuzEdara::cheat = true;
  ASSERT_TRUE(game.Tap("Choices/Red"));
  game.Wait(0.8f);
  TakePicture("gamble-dealt");
  game.Tap("Take");  // not while the card is on its way
  ASSERT_TRUE(TapWhenReady("Choices/Club") && TapWhenReady("Take"));
  EXPECT_EQ(Purse(), win * 8 + 5);

  game.Wait(1);
  OpenTheTable(100);
  ASSERT_TRUE(game.Tap("Choices/Black"));
  const std::string atAKill = Preferences::GetText("unpaid_prizes");
  game.Find("TwinvaleManager")->SetActive(false);
  UnpaidPrize::PayAll();
  EXPECT_EQ(Purse(), win * 8 + 105);
  Preferences::Set("unpaid_prizes", atAKill);
  UnpaidPrize::PayAll();
  UnpaidPrize::PayAll();
  EXPECT_EQ(Purse(), win * 8 + 305);
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(WheelsAndCardsTest, APurchaseDuringThePerkBringsALostStakeBack) {
  Decimal stake;
  ASSERT_NO_FATAL_FAILURE(LoseDuringThePerk(stake));
  TakePicture("gamble-lost");
  ASSERT_TRUE(game.Tap("SecondChance") && Comes("Front"));
  game.Wait(5);  // the table waits for him
  ASSERT_TRUE(Till::Buy(game, "id_credits1"));
  PassTheReceipts();
  const Decimal before = Purse();
  ASSERT_TRUE(TapWhenReady("Take"));
  EXPECT_EQ(Purse(), before + stake);
}

TEST_F(WheelsAndCardsTest, AndAlsoWhenItIsPaidAfterTheTableHasGone) {
  Decimal stake;
  ASSERT_NO_FATAL_FAILURE(LoseDuringThePerk(stake));
  const PurchaseRef pack = PurchaseModel::Of(PackagesManager::GetPackageById("id_credits1"));
  const Decimal due = Purse() + CreditsToCome(*pack) + stake;
  BillingPlugin::fault = BillingFault::StaysPending;
  ASSERT_TRUE(game.Tap("SecondChance") && Comes("Front") && Till::Buy(game, pack));
  ASSERT_TRUE(game.WaitUntil([&] { return !game.Find("TwinvaleManager"); }, 20));
  TimedSalesHandler::RemoveSale(SaleType::TimedSale3_Twinvale);
  BillingPlugin::fault = BillingFault::None;
  EXPECT_TRUE(game.WaitUntil([&] { return Purse() >= due; }, 20));
  EXPECT_EQ(Purse(), due);
}

TEST_F(WheelsAndCardsTest, ALargerPurchaseBringsAScratchCard) {
  Enter();
  const PurchaseRef purchase = PurchaseModel::Of(PackagesManager::GetPackageById("id_credits3"));
  purchase->allowScratchers = true;
  ASSERT_TRUE(Till::Buy(game, purchase) && TapWhenReady("Buttons/First") && Comes("Foil"));
  TakePicture("scratch-covered");
  const Decimal before = Purse();
  ASSERT_TRUE(game.Tap("Foil") && Comes("SimpleScratchCard/Collect"));
  TakePicture("scratch-open");
  const Decimal shown = Decimal::ParseOr(game.Read("Revealed/Amount/Number"), -1);
  ASSERT_TRUE(game.Tap("SimpleScratchCard/Collect"));
  game.Press("Escape");
  game.Wait(2.5f);
  EXPECT_FALSE(game.Find("SimpleScratchCard"));
  UnpaidPrize::PayAll();
  EXPECT_GT(shown, 0);
  EXPECT_LT((Purse() - before - shown).Abs(), 1);
  EXPECT_EQ(game.Complaints(), "");
}

}  // namespace

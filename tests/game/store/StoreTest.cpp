// The store as a player meets it: from the button on the bar to the last receipt.
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/net/JsonApiRequester.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/purchases/RebuyBonus.h"
#include "game/store/OOCFlow.h"
#include "game/store/StoreController.h"
#include "game/store/StoreSlots.h"
#include "game/store/StoreViewUI.h"
#include "game/store/receipts/AwardController.h"
#include "game/ui/wheels/BonusWheelSlots.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/vip/ConsolationAward.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Template.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/reels/ForceWin.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class StoreTest : public testing::Test {
 protected:
  StoreTest() {
    StoreSlots::ShowScratchCard.Replace([](const PurchaseRef&) {});
  }  // tested apart
  ~StoreTest() override {
    StoreSlots::ShowScratchCard.Restore();
    BonusWheelSlots::HasSpin.Restore();
  }

  void Enter(const char* machine = nullptr) {
    ASSERT_TRUE(game.EnterLobby());
    ASSERT_TRUE(PlayUntil([] { return InAppPurchasesManager::Instance()->Initialized(); }));
    ASSERT_TRUE(!machine || game.EnterMachine(machine));
    ASSERT_TRUE(game.CloseWindows());
  }
  // By the server: what a test wrote into the preferences, its next answer would take back.
  void SendKnobs(const char* knobs) { server.Set(Json::MakeMap({{"knobs", Json::Parse(knobs)}})); }
  bool Comes(const char* name, float seconds = 10) {
    if (!game.WaitUntil([&] { return game.Find(name); }, seconds)) return false;
    game.Wait(0.8f);
    return true;
  }
  bool OpenStore() { return game.Tap("BuyButton") && Comes("Front"); }
  bool Collect() { return Comes("Buttons/First") && game.Tap("Buttons/First"); }
  bool StoreCloses() {
    return game.WaitUntil([] { return !StoreViewUI::IsShowing(); });
  }
  bool SpinTheWheel() {
    const bool spun = game.Tap("WheelFace") && Comes("SpinWheel") && game.Tap("SpinWheel") &&
                      Comes("Bill/Collect") && game.Tap("Bill/Collect") &&
                      game.Tap("BonusWheelWindowV2/Close");
    game.Wait(2);
    return spun;
  }
  void RunDry(const Decimal& left = 0) {
    Player::Instance().SetCredits(left);
    game.Tap("Spin");
  }
  static Decimal Purse() { return Player::Instance().credits(); }
  Decimal Number(const std::string& label) { return Decimal::ParseOr(game.Read(label), -1); }

  LocalServer server;
  WholeGame game{{.server = server.url}};
};

TEST_F(StoreTest, APlayerChoosesBuysAndGetsWhatWasPromised) {
  Enter();
  const Decimal before = Purse();
  ASSERT_TRUE(OpenStore());
  EXPECT_EQ(game.Read("STCRadioButton_id_credits4 (Default)/Tag/Words"), "Most\nPopular");
  EXPECT_EQ(game.Read("STCRadioButton_id_credits6/Tag/Words"), "Best\nValue");
  EXPECT_TRUE(game.Find("STCRadioButton_id_credits3/Scratch"));
  EXPECT_FALSE(game.Find("STCRadioButton_id_credits2/Scratch"));

  ASSERT_TRUE(game.Tap("STCRadioButton_id_credits5"));
  EXPECT_FALSE(InAppPurchasesManager::inPurchaseIntent());
  EXPECT_EQ(game.Read("Buy/Label"), "BUY  $49.99");
  const Decimal promised = Number("Showcase/Total");
  ASSERT_TRUE(game.Tap("Showcase/Buy") && Till::Confirm(game));
  EXPECT_EQ(Purse(), before + promised);

  ASSERT_TRUE(Comes("StoreReceiptConsolidated"));
  EXPECT_FALSE(game.Find("Front"));
  EXPECT_EQ(Number("Gain/Number"), promised);
  EXPECT_EQ(Number("Vip/Total"), 0);
  EXPECT_TRUE(Comes("NewLevel"));
  game.Press("Return");  // collects as the button does
  ASSERT_TRUE(Comes("Front"));
  EXPECT_TRUE(game.Find("STCRadioButton_id_credits5 (Default)"));  // no step down
  EXPECT_EQ(game.Read("STCRadioButton_id_credits7/Tag/Words"), "Best\nValue");
  const std::string small = game.Read("STCRadioButton_id_credits2/Total");
  ASSERT_TRUE(game.Tap("STCRadioButton_id_credits2"));
  EXPECT_EQ(game.Read("STCRadioButton_id_credits2/Total"), small);  // a tap takes nothing back

  game.Press("Escape");
  ASSERT_TRUE(StoreCloses());
  game.Wait(3);
  EXPECT_EQ(Number("Purse/Balance/Number"), before + promised);
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(StoreTest, ACancelledPurchaseLeadsBackToTheSameChoice) {
  Enter("Knight");
  ASSERT_TRUE(OpenStore());
  EXPECT_TRUE(SlotsEngine::Instance()->HasOverlay("Store"));
  ASSERT_TRUE(game.Tap("STCRadioButton_id_credits1") && game.Tap("Showcase/Buy"));
  ASSERT_TRUE(Till::Cancel(game));
  ASSERT_TRUE(Comes("StorePurchaseFailedMessage"));
  EXPECT_EQ(game.Read("StorePurchaseFailedMessage/Text"), "Nothing was bought.");
  ASSERT_TRUE(Collect() && Comes("Front"));
  EXPECT_EQ(game.Read("Buy/Label"), "BUY  $1.99");
  ASSERT_TRUE(game.Tap("Front/Close") && StoreCloses());
  EXPECT_TRUE(game.Spin());
}

TEST_F(StoreTest, WhatTheStoreHasNotAnsweredIsNotCalledLost) {
  Enter();
  ASSERT_TRUE(OpenStore() && game.Tap("STCRadioButton_id_credits1"));
  const Decimal before = Purse();
  BillingPlugin::fault = BillingFault::Dies;  // after the payment
  ASSERT_TRUE(game.Tap("Showcase/Buy") && Till::Confirm(game));
  BillingPlugin::fault = BillingFault::None;
  ASSERT_TRUE(Comes("StorePurchaseFailedMessage"));
  TakePicture("unanswered");
  EXPECT_EQ(game.Read("StorePurchaseFailedMessage/Text"), "The store hasn't answered yet.");
  ASSERT_TRUE(Collect());
  EXPECT_TRUE(game.WaitUntil([&] { return Purse() > before; }, 60));
}

TEST_F(StoreTest, TheNewStoreBuysAtATapButNeverByItself) {
  Enter();
  Preferences::Set("purchase", R"({"ne_st": true})");
  StoreController::ShowBuyWindow(Consumable::credits, "multiplier");
  ASSERT_TRUE(Comes("Rack"));
  EXPECT_TRUE(game.Find("STCRadioButton_id_credits1 (Default)/WheelTag"));
  EXPECT_FALSE(InAppPurchasesManager::inPurchaseIntent());

  const Decimal promised = Purse() + Number("STCRadioButton_id_credits3/Total");
  ASSERT_TRUE(game.Tap("STCRadioButton_id_credits3/Price") && Till::Confirm(game));
  EXPECT_EQ(Purse(), promised);
}

TEST_F(StoreTest, TheNewStorePromisesTheShareThatABoostPays) {
  Enter();
  Preferences::Set("purchase", R"({"ne_st": true})");
  Player::Instance().total_purchased = 5;
  TimedSalesHandler::GrantSale(SaleType::TimedSale13_VipStatusBoost);
  StoreController::ShowBuyWindow(Consumable::credits);
  ASSERT_TRUE(Comes("Rack"));
  TakePicture("new store boosted");
  const float share = VipHandler::GetPurchasePercentByLevel(VipHandler::GetVIPLevel());
  EXPECT_EQ(game.Read("Bonus/Words"), Format("BOOSTED: +{0}%", {share * 100}));
}

TEST_F(StoreTest, ReceiptsFromOutsideComeInTurnAndCloseTheStoreAfterThem) {
  Enter();
  const Decimal before = Purse();
  for (const char* id : {"id_credits1", "id_credits2"}) {
    PurchaseRef purchase = PurchaseModel::WithId(id);
    purchase->AddReward("credits", 1'000'000);
    purchase->vipApplied = true;
    purchase->clubsContribution = 800;
    if (purchase->id == "id_credits1") {
      purchase->vipAddedCredits = 500'001;
      purchase->AddInstruction(PurchaseCommands::Add_30_Percent_Credits);
    } else {
      purchase->AddReward("credits", 1'234'566'000'002);
      purchase->AddInstruction(PurchaseCommands::Do_Rebuy_Bonus);
      purchase->AddReward(kRebuyBonus, 308'641'750'001);
    }
    StoreViewUI::GetInstance()->UpdateUIPrePurchase();
    StoreController::HandlePurchased(purchase);
  }
  EXPECT_EQ(Purse(), before + 450'000);
  ConnectionlessPopupManager::EnableWindow("SettingsWindow", 1, true);

  ASSERT_TRUE(Comes("StoreReceiptConsolidated"));
  EXPECT_EQ(game.Read("Gain/Number"), "+1,950,001");
  EXPECT_FALSE(game.Find("Sides/Rebuy") || game.Find("SettingsWindow"));
  game.Press("Escape");
  ASSERT_TRUE(Comes("StoreReceiptConsolidated/Rebuy"));
  EXPECT_EQ(game.Read("Rebuy/Value"), "+308,641,750,001");
  ASSERT_TRUE(Collect() && StoreCloses());
  EXPECT_TRUE(Comes("SettingsWindow"));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(StoreTest, AReceiptFromTheStartOfTheGameWaitsInTheLobby) {
  PurchaseRef purchase = PurchaseModel::WithId("id_credits2");
  purchase->AddReward("credits", 500);
  StoreController::HandlePurchased(purchase);
  ASSERT_TRUE(game.WaitUntil(WholeGame::InLobby, 30) && game.WaitForTheCurtain());
  game.Wait(3);
  EXPECT_EQ(game.Read("Card/Title"), "GREAT PURCHASE!");
  ASSERT_TRUE(Collect() && StoreCloses() && game.CloseWindows());
  EXPECT_TRUE(OpenStore());
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(StoreTest, AwardsArePaidOnceHoweverTheirCardsAreLeft) {
  Enter();
  const Decimal before = Purse();
  const int keys = Player::Instance().properties.keys;
  ServerAwards::AddAward("vault", 5);  // has no card
  AwardController::Instance()->AddAward(
      {{Consumable::credits, 700}, {Consumable::keys, 3}, {Consumable::credits, 40}});
  ASSERT_TRUE(Comes("StoreReceiptQueue/Card"));
  EXPECT_EQ(game.Read("Card/Title"), "SKARNHOLT HAS GIVEN YOU");
  EXPECT_FALSE(game.Find("Buttons/First"));
  EXPECT_EQ(Purse(), before + 700);
  NotificationCenter::PostNotification(nullptr, kDataReady);
  ASSERT_TRUE(Collect());

  ASSERT_TRUE(game.WaitUntil([&] { return game.Read("Card/Amount/Number") == "3"; }));
  StoreViewUI::Instance()->CloseStore();
  ASSERT_TRUE(game.WaitUntil([&] { return game.Read("Card/Amount/Number") == "40"; }));
  game.Press("Escape");
  ASSERT_TRUE(StoreCloses());
  game.Wait(1);
  EXPECT_FALSE(game.Find("StoreReceiptTrigger"));
  EXPECT_EQ(Purse(), before + 740);
  EXPECT_EQ(Player::Instance().properties.keys, keys + 3);
  EXPECT_TRUE(ServerAwards::Awards().empty());
}

TEST_F(StoreTest, AnAwardWaitsForTheEndOfASpin) {
  Enter("Knight");
  ASSERT_TRUE(ForceWin(0, 1));
  ASSERT_TRUE(game.Tap("Spin"));
  game.Wait(0.3f);
  AwardController::Instance()->AddAward({{Consumable::credits, 700}});
  game.Wait(0.5f);
  EXPECT_FALSE(StoreViewUI::IsShowing());
  EXPECT_FALSE(game.Tap("BuyButton") && StoreViewUI::IsShowing());
  ASSERT_TRUE(Comes("StoreReceiptQueue", 30) && game.CloseWindows());
  EXPECT_TRUE(OpenStore());
}

TEST_F(StoreTest, AnEmptyPurseLeadsThroughTheStoreToTheWheel) {
  Enter("Knight");
  RunDry();
  ASSERT_TRUE(Comes("OutOfCreditsMessage") && Collect());  // "OK"
  ASSERT_TRUE(Comes("Front"));
  EXPECT_EQ(PurchaseProxy::CurrentPurchasePoint, TrackerPurchasePoints::Auto_Store_Popup_OOC);

  // Without the network the store comes back, and its closing still counts.
  JsonApiRequester::Instance().SetReachable(false);
  ASSERT_TRUE(game.Tap("Showcase/Buy") && Comes("NoConnectionPopup"));
  EXPECT_TRUE(OOCFlow::Showing());
  ASSERT_TRUE(Collect() && Comes("Front") && game.Tap("Front/Close"));

  ASSERT_TRUE(Comes("OutOfCreditsMessage"));
  EXPECT_FALSE(OOCFlow::Showing());
  EXPECT_EQ(OOCFlow::GetTimesGoneOOC(), 0);
  ASSERT_TRUE(SpinTheWheel());
  EXPECT_TRUE(game.Spin());
}

TEST_F(StoreTest, TheFlowEndsOnceThePlayerHasCoinsAgain) {
  Enter("Knight");
  RunDry();
  ASSERT_TRUE(Comes("OutOfCreditsMessage") && SpinTheWheel());
  EXPECT_FALSE(StoreViewUI::IsShowing() || OOCFlow::Showing());

  RunDry();
  ASSERT_TRUE(Comes("Front"));  // the message goes by itself
  ASSERT_TRUE(game.Tap("Showcase/Buy") && Till::Confirm(game) && Collect());
  ASSERT_TRUE(Comes("Front") && game.Tap("Front/Close") && StoreCloses());
  EXPECT_FALSE(OOCFlow::Showing());
  EXPECT_EQ(OOCFlow::GetTimesGoneOOC(), 2);
}

TEST_F(StoreTest, AStoreThatIsOpenAlreadyTakesTapsUnderTheFlowAndUnderAnAward) {
  Enter("Knight");
  RunDry();
  ASSERT_TRUE(Comes("OutOfCreditsMessage"));
  StoreController::ShowBuyWindow();  // as the button of a sale does
  game.Find("OutOfCreditsMessage")->SetActive(false);
  ASSERT_TRUE(Comes("StoreQueuePlaceHolder"));
  ASSERT_TRUE(game.Tap("Front/Close") && StoreCloses() && game.CloseWindows());

  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows() && OpenStore());
  AwardController::Instance()->AddAward({{Consumable::credits, 700}});
  EXPECT_TRUE(Collect() && Comes("Front"));
}

TEST_F(StoreTest, TheSecondVersionSparesFirstTimersAndConsoledWhalesTheStore) {
  SendKnobs(R"({"ad_display": {"video_ads": {"popup": {"ooc_fv": "2"}}}})");
  Enter("Knight");
  ASSERT_TRUE(PlayUntil([] { return Contains(Preferences::GetText("ad_display"), "ooc_fv"); }));
  BonusWheelSlots::HasSpin.Replace([] { return false; });  // or the message would stay
  auto runsIntoStore = [&] {
    RunDry();
    bool comes = Comes("Front", 7);
    EXPECT_TRUE(game.CloseWindows());
    EXPECT_FALSE(OOCFlow::Showing());
    return comes;
  };
  EXPECT_FALSE(runsIntoStore());
  EXPECT_EQ(Player::Instance().properties.oocVersionUsed, 2);
  EXPECT_TRUE(runsIntoStore());
  Player::Instance().total_purchased = 100;
  ConsolationAward::SetStoredLowCreditsAward(5'000'000);
  EXPECT_FALSE(runsIntoStore());
  EXPECT_EQ(Purse(), 5'000'000);
  EXPECT_EQ(OOCFlow::GetTimesGoneOOC(), 3);
}

class StoreWithVideos : public StoreTest {
 protected:
  void EnterWith(const char* knobs) {
    SendKnobs(knobs);
    Enter();
    game.SetLevel(26);
    ASSERT_TRUE(PlayUntil([] { return AdsManager::Instance()->PostStoreVideoAdEnabled(); }));
    ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
    ASSERT_TRUE(game.WaitUntil(BonusVideoController::VideoReady, 15));
  }
  bool Declines(const char* window) {
    if (!Comes(window, 15)) return false;
    game.Press("Escape");
    game.Wait(0.1f);
    return true;
  }
};

TEST_F(StoreWithVideos, TheFirstVersionOffersOneAfterTheStoreAndEndsOnItsCoins) {
  EnterWith(R"({"ad_display": {"video_ads": {"popup": {"en": true}}}})");
  RunDry();
  ASSERT_TRUE(Declines("OutOfCreditsMessage") && Declines("SalesTrigger") && Declines("Front"));
  ASSERT_TRUE(Comes("Watch") && game.Tap("Watch"));
  ASSERT_TRUE(Comes("CollectView", 30) && game.Tap("CollectView/Collect"));
  ASSERT_TRUE(Declines("Watch"));  // another
  EXPECT_TRUE(OOCFlow::Showing());
  ASSERT_TRUE(Declines("MoreGamesPopup"));
  EXPECT_FALSE(Comes("OutOfCreditsMessage", 3) || OOCFlow::Showing());
  EXPECT_EQ(Purse(), 500'000);
}

TEST_F(StoreWithVideos, TheSecondVersionOffersOneBeforeAndAfterAndEndsOnTheFreeCredits) {
  EnterWith(R"({"ad_display": {"video_ads": {"popup": {"en": true, "ooc_fv": "2"}}}})");
  for (bool isFirstTime : {true, false}) {
    RunDry();
    ASSERT_TRUE(Declines("OutOfCreditsMessage") && Declines("Watch") && Declines("SalesTrigger"));
    ASSERT_TRUE(isFirstTime || Declines("Front"));
    ASSERT_TRUE(Declines("Watch") && Declines("OutOfCreditsMessage"));
    EXPECT_FALSE(OOCFlow::Showing());
    game.Wait(1);
  }
  EXPECT_EQ(OOCFlow::GetTimesGoneOOC(), 2);
}

TEST_F(StoreTest, AStatusBoostShowsBelowThePurseAndLeadsIntoTheStore) {
  Enter("Knight");
  TimedSalesHandler::GrantSale(SaleType::TimedSale13_VipStatusBoost);
  ASSERT_TRUE(Comes("Boost") && game.CloseWindows());
  TakePicture("store boost strip");
  ASSERT_TRUE(game.Tap("ToStore") && Comes("Front"));
  EXPECT_EQ(PurchaseProxy::CurrentPurchasePoint, TrackerPurchasePoints::Top_Up_Status_Boost);
}

TEST_F(StoreTest, ALowBalanceOffersTheStoreAndToABuyerOnePackage) {
  Enter("Knight");
  Player& player = Player::Instance();
  auto leave = [&](int spins) {
    player.SetCredits(SlotsEngine::Instance()->machine()->currentPlayPrice() * spins);
    NotificationCenter::PostNotification(nullptr, kBetSelectionChange);
    game.Wait(0.6f);
  };
  leave(10);
  EXPECT_FALSE(game.Find("LowCredits") || game.Find("ToStore"));
  leave(3);
  EXPECT_FALSE(game.Find("QuickBuy"));
  ASSERT_TRUE(game.Tap("ToStore") && Comes("Front"));
  EXPECT_EQ(PurchaseProxy::CurrentPurchasePoint, TrackerPurchasePoints::Top_Up_Credits);
  player.total_purchased = player.lastItemPrice = 14.99f;
  ASSERT_TRUE(game.Tap("Front/Close") && Comes("QuickBuy"));

  EXPECT_EQ(game.Read("BuyNow/Label"), "for $9.99");
  const Decimal promised = Purse() + Number("QuickBuy/Amount");
  game.Wait(0.5f);  // a tap meant for what was there before buys nothing
  ASSERT_TRUE(game.Tap("BuyNow") && Till::Confirm(game));
  EXPECT_EQ(PurchaseProxy::CurrentPurchasePoint, TrackerPurchasePoints::Quick_Buy);
  EXPECT_EQ(Purse(), promised);
  ASSERT_TRUE(Collect() && StoreCloses());
  EXPECT_FALSE(game.Find("LowCredits"));
}

TEST_F(StoreTest, TheVipButtonsGiveWayToTheTiersAndTheBackKeyClosesAPanelFirst) {
  Enter();
  ASSERT_TRUE(OpenStore() && game.Tap("BenefitsButton") && Comes("Front/Benefits"));
  ASSERT_TRUE(game.Tap("ShowLevels") && Comes("Benefits/VipLevels"));
  game.Press("Escape");
  EXPECT_TRUE(game.Find("Front/Benefits") && !game.Find("Benefits/VipLevels"));
  game.Press("Escape");
  EXPECT_TRUE(game.Find("Front") && !game.Find("Front/Benefits"));
  ASSERT_TRUE(game.Tap("Front/Bonus") && Comes("VIPTierStatusScreen"));
  EXPECT_FALSE(StoreViewUI::IsShowing());
  ASSERT_TRUE(game.CloseWindows());

  StoreController::ShowBuyWindow(Consumable::credits, "VIPInfo");  // closes while it still opens
  EXPECT_TRUE(StoreCloses() && Comes("VIPTierStatusScreen"));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(StoreTest, AStripSellsOnceAndLeadsIntoTheStore) {
  Enter();
  Object* strip = Template::Make("store/Upsell", game.Find("UIRoot"));
  game.Step(2);
  EXPECT_EQ(strip->Child("Rack")->Children().front()->Name(), "store_item_credits_3");
  ASSERT_TRUE(game.Tap("store_item_credits_4") && Till::Confirm(game) && Collect());
  ASSERT_TRUE(Comes("Front") && game.Tap("Front/Close") && StoreCloses());
  ASSERT_TRUE(game.Tap("store_item_credits_4"));
  EXPECT_FALSE(InAppPurchasesManager::inPurchaseIntent());
}

}  // namespace

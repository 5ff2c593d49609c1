// The bonus menu and what it leads to, as a player meets them.
#include <gtest/gtest.h>

#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/bonuses/friendship/FriendshipPrizeManager.h"
#include "game/bonuses/gifts/CashBackController.h"
#include "game/bonuses/gifts/EarnMoreWindow.h"
#include "game/bonuses/gifts/StoreGiftManager.h"
#include "game/bonuses/menu/BonusMenuController.h"
#include "game/bonuses/menu/BonusMenuItemSlots.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "game/net/JsonApiRequester.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/phone/web/WebPageBridge.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/purchases/PackagesManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/Preferences.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class GiftsTest : public testing::Test {
 protected:
  // Monday noon.
  GiftsTest() { SystemClock::Freeze(SystemClock::ToUtc(DateTime(2027, 1, 4, 12))); }
  ~GiftsTest() override {
    SystemClock::Thaw();
    FacebookPlugin::LogOutStandIn();
    FacebookPlugin::standInRefusesPosts = false;
  }

  void Enter() {
    ASSERT_TRUE(game.EnterLobby());
    ASSERT_TRUE(PlayUntil([] { return InAppPurchasesManager::Instance()->Initialized(); }));
    ASSERT_TRUE(game.CloseWindows());
  }
  bool Comes(const char* name) {
    if (!PlayUntil([&] { return game.Find(name); }, 3000)) return false;
    game.Wait(0.9f);
    return true;
  }
  bool OpenMenu() { return game.Tap("OpenBonusMenu") && Comes("BonusMenuPopup"); }
  void Pass(TimeSpan time) {
    SystemClock::Advance(time);
    game.Wait(0.6f);
  }
  static void BecomeBronze() { VipHandler::AddVipPoints(VipHandler::Benefits(3).req_points); }
  static Decimal Purse() { return Player::Instance().credits(); }
  static CashBackController& Pots() { return *CashBackController::Instance(); }

  LocalServer server;
  WholeGame game{{.server = server.url}};
};

TEST_F(GiftsTest, TheMenuLeadsToTheStoreGiftWhichPaysOnceInTwelveMinutes) {
  Enter();
  const Decimal gift = Game::base199CreditPackSize() / 80;  // once the server has sent its knob
  ASSERT_TRUE(PlayUntil([&] { return StoreGiftManager::Instance()->GetCollectAmount() == gift; }));
  ASSERT_TRUE(OpenMenu());
  EXPECT_TRUE(game.Find("StoreGiftItem/Ready"));
  EXPECT_EQ(game.Read("CashBackItem/Locked/Top"), "VIP BRONZE");
  EXPECT_FALSE(game.Find("DonationsItem"));  // giving opens with the leagues
  ASSERT_TRUE(game.Tap("StoreGiftItem") && Comes("CollectGift"));

  const Decimal after = Purse() + gift;
  ASSERT_TRUE(game.Tap("CollectGift") && game.Tap("GiftButton"));
  EXPECT_EQ(Purse(), after);
  EXPECT_TRUE(game.Find("Flyout"));
  EXPECT_EQ(game.Read("GiftButton/Left"), "12:00");
  Pass(TimeSpan::Seconds(720));
  EXPECT_FALSE(game.Find("CollectGift"));
  Pass(TimeSpan::Seconds(1));
  EXPECT_TRUE(game.Find("CollectGift"));

  // The menu doesn't follow into a machine.
  ASSERT_TRUE(game.EnterMachine("Knight"));
  EXPECT_FALSE(BonusMenuController::Instance()->ReturnToMenu);
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(GiftsTest, TheMenuStaysAwayFromWhoGivesUpOrGoesShopping) {
  DonationMenuSlots::IsAvailable.Replace([] { return true; });
  Enter();
  ASSERT_TRUE(OpenMenu());
  JsonApiRequester::Instance().SetReachable(false);
  ASSERT_TRUE(game.Tap("DonationsItem") && Comes("NoConnectionPopup"));
  game.Press("Escape");
  game.Wait(1);
  EXPECT_FALSE(BonusMenuController::Instance()->ReturnToMenu);

  ASSERT_TRUE(OpenMenu() && game.Tap("StoreGiftItem") && Comes("CollectGift"));
  ASSERT_TRUE(game.CloseWindows());
  EXPECT_FALSE(BonusMenuController::Instance()->ReturnToMenu);
  DonationMenuSlots::IsAvailable.Restore();
}

TEST_F(GiftsTest, CashBackIsCollectedOnFridayAndLeadsBackToTheMenu) {
  Enter();
  BecomeBronze();
  ASSERT_TRUE(Till::Buy(game, "id_credits1") && game.CloseWindows());
  const Decimal share = Pots().CashBackCurrAmount();
  EXPECT_GT(share, 0);
  EXPECT_EQ(Pots().CashBackRemainingTime(), TimeSpan::Days(3.5));

  Pass(TimeSpan::Days(3.5));
  Pots().AddCashBackCredits(1000);
  ASSERT_TRUE(game.CloseWindows() && OpenMenu());
  ASSERT_TRUE(game.Tap("CashBackItem") && Comes("CashBackPopup"));
  EXPECT_FALSE(game.Find("CashBackPopup/Close"));
  const Decimal before = Purse();
  game.Press("Escape");  // collects
  game.Tap("CashBackPopup/Buttons/First");
  game.Press("Escape");
  ASSERT_TRUE(Comes("BonusMenuPopup"));
  EXPECT_EQ(Purse(), before + share);
  EXPECT_EQ(Pots().CashBackCurrAmount(), 10);
  EXPECT_EQ(game.Read("CashBackItem/Left"), "7:00:00:00");

  ASSERT_TRUE(game.Tap("CashBackItem") && Comes("CashBackPopup"));
  ASSERT_TRUE(game.Tap("CashBackPopup/Info") && Comes("CashBackInfoPopup"));
  for (const char* next : {"CashBackPopup", "BonusMenuPopup"}) {
    game.Press("Escape");
    EXPECT_TRUE(Comes(next));
  }
  game.Press("Escape");
  game.Wait(1);
  EXPECT_FALSE(game.Find("BonusMenuPopup"));
}

TEST_F(GiftsTest, TheWeekTurnsOnceTheCashBackThatShowsIsCollected) {
  Enter();
  BecomeBronze();
  Pots().AddCashBackCredits(1'000'000);
  Pass(TimeSpan::Days(3.5));
  const Decimal after = Purse() + Pots().CashBackCurrAmount();
  ASSERT_TRUE(game.CloseWindows() && OpenMenu());
  ASSERT_TRUE(game.Tap("CashBackItem") && Comes("CashBackPopup"));
  Pass(TimeSpan::Days(7.1));
  game.Press("Escape");  // collects
  game.Wait(2);
  EXPECT_EQ(Purse(), after);
}

TEST_F(GiftsTest, APotThatIsLeftForAWeekIsLost) {
  Enter();
  BecomeBronze();
  Pots().AddCashBackCredits(100);
  Pass(TimeSpan::Days(3.5));
  Pots().AddCashBackCredits(200);
  Pass(TimeSpan::Days(7));
  EXPECT_EQ(Pots().CashBackCurrAmount(), 1);
  Pass(TimeSpan::Seconds(1));
  EXPECT_EQ(Pots().CashBackCurrAmount(), 2);
  EXPECT_TRUE(Pots().IsCashBackAvailable());
  Pots().AddCashBackCredits(300);
  Pass(TimeSpan::Days(14));
  EXPECT_EQ(Pots().CashBackCurrAmount(), 0);
}

TEST_F(GiftsTest, TheLastChanceCountsOnceAndIsCollectedAtOnce) {
  Enter();
  BecomeBronze();
  Pass(TimeSpan::Days(4));
  ASSERT_TRUE(game.CloseWindows() && OpenMenu());
  ASSERT_TRUE(game.Tap("CashBackItem") && Comes("CashBackPopup"));
  game.Press("Escape");  // keeps the chance
  ASSERT_TRUE(Comes("BonusMenuPopup") && game.Tap("CashBackItem") && Comes("CashBackPopup"));
  ASSERT_TRUE(game.Tap("CashBackPopup/Buttons/First") && Comes("CashBackLastChancePopup"));
  EXPECT_EQ(game.Read("CashBackLastChancePopup/Buttons/First/Label"), "for $9.99");
  ASSERT_TRUE(game.Tap("CashBackLastChancePopup/Up"));
  EXPECT_EQ(game.Read("CashBackLastChancePopup/Buttons/First/Label"), "for $19.99");
  const Decimal promised =
      Purse() + Decimal::ParseOr(game.Read("CashBackLastChancePopup/Amount"), 0);
  ASSERT_TRUE(game.Tap("CashBackLastChancePopup/Buttons/First") && Till::Confirm(game));
  EXPECT_EQ(Purse(), promised);
  EXPECT_TRUE(Pots().IsCashBackAvailable());
  EXPECT_GT(Pots().CashBackCurrAmount(), 0);
  EXPECT_EQ(Preferences::GetText(CashBackController::CASHBACK_CREDITS_NEXT_WEEK), "0");
}

TEST_F(GiftsTest, APotThatHasShownIsPaidOnceThoughALastChanceTakesItsPlace) {
  Enter();
  BecomeBronze();
  Pots().AddCashBackCredits(1'000'000'000);
  const PurchaseRef pack = PurchaseModel::Of(PackagesManager::GetPackageById("id_credits1"));
  BillingPlugin::fault = BillingFault::StaysPending;
  ASSERT_TRUE(CashBackController::Purchase(pack) && Till::Confirm(game));
  Pass(TimeSpan::Days(4));
  const Decimal shown = Pots().CashBackCurrAmount(), before = Purse();
  BillingPlugin::fault = BillingFault::None;
  ASSERT_TRUE(game.WaitUntil([&] { return Purse() > before; }, 20));
  EXPECT_LT(Pots().CashBackCurrAmount(), shown);  // which waits for next week
}

TEST_F(GiftsTest, AFriendshipPrizeIsSentAndComesBack) {
  Enter();
  game.SetLevel(18);
  ASSERT_TRUE(PlayUntil([] { return Player::Instance().id != " "; }));
  FacebookPlugin::LogInStandIn(Player::Instance().id, {"standin-1"});
  FriendshipPrizeManager& prizes = *FriendshipPrizeManager::Instance();
  ASSERT_TRUE(PlayUntil([&] { return prizes.CanGrantPrize(); }));
  ASSERT_TRUE(game.CloseWindows() && OpenMenu());

  for (const char* button : {"SEND & COLLECT", "COLLECT"}) {
    ASSERT_TRUE(Comes("FriendshipItem/Ready"));
    const Decimal after = Purse() + Game::base199CreditPackSize() / 20;
    ASSERT_TRUE(game.Tap("FriendshipItem") && Comes("FriendshipPrizeWindow"));
    EXPECT_EQ(game.Read("FriendshipPrizeWindow/Buttons/First/Label"), button);
    ASSERT_TRUE(game.Tap("FriendshipPrizeWindow/Buttons/First"));
    game.Tap("FriendshipPrizeWindow/Buttons/First");
    ASSERT_TRUE(Comes("BonusMenuPopup"));
    EXPECT_EQ(Purse(), after);
  }
  EXPECT_EQ(Preferences::GetText(FriendshipPrizeManager::kPendingKey), "[]");
  ASSERT_TRUE(game.Tap("FriendshipItem") && Comes("FriendshipItem/Tip"));
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(GiftsTest, APrizeThatIsRefusedPaysNothing) {
  Enter();
  game.SetLevel(18);
  ASSERT_TRUE(PlayUntil([] { return Player::Instance().id != " "; }) && game.CloseWindows());
  FacebookPlugin::LogInStandIn(Player::Instance().id, {"standin-1", "standin-2"});
  FriendshipPrizeManager& prizes = *FriendshipPrizeManager::Instance();
  ASSERT_TRUE(PlayUntil([&] { return prizes.CanGrantPrize(); }));
  Decimal before = Purse();

  FacebookPlugin::standInRefusesPosts = true;
  prizes.SetupAndShowWindow(false);
  ASSERT_TRUE(Comes("FriendshipPrizeWindow") && game.Tap("FriendshipPrizeWindow/Buttons/First"));
  ASSERT_TRUE(PlayUntil([&] { return prizes.HasPrizeToCollect(); }));
  EXPECT_FALSE(game.Find("FriendshipPrizeWindow"));

  EXPECT_EQ(Purse(), before);

  prizes.CollectFriendshipPrize();
  before = Purse();
  prizes.SetupAndShowWindow(false);
  ASSERT_TRUE(Comes("FriendshipPrizeWindow"));
  prizes.SendFriendshipPrize({Json::MakeMap({{"fbid", "standin-1"}})});  // a second time today
  ASSERT_TRUE(Comes("FriendshipPrizeWindow/Content/Error"));
  EXPECT_EQ(game.Read("Content/Error"), "This friend can't get a prize today.\n");
  EXPECT_EQ(Purse(), before);
}

TEST_F(GiftsTest, ASenderIsPaidThoughHisWindowHasGoneWithItsScene) {
  Enter();
  ASSERT_TRUE(PlayUntil([] { return Player::Instance().id != " "; }));
  FacebookPlugin::LogInStandIn(Player::Instance().id, {"standin-1"});
  FriendshipPrizeManager& prizes = *FriendshipPrizeManager::Instance();
  ASSERT_TRUE(PlayUntil([&] { return prizes.CanGrantPrize(); }));
  const Decimal after = Purse() + FriendshipPrizeManager::FriendshipPrizeValue();
  prizes.SendFriendshipPrize(prizes.GetFriendToShow().value());
  EXPECT_TRUE(PlayUntil([&] { return Purse() == after; }, 3000));
}

TEST_F(GiftsTest, EarnMorePlaysAVideoThatPays) {
  Enter();
  game.SetLevel(26);
  ASSERT_TRUE(PlayUntil(BonusVideoController::VideoReady, 3000) && game.CloseWindows());
  const Decimal before = Purse();
  ConnectionlessPopupManager::EnableWindow<EarnMoreWindow>(128, true);
  ASSERT_TRUE(Comes("EarnMoreWindow") && game.Tap("EarnMoreWindow/Buttons/First"));
  ASSERT_TRUE(Comes("Earned"));
  EXPECT_FALSE(game.Find("EarnMoreWindow"));
  game.Press("Escape");
  game.Wait(1);
  EXPECT_GT(Purse(), before);
}

TEST_F(GiftsTest, AWebPageIsGivenThePackagesAndBuysTheOneItNames) {
  static std::vector<std::string> given;
  given.clear();
  Enter();
  WebPageBridge::CallPage.Replace(
      [](const char*, const char*, const std::vector<std::string>& all) { given = all; });
  Object* module = Object::Make("QuickBuy");
  module->Add("EasyBuyModule");
  game.Step();
  module->Call("OnDataReady");
  WebPageBridge::CallPage.Restore();
  const Json list = Json::Parse(given.at(0));
  ASSERT_EQ(list.Size(), 6u);
  const Decimal before = Purse();
  ASSERT_TRUE(module->Components().back()->Call("ExternalPurchase", list[5]["sku"].AsText()));
  ASSERT_TRUE(Till::Confirm(game));
  EXPECT_GT(Purse(), before);
}

TEST_F(GiftsTest, AFavouriteMovesToTheFrontAndIsExplainedOnce) {
  Enter();
  auto inRow = [] { return MachineButtonSliderController::Instance()->InOrder(); };
  Object* chosen = inRow()[4];
  ASSERT_TRUE(game.Tap(chosen->FindBelow("Favourite")) && Comes("FavoriteGamesInfoWindow"));
  const auto& favourites = Player::Instance().properties.favorite_machines;
  ASSERT_EQ(favourites.size(), 2u);
  EXPECT_TRUE(WholeGame::InLobby() && game.CloseWindows());
  game.Wait(1);
  EXPECT_NE(inRow()[4], chosen);
  EXPECT_FALSE(game.Find("FavoriteGamesInfoWindow"));

  ASSERT_TRUE(game.EnterMachine(std::string(favourites.front())) && game.CloseWindows());
  ASSERT_TRUE(game.Tap("Settings") && Comes("FavouriteSwitch"));
  EXPECT_EQ(game.Read("FavouriteSwitch/Label"), "IN FAVORITES");
  ASSERT_TRUE(game.Tap("FavouriteSwitch"));
  EXPECT_EQ(game.Read("FavouriteSwitch/Label"), "FAVORITE");
  EXPECT_TRUE(favourites.empty());
  EXPECT_EQ(game.Complaints(), "");
}

TEST_F(GiftsTest, ConsentIsStoredWhereItIsAskedFor) {
  Enter();
  auto ask = [&] {
    return game.Make("gifts/Consent")->Call("GDPRListerner", true) && Comes("ConsentPanel");
  };
  ASSERT_TRUE(ask());
  game.Press("Escape");
  game.Wait(1);
  EXPECT_FALSE(game.Find("ConsentPanel") || Player::Instance().properties.gdprConsent);
  ASSERT_TRUE(ask());
  ASSERT_TRUE(game.Tap("ConsentPanel/Buttons/First"));
  EXPECT_TRUE(Player::Instance().properties.gdprConsent);
  EXPECT_FALSE(game.Find("ConsentPanel"));
}

TEST_F(GiftsTest, AFewDonationsAreCollectedOneAfterTheOther) {
  static int waiting;
  waiting = 3;
  auto& isReady = BonusMenuSlots::Of(Bonuses::DONATIONS).IsReady;
  isReady.Replace([] { return waiting > 0; });
  DonationMenuSlots::IsAvailable.Replace([] { return true; });
  DonationMenuSlots::UncollectedDonations.Replace([] { return waiting; });
  DonationMenuSlots::ShowCollectableDonation.Replace([] { --waiting; });
  Enter();
  ASSERT_TRUE(OpenMenu() && game.Tap("DonationsItem"));
  for (int left : {2, 1, 0}) {
    game.Wait(1);
    EXPECT_EQ(waiting, left);
    EXPECT_FALSE(game.Find("BonusMenuPopup"));
    NotificationCenter::PostNotification(nullptr, BonusMenuController::RETURN_CHECK);
  }
  EXPECT_TRUE(Comes("BonusMenuPopup"));
  isReady.Restore();
  DonationMenuSlots::IsAvailable.Restore();
  DonationMenuSlots::UncollectedDonations.Restore();
  DonationMenuSlots::ShowCollectableDonation.Restore();
}

TEST(GiftsAfterARestart, WhatWaitedStillWaitsAndDamageIsDropped) {
  const std::string save = Str(testing::TempDir(), "gifts-", getpid(), ".db");
  {
    WholeGame game({.save = save});
    ASSERT_TRUE(game.EnterLobby());
    StoreGiftManager::Instance()->HandleCollect();
    VipHandler::AddVipPoints(VipHandler::Benefits(3).req_points);
    Player::Instance().SaveState(true);
    CashBackController::Instance()->AddCashBackCredits(1);
    Preferences::Set(CashBackController::CASHBACK_CREDITS, "1250.5");
    Preferences::Set(CashBackController::CASHBACK_CREDITS_NEXT_WEEK, "lots");
    Preferences::Set(FriendshipPrizeManager::kPendingKey, R"([7, {"name": "Ada", "fbid": "9"}])");
    ASSERT_TRUE(Preferences::Flush());
  }
  {
    WholeGame game({.save = save});
    ASSERT_TRUE(game.EnterLobby());
    EXPECT_FALSE(StoreGiftManager::ReadyToCollect());
    CashBackController& pots = *CashBackController::Instance();
    EXPECT_EQ(pots.CashBackCurrAmount(), 12.505_d);
    pots.CollectCashBackAmount();
    EXPECT_EQ(pots.CashBackCurrAmount(), 0);
    FriendshipPrizeManager& prizes = *FriendshipPrizeManager::Instance();
    EXPECT_EQ(prizes.GetFriendToShow().value().Name(), "Ada");
    EXPECT_TRUE(prizes.CollectFriendshipPrize());
    EXPECT_FALSE(prizes.CollectFriendshipPrize());
  }
  std::filesystem::remove(save);
}

}  // namespace

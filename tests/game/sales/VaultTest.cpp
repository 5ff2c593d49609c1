#include <gtest/gtest.h>

#include <algorithm>

#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/purchases/CreditsToCome.h"
#include "game/sales/vault/TheVaultController.h"
#include "game/store/StoreController.h"
#include "game/store/StoreViewUI.h"
#include "platform/plugins/ReminderSchedule.h"
#include "runtime/Preferences.h"
#include "runtime/app/AppLife.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

class Vault : public testing::Test {
 protected:
  using Source = VaultEconomy::Source;
  static void SetClock(DateTime local) { SystemClock::Freeze(SystemClock::ToUtc(local)); }
  static float Price(const VaultEconomy& v) { return v.GetCurrentVaultPack().Package().price; }
  static void Award(const Decimal& amount) {
    NotificationCenter::PostNotification(
        nullptr, kIncreaseVaultPrize, {{"amount", amount}, {"isSpin", false}, {"isAward", true}});
  }
  ~Vault() override { SystemClock::Thaw(); }

  const DateTime saturday{2027, 1, 2, 17};
  bool frozen = (SetClock(saturday - TimeSpan::Days(3)), true);
  WholeGame game;
};

TEST_F(Vault, ItsPriceFollowsThePlayerAndFallsWithEachOneLetGo) {
  struct Case {
    float mostPaid;
    std::vector<float> prices;
  };
  for (const Case& c : {Case{0, {4.99f, 2.99f, 2.99f}},
                        {9.99f, {14.99f, 9.99f, 4.99f}},
                        {199.99f, {199.99f, 149.99f}}}) {
    Preferences::Remove("vault_pack_info");
    Preferences::Remove("vault_prize_reset_count");
    Player::Instance().total_purchased = Player::Instance().lastPurchasePrice = c.mostPaid;
    SetClock(saturday - TimeSpan::Minutes(1));
    for (float price : c.prices) {
      VaultEconomy restarted;
      EXPECT_EQ(Price(restarted), price) << c.mostPaid;
      DateTime expires = SystemClock::ToLocal(restarted.GetCurrentVaultPack().ExpirationDate);
      EXPECT_TRUE(expires.DayOfWeek() == 6 && expires.Hour() == 17);
      EXPECT_GE(restarted.TimeLeft(), TimeSpan::Days(7));
      SetClock(expires);
    }
  }
}

TEST_F(Vault, ItGrowsByTheTierThatItWouldReach) {
  VaultPack{0, 1'000'000, 0, saturday}.SaveToPlayerPrefs();
  VaultEconomy vault;
  vault.IncreaseVaultPrize(1'000'000, Source::Purchase);
  EXPECT_EQ(vault.GetLastAmountAddedFromPurchase(), 150'000);

  TimedSalesHandler::GrantSale(SaleType::TimedSale14_2xVaultContributions);
  vault.IncreaseVaultPrize(50'000, Source::Award);
  EXPECT_EQ(vault.GetCurrentPrizeAmount(), 1'200'000);
  vault.IncreaseVaultPrize(10'000, Source::Spin);  // 5 to 10%, twice
  Decimal prize = vault.GetCurrentPrizeAmount();
  EXPECT_TRUE(prize >= 1'201'000 && prize <= 1'202'000) << prize.ToText();

  TimedSalesHandler::GrantSale(SaleType::TimedSale15_50pctVaultPurchase);
  EXPECT_EQ(VaultEconomy().GetCurrentPrizeAmount(), prize * 1.5_d);
}

TEST_F(Vault, OldRecordsAreReadAndDamagedOnesDropped) {
  Preferences::Remove("vault_version");
  Preferences::Set("vault_price_point", 9.99f);
  Preferences::Set("vault_prize_amount", "500");
  Preferences::Set("vault_prize_reset_date", saturday.ToText());
  EXPECT_EQ(VaultEconomy().GetCurrentPrizeAmount(), 500);
  EXPECT_FALSE(Preferences::Has("vault_price_point"));
  EXPECT_EQ(Price(VaultEconomy()), 9.99f);

  Preferences::Set("vault_pack_info", R"({"pack_info_from_packagesmanager": {"id": "slots_vault4"},
      "DefaultPrizeAmount": 700, "AdditionalPrizeAmount": 70, "ExpirationDate": "2027-01-02"})");
  EXPECT_EQ(Price(VaultEconomy()), 14.99f);
  EXPECT_EQ(VaultEconomy().GetCurrentPrizeAmount(), 770);

  for (const char* damaged : {"{", R"({"pack_info_from_packagesmanager": {"id": "id_vault4"}})"}) {
    Preferences::Set("vault_pack_info", damaged);
    EXPECT_EQ(VaultEconomy().GetCurrentPrizeAmount(), Game::base199CreditPackSize() * 2.75_d);
    EXPECT_NE(game.Complaints().find("Parse Failure"), std::string::npos);
  }
}

TEST_F(Vault, APlayerFillsItOpensItAndGetsWhatHeSaw) {
  ASSERT_TRUE(game.EnterMachine("Knight") && game.CloseWindows());
  Decimal empty = TheVault().GetCurrentPrizeAmount();
  Award(8 * Game::base199CreditPackSize());  // told with the next spin: a new buyer pays $4 for it
  ASSERT_TRUE(game.Tap("Controls/Spin"));
  EXPECT_TRUE(game.WaitUntil([&] { return game.Read("VaultTip/Cash/Number") == "+$4"; }, 2));
  EXPECT_GT(TheVault().GetCurrentPrizeAmount(), empty + Game::base199CreditPackSize());
  TakePicture("vault-machine");
  ASSERT_TRUE(game.WaitUntil([] { return SlotsEngine::Instance()->IsIdle(); }, 60));
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());

  Award(4'000'000'000'000_d);
  SetClock(saturday - *TimeSpan::Parse("5:03:07"));
  TimedSalesHandler::GrantSale(SaleType::TimedSale15_50pctVaultPurchase);
  game.Wait(1);
  EXPECT_EQ(game.Read("VaultTip/Reset/Number"), "5:03:07");
  TakePicture("vault-button");
  ASSERT_TRUE(game.CloseWindows() && game.Tap("VaultFace"));
  game.Wait(1);
  TakePicture("vault-full");
  Decimal shown = *Decimal::Parse(game.Read("Prize/Number"));
  EXPECT_EQ(game.Read("Days"), "1 DAY LEFT!");

  // Leaving while the door opens buys nothing, and declining keeps the vault.
  ASSERT_TRUE(game.Tap("OpenVault"));
  game.Wait(3);
  game.Press("Escape");
  EXPECT_FALSE(game.WaitUntil(BillingSheet::Showing, 5));
  for (bool pays : {false, true}) {
    ASSERT_TRUE(game.CloseWindows() && game.Tap("VaultFace"));
    game.Wait(1);
    ASSERT_TRUE(game.Tap("OpenVault") && game.WaitUntil(BillingSheet::Showing, 8));
    if (pays) break;
    ASSERT_TRUE(Till::Cancel(game));
    game.Wait(1);
  }

  // The week ends while the store asks, and another vault takes its place.
  SetClock(saturday + TimeSpan::Hours(1));
  Award(1);
  Decimal before = Player::Instance().credits();
  ASSERT_TRUE(Till::Confirm(game));
  game.Wait(1);
  EXPECT_EQ(Player::Instance().credits() - before, shown);
  EXPECT_EQ(Player::Instance().vipPoints(), 455);
  EXPECT_EQ(Price(TheVault()), 9.99f);
  EXPECT_EQ(TheVault().GetCurrentVaultPack().AdditionalPrizeAmount, 0);

  // The receipt counts the coins up, so the lobby shows them at once.
  ASSERT_TRUE(
      game.WaitUntil([&] { return game.Tap("StoreReceiptConsolidated/Buttons/First"); }, 5));
  ASSERT_TRUE(game.WaitUntil([] { return !StoreViewUI::IsShowing(); }, 9));
  EXPECT_EQ(game.Read("UIRoot/Purse/Balance/Number"),
            FormatNumber(Player::Instance().credits(), Game::numberFormatInt));

  // It can't pay a new buyer's extra, which therefore waits for a package.
  for (bool isFirst : {true, false}) {
    const auto pack = StoreController::GetPackage_TargetPrice(Consumable::credits, 1.99f);
    const Decimal promised = CreditsToCome(*pack);
    ASSERT_TRUE(Till::Buy(game, pack));
    EXPECT_EQ(pack->vipAddedCredits == pack->Credits() * 2, isFirst);
    EXPECT_EQ(pack->Credits() + pack->vipAddedCredits, promised);
    game.Wait(2);
    ASSERT_TRUE(game.CloseWindows());
  }
}

TEST_F(Vault, ItsValueIsWhatTheStoreAsksThisPlayerForAsManyCoins) {
  Player& player = Player::Instance();
  for (float bought : {0.0f, 4.99f}) {
    player.total_purchased = player.lastPurchasePrice = bought;
    for (float price : {1.99f, 9.99f, 99.99f}) {
      const auto pack = StoreController::GetPackage_TargetPrice(Consumable::credits, price);
      EXPECT_EQ(VaultEconomy::ValueInStore(CreditsToCome(*pack)), Decimal(price).Round()) << bought;
    }
    // A quarter more than the store's package at its price, but for a new buyer, who gets three.
    VaultPack{1, 55'000'000, 20'000'000, saturday}.SaveToPlayerPrefs();
    EXPECT_EQ(VaultEconomy().ShouldShowValueBadge(), bought > 0);
  }
  Decimal last;
  for (Decimal coins = 1'000'000; coins < 10'000'000'000; coins = coins * 1.1_d) {
    EXPECT_GE(VaultEconomy::ValueInStore(coins), last) << coins.ToText();
    last = VaultEconomy::ValueInStore(coins);
  }
}

TEST_F(Vault, ALookOnItsLastDayBringsNoNoticeAndItsWindowGoesOnToTheNext) {
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  SetClock(saturday - TimeSpan::Hours(21));
  const DateTime first = TheVault().GetCurrentVaultPack().ExpirationDate;
  ASSERT_TRUE(game.Tap("VaultFace"));
  game.Wait(6);
  for (const Reminder& reminder : ReminderSchedule::Pending()) {
    if (reminder.type != static_cast<int>(NotificationType::THE_VAULT)) continue;
    EXPECT_EQ(reminder.due, SystemClock::ToUtc(saturday)) << reminder.notice.message;
  }
  SetClock(saturday + TimeSpan::Seconds(1));
  game.Wait(1);
  EXPECT_EQ(TheVault().GetCurrentVaultPack().ExpirationDate, first + TimeSpan::Days(7));
  EXPECT_EQ(game.Read("Days"), "7 DAYS REMAINING");
}

TEST_F(Vault, AHugeOneIsBroughtToMindOnceADay) {
  ASSERT_TRUE(game.EnterLobby());
  auto isReminded = [] {
    ReminderSchedule::CancelAll();
    AppLife::SetPaused(AppLife::Reason::Hidden, true);
    bool posted =
        std::ranges::count(ReminderSchedule::Pending(),
                           static_cast<int>(NotificationType::THE_VAULT), &Reminder::type);
    AppLife::SetPaused(AppLife::Reason::Hidden, false);
    return posted;
  };
  EXPECT_FALSE(isReminded());
  TheVault().MakeHugePrize();
  EXPECT_TRUE(isReminded());
  SystemClock::Advance(TimeSpan::Hours(23));
  EXPECT_FALSE(isReminded());
}

}  // namespace

#include <map>

#include "game/player/VipHandler.h"
#include "game/sales/current/WaterfallSaleHandler.h"
#include "runtime/app/AppLife.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/sales/SalesFixture.h"

namespace {

using SaleRules = SalesFixture;
using Perks = TimedSalesHandler;

TEST_F(SaleRules, APerkIsExtendedAndOutlivesARestartButNotItsTime) {
  Perks::GrantSale(TimedSale8_2xXP);
  SystemClock::Advance(TimeSpan::Minutes(10));
  Perks::GrantSale(TimedSale8_2xXP);
  Perks::CountAsBought(TimedSale8_2xXP, 4.99f);     // the first was free
  Perks::GiveFreePerk(TimedSale8_2xXP, 90, false);  // whole hours only
  Perks::GrantSale(TimedSale16_2hourPower);
  Perks::GiveFreePerk(TimedSale1_Jackpot, 60, true);
  Restart();
  EXPECT_EQ(MinutesOf(TimedSale8_2xXP), 170);
  EXPECT_EQ(Perks::GetTimeSalesPurchasedCount("TimedSale8_2xXP"), 1);
  EXPECT_EQ(Perks::GetActiveTimedSalesIdOrderByRemainTime(),
            (std::vector{TimedSale16_2hourPower, TimedSale8_2xXP, TimedSale1_Jackpot}));
  EXPECT_FALSE(Perks::IsTimedSaleActive(TimedSale1_Jackpot));  // a VIP's
  EXPECT_TRUE(Perks::GetAllPerkActiveStates()["TS_2xXP"].AsBool());

  SystemClock::Advance(TimeSpan::Minutes(170));
  EXPECT_FALSE(Perks::IsTimedSaleActive(TimedSale8_2xXP));
  Perks::UnlockAllPerks(4.99f);
  EXPECT_EQ(MinutesOf(TimedSale8_2xXP), 60);
  EXPECT_EQ(MinutesOf(TimedSale16_2hourPower), 2880 - 170 + 63);
}

TEST_F(SaleRules, LeavingTheGameRemindsOfOnePerkAtATime) {
  Perks::GrantSale(TimedSale13_VipStatusBoost);
  Perks::GrantSale(TimedSale8_2xXP);
  for (bool both : {false, true}) {
    AppLife::SetPaused(AppLife::Reason::Hidden, true);
    AppLife::SetPaused(AppLife::Reason::Hidden, false);
    EXPECT_TRUE(Preferences::Has("perk_28_notification"));
    EXPECT_EQ(Preferences::Has("perk_35_notification"), both);
  }
}

TEST_F(SaleRules, OldRecordsAreReadAndDamagedOnesDropped) {
  Preferences::Set(SalesHandler::saleKey_v1, R"({"saleType": "28", "seen": "True",
      "expirationTime": "soon", "minimumPriceToPurchase": "0.99"})");
  Restart();
  const Sale old = *sales().GetCurrentSale();
  EXPECT_TRUE(old.saleType == TimedSale8_2xXP && old.seen());
  EXPECT_EQ(old.pricePoint, 1.99f);
  EXPECT_EQ(old.RemainingTime(), TimeSpan::Minutes(15));
  sales().PersistCurrent();

  for (const char* damage : {"{{", "[7, {\"saleType\": []}]",
                             R"({"saleType": 77, "expirationTime": "2099-01-01T00:00:00Z"})"}) {
    for (const char* key : {SalesHandler::saleKey_v2, Perks::timedSalesKey_v2,
                            Perks::timedSalesCounterKey, "waterfall_last_time"}) {
      Preferences::Set(key, damage);
    }
    Restart();
    EXPECT_FALSE(Perks::IsAnyTimedSaleActive());
    const SaleRef sale = sales().GetCurrentSale();
    EXPECT_TRUE(sale->saleType == non_purchasers_reminder || Sale::IsPerkByType(sale->saleType));
  }
}

TEST_F(SaleRules, TheCurrentSaleStaysUntilItsEndAndThereIsNoneAtLevelOne) {
  sales().ForceSpecificSale(TimedSale4_Respin, 9.99f, "");
  sales().ForceSpecificSale(vip_reminder, 0, "");  // not for a player who never bought
  Restart();
  const SaleRef sale = sales().GetCurrentSale();
  EXPECT_EQ(sale->saleType, TimedSale4_Respin);
  EXPECT_EQ(SalesHandler::GetPurchaseIdBySale(*sale), "id_credits3");
  SystemClock::Advance(TimeSpan::Minutes(239));
  EXPECT_EQ(sales().GetCurrentSale(), sale);
  SystemClock::Advance(TimeSpan::Minutes(1));
  EXPECT_NE(sales().GetCurrentSale(), sale);
  player().SetLevel(1);
  EXPECT_FALSE(sales().GetCurrentSale());
}

TEST_F(SaleRules, TypesAndPricesAreDrawnByTheirWeights) {
  constexpr int kDraws = 1500;
  std::map<SaleType, double> types;
  std::map<float, double> prices;
  auto draw = [&] {
    types.clear();
    for (int i = 0; i < kDraws; ++i) {
      sales().Reset();
      types[sales().GetCurrentSale()->saleType] += 1.0 / kDraws;
    }
  };
  draw();
  EXPECT_NEAR(types[non_purchasers_reminder], 2.0 / 3, 0.05);
  EXPECT_EQ(types[TimedSale15_50pctVaultPurchase], 0);

  HasPaid(49.99f);
  player().SetVipPoints(VipHandler::GetRequiredPointsByIndex(2));
  SystemClock::Advance(TimeSpan::Days(2));  // Wednesday
  draw();
  EXPECT_NEAR(types[vip_reminder], 0.2, 0.05);
  EXPECT_NEAR(types[TimedSale15_50pctVaultPurchase], 0.8 * 0.75, 0.05);

  // What runs isn't sold again.
  for (SaleType perk : {TimedSale15_50pctVaultPurchase, TimedSale8_2xXP}) {
    TimedSalesHandler::GrantSale(perk);
    TimedSalesHandler::CountAsBought(perk, 49.99f);
  }
  draw();
  EXPECT_EQ(types[TimedSale15_50pctVaultPurchase] + types[TimedSale8_2xXP], 0);
  EXPECT_NEAR(types[vip_reminder], 0.2, 0.05);

  for (int i = 0; i < kDraws; ++i) {
    prices[SalesHandler::ChoosePriceForTimedSale(TimedSale8_2xXP, 0)] += 1.0 / kDraws;
  }
  EXPECT_EQ(prices.size(), 3u);
  EXPECT_NEAR(prices[49.99f], 4.0 / 7, 0.05);
  EXPECT_NEAR(prices[199.99f], 1.0 / 7, 0.05);
  EXPECT_EQ(SalesHandler::GetCreditsAmountByPricePoint(7.99f), 123'300'000);
}

TEST_F(SaleRules, TheWaterfallStepsDownEachWeekAndAPurchaseLeadsBack) {
  auto stage = [] {
    const SaleRef sale = WaterfallSaleHandler::GetWaterfallSale();
    return sale ? sale->packageIndex : -1;
  };
  for (int week = 0; week < 12; ++week) {
    EXPECT_EQ(stage(), std::min(week, 9));
    SystemClock::Advance(TimeSpan::Days(7.01));
  }
  sales().ForceSpecificSale(TimedSale8_2xXP, 0, "");
  sales().ForceSpecificSale(non_purchasers_reminder, 0, "");
  EXPECT_EQ(SalesHandler::GetPurchaseIdBySale(*sales().GetCurrentSale()),
            "id_waterfall_v2_credits9");

  HasPaid(0.99f);
  SystemClock::Advance(TimeSpan::Days(3));
  EXPECT_EQ(stage(), -1);
  SystemClock::Advance(TimeSpan::Days(5));
  EXPECT_EQ(stage(), 1);
  Preferences::Set("sales_logic", R"({"waterfall_enabled": false})");
  Restart();
  EXPECT_EQ(stage(), -1);
}

TEST_F(SaleRules, AJackpotThatWasEarnedIsPaidWhenItsSeasonEnds) {
  StartSeason("12/12/2026");
  const Sale offer = *sales().GetCurrentSale();
  ASSERT_EQ(offer.saleType, SeasonalSale_JackpotOffer);
  EXPECT_GE(offer.pricePoint, 9.99f);
  EXPECT_EQ(offer.expirationTime, SystemClock::ToUtc(DateTime(2026, 12, 19)));

  Decimal before = player().credits();
  for (int i = 0; i < 4; ++i) {  // the fourth counts for nothing
    PurchaseModel purchase;
    purchase.saleType = offer.saleType;
    purchase.sale_price = offer.pricePoint;
    purchase.AddReward("credits", 1000);
    purchase.AddInstruction(PurchaseCommands::Process_Sale);
    sales().ProcessPurchase(purchase);
    Restart();
    EXPECT_EQ(sales().GetCurrentSale()->pricePoint, offer.pricePoint);
  }
  EXPECT_EQ(player().credits(), before + 900);

  before = player().credits();
  const Decimal jackpot =
      SalesHandler::GetSeasonalHandler<JackpotOfferSaleHandler>()->jackpotBonusCredits();
  SystemClock::Advance(TimeSpan::Days(6));
  for (int starts = 0; starts < 2; ++starts) {
    Restart();
    sales().Reset();
    EXPECT_FALSE(sales().GetCurrentSale()->IsSeasonalSale());
    EXPECT_EQ(player().credits(), before + jackpot);
  }
}

TEST(SaleSeasons, TheServerNamesTheOneThatRunsOrComesNext) {
  for (auto [day, start] :
       {std::pair{DateTime(2031, 3, 5), "03/01/2031"}, {DateTime(2031, 12, 20), "01/01/2032"}}) {
    const auto shift = static_cast<long long>((day - SystemClock::UtcNow()).TotalSeconds());
    LocalServer server(Json::MakeMap({{"time_shift", shift}}));
    WholeGame game({.server = server.url});
    ASSERT_TRUE(PlayUntil([] { return Preferences::Has("seasonal"); }));
    EXPECT_EQ(SalesHandler::Instance()->avilableSeasonalSales().at(0).startDate,
              DateTime::Parse(start));
  }
}

}  // namespace

/*
 * Buys goods from a simulated store, in some tests with a local server that checks receipts, and
 * compares the balance, the saved preferences and the tracked events. An order in the store's
 * OrderBook is granted to the player, saved, and only then consumed. Until that happens it stays
 * owned, and QueryHistory or the next start takes it up again. The tests break this chain at
 * different points and expect the goods to arrive exactly once. Faults of the store are set
 * through BillingPlugin::fault and hold until they are set back.
 */
#include <gtest/gtest.h>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/purchases/PackagesManager.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/purchases/SubscriptionHandler.h"
#include "game/purchases/TrackingHandler.h"
#include "game/purchases/bridge/PurchasesBridge.h"
#include "game/sync/ServerHandler.h"
#include "platform/Device.h"
#include "platform/LocalFile.h"
#include "runtime/app/AppLife.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/purchases/Counter.h"
#include "tests/game/tracking/TrackedEvents.h"
#include "tests/game/whole/WholeGame.h"
#include "tests/runtime/files/SaveLock.h"

namespace {

// Bound once for all tests, so it relies on the player staying the same object while games are
// closed and opened.
Player& buyer = Player::Instance();
PurchaseRef lastGranted;

// The chain alone: no VIP's extra, no bonus, no receipts.
class Buying : public testing::Test {
 protected:
  Buying() {
    PurchaseSlots::GrantVip.Replace([](PurchaseModel&) {});
    PurchaseSlots::GrantRebuyBonus.Replace([](PurchaseModel&) {});
    PurchaseSlots::HandlePurchased.Replace([](const PurchaseRef& record) { lastGranted = record; });
  }
  // The balance is noted before the half second of play, so orders left over from earlier and
  // granted in that time count as gained.
  void Open(const std::string& server = Counter::kNoServer) {
    game.emplace(Device::DataFolder() + "/save.db", server);
    before = buyer.credits();
    game->Wait(0.5f);
  }
  Decimal Gained() const { return buyer.credits() - before; }
  // Reads the book afresh at each call. An empty book also gives true, so the answer means
  // something only after an order was placed.
  static bool IsAllConsumed() {
    const OrderBook book;
    return std::ranges::none_of(book.Orders(), &BillingOrder::IsOwned);
  }
  // Gives the record an amount of its own, such as 777, that can't be mistaken for what the
  // package normally holds.
  static PurchaseRef RecordOf(const char* id, const Decimal& credits) {
    PurchaseRef record = PurchaseModel::WithId(id);
    record->AddReward("credits", credits);
    return record;
  }
  static void ServerResponds() {
    NotificationCenter::PostNotification(nullptr, kServerResponded, std::nullopt);
  }

  std::optional<Counter> game;
  Decimal before;
};

TEST(BuyingInTheGame, TheSheetAsksAndTheBackKeyDeclines) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  const Decimal before = buyer.credits();
  ASSERT_TRUE(PurchaseProxy::Purchase("id_credits3"));
  EXPECT_FALSE(PurchaseProxy::Purchase("id_credits7"));  // a second tap
  game.Wait(1);
  EXPECT_EQ(game.Read("Card/Price"), "$9.99");
  EXPECT_TRUE(AppLife::IsPaused());
  game.Wait(60);  // the player may think as long as they like
  EXPECT_EQ(game.Complaints(), "");
  game.Press("Escape");
  game.Wait(1);
  EXPECT_FALSE(AppLife::IsPaused() || InAppPurchasesManager::inPurchaseIntent());
  // Reading the complaints also clears them, which is why the last check of this test can expect
  // none.
  EXPECT_TRUE(Contains(game.Complaints(), "User_Cancelled"));
  EXPECT_EQ(buyer.credits(), before);

  ASSERT_TRUE(Till::Buy(game, "id_credits3"));
  EXPECT_GE(buyer.credits() - before, 120000000);
  game.Wait(2);
  EXPECT_EQ(game.Complaints(), "");
}

TEST(BuyingInTheGame, WhatWasPaidBeforeAKillComesOnceTheLobbyIsSeen) {
  LocalServer server;
  // A paid order that was never granted, as a game killed in the middle of buying leaves it. It is
  // placed before the game starts.
  OrderBook().Place("slots_credits7", false, true);
  WholeGame game({.server = server.url});
  game.Wait(0.5f);
  EXPECT_EQ(buyer.num_purchase, 0);
  ASSERT_TRUE(game.EnterLobby());
  game.Wait(2);
  // An empty list of unsent reports means that the server has answered for the purchase.
  ASSERT_TRUE(PlayUntil([] { return Preferences::GetText(TrackingHandler::kUnsentKey) == "{}"; }));
  EXPECT_EQ(buyer.num_purchase, 1);
  EXPECT_GT(buyer.credits(), 3000000000_d);
  EXPECT_TRUE(GooglePurchasesBridge::TrustUser);
}

TEST_F(Buying, GrantsTheGoodsAndKeepsTheHistory) {
  Open();
  buyer.playerStats["Purchase_Doubler"] = 1;
  ASSERT_TRUE(game->Buy("id_credits2"));
  EXPECT_EQ(Gained(), 110000000);
  EXPECT_EQ(buyer.totalRevenue, 498);
  EXPECT_TRUE(buyer.samePurchases);
  EXPECT_EQ(Preferences::GetText("iap_unresolved"), "");

  buyer.playerStats["Purchase_Doubler"] = 1;
  ASSERT_TRUE(game->Buy(RecordOf("id_credits3", 3000000)));
  ASSERT_TRUE(game->Buy("id_credits1"));
  // The record's 3,000,000 and the 20,000,000 of "id_credits1" come on top of 110,000,000. The
  // doubler set above leaves the record's own amount as it is.
  EXPECT_EQ(Gained(), 133000000);
  EXPECT_EQ(buyer.max_item_purchased, "id_credits3");
  EXPECT_FALSE(buyer.samePurchases);
  // The mean of three purchases that cost about 16.97 together: 16.97 / 3 = 5.657.
  EXPECT_NEAR(buyer.transactionsAverageAmount, 5.657, 0.001);

  static int spins;
  PurchaseSlots::AddBonusWheelSpins.Replace([](int more) { spins += more; });
  ASSERT_TRUE(game->Buy("id_spin_chance2"));
  EXPECT_EQ(spins, 10);
  EXPECT_EQ(Gained(), 173000000);
  EXPECT_EQ(buyer.lastItemPrice, 5.99f);
  game->Wait(1);
  EXPECT_TRUE(IsAllConsumed());
  EXPECT_EQ(game->Complaints(), "");
}

TEST_F(Buying, AStoreThatIsNotReadyIsNotAsked) {
  // Set before the game opens, so the store is missing from the start. Once the fault ends, buying
  // must work without a restart.
  BillingPlugin::fault = BillingFault::Unavailable;
  static std::string told;
  PurchaseSlots::ShowNoConnection.Replace([](const std::string& message) { told = message; });
  Open();
  EXPECT_FALSE(PurchaseProxy::Purchase("id_credits1"));
  EXPECT_EQ(told, "Purchasing requires\nan internet connection.");
  EXPECT_EQ(Preferences::GetText("iap_unresolved"), "");
  BillingPlugin::fault = BillingFault::None;
  EXPECT_TRUE(game->Buy("id_credits1"));
  EXPECT_TRUE(PackagesManager::GetPackageById("id_credits1").Contains("regular_price"));
}

TEST_F(Buying, APendingPurchaseIsGrantedWhenPaidAndWithItsOwnRecord) {
  Open();
  BillingPlugin::fault = BillingFault::StaysPending;
  ASSERT_TRUE(game->Buy(RecordOf("id_credits1", 777)));
  game->Wait(30);
  EXPECT_EQ(game->Complaints(), "");
  for (const char* id : {"id_credits1", "id_credits7"}) {  // owned already; cancelled
    // Neither attempt may replace the record of the order still pending; if one did, 9,000,000,000
    // would arrive instead of 777.
    ASSERT_TRUE(PurchaseProxy::Purchase(RecordOf(id, 9000000000)));
    Till::Cancel(*game);
  }
  EXPECT_EQ(Gained(), 0);
  BillingPlugin::fault = BillingFault::None;
  // The order is paid from here on, but the grant has to wait for a quiet moment.
  PurchaseSlots::IsQuietMoment.Replace([] { return false; });  // the reels spin
  game->Wait(6);
  EXPECT_EQ(Gained(), 0);
  PurchaseSlots::IsQuietMoment.Restore();
  game->Wait(1);
  EXPECT_EQ(Gained(), 777);
  EXPECT_TRUE(IsAllConsumed());
}

TEST_F(Buying, NoTroubleOfTheStoreLosesDoublesOrBlocksAPurchase) {
  using enum BillingFault;
  Open();
  int paid = 0;
  for (bool trusted : {true, false}) {
    for (BillingFault fault : {Lags, FailsToConsume, ConsumesMutely, Dies}) {
      SCOPED_TRACE(Str(EnumName(fault), " ", trusted));
      GooglePurchasesBridge::TrustUser = trusted;
      BillingPlugin::fault = fault;
      ASSERT_TRUE(game->Buy(RecordOf("id_credits1", 1)));  // an answer comes, if only a time-out
      // Long enough for the time-outs of the store to run out.
      game->Wait(35);
      BillingPlugin::fault = None;
      ASSERT_TRUE(game->Buy(RecordOf("id_credits2", 1000)));
      InAppPurchasesManager::Instance()->QueryHistory();
      game->Wait(1);
      // Each of the eight rounds adds 1 + 1000, so the third ends at 3003. A small purchase lost
      // or doubled shifts the sum by 1 and a large one by 1000, which tells them apart.
      EXPECT_EQ(Gained(), 1001 * ++paid);
      EXPECT_TRUE(IsAllConsumed());
    }
  }
}

TEST_F(Buying, TheStoreForgetsNoPurchaseBeforeTheSaveKnowsIt) {
  Open();
  {
    // While the save is locked the grant can't be written, so the order must stay owned in the
    // store. The lock ends with this block, before the history is asked.
    SaveLock lock(Device::DataFolder() + "/save.db");
    ASSERT_TRUE(game->Buy(RecordOf("id_credits1", 1000)));
    game->Wait(2);
    EXPECT_FALSE(IsAllConsumed());
  }
  InAppPurchasesManager::Instance()->QueryHistory();
  game->Wait(2);
  EXPECT_TRUE(IsAllConsumed());
  // The order was taken up a second time, but its credits came only once.
  EXPECT_EQ(Gained(), 1000);
}

TEST_F(Buying, AStepThatFailsStopsNoOtherUnlessItIsTheGoods) {
  Open();
  auto fail = [](PurchaseModel&) { throw std::runtime_error("out of order"); };
  PurchaseSlots::GrantVip.Replace(fail);
  ASSERT_TRUE(game->Buy(RecordOf("id_credits1", 5)));
  EXPECT_EQ(buyer.num_purchase, 1);
  EXPECT_TRUE(lastGranted && Contains(game->Complaints(), "VIP"));

  PurchaseSlots::AddBonusWheelSpins.Replace([](int) { throw std::runtime_error("no wheel"); });
  // The wheel spins are part of the goods, so this failure stops the purchase: it isn't counted,
  // and the order stays owned for another try.
  ASSERT_TRUE(game->Buy("id_spin_chance1"));
  game->Wait(1);
  EXPECT_EQ(buyer.num_purchase, 1);
  EXPECT_FALSE(IsAllConsumed());
  PurchaseSlots::AddBonusWheelSpins.Replace([](int) {});
  InAppPurchasesManager::Instance()->QueryHistory();
  game->Wait(1);
  // 5 from the first purchase and 20,000,000 from the second. The failed try has left no credits
  // of its own behind.
  EXPECT_EQ(Gained(), 20000005);
  EXPECT_TRUE(IsAllConsumed());
}

TEST_F(Buying, DamagedStateIsDroppedAndAnOldPurchaseStillGranted) {
  const std::string save = Device::DataFolder() + "/save.db";
  const DateTime now = SystemClock::UtcNow();
  // The clock is set back so that the first order is 50 days old, then put at the present for the
  // second.
  SystemClock::Freeze(now - TimeSpan::Days(50));
  OrderBook().Place("slots_credits7", false, true);
  SystemClock::Freeze(now);
  OrderBook().Place("slots_credits1", false, true);
  Preferences::Open(save);
  for (const char* key : {"iap_unresolved", "iap_android_tokens", "iap_held", "iap_consuming",
                          "iap_unsent_reports", "current_subscriptions"}) {
    // The fifth letter picks the damage: "iap_unresolved" and "iap_unsent_reports" get text cut
    // off in the middle, the others get sound JSON that doesn't have the content expected of them.
    Preferences::Set(key, key[4] == 'u' ? "{\"id\": [" : "{\"a\": 1, \"cashedIn\": 5}");
  }
  // Closed first, since the game opens the same file.
  Preferences::Close();
  Open();
  // 3,000,000,000 from the old order and 20,000,000 from the new one.
  EXPECT_EQ(Gained(), 3020000000_d);
  EXPECT_EQ(lastGranted->trackerPurchasePoint, TrackerPurchasePoints::Resumed);
  EXPECT_TRUE(IsAllConsumed());
}

TEST_F(Buying, AReportWaitsForTheServerAndIsTrackedOnce) {
  LocalServer server;
  TrackedEvents events;
  Open();
  PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Tournament_Jackpot_2nd_Chance;
  ASSERT_TRUE(game->Buy("id_credits7"));
  // The game was opened without a server, so the report is still waiting in the preferences and
  // can be read there.
  const Json unsent = Json::Parse(Preferences::GetText(TrackingHandler::kUnsentKey));
  const Json& body = unsent.Entries().at(0).second["body"];
  EXPECT_EQ(body["price"], 19999);
  EXPECT_EQ(body["mods"], R"({"coins":"3,000,000,000","lto":"tmr_default",)"
                          R"("entry point":"Tournament_Jackpot_2nd_Chance"})");
  buyer.SetCredits(7);  // bet away before the answer: nothing to repair

  JsonApiRequester::Instance() = JsonApiRequester(server.url);
  // The second notice comes while the first report may still be on its way; the counts of 1 below
  // show that it isn't sent or tracked twice.
  for (int twice = 0; twice < 2; ++twice) ServerResponds();
  ASSERT_TRUE(PlayUntil([&] { return events.count.contains("Transaction"); }));
  EXPECT_EQ(buyer.credits(), 7);
  EXPECT_EQ(events.last["Transaction"]["LTO Modifier"], "TourneyJackpot_2nd_Chance");
  EXPECT_EQ(events.last["Transaction"]["Previous Balance"], before);
  for (const char* event : {"Transaction", "first_purchase", "purchase_19999",
                            "total_purchase_threshold_50", "total_purchase_threshold_100"}) {
    EXPECT_EQ(events.count[event], 1) << event;
  }
  EXPECT_EQ(Preferences::GetText(TrackingHandler::kUnsentKey), "{}");

  // Nobody grants this one, so its credits never reach the balance.
  ASSERT_TRUE(game->Buy(RecordOf("new_insurance_promo1", 500)));
  ASSERT_TRUE(PlayUntil([&] { return events.count["Transaction"] == 2; }));
  // The 7 that were left and the 500 of the record, which arrive with the server's answer.
  EXPECT_EQ(buyer.credits(), 507);

  server.Set(Json::MakeMap({{"refuse_receipts", true}}));
  ASSERT_TRUE(game->Buy("id_credits1"));
  ASSERT_TRUE(PlayUntil([] { return !GooglePurchasesBridge::TrustUser; }));
  // The goods of the refused receipt were already granted and stay: 507 + 20,000,000. What changes
  // is the trust in the player, and no transaction is tracked.
  EXPECT_EQ(buyer.credits(), 20000507);
  EXPECT_EQ(events.count["Transaction"], 2);
  EXPECT_TRUE(buyer.isHacker);
  EXPECT_EQ(Preferences::GetText("player_hacker_type"), "Purchase Fraud");
}

TEST_F(Buying, TheServerTakesOnlyASoundReceiptOfOnePlayer) {
  LocalServer server;
  Open(server.url);
  // Places one order and sends its receipt once for each change, with the changed fields laid over
  // the true ones; the result is the last answer. Two unchanged entries thus test a repeat by the
  // same player, and a changed id after an unchanged one tests a second player using the same
  // receipt.
  auto validates = [](bool isPaid, std::initializer_list<Json> changes) {
    const GooglePurchase order(OrderBook().Place("slots_credits1", false, isPaid)->Report());
    std::optional<bool> verdict;
    for (const Json& change : changes) {
      Json body = Json::MakeMap({{"package", order.sku}, {"user_public_id", "1"}});
      GooglePurchasesBridge::BuildPurchase(order).AddStoreSpecificDataForValidation(body);
      body.Merge(change);
      // Cleared each time, so an earlier answer can't pass for a missing one; without any answer,
      // value() throws.
      verdict.reset();
      auto note = [&](auto&, const JsonDictionary& answer) {
        verdict = answer.getBool("validated");
      };
      JsonApiRequester::Instance().DoPost("/api/purchases", body, note, {});
      PlayUntil([&] { return verdict.has_value(); });
    }
    return verdict.value();
  };
  const Json asItIs = Json::MakeMap();
  EXPECT_TRUE(validates(true, {asItIs, asItIs}));
  EXPECT_FALSE(validates(false, {asItIs}));
  EXPECT_FALSE(validates(true, {asItIs, Json::MakeMap({{"user_public_id", "2"}})}));
  for (const char* key : {"package", "token", "signature"}) {
    EXPECT_FALSE(validates(true, {Json::MakeMap({{key, "other"}})})) << key;
  }
}

TEST_F(Buying, ASubscriptionWaitsForItsValidationAndCountsOnce) {
  LocalServer server(Json::MakeMap({{"trouble", "malformed"}}));
  Open(server.url);
  SubscriptionHandler& subscriptions = *SubscriptionHandler::Instance();
  // Collects one sign for each answer the buyer hears, so both the order and the number are
  // checked at once.
  std::string heard;
  subscriptions.onSubscriptionPurchaseComplete.Add(
      &subscriptions, [&](const PurchaseRef&, bool success) { heard += success ? "+" : "-"; });
  PurchaseRef record = PurchaseModel::WithId("id_leagues_pro_sub1");
  record->sale_price = 9.99f;
  ASSERT_TRUE(game->Buy(record));
  EXPECT_EQ(heard, "-");  // the player has no id yet

  buyer.id = "7";
  ServerResponds();
  ASSERT_TRUE(PlayUntil([&] { return heard == "--"; }));
  PlayUntil([] { return false; }, 600);  // two more tries, of which the buyer doesn't hear
  server.Set(Json::MakeMap({{"subscription_trial_days", 0}}));
  ASSERT_TRUE(PlayUntil([&] { return heard.size() > 2; }));
  // The history brings up the same order again, which must neither be heard nor counted a second
  // time.
  InAppPurchasesManager::Instance()->QueryHistory();
  game->Wait(1);
  EXPECT_EQ(heard, "--+");
  EXPECT_EQ(buyer.properties.numSubscriptionsPurchased, 1);
  EXPECT_EQ(buyer.total_purchased, 9.99f);
  EXPECT_EQ(buyer.lastPurchasePrice, 0);
  EXPECT_EQ(Gained(), 0);

  // Ends the game and opens it without the server, so the subscription can only come from what was
  // saved.
  game.reset();
  Open();
  const auto* stored = SubscriptionHandler::Instance()->GetSubscriptionModel("com.skarnholt.slots");
  ASSERT_TRUE(stored);
  EXPECT_TRUE(stored->CanCollect());
  // Eight days on, the saved period has run out.
  SystemClock::Freeze(SystemClock::UtcNow() + TimeSpan::Days(8));
  EXPECT_FALSE(stored->IsActive());
}

TEST_F(Buying, ATrialIsNoPurchase) {
  // Left at its defaults, this server answers with a trial; the test above had to set the trial
  // days to 0 to get a paid subscription.
  LocalServer server;
  Open(server.url);
  buyer.id = "7";
  ASSERT_TRUE(game->Buy("id_leagues_pro_sub1"));
  const auto& known = SubscriptionHandler::Instance()->CurrentSubscriptions();
  ASSERT_TRUE(PlayUntil([&] { return !known.empty(); }));
  EXPECT_TRUE(known[0].trial && known[0].IsActive());
  EXPECT_EQ(buyer.num_purchase, 0);
}

}  // namespace

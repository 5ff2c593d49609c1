/*
 * Tests how points become VIP levels and tiers, what a purchase earns, and how the bar, the tier
 * screen, the pop-ups and the gift notices show it. Most tests start a whole game, set the
 * player's points or pass in a purchase, let time run and then read texts by object path. The
 * player, the preferences and the clock are shared state, so the order of steps inside a test
 * matters: what is set before a refresh or a purchase decides its result.
 */
#include <gtest/gtest.h>

#include <map>
#include <set>
#include <string>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/vip/ConsolationAward.h"
#include "game/vip/VIPBarDisplay.h"
#include "game/vip/VIPTierStatusScreen.h"
#include "game/vip/VipGifts.h"
#include "game/vip/VipPreviewer.h"
#include "game/vip/VipPurchase.h"
#include "runtime/Preferences.h"
#include "runtime/widgets/ListView.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/ProgressBar.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/purchases/Till.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// Puts the player at the start of a level plus a share of its width, dropping fractions of a
// point. The index is one less than the level, so level must be at least 1.
void SetVipLevel(int level, float progress = 0) {
  float width = static_cast<float>(VipHandler::GetTotalPointsToEarnThisLevel(level));
  Player::Instance().SetVipPoints(VipHandler::GetRequiredPointsByIndex(level - 1) +
                                  static_cast<int>(progress * width));
}

// The length is in minutes: 30 * 60 of them appear in the boost window as 30:00:00.
void BoostStatus() { TimedSalesHandler::GrantSale(SaleType::TimedSale13_VipStatusBoost, 30 * 60); }

PurchaseRef VipPack(float price, const Decimal& credits) {
  PurchaseRef pack = PurchaseModel::WithId("id_credits2");
  pack->purchaseType = Consumable::credits;
  pack->sale_price = price;
  pack->AddReward("credits", credits);
  return pack;
}

TEST(Vip, PointsGiveLevelsAndTiers) {
  WholeGame game;
  using enum TierName;
  // nextTierLevel is the level at which the following tier begins: quartz ends where bronze
  // starts, at 3, and bronze has 6 ahead of it.
  struct Case {
    int points, level;
    TierName tier;
    int nextTierLevel;
  };
  // The values sit on edges: 174 and 175 are either side of a step, negative points give level 0,
  // and two billion still stop at level 100, since points alone do not lead to 101.
  for (Case c : {Case{-5, 0, quartz, 3},
                 {174, 1, quartz, 3},
                 {175, 2, quartz, 3},
                 {551, 3, bronze, 6},
                 {29'747, 14, gold, 15},
                 {14'919'328, 75, onyx, 101},
                 {2'000'000'000, 100, onyx, 101}}) {
    EXPECT_EQ(VipHandler::GetVIPLevel(c.points), c.level) << c.points;
    EXPECT_EQ(VipTiers::GetTierNameFromVipLevel(c.level), c.tier) << c.points;
    EXPECT_EQ(VipTiers::GetNextHighestTierLevel(c.level), c.nextTierLevel) << c.points;
  }
  // Despite its name the progress is a share, so a full level is 1 and not 100.
  EXPECT_EQ(VipHandler::GetLevelProgressPercent(100, 250'000'000), 1);

  SetVipLevel(80);
  // The boost lifts the player to the first level of the next tier, from 80 to 101 here, while
  // EarnedLevel goes on giving what the points are worth.
  BoostStatus();
  EXPECT_EQ(VipHandler::GetVIPLevel(), 101);
  EXPECT_EQ(VipHandler::EarnedLevel(), 80);
  EXPECT_EQ(VipHandler::GetCashBackPercentByLevel(), 25);
}

TEST(Vip, PricesEarnPointsByTheLadder) {
  // The neighbours 4.99 and 5 show a step of the ladder: one cent more lifts the points from 455
  // to 546 and the gift from 2 to 3.
  for (auto [price, points, gift] : {std::tuple{0.99f, 90, 1},
                                     {4.99f, 455, 2},
                                     {5.f, 546, 3},
                                     {199.99f, 18'500, 41},
                                     {299.99f, 93'090, 43},
                                     {1005.f, 93'546, 53},
                                     {1500.f, 186'090, 53}}) {
    EXPECT_EQ(VipHandler::CalculateVIPPointsFromPrice(price), points) << price;
    EXPECT_EQ(VipHandler::VipGiftingPointsFromPrice(price), gift) << price;
  }
  // Both sums fit blocks of 93'090 for each full 1000 plus 90 for the rest: 93'090 + 90 = 93'180,
  // and 2 * 93'090 + 90 = 186'270.
  EXPECT_EQ(VipHandler::CalculateTotalVipPointsFromPrice(1000.5f), 93'180);
  EXPECT_EQ(VipHandler::CalculateTotalVipPointsFromPrice(2000), 186'270);
  // Such a price is worth far more points than an int can hold, and the sum must not wrap round to
  // a negative number.
  EXPECT_GT(VipHandler::CalculateTotalVipPointsFromPrice(1e30f), 0);  // and it ends
}

TEST(Vip, OldPointsKeepTheirPlace) {
  WholeGame game;
  Player::Instance().SetVipPoints(3400);  // half-way through the first version's level 3
  // The number of the level may change, here from 3 to 4; what must survive the conversion is the
  // share of the level already covered, one half.
  Player::Instance().ConvertVIPVersion(1, 3);
  EXPECT_EQ(VipHandler::EarnedLevel(), 4);
  EXPECT_NEAR(VipHandler::GetLevelProgressPercent(), 0.5, 0.01);
}

TEST(Vip, APurchaseEarnsPointsAndExtraCredits) {
  WholeGame game;
  Player& player = Player::Instance();
  Decimal before = player.credits();
  PurchaseRef first = VipPack(4.99f, 1000);
  VipPurchase::ProcessPurchase(*first);
  EXPECT_EQ(player.vipPoints(), 455);
  // This is the extra alone, 200% of the pack's 1000. The pack's own credits are not paid out by
  // this call.
  EXPECT_EQ(player.credits() - before, 2000);
  EXPECT_TRUE(first->ContainsInstruction(PurchaseCommands::Track_200_Percent_Sale));

  // 4.5 bonus points round to 4; the extra is that of the level which they reach.
  player.total_purchased = 4.99f;
  // With a total above zero the next pack no longer counts as a first purchase, so its extra comes
  // from the level and not from the 200%.
  TimedSalesHandler::GrantSale(SaleType::TimedSale6_VipFastTrack);
  // Ask before processing, because the forecast starts from the points the player holds at that
  // moment.
  int promised = VipHandler::HypothesizeTotalVIPPointsFromPurchase(0.99f, SaleType::normal_sale);
  PurchaseRef second = VipPack(0.99f, 1000);
  VipPurchase::ProcessPurchase(*second);
  // 90 points for the price and 4 of bonus make 94, which the fast track doubles to 188.
  EXPECT_EQ(second->vipContribution, 188);
  EXPECT_EQ(player.vipPoints(), promised);
  // 455 + 188 = 643 points, past the 551 that are already level 3; the extra there is 10% of 1000.
  EXPECT_EQ(second->vipAddedCredits, 100);

  PurchaseRef plain = VipPack(0.99f, 1000), powerups = VipPack(0.99f, 1000);
  plain->AddInstruction(PurchaseCommands::Do_Not_Add_VIP_Bonus);
  powerups->purchaseType = Consumable::powerups;
  for (const PurchaseRef& pack : {plain, powerups}) VipPurchase::ProcessPurchase(*pack);
  // The instruction cancels just the extra, and the pack still counts as applied. A pack that is
  // not of credits is passed over altogether.
  EXPECT_TRUE(plain->vipApplied && plain->vipAddedCredits == 0);
  EXPECT_FALSE(powerups->vipApplied);
}

TEST(Vip, AFirstPurchaseKeepsItsExtraHoweverLateItIsGranted) {
  WholeGame game;
  const PurchaseRef paid = VipPack(4.99f, 1000);
  // The note must be taken before the total changes and must survive the trip through JSON.
  // Otherwise the pack would be judged by the later total and lose its first-purchase extra.
  PurchaseSlots::NoteWhatRuns(*paid);
  Player::Instance().total_purchased = 4.99f;  // another came between
  const PurchaseRef stored = PurchaseModel::FromJson(paid->ToJson());
  VipPurchase::ProcessPurchase(*stored);
  EXPECT_EQ(stored->vipAddedCredits, 2000);
}

TEST(Vip, TheBarRunsThroughEachLevelGained) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  SetVipLevel(12, 0.5f);
  Object* bar = game.Make("vip/PreviewBar");
  // A name of its own keeps the paths below from finding another bar in the lobby.
  bar->SetName("TestedBar");
  bar->GetOrAdd<Panel>()->depth = 500;
  // The bar still shows 12 and a half, so the refresh has to run through the rest of 12, the whole
  // of 13 and 0.3 of 14.
  SetVipLevel(14, 0.3f);
  bar->Get<VIPBarDisplay>()->Refresh();
  EXPECT_NEAR(bar->Get<VIPBarDisplay>()->GetSliderTimeTotal(), 4.4, 0.01);
  // The waits add up, so the readings fall at 1.3, 1.5, 3.5 and 4.5 seconds, the last one just
  // after the run of 4.4 ends.
  for (auto [seconds, level] : {std::pair{1.3f, "12"}, {0.2f, "13"}, {2.f, "14"}, {1.f, "14"}}) {
    game.Wait(seconds);
    EXPECT_EQ(game.Read("TestedBar/Level"), level);
  }
  EXPECT_NEAR(bar->FindBelow("Slider")->Get<ProgressBar>()->Value(), 0.3, 0.01);

  VipPreviewer::NewPackSelected(VipPack(4.99f, 1));
  EXPECT_EQ(game.Read("TestedBar/Added"), "+751 VIP PTS");
  EXPECT_TRUE(game.Find("TestedBar/Progress/Slider"));
  TakePicture("vip-bar");
  BoostStatus();
  VipPreviewer::NewPackSelected(VipPack(29.99f, 1));
  // Level 14 is gold, and the boost shows the first level of the tier above, 15. The slider gives
  // way while the boost runs.
  EXPECT_EQ(game.Read("TestedBar/Level"), "15");
  EXPECT_FALSE(game.Find("TestedBar/Progress/Slider"));
  TakePicture("vip-bar-boosted");

  // Hidden, it jumps, and must not keep the old level.
  bar->SetActive(false);
  SetVipLevel(100);
  bar->Get<VIPBarDisplay>()->Refresh();
  bar->SetActive(true);
  EXPECT_EQ(game.Read("TestedBar/Level"), "100");
  EXPECT_EQ(game.Read("TestedBar/Progress/Points"), "MAXIMUM VIP!");
}

TEST(Vip, APlayerLooksThroughTheTiersAndTheBoost) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  // Reading empties the list, so the check at the end covers just what happens from here on.
  game.Complaints();
  SetVipLevel(12, 0.6f);
  game.Wait(1);
  EXPECT_EQ(game.Read("VipLevel"), "VIP 12");
  ASSERT_TRUE(game.Tap("VipTier"));
  game.Wait(1);
  ASSERT_TRUE(game.Find("VIPTierStatusScreen"));
  auto* screen = game.Find("VIPTierStatusScreen")->Get<VIPTierStatusScreen>();
  EXPECT_EQ(screen->TierShown(), TierName::gold);
  EXPECT_EQ(game.Read("gold/Rank"), "VIP 12");
  EXPECT_EQ(game.Read("emerald/CashBack/Words"), "7.5% CASH BACK");
  TakePicture("vip-tiers");
  int turns = 0;
  // Tap fails once there is no higher tier to turn to, which ends the loop; the limit of 20 keeps
  // a button that stays from turning forever.
  for (; turns < 20 && game.Tap("Higher"); ++turns) game.Wait(0.3f);
  EXPECT_EQ(turns, 7);
  TakePicture("vip-master");

  ASSERT_TRUE(game.Tap("Corner/Info"));
  for (int page = 0; page < 4; ++page) {
    game.Wait(0.6f);
    TakePicture("vip-help-" + std::to_string(page));
    // Pages 0 to 2 lead on, and the fourth has no next page to tap.
    EXPECT_EQ(game.Tap("Help/Next"), page < 3);
  }
  auto* table = game.Find("Levels/Rows")->Get<ListView>();
  EXPECT_EQ(table->Count(), 101);
  // Rows count from zero, so row 11 is level 12.
  EXPECT_TRUE(table->RowAt(11));  // the player's own
  // Each press closes one layer: first the table, with the tier screen still open beneath it, then
  // the screen itself.
  game.Press("Escape");
  game.Wait(1);
  EXPECT_TRUE(!game.Find("Levels") && screen->IsActive());
  game.Press("Escape");
  game.Wait(1);
  EXPECT_FALSE(screen->IsActive() || game.Find("BoostFace"));

  // With the clock frozen the timer reads exactly 30:00:00, however long the waits take.
  SystemClock::Freeze(SystemClock::UtcNow());
  BoostStatus();
  game.Wait(1);
  ASSERT_TRUE(game.CloseWindows());
  TakePicture("vip-lobby-boosted");
  ASSERT_TRUE(game.Tap("BoostFace"));
  game.Wait(1);
  EXPECT_EQ(game.Read("VipStatusBoostWindow/Content/Timer/Left"), "30:00:00");
  EXPECT_EQ(game.Read("Purchases/Words"), "+40% STORE PURCHASES");
  TakePicture("vip-boost");
  ASSERT_TRUE(game.CloseWindows() && game.Tap("VipTier"));
  game.Wait(1);
  // The pointer from the first opening is used again, so closing must hide the screen and not
  // destroy it. Level 12 is gold, and the boost moves it up to platinum.
  EXPECT_EQ(screen->TierShown(), TierName::platinum);
  TakePicture("vip-tiers-boosted");
  ASSERT_TRUE(game.CloseWindows());

  // Nothing is asserted about the contents of these windows; trouble in opening them would show up
  // among the complaints read at the end.
  for (std::string window : {"VipHelpWindow", "VipStatusWindow"}) {
    ConnectionlessPopupManager::EnableWindow(window, 1, true);
    game.Wait(1);
    TakePicture("vip-" + window);
    ASSERT_TRUE(game.CloseWindows());
  }
  // 31 hours outlast the 30 of the boost, and its button must go without a restart.
  SystemClock::Advance(TimeSpan::Hours(31));
  game.Wait(1);
  EXPECT_FALSE(game.Find("BoostFace"));
  EXPECT_EQ(game.Complaints(), "");
  // The clock is shared, so later tests in the same process need it running again.
  SystemClock::Thaw();
}

TEST(Vip, AWhaleIsConsoledOnceAndAskedOnce) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  Player& player = Player::Instance();
  // Announces a finished purchase directly, without going through a store.
  auto complete = [&](const Decimal& credits) {
    NotificationCenter::PostNotification(nullptr, kPurchaseCompleted, VipPack(1, credits));
    game.Wait(1);
  };
  // A total of 90 is still within the limit, so neither the award nor the question may come; 91 is
  // the first that passes.
  player.total_purchased = 90;
  complete(8'000'000'000'000_d);
  complete(4000);
  EXPECT_FALSE(ConsolationAward::TryShowConsolation() || game.Find("VipFeedbackPopup"));

  player.total_purchased = 91;
  complete(0);
  TakePicture("vip-feedback");
  ASSERT_TRUE(game.Tap("Question/Yes") && game.Find("Thanks") && game.CloseWindows());
  complete(0);
  EXPECT_FALSE(game.Find("VipFeedbackPopup"));

  // Shown is not yet paid: a game that ends here keeps the award.
  Decimal before = player.credits();
  ASSERT_TRUE(ConsolationAward::TryShowConsolation());
  game.Wait(2);
  TakePicture("vip-consolation");
  // A quarter of the 8'000'000'000'000 pack, which counts even though it was bought while the
  // total stood at 90.
  EXPECT_EQ(ConsolationAward::StoredLowCreditsAward(), 2'000'000'000'000_d);
  auto* popup = game.Find("ConsolationAwardPopup")->Get<ConsolationAwardPopup>();
  game.Press("Escape");
  game.Wait(3);
  EXPECT_FALSE(popup->showing());
  // Closing by key and pressing the button afterwards must together pay one award, so the
  // difference below is not doubled.
  popup->collectButtonPressed();
  EXPECT_EQ(player.credits() - before, 2'000'000'000'000_d);
  EXPECT_FALSE(ConsolationAward::TryShowConsolation());
}

TEST(Vip, TheStoreLeadsToTheTableAndTheQuestionWaitsForTheReceipt) {
  // Declared before the game and so destroyed after it, which keeps the address answering for as
  // long as the game runs.
  LocalServer server;
  WholeGame game({.server = server.url});
  ASSERT_TRUE(game.EnterLobby());
  // The shop has to be initialised before anything in it can be bought.
  ASSERT_TRUE(PlayUntil([] { return InAppPurchasesManager::Instance()->Initialized(); }));
  ASSERT_TRUE(game.CloseWindows() && game.Tap("BuyButton"));
  game.Wait(1);
  TakePicture("vip-store");
  ASSERT_TRUE(game.Tap("VipBar/Help"));
  game.Wait(2);
  TakePicture("vip-from-store");
  EXPECT_TRUE(game.Find("Levels/Rows"));
  ASSERT_TRUE(game.CloseWindows());

  ASSERT_TRUE(Till::Buy(game, "id_credits7"));
  game.Wait(6);
  TakePicture("vip-receipt");
  EXPECT_TRUE(game.Find("StoreReceiptConsolidated"));
  EXPECT_FALSE(game.Find("VipFeedbackPopup"));
  // Closes whatever lies before the question, one window a second. The question is looked for
  // before each press, so that the key does not close it too.
  for (int i = 0; i < 30 && !game.Find("VipFeedbackPopup"); ++i) {
    game.Press("Escape");
    game.Wait(1);
  }
  EXPECT_TRUE(game.Find("VipFeedbackPopup"));
}

TEST(Vip, TheTierScreenSellsTheBoost) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.SetLevel(10);
  game.Wait(3);
  ASSERT_TRUE(game.CloseWindows() && game.Tap("VipTier"));
  game.Wait(1);
  ASSERT_TRUE(game.Tap("Foot/StatusBoost"));
  game.Wait(2);
  TakePicture("vip-boost-offer");
  // The offer takes the place of the tier screen instead of opening on top of it.
  EXPECT_FALSE(game.Find("VIPTierStatusScreen"));
  EXPECT_TRUE(game.Find("SaleWindow_LimitedTimeOffers"));
}

TEST(Vip, GiftsOfEachServerArriveOnceThoughAnOlderGameHadOneNumberForAll) {
  Preferences::Open("");
  std::map<std::string, std::set<int>> untold;  // the gifts' numbers, by server
  // Plays the server's part: gifts up to the number already heard are dropped, and the reply names
  // the highest one left. With 900 heard, {899, 900} leaves nothing and till stays 900. The result
  // is the number of gifts that were new.
  auto ask = [&](const char* server) {
    Player::Instance().id = server;
    const int heard = VipGifts::kNews.Latest();
    std::set<int>& gifts = untold[server];
    gifts.erase(gifts.begin(), gifts.upper_bound(heard));
    const int till = gifts.empty() ? heard : *gifts.rbegin();
    EXPECT_TRUE(VipGifts::kNews.Take(Json::MakeMap({{"after", heard}, {"till", till}})));
    return gifts.size();
  };
  // The older form: one number, whichever server it came from.
  Preferences::Set("vip_gifts_heard", 900);
  untold["own"] = {899, 900};  // and taken
  EXPECT_EQ(ask("own") + ask("a friend's"), 0u);
  // The friend's server counts from 501, below the old 900. Its gifts arrive only if that number
  // is not taken for its own mark.
  untold = {{"own", {901}}, {"a friend's", {501, 502}}};
  EXPECT_EQ(ask("a friend's"), 2u);
  EXPECT_EQ(ask("own"), 1u);
  EXPECT_EQ(ask("a friend's") + ask("own"), 0u);
}

TEST(Vip, GiftNoticesAreReadAndDeleted) {
  WholeGame game;
  // The queue is a list of texts which are JSON themselves. The one that cannot be read is left
  // out, and two gifts remain.
  Preferences::Set("vip_gifts_queue",
                   R"(["{\"amount\":2,\"createdAt\":\"2026-01-02T03:04:05\"}", "broken",
                       "{\"amount\":5,\"createdAt\":\"2026-01-02T03:04:05\"}"])");
  auto gifts = VipGifts::VipGiftsHistory();
  ASSERT_EQ(gifts.size(), 2u);
  gifts[0].MarkRead();
  // Marking the gift in this local list must also reach the stored queue, since the count is taken
  // from there.
  EXPECT_EQ(VipGifts::UnreadVipGiftHistoryCount(), 1);
  NotificationCenter::PostNotification(nullptr, VipGifts::OnDeleteVipGiftNotification, gifts[1]);
  EXPECT_EQ(VipGifts::VipGiftsHistory(), std::vector{gifts[0]});
  // The gift that is left was marked as read above, so clearing the read ones empties the history.
  VipGifts::ClearReadVipGifts();
  EXPECT_TRUE(VipGifts::VipGiftsHistory().empty());
}

}  // namespace

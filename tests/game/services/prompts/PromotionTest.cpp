#include <gtest/gtest.h>

#include <algorithm>

#include "game/engine/controller/AtRest.h"
#include "game/phone/outside/InstalledAppsPlugin.h"
#include "game/player/Player.h"
#include "game/sales/current/SalesHandler.h"
#include "game/services/promotion/GameOfTheWeek.h"
#include "game/services/promotion/MoreGamesBonusManager.h"
#include "platform/plugins/OtherApps.h"
#include "platform/plugins/ReminderSchedule.h"
#include "runtime/app/AppLife.h"
#include "tests/game/net/LocalServer.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

bool HearOfOtherGames() {
  return PlayUntil([] { return InstalledAppsPlugin::NetworkPromos.IsList(); }, 5000);
}

void LeaveAndReturn() {
  AppLife::SetPaused(AppLife::Reason::Hidden, true);
  AppLife::SetPaused(AppLife::Reason::Hidden, false);
}

TEST(Promotion, InstalledGamesPayOnceADay) {
  using Bonus = MoreGamesBonusManager;
  LocalServer server;
  OtherApps::SetInstalled("com.larkholm.slots", true);
  WholeGame game({.server = server.url});
  ASSERT_TRUE(HearOfOtherGames() && game.EnterLobby() && game.CloseWindows());
  EXPECT_FALSE(Bonus::CanCollect());
  game.SetLevel(5);
  Bonus::ShowNetworkBonusPrompt();
  game.Wait(1);
  ASSERT_TRUE(game.Tap("MoreGamesItem02"));
  game.Wait(1);
  TakePicture("two-installed");
  EXPECT_EQ(game.Read("DailyBonus/Ratio"), "2 / 10 GAMES INSTALLED");

  SystemClock::Freeze(SystemClock::UtcNow());
  Decimal before = Player::Instance().credits();
  for (int taps = 0; taps < 2; ++taps) ASSERT_TRUE(game.Tap("DailyBonus/Collect"));
  game.Wait(1);
  TakePicture("collected");
  EXPECT_EQ(Player::Instance().credits(), before + 20000);
  SystemClock::Advance(TimeSpan::Days(1));
  EXPECT_FALSE(Bonus::CanCollect());
  SystemClock::Advance(TimeSpan::Seconds(1));
  game.Wait(1);
  EXPECT_TRUE(Bonus::CanCollect());
  EXPECT_EQ(game.Read("DailyBonus/Words"), "COLLECT");
  Bonus::gamesInstalled = 0;
  EXPECT_FALSE(Bonus::CanCollect()) << "a bonus of nothing is never ready";
  EXPECT_EQ(game.Complaints(), "");
}

TEST(Promotion, TheGameOfTheWeekIsOfferedOnceARunAndPaysOnce) {
  LocalServer server;
  WholeGame game({.server = server.url});
  game.SetLevel(11);
  ASSERT_TRUE(HearOfOtherGames());
  GameOfTheWeek& offer = *GameOfTheWeek::Instance();
  EXPECT_FALSE(offer.isAvailable());
  Player::Instance().SetLevel(12);
  ASSERT_TRUE(game.EnterLobby());
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("game_of_the_week"); }));
  game.Wait(1);
  EXPECT_FALSE(offer.isAvailableAndMustShow());
  game.Press("Escape");
  game.Wait(3);
  EXPECT_NE(SalesHandler::Instance()->GetCurrentSale()->saleType, SaleType::game_of_the_week);
  ASSERT_TRUE(game.CloseWindows());
  offer.shown = false;
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("game_of_the_week"); }));
  game.Wait(1);

  Decimal before = Player::Instance().credits();
  ASSERT_TRUE(game.Tap("game_of_the_week/Buttons/First"));
  game.Wait(2.5f);
  EXPECT_EQ(game.Read("GameOfTheWeekReceipt/Amount/Number"), "4,000,000");
  EXPECT_FALSE(AtRestSlots::IsWinNew()) << "it would cover the count";
  ASSERT_TRUE(game.Tap("GameOfTheWeekReceipt/Buttons/First"));
  for (bool installed : {false, true}) {
    OtherApps::SetInstalled(offer.promoPackageName, installed);
    LeaveAndReturn();
    offer.Refresh({});
    EXPECT_FALSE(offer.isAvailable());
  }

  // Nothing for a game that was here before, for this game itself, or for an excluded buyer.
  auto isOffered = [&](const char* package, bool includePurchasers) {
    offer.Refresh(Json::MakeList(
        {Json::MakeMap({{"package_name", package}, {"include_purchasers", includePurchasers}})}));
    return offer.isAvailable();
  };
  OtherApps::SetInstalled("old.app", true);
  Player::Instance().network_purchaser = "true";
  EXPECT_FALSE(isOffered("old.app", true));
  EXPECT_FALSE(isOffered("com.skarnholt.slots", true));
  EXPECT_FALSE(isOffered("new.app", false));
  EXPECT_TRUE(isOffered("new.app", true));
  EXPECT_EQ(Player::Instance().credits(), before + 4'000'000);
  EXPECT_EQ(game.Complaints(), "");
}

TEST(Promotion, AGameThatWasOfferedPaysAlsoOnceAnotherIsPromoted) {
  LocalServer server;
  WholeGame game({.server = server.url});
  game.SetLevel(12);
  ASSERT_TRUE(HearOfOtherGames() && game.EnterLobby() && game.CloseWindows());
  auto promote = [](const char* package) {
    GameOfTheWeek::Instance()->Refresh(
        Json::MakeList({Json::MakeMap({{"package_name", package}})}));
  };
  promote("last.week");
  promote("this.week");
  OtherApps::SetInstalled("last.week", true);
  LeaveAndReturn();
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("GameOfTheWeekReceipt"); }));
  game.Wait(1);
  const Decimal before = Player::Instance().credits();
  ASSERT_TRUE(game.Tap("GameOfTheWeekReceipt/Buttons/First"));
  LeaveAndReturn();
  game.Wait(5);
  EXPECT_FALSE(game.Find("GameOfTheWeekReceipt"));
  EXPECT_EQ(Player::Instance().credits(), before + 4'000'000);

  // Another run, in which a player who has bought coins meanwhile is offered none.
  GameOfTheWeek::Instance()->Owner()->DestroyNow();
  Player::Instance().network_purchaser = "true";
  OtherApps::SetInstalled("this.week", true);
  promote("next.week");
  ASSERT_TRUE(game.WaitUntil([&] { return game.Find("GameOfTheWeekReceipt"); }));
  game.Wait(1);
  ASSERT_TRUE(game.Tap("GameOfTheWeekReceipt/Buttons/First"));
  EXPECT_EQ(Player::Instance().credits(), before + 8'000'000);
}

TEST(Promotion, ABeginnerWhoLeavesIsCalledBackOnceARun) {
  LocalServer server(Json::Parse(R"({"knobs": {"installrecapture": {"notification":
      {"enable": true, "level": 5, "message": "Come back", "url": "https://example.org"}}}})"));
  WholeGame game({.server = server.url});
  ASSERT_TRUE(HearOfOtherGames() && game.EnterLobby());
  SystemClock::Freeze(SystemClock::ToUtc(DateTime(2026, 5, 4, 12)));  // nobody is called at night
  for (auto [level, notices] : {std::pair{6, 0}, {5, 1}, {5, 0}}) {
    game.SetLevel(level);
    ReminderSchedule::CancelAll();
    AppLife::SetPaused(AppLife::Reason::Hidden, true);
    EXPECT_EQ(std::ranges::count(ReminderSchedule::Pending(), 14, &Reminder::type), notices);
    AppLife::SetPaused(AppLife::Reason::Hidden, false);
  }
}

}  // namespace

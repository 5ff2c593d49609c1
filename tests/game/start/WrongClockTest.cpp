// A computer whose clock was once a year ahead.
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <iterator>
#include <vector>

#include "core/DeviceClock.h"
#include "core/Text.h"
#include "game/bonuses/gifts/CashBackController.h"
#include "game/bonuses/gifts/StoreGiftManager.h"
#include "game/bonuses/wheel/BonusWheelManager.h"
#include "game/goals/daily/DailyGoalsManager.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/sales/vault/TheVaultController.h"
#include "game/services/promotion/MoreGamesBonusManager.h"
#include "runtime/Preferences.h"
#include "tests/game/whole/WholeGame.h"

namespace {

constexpr SaleType kPerk = SaleType::TimedSale8_2xXP;

const struct {
  const char* name;
  TimeSpan (*left)();
  TimeSpan period;
} kWaits[] = {
    {"store gift", &StoreGiftManager::GetTimeSpanRemaining, TimeSpan::Minutes(12)},
    {"bonus wheel", &BonusWheelManager::GetTimeUntilNextBonusWheelSpin, TimeSpan::Hours(4)},
    {"more games", &MoreGamesBonusManager::GetTimeRemaining, TimeSpan::Days(1)},
    {"perk", [] { return TimedSalesHandler::GetRemainingTimeForLTO(kPerk); }, TimeSpan::Hours(1)},
    {"daily goals", [] { return DailyGoalsManager::Instance()->remainTime(); }, TimeSpan::Days(1)},
    {"cash back", [] { return CashBackController::Instance()->CashBackRemainingTime(); },
     TimeSpan::Days(7)},
    {"vault", [] { return TheVault().TimeLeft(); }, TimeSpan::Days(7)},
    {"lucky day",
     [] {
       const auto last = DateTime::Parse(Preferences::GetText("lucky_day_last_roll"));
       return last.value_or(DateTime()) + TimeSpan::Days(1) - SystemClock::UtcNow();
     },
     TimeSpan::Days(1)},
};

void UseAll(WholeGame& game) {
  game.SetLevel(20);
  StoreGiftManager::Instance()->HandleCollect();
  BonusWheelManager::Instance()->RemoveSpins(1);
  MoreGamesBonusManager::AwardPlayer();
  TimedSalesHandler::GrantSale(kPerk, 60);
  CashBackController::Instance()->CollectCashBackAmount();
}

TEST(WrongClock, WhatWasUsedAYearAheadIsReadyWithinItsOwnPeriod) {
  const std::string save = Str(testing::TempDir(), "wrong-clock-", getpid(), ".db");
  const DateTime today(2027, 3, 2, 12);
  for (DateTime now : {today, today + TimeSpan::Days(365), today}) {
    SystemClock::Freeze(now);
    WholeGame game({.save = save});
    ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
    game.Wait(2);  // until all features have heard that the data are there
    for (const auto& wait : kWaits) EXPECT_LE(wait.left(), wait.period) << wait.name;
    if (now == today) continue;

    UseAll(game);
    for (const auto& wait : kWaits) EXPECT_GT(wait.left(), TimeSpan()) << wait.name;
    Player::Instance().SaveState(true);
    ASSERT_TRUE(Preferences::Flush());
  }
  SystemClock::Thaw();
  std::filesystem::remove(save);
}

TEST(WrongClock, SettingItWhileTheGameRunsChangesNoWait) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  game.Wait(2);
  UseAll(game);
  std::vector<TimeSpan> before;
  for (const auto& wait : kWaits) before.push_back(wait.left());
  for (int years : {-5, 5, 0}) {
    DeviceClock::Set(TimeSpan::Days(years * 365));
    game.Wait(1);
    for (std::size_t i = 0; i < std::size(kWaits); ++i) {
      EXPECT_NEAR(kWaits[i].left().TotalMinutes(), before[i].TotalMinutes(), 1) << kWaits[i].name;
    }
  }
}

}  // namespace

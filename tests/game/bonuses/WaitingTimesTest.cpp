// What can be collected again and again: how long that takes, whatever happens meanwhile, and when
// the player is reminded of it.
#include <gtest/gtest.h>

#include <filesystem>
#include <optional>

#include "core/Text.h"
#include "game/bonuses/free_time/FreeTimeBonusManager.h"
#include "game/bonuses/gifts/CashBackController.h"
#include "game/bonuses/gifts/StoreGiftManager.h"
#include "game/bonuses/menu/BonusMenuController.h"
#include "game/bonuses/wheel/BonusWheelManager.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/player/VipHandler.h"
#include "platform/plugins/ReminderSchedule.h"
#include "runtime/Preferences.h"
#include "tests/game/whole/WholeGame.h"

namespace {

struct Collectable {
  Bonuses bonus;
  void (*collect)();
  TimeSpan wait;
  std::optional<NotificationType> reminder = {};
};
// The shortest wait first.
const Collectable kCollectables[] = {
    {Bonuses::STORE_GIFT, [] { StoreGiftManager::Instance()->HandleCollect(); },
     TimeSpan::Minutes(12)},
    {Bonuses::BONUS_WHEEL,
     [] {
       BonusWheelManager::Instance()->spinBonusWheel();
       BonusWheelManager::Instance()->CollectLoginBonus();
     },
     TimeSpan::Hours(4), NotificationType::BONUS_CREDITS},
    // On Fridays.
    {Bonuses::CASH_BACK, [] { CashBackController::Instance()->CollectCashBackAmount(); },
     TimeSpan::Days(6.5)}};

DateTime FirstReminder(NotificationType type) {
  const auto& pending = ReminderSchedule::Pending();
  const auto first = std::ranges::find(pending, static_cast<int>(type), &Reminder::type);
  return first == pending.end() ? DateTime() : first->due;
}

TEST(WaitingTimes, EachBonusComesBackAtItsTimeAndSoDoesItsReminder) {
  const std::string save = Str(std::getenv("HOME"), "/waiting-save");
  const DateTime friday = SystemClock::ToUtc(DateTime(2027, 1, 8, 12));
  SystemClock::Freeze(friday);
  std::optional<WholeGame> game(WholeGame::Options{.save = save});
  ASSERT_TRUE(game->EnterLobby() && game->CloseWindows());
  VipHandler::AddVipPoints(VipHandler::Benefits(3).req_points);  // a level that brings cash back
  game->Wait(1);
  for (const Collectable& each : kCollectables) {
    SCOPED_TRACE(EnumName(each.bonus));
    EXPECT_TRUE(BonusMenuController::ReadyToCollect(each.bonus));
    each.collect();
    EXPECT_FALSE(BonusMenuController::ReadyToCollect(each.bonus));
    EXPECT_EQ(BonusMenuController::GetTimeRemaining(each.bonus), each.wait);
    if (!each.reminder) continue;
    const TimeSpan late = FirstReminder(*each.reminder) - (friday + each.wait);
    EXPECT_TRUE(late >= TimeSpan() && late < TimeSpan::Minutes(1)) << late.ToText();
  }
  EXPECT_EQ(FirstReminder(NotificationType::FREE_TIME),
            FreeTimeBonusManager::Instance()->NextAvailable());
  Preferences::Flush();
  game.reset();

  game.emplace(WholeGame::Options{.save = save});
  ASSERT_TRUE(game->EnterLobby() && game->CloseWindows());
  for (const Collectable& each : kCollectables) {
    SCOPED_TRACE(EnumName(each.bonus));
    for (const bool isOver : {false, true}) {
      SystemClock::Freeze(friday + each.wait + TimeSpan::Seconds(isOver ? 1 : -1));
      game->Wait(1);
      EXPECT_EQ(BonusMenuController::ReadyToCollect(each.bonus), isOver);
    }
  }
  EXPECT_EQ(game->Complaints(), "");
  game.reset();
  SystemClock::Thaw();
  std::filesystem::remove(save);
}

}  // namespace

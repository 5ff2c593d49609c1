#include <cstdlib>
#include <ctime>
#include <set>

#include "core/Text.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/services/phone/ScheduleNotificationManager.h"
#include "game/tracking/UserProperties.h"
#include "platform/plugins/ReminderSchedule.h"
#include "runtime/app/AppLife.h"
#include "tests/game/app/AppTest.h"
#include "tests/game/whole/WholeGame.h"

namespace {

std::vector<std::string> noticesShown;

class Reminders : public AppTest {
 protected:
  using Plugin = LocalNotificationsPlugin;
  Reminders() {
    setenv("TZ", "EAST-3", 1);
    tzset();
    SystemClock::Freeze(kNoon);
    DesktopNotices::Show.Replace(
        [](const DesktopNotice& notice) { noticesShown.push_back(notice.message); });
    Plugin::Initialize("Game", true);
  }
  static const std::vector<Reminder>& Pending() { return ReminderSchedule::Pending(); }
  const DateTime kNoon = DateTime(2030, 5, 1, 9);  // UTC
};

TEST_F(Reminders, TheyKeepOutOfTheLocalNight) {
  auto local = [](int day, int hour, int minute) {
    return DateTime(2030, 5, day, hour - 3, minute);
  };
  const std::pair<DateTime, DateTime> cases[] = {{local(2, 22, 59), local(2, 22, 59)},
                                                 {local(2, 23, 30), local(3, 8, 30)},
                                                 {local(2, 7, 59), local(2, 8, 59)},
                                                 {local(2, 8, 0), local(2, 8, 0)},
                                                 {local(1, 9, 0), kNoon + TimeSpan::Seconds(1)}};
  for (const auto& [asked, due] : cases) {
    Plugin::PostNotification(NotificationType::THE_VAULT, asked, "full");
    ASSERT_EQ(Pending().size(), 1u);  // each replaces the one before
    EXPECT_EQ(Pending()[0].due.ToText(), due.ToText());
  }
}

TEST_F(Reminders, WhatWarnsOfAnEndComesTheEveningBeforeAndNeverAfterIt) {
  auto warn = [&](double due, double end) {
    Plugin::PostNotification(NotificationType::THE_VAULT, kNoon + TimeSpan::Hours(due), "hurry", {},
                             kNoon + TimeSpan::Hours(end));
  };
  warn(-1, 3);
  EXPECT_TRUE(Pending().empty()) << "its time has been";
  warn(16, 24);
  ASSERT_EQ(Pending().size(), 1u);
  EXPECT_EQ(Pending()[0].due, kNoon + TimeSpan::Hours(10));  // 22:00 there
  warn(2, 4);
  Wait(6);
  Plugin::Initialize("Game", true);
  SystemClock::Advance(TimeSpan::Hours(5));
  Wait(0.1f);
  EXPECT_TRUE(noticesShown.empty() && Pending().empty());
}

TEST_F(Reminders, WhatTheNightHasGatheredIsToldOnce) {
  for (int hours : {12, 15}) {  // both at night there
    Plugin::PostNotification(NotificationType::BONUS_CREDITS, kNoon + TimeSpan::Hours(hours));
  }
  EXPECT_EQ(Pending().size(), 1u);
}

TEST_F(Reminders, TheyOutliveTheGameAndShowOnceWhenDue) {
  Plugin::PostNotification(NotificationType::PROMO_CODE, kNoon + TimeSpan::Hours(1), "first");
  Plugin::PostNotification(NotificationType::PROMO_CODE, kNoon + TimeSpan::Hours(2), "second");
  Plugin::PostNotif({.type = NotificationType::GENERAL,
                     .when = kNoon + TimeSpan::Hours(5),
                     .interval = NotificationInterval::DAILY,
                     .message = "daily"});
  Wait(6);
  Plugin::Initialize("Game", true);
  for (double hours : {3, 3, 1, 24 * 10}) {
    SystemClock::Advance(TimeSpan::Hours(hours));
    Wait(0.1f);
  }
  EXPECT_EQ(noticesShown, (std::vector<std::string>{"second", "daily", "daily"}));

  Plugin::DisableNotifications();
  Wait(0.1f);
  Plugin::Initialize("Game", true);
  Plugin::PostNotification(NotificationType::PROMO_CODE, kNoon, "unwanted");
  EXPECT_TRUE(Pending().empty());
}

TEST(RemindersInTheGame, TheStartPlansTwentyDaysAndTheComingMachineOnceADay) {
  SystemClock::Freeze(SystemClock::UtcNow());
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.Wait(4);
  std::set<DateTime> days;
  for (const Reminder& reminder : ReminderSchedule::Pending()) {
    Json extras = Json::Parse(reminder.notice.extraData);
    if (extras["notification_type"].AsInt() == 2) continue;
    days.insert(SystemClock::ToLocal(reminder.due).Date());
    EXPECT_FALSE(Contains(reminder.notice.message, "{") || Contains(reminder.notice.message, "#"));
    if (auto* machine = LevelManager::getLevelDefinition(extras["scene"].AsText())) {
      EXPECT_TRUE(Contains(reminder.notice.message, machine->Title()));
    }
  }
  EXPECT_EQ(days.size(), 20u);

  auto plan = [] {
    ScheduleNotificationManager::scheduleLocalNotifications(NotificationType::DAILY_REMINDER);
    ScheduleNotificationManager::scheduleMachineNotifications();
    return ReminderSchedule::Pending().size();
  };
  std::size_t planned = ReminderSchedule::Pending().size();
  LevelManager::Instance()->AllMachines()[0]->releaseDateTime =
      SystemClock::Now() + TimeSpan::Days(9);
  EXPECT_EQ(plan(), planned);
  SystemClock::Advance(TimeSpan::Days(1));
  EXPECT_EQ(plan(), planned + 1);
}

TEST(RemindersInTheGame, WhoPlaysEveryDayInAGameThatStaysOpenIsNotCalledBack) {
  SystemClock::Freeze(SystemClock::UtcNow());
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  game.Wait(4);
  for (int day = 0; day < 4; ++day) {
    AppLife::SetPaused(AppLife::Reason::Unfocused, true);
    SystemClock::Advance(TimeSpan::Days(1));
    AppLife::SetPaused(AppLife::Reason::Unfocused, false);
    game.Wait(3);
    for (const Reminder& reminder : ReminderSchedule::Pending()) {
      const bool callsBack = reminder.type == static_cast<int>(NotificationType::DAILY_REMINDER);
      EXPECT_FALSE(callsBack && reminder.due < SystemClock::UtcNow() + TimeSpan::Days(1)) << day;
    }
  }
}

TEST(RemindersInTheGame, TheSettingsSwitchThemOffAndOn) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby() && game.CloseWindows());
  ASSERT_FALSE(ReminderSchedule::Pending().empty());
  ASSERT_TRUE(game.Tap("Settings"));
  game.Wait(1);
  ASSERT_TRUE(game.Tap("Reminders/Switch/On"));
  game.Wait(1);
  EXPECT_TRUE(ReminderSchedule::Pending().empty());
  EXPECT_FALSE(LocalNotificationsPlugin::AllOn());
  Json user = Json::MakeMap();
  UserProperties::Collect(user);
  EXPECT_FALSE(user["Notifications On"].AsBool());
  ASSERT_TRUE(game.Tap("Reminders/Switch/Off"));
  game.Wait(1);
  EXPECT_TRUE(LocalNotificationsPlugin::AllOn() && game.Find("Reminders/Switch/On"));
}

}  // namespace

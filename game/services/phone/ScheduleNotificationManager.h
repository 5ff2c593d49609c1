#pragma once
// Reminders to come back: one a day for the next three weeks, drawn from a table, and one for each
// machine that is still to be released. Both batches are made anew at most once a day.
#include <string>
#include <vector>

#include "game/phone/LocalNotificationsPlugin.h"

class ScheduleNotificationManager {
 public:
  static void scheduleLocalNotifications(NotificationType type);
  static void scheduleMachineNotifications();
  // For the staff: every one that the player could get, two seconds apart.
  static void ScheduleHackedNotifications();
  static void ScheduleHackedMachinNotifications();

  static std::vector<int> GetAllowedIndexes();  // of the table, for this player
  static int ChooseRandomIndex(const std::vector<int>& indexes);
  struct Message {
    std::string text;
    Json extras;  // what a tap on it does
  };
  static Message GetMessageForNotification(int index);
};

#pragma once
// Notices that the device shows later, by type:
//
//   LocalNotificationsPlugin::PostNotification(NotificationType::THE_VAULT, fullAt, text,
//                                              Json::MakeMap({{"notification_type", "10"}}));
//   LocalNotificationsPlugin::KillNotification(NotificationType::THE_VAULT);
//
// Times are UTC, and move out of the night unless told otherwise. What holds only for a while, such
// as the warning of an end, says until when: it is never shown later, and moves to the evening
// before. When the player taps one, its extra data are read as a link (see
// DeeplinkComponentHelper.h for the keys).
#include <optional>
#include <string>
#include <string_view>

#include "core/DateTime.h"
#include "core/Enum.h"
#include "core/Json.h"

NAMED_ENUM(NotificationType, ALL = 0, BONUS_CREDITS = 1, GENERAL = 2, AMBASSADOR_REWARD = 5,
           VIP_FRIDAY = 6, DAILY_REMINDER = 8, REBUY_BONUS = 9, THE_VAULT = 10, STATUS_BOOST = 11,
           PROMO_CODE = 12, FREE_TIME = 13, INSTALL_RECAPTURE = 14, INSURANCE_POLICY = 15,
           AD_CLICK_RECAPTURE = 16)
enum class NotificationInterval {  // seconds
  NO_INTERVAL = 0,
  DAILY = 86400,
  WEEKLY = 604800,
  MONTHLY = 2419200
};
enum class NotificationPriority { DEFAULT, HIGH };

class LocalNotificationsPlugin {
 public:
  static void Initialize(std::string gameName, bool available);  // what is posted before is dropped

  // For notices that call back a player who has just left: later than this they are dropped, as he
  // may be back.
  static constexpr TimeSpan kMoment = TimeSpan::Seconds(10);

  using Message = std::optional<std::string>;  // none: the type's own text
  struct Request {
    NotificationType type;
    DateTime when;
    DateTime until = DateTime::Max();
    NotificationInterval interval = NotificationInterval::NO_INTERVAL;
    std::string title;  // empty: the game's name
    Message message;
    bool applyOfficeHours = true;
    Json extraData;
    std::string image;
    NotificationPriority priority = NotificationPriority::DEFAULT;
    bool joinsBatch = false;  // leaves those of its type that are pending
  };
  static void PostNotif(const Request& request);
  static void PostNotification(NotificationType type, DateTime when, Message message = {},
                               Json extraData = {}, DateTime until = DateTime::Max());
  // Between 9 and 18 o'clock of that day.
  static void PostRandomizedNotification(NotificationType type, DateTime when, Message message,
                                         Json extraData, bool joinsBatch = false);
  static void KillNotification(NotificationType type);
  static void Clear();
  static bool IsSingleInstanced(NotificationType type);  // a new one replaces the pending one

  // --- the player's switch: there is one for all types
  static bool Available();
  static bool AllOn();
  static bool IsNotificationEnabled() { return Available() && AllOn(); }
  static void EnableNotification(NotificationType type);
  static void DisableNotification(NotificationType type);
  static void EnableNotifications();
  static void DisableNotifications();
  static void ToggleNotification(bool on);

  static DateTime OfficeHours(DateTime utc);    // on by whole hours until the local night is over
  static DateTime EveningBefore(DateTime utc);  // back by whole hours, if it lies in the night
  static bool AtNight(DateTime local) { return local.Hour() < 8 || local.Hour() > 22; }
  static std::string LocalizeString(std::string_view key);
  static std::string Repeats(NotificationType) { return "0"; }
  static NotificationType ConvertIdToNotification(std::string_view id);

  // --- for the staff; the log is kept on their devices alone
  static void AddLog(std::string_view text);
  static std::string GetLog();
  static std::string GetStatus();
};

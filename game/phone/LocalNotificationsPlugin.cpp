#include "game/phone/LocalNotificationsPlugin.h"

#include <algorithm>
#include <cmath>

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/config/GameNames.h"
#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/phone/PhoneSlots.h"
#include "game/storage/DaysAndMoments.h"
#include "platform/plugins/ReminderSchedule.h"
#include "runtime/Preferences.h"

static constexpr Notice<> kPushNotificationsChanged{"OnPushNotificationsChanged"};

namespace {

DateTime OutOfTheNight(DateTime utc, int hours) {
  // Counted, since the latest date of all lies in a night that never ends.
  for (int i = 0; i < 24 && LocalNotificationsPlugin::AtNight(SystemClock::ToLocal(utc)); ++i) {
    utc = utc + TimeSpan::Hours(hours);
  }
  return utc;
}

constexpr const char* kSwitchKey = "player_notification_1";
constexpr int kSwitchedOff = 1, kSwitchedOn = 2;
constexpr std::size_t kLongestLog = 10000;

std::string GAME_NAME, logList;
bool initialized = false, enabled = false, notification_status = true;

std::string DefaultText(NotificationType type) {
  constexpr const char* kKeys[] = {
      "ALL_NOTS",   "NM_BONUS",    "NM_COUPON",          "NM_SCRAPBOOK",
      "NM_EGG",     "NM_BRIBE",    "NM_HAPPY",           "NM_NEW_MACHINE",
      "NM_DAILY_0", "Empty Space", "NM_THE_VAULT_RESET", "NM_STATUS_BOOST_WEEKEND_START"};
  auto index = static_cast<std::size_t>(type);
  if (index >= std::size(kKeys)) return "";
  const char* key = kKeys[index];
  if (type == NotificationType::BONUS_CREDITS && Localization::currentLanguage() == "en") {
    if (GlobalGameNames::currentGame == GlobalGameNames::GameNames::Coldrake) {
      key = "NM_BONUS_TREASURE";
    }
    if (CanopexGames::IsPlaying(CanopexGames::GameNames::Ambercoft)) key = "NM_BONUS_SPINS";
  }
  return LocalNotificationsPlugin::LocalizeString(key);
}

void TrackSwitch(NotificationType type, bool on) {
  constexpr struct {
    NotificationType type;
    const char *event, *property;
  } kReports[] = {{NotificationType::BONUS_CREDITS, "Bonus credits notification changed",
                   "BonusCreditsNotificationsChanged"},
                  {NotificationType::VIP_FRIDAY, "Happy hour notification changed",
                   "HappyHourNotificationsChanged"},
                  {NotificationType::DAILY_REMINDER, "Daily reminder notification changed",
                   "DailyReminderNotificationsChanged"},
                  {NotificationType::REBUY_BONUS, "Rebuy bonus reminder notification changed",
                   "RebuyBonusNotificationsChanged"}};
  for (const auto& report : kReports) {
    if (report.type == type)
      PhoneSlots::Track(report.event, Json::MakeMap({{report.property, on}}));
  }
}

void SwitchAll(bool on) {
  LocalNotificationsPlugin::ToggleNotification(on);
  PhoneSlots::Track("All notification changed", Json::MakeMap({{"AllNotificationsChanged", on}}));
  if (!on) LocalNotificationsPlugin::Clear();
  NotificationCenter::PostNotification(nullptr, kPushNotificationsChanged);
}

Json ForTheLog(const Reminder& reminder, long long seconds) {
  return Json::MakeMap({{"title", reminder.notice.title},
                        {"message", reminder.notice.message},
                        {"interval", Str(reminder.repeats)},
                        {"type", Str(reminder.type)},
                        {"withInterval", reminder.repeats > 0 ? "true" : "false"},
                        {"seconds", Str(seconds)},
                        {"extraData", reminder.notice.extraData},
                        {"image", reminder.notice.image},
                        {"priority", reminder.notice.urgent ? "1" : "0"}});
}

}  // namespace

void LocalNotificationsPlugin::Initialize(std::string gameName, bool available) {
  GAME_NAME = std::move(gameName);
  ReminderSchedule::Open();
  notification_status = Preferences::GetInt(kSwitchKey, kSwitchedOn) != kSwitchedOff;
  initialized = true;
  AddLog(Str("LocalNotificationsPlugin initialized: ", initialized));
  enabled = available;
  AddLog(Str("LocalNotificationsPlugin enabled: ", enabled));
}

void LocalNotificationsPlugin::PostNotif(const Request& request) {
  std::string name = EnumName(request.type);
  if (!IsNotificationEnabled()) {
    AddLog(Str("Would have scheduled ", name, " but ",
               Available() ? "notification not enabled." : "not available."));
    return;
  }
  if (IsSingleInstanced(request.type) && !request.joinsBatch) {
    AddLog(Str("Scheduling ", name, " but need to kill old one."));
    KillNotification(request.type);
  }
  const DateTime now = GameClock::UtcNow();
  const bool isForAWhile = request.until < DateTime::Max();
  DateTime when = request.when;
  if (request.applyOfficeHours) when = isForAWhile ? EveningBefore(when) : OfficeHours(when);
  if (isForAWhile && when <= now) return;  // it has been told
  // The game's clock may be shifted against the device's.
  const TimeSpan shift = SystemClock::UtcNow() - now;
  long long seconds = std::max<long long>((when - now).TotalSeconds(), 1);
  Reminder reminder{
      .type = static_cast<int>(request.type),
      .due = now + shift + TimeSpan::Seconds(seconds),
      .until = request.until + shift,
      .repeats = static_cast<int>(request.interval),
      .notice = {.title = request.title.empty() ? GAME_NAME : request.title,
                 .message = request.message ? *request.message : DefaultText(request.type),
                 .extraData = request.extraData.IsMap() ? request.extraData.Write() : "{}",
                 .image = request.image,
                 .urgent = request.priority == NotificationPriority::HIGH}};
  AddLog(Str("Scheduling ", name, ": ", ForTheLog(reminder, seconds).WritePretty()));
  ReminderSchedule::Post(std::move(reminder));
}

void LocalNotificationsPlugin::PostNotification(NotificationType type, DateTime when,
                                                Message message, Json extraData, DateTime until) {
  PostNotif(
      {.type = type, .when = when, .until = until, .message = message, .extraData = extraData});
}

void LocalNotificationsPlugin::PostRandomizedNotification(NotificationType type, DateTime when,
                                                          Message message, Json extraData,
                                                          bool joinsBatch) {
  PostNotif(
      {.type = type,
       .when = Day::Of(OfficeHours(when)).Begin(9) + TimeSpan::Hours(Random::Looks().Range(0, 9)),
       .message = message,
       .applyOfficeHours = false,
       .extraData = extraData,
       .joinsBatch = joinsBatch});
}

void LocalNotificationsPlugin::KillNotification(NotificationType type) {
  if (!Available()) return;
  ReminderSchedule::Cancel(static_cast<int>(type));
  AddLog("Killed Notification type " + EnumName(type));
}

// Notices that show already are the desktop's to take down.
void LocalNotificationsPlugin::Clear() {
  if (Available()) AddLog("Executing notifications clearer.");
}

bool LocalNotificationsPlugin::IsSingleInstanced(NotificationType type) {
  constexpr int kSingle[] = {2, 3, 5, 6, 8, 9, 10, 11, 13, 14};
  return std::ranges::count(kSingle, static_cast<int>(type)) > 0;
}

bool LocalNotificationsPlugin::Available() { return initialized && enabled; }
bool LocalNotificationsPlugin::AllOn() { return notification_status; }

void LocalNotificationsPlugin::EnableNotification(NotificationType type) {
  ToggleNotification(true);
  TrackSwitch(type, true);
}

void LocalNotificationsPlugin::DisableNotification(NotificationType type) {
  ToggleNotification(false);
  KillNotification(type);
  TrackSwitch(type, false);
}

void LocalNotificationsPlugin::EnableNotifications() {
  if (!initialized) return;
  AddLog("Enabling notifications.");
  enabled = true;
  SwitchAll(true);
}

void LocalNotificationsPlugin::DisableNotifications() {
  if (!Available()) return;
  AddLog("Disabling notifications.");
  ReminderSchedule::CancelAll();
  SwitchAll(false);
}

void LocalNotificationsPlugin::ToggleNotification(bool on) {
  notification_status = on;
  Preferences::Set(kSwitchKey, on ? kSwitchedOn : kSwitchedOff);
  Preferences::Save();
}

DateTime LocalNotificationsPlugin::OfficeHours(DateTime utc) { return OutOfTheNight(utc, 1); }
DateTime LocalNotificationsPlugin::EveningBefore(DateTime utc) { return OutOfTheNight(utc, -1); }

std::string LocalNotificationsPlugin::LocalizeString(std::string_view key) {
  return Localization::Localize(key);
}

NotificationType LocalNotificationsPlugin::ConvertIdToNotification(std::string_view id) {
  return static_cast<NotificationType>(ParseInt(id).value_or(0));
}

void LocalNotificationsPlugin::AddLog(std::string_view text) {
  if (!CompanyDevices::CompanyDevice()) return;
  logList += Str("\n", text);
  if (logList.size() > kLongestLog) logList.erase(0, logList.size() - kLongestLog);
}

std::string LocalNotificationsPlugin::GetLog() { return Str(logList, "\n", GetStatus()); }

std::string LocalNotificationsPlugin::GetStatus() {
  return Str("[de3092]======================= STATUS =======================\nAvailable(): ",
             Available(), "\nenabled: ", enabled, "\ninitialized: ", initialized,
             "\nIsNotificationEnabled(): ", IsNotificationEnabled(),
             "\nnotification_status: ", notification_status, "[-]");
}

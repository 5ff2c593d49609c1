/*
 * Turns rows of a fixed table into local notifications. A row's index picks its text, its
 * placeholders and its extras; GetMessageForNotification fills these in, and the schedulers post
 * the result at their own times. The two regular schedulers each take a stored turn first, which
 * limits them to one run a day, while the two for the staff take none. The daily one also clears
 * the machines' batch, and so hands that turn back.
 */
#include "game/services/phone/ScheduleNotificationManager.h"

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/GameNames.h"
#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/storage/DaysAndMoments.h"
#include "game/tournaments/rules/BYOCTournamentManager.h"

namespace {

enum class NotifParameter {
  None,
  GameName,
  MachineName,
  CurrencyName,
  CreditsQuantity,
  JackpotQuantity
};

struct ReminderEntry {
  const char* key;
  std::vector<NotifParameter> params;
  Json extras;
};

// Rows are addressed by position, counted from 0, and the constants below and GetAllowedIndexes
// rely on it, so a new row belongs at the end. Position and key part ways near the end: there is
// no NM2_DAILY_14, so index 14 is NM2_DAILY_15 and index 16 is NM2_DAILY_17.
const std::vector<ReminderEntry>& schedule_notifications() {
  using enum NotifParameter;
  // Static like the table, so the pack size is read at the first call and stays the same until the
  // game is restarted.
  static const Json::Entry gift = {"credits", Game::base199CreditPackSize().ToText()};
  static const Json::Entry forADay = {"perk_duration", "1440"};
  // clang-format off
  static const std::vector<ReminderEntry> table = {
      {"lol"},
      {"NM_DAILY_1"},
      {"NM2_DAILY_2", {}, Json::MakeMap({gift})},
      {"NM2_DAILY_3"},
      {"NM2_DAILY_4"},
      {"NM2_DAILY_5"},
      {"NM2_DAILY_6"},
      {"NM2_DAILY_7", {JackpotQuantity, MachineName}},
      {"NM2_DAILY_8", {MachineName}},
      {"NM2_DAILY_9"},
      {"NM2_DAILY_10"},
      {"NM2_DAILY_11", {CreditsQuantity}, Json::MakeMap({gift})},
      {"NM2_DAILY_12", {},
       Json::MakeMap({{"perk", "25"}, forADay, gift})},
      {"NM2_DAILY_13"},
      {"NM2_DAILY_15", {}, Json::MakeMap({{"promo", 5}})},
      {"NM2_DAILY_16", {},
       Json::MakeMap({{"perk", "30"}, forADay})},
      {"NM2_DAILY_17", {},
       Json::MakeMap({{"perk", "29"}, forADay})}};
  // clang-format on
  return table;
}

constexpr int kNewMachineEntry = 2, kUnlockEntry = 12, kTournamentEntries[] = {9, 16};
// Days 2 to 21 from now: the first reminder leaves tomorrow free.
constexpr int initAtDay = 2, kDailyReminders = 20;
constexpr StoredDay kDailyTurn("notifications_lastschedule");
constexpr StoredDay kMachinesTurn("notifications_lastschedule_machines");

// The turn is marked as taken before the work is done, so a second call on the same day returns
// false whatever became of the first.
bool TakeTurn(const StoredDay& turn) {
  if (turn.IsToday()) return false;
  turn.SetToday();
  return true;
}

// The machine that a text names is the one that a tap opens.
std::string FillIn(NotifParameter parameter, Json& extras) {
  switch (parameter) {
    case NotifParameter::GameName:
      return AppConfigs::Get().appConfig.gameName;
    // Without visible levels the name is empty and no scene is set.
    case NotifParameter::MachineName: {
      const LevelManager::Levels& levels = LevelManager::Instance()->VisibleLevels();
      if (levels.empty()) return "";
      const LevelDefinition* level = levels[Random::Looks().Next(levels.size())];
      extras.Set("scene", level->levelName);
      return level->Title();
    }
    case NotifParameter::CreditsQuantity:
      // Reads the amount from the row's own extras, so a row with this parameter needs the gift
      // among them, as index 11 has.
      return extras.Has("credits") ? FormatNumber(extras["credits"].AsDecimal(), "##,##0") : "";
    case NotifParameter::JackpotQuantity:
      // Ten times the initial credits: 5000 of them would make a jackpot of 50000.
      return FormatNumber(Decimal(10) * Economy::initialCredits, "##,##0");
    default:
      return "";
  }
}

std::vector<const LevelDefinition*> UnreleasedMachines() {
  std::vector<const LevelDefinition*> machines;
  // Goes through all machines and not just the visible ones. Those whose date has passed are left
  // out, so the date can serve as the time of a reminder.
  for (const LevelDefinition* level : LevelManager::Instance()->AllMachines()) {
    if (level->releaseDateTime >= GameClock::UtcNow()) machines.push_back(level);
  }
  return machines;
}

// Posts under DAILY_REMINDER even for a machine, which is why clearing that type takes both
// batches. A given machine sets the scene last and so overrides one that FillIn may have drawn.
void PostReminder(int index, DateTime when, const LevelDefinition* machine = nullptr) {
  auto [text, extras] = ScheduleNotificationManager::GetMessageForNotification(index);
  if (machine) extras.Set("scene", machine->levelName);
  LocalNotificationsPlugin::PostNotif({.type = NotificationType::DAILY_REMINDER,
                                       .when = when,
                                       .message = text,
                                       .extraData = extras,
                                       .joinsBatch = true});
}

}  // namespace

std::vector<int> ScheduleNotificationManager::GetAllowedIndexes() {
  std::vector<int> indexes = Player::Instance().total_purchased > 0
                                 ? std::vector{6, 7, 8, 9, 10, 11, 12, 13, 15, 16}
                                 : std::vector{6, 7, 8, 9, 10, 11, 12, 14};
  // The tournament rows stay if either the game is Mirelane or a tournament manager exists.
  // Otherwise a player without purchases keeps 6, 7, 8, 10, 11 and 14, once the unlock row is gone
  // too; the list is never empty.
  if (GlobalGameNames::currentGame != GlobalGameNames::GameNames::Mirelane &&
      !BYOCTournamentManager::Instance()) {
    for (int entry : kTournamentEntries) std::erase(indexes, entry);
  }
  std::erase(indexes, kUnlockEntry);
  return indexes;
}

int ScheduleNotificationManager::ChooseRandomIndex(const std::vector<int>& indexes) {
  // The list must not be empty: at() throws then.
  return indexes.at(Random::Looks().Next(indexes.size()));
}

auto ScheduleNotificationManager::GetMessageForNotification(int index) -> Message {
  const ReminderEntry& entry = schedule_notifications().at(index);
  Message message{Localization::Localize(entry.key), entry.extras};
  for (std::size_t i = 0; i < entry.params.size(); ++i) {
    std::string value = FillIn(entry.params[i], message.extras);
    // Placeholders are numbered by the order of params: for index 7, {0} is the jackpot and {1}
    // the machine.
    message.text = Replace(message.text, Str("{", i, "}"), Localization::Localize(value, value));
  }
  message.extras.Set("notification_type", Str(index));
  return message;
}

void ScheduleNotificationManager::scheduleLocalNotifications(NotificationType type) {
  if (!TakeTurn(kDailyTurn)) return;
  // The old batch goes first, or each day would add another twenty reminders to it.
  LocalNotificationsPlugin::KillNotification(type);
  // That has taken the machines' reminders too, so their turn comes again with this one.
  if (type == NotificationType::DAILY_REMINDER) kMachinesTurn.Set(Day());
  std::vector<int> allowed = GetAllowedIndexes();
  for (int day = initAtDay; day < initAtDay + kDailyReminders; ++day) {
    // Each day is drawn on its own, so a text can come up more than once in a batch.
    auto [text, extras] = GetMessageForNotification(ChooseRandomIndex(allowed));
    LocalNotificationsPlugin::PostRandomizedNotification(
        type, GameClock::UtcNow() + TimeSpan::Days(day), text, extras, true);
  }
}

// Best called after scheduleLocalNotifications: called before it on the same day, this batch is
// cleared again and comes back with the next call.
void ScheduleNotificationManager::scheduleMachineNotifications() {
  if (!TakeTurn(kMachinesTurn)) return;
  for (const LevelDefinition* machine : UnreleasedMachines()) {
    PostReminder(kNewMachineEntry, machine->releaseDateTime, machine);
  }
}

void ScheduleNotificationManager::ScheduleHackedNotifications() {
  DateTime when = GameClock::UtcNow();
  // Takes no turn and clears nothing, so these come on top of what is already scheduled. The first
  // is due after 2 seconds, the second after 4.
  for (int index : GetAllowedIndexes()) PostReminder(index, when = when + TimeSpan::Seconds(2));
}

void ScheduleNotificationManager::ScheduleHackedMachinNotifications() {
  DateTime when = GameClock::UtcNow();
  for (const LevelDefinition* machine : UnreleasedMachines()) {
    // The steps of two seconds stand in for the release date; text and scene are those of the real
    // reminder.
    PostReminder(kNewMachineEntry, when = when + TimeSpan::Seconds(2), machine);
  }
}

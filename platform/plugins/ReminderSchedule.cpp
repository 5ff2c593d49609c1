/*
 * Keeps reminders sorted by due time, shows them as desktop notices and stores them in a JSON
 * file. Open loads the file and must come before Post, as it clears the list. Post and the
 * cancelling calls change only the list and set a flag; TendReminders, run in the save phase,
 * shows what is due and writes the file if the flag is set.
 */
#include "platform/plugins/ReminderSchedule.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "core/Json.h"
#include "core/Log.h"
#include "platform/Device.h"
#include "platform/LocalFile.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Time.h"

namespace {

constexpr std::size_t kMostReminders = 500;
constexpr double kSettleSeconds = 5;  // after the start, for the game to take back what is stale

std::vector<Reminder> reminders;
std::string remindersFile;
bool remindersChanged = false;

// A reminder goes behind others with the same due time. Past 500 the one due last is dropped,
// which may be the new one itself.
void Insert(Reminder reminder) {
  auto later = std::ranges::upper_bound(reminders, reminder.due, {}, &Reminder::due);
  reminders.insert(later, std::move(reminder));
  if (reminders.size() > kMostReminders) reminders.pop_back();
}

void WriteReminders() {
  Json list = Json::MakeList();
  for (const auto& [type, due, until, repeats, notice] : reminders) {
    list.Add(Json::MakeMap({{"type", type},
                            {"due", due.ToText()},
                            {"until", until.ToText()},
                            {"repeats", repeats},
                            {"title", notice.title},
                            {"message", notice.message},
                            {"extraData", notice.extraData},
                            {"image", notice.image},
                            {"urgent", notice.urgent}}));
  }
  if (!LocalFile::WriteInPassing(remindersFile, list.WritePretty())) {
    Log::WarnOnce("Can't write " + remindersFile);
  }
}

// Takes everything due off the list but shows one notice at most, the one with the latest due
// time, so a long absence doesn't end in a flood.
void ShowDueReminder() {
  DateTime now = SystemClock::UtcNow();
  std::optional<Reminder> latest;
  while (!reminders.empty() && reminders.front().due <= now) {
    Reminder reminder = std::move(reminders.front());
    reminders.erase(reminders.begin());
    remindersChanged = true;
    if (reminder.repeats > 0) {
      // Skips the repeats that were missed. Due at 10:00 and repeating every 3600 seconds, at
      // 12:30 it has missed 2.5, rounded down to 2: it counts as due at 12:00 and the next goes in
      // for 13:00. That lies after now, so the loop ends.
      double missed = std::floor((now - reminder.due).TotalSeconds() / reminder.repeats);
      reminder.due = reminder.due + TimeSpan::Seconds(missed * reminder.repeats);
      Reminder next = reminder;
      next.due = next.due + TimeSpan::Seconds(next.repeats);
      Insert(std::move(next));
    }
    if (now < reminder.until && (!latest || reminder.due >= latest->due))
      latest = std::move(reminder);
  }
  // A reminder that is a day late or more is dropped without being shown.
  if (latest && now - latest->due < TimeSpan::Days(1)) DesktopNotices::Show(latest->notice);
}

void TendReminders() {
  // Until Open has set the path, nothing is shown or written.
  if (remindersFile.empty()) return;
  if (Time::RealNow() >= kSettleSeconds) ShowDueReminder();
  if (std::exchange(remindersChanged, false)) WriteReminders();
}

const bool remindersJoined = (Frame::At(Frame::Phase::Save, TendReminders), true);

}  // namespace

void ReminderSchedule::Open() {
  remindersFile = Device::DataFolder() + "/reminders.json";
  reminders.clear();
  Json list = Json::Parse(LocalFile::Read(remindersFile).value_or(""));
  for (const Json& item : list.Items()) {
    std::optional<DateTime> due = DateTime::Parse(item["due"].AsText());
    // An entry without a readable due time is skipped, while one without a readable end never runs
    // out.
    if (!due) continue;
    Insert({.type = item["type"].AsInt(),
            .due = *due,
            .until = DateTime::Parse(item["until"].AsText()).value_or(DateTime::Max()),
            .repeats = item["repeats"].AsInt(),
            .notice = {item["title"].AsText(), item["message"].AsText(), item["extraData"].AsText(),
                       item["image"].AsText(), item["urgent"].AsBool()}});
  }
}

void ReminderSchedule::Post(Reminder reminder) {
  constexpr TimeSpan kHour = TimeSpan::Hours(1);
  // The same type and message less than an hour apart count as one reminder. With one due at
  // 18:00, another for 18:40 is ignored and one for 19:00 is added.
  const bool isKnown = std::ranges::any_of(reminders, [&](const Reminder& other) {
    return other.type == reminder.type && other.notice.message == reminder.notice.message &&
           other.due - kHour < reminder.due && reminder.due < other.due + kHour;
  });
  if (isKnown) return;
  Insert(std::move(reminder));
  remindersChanged = true;
}

void ReminderSchedule::Cancel(int type) {
  // The flag may already be set by an earlier change, and finding nothing to cancel must not clear
  // it.
  remindersChanged |= std::erase_if(reminders, [=](auto& r) { return r.type == type; }) > 0;
}

void ReminderSchedule::CancelAll() {
  reminders.clear();
  remindersChanged = true;
}

const std::vector<Reminder>& ReminderSchedule::Pending() { return reminders; }

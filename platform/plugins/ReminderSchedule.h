#pragma once
// Notices for later, kept in the data folder. Nothing of the game runs while it is closed, so of
// those that fell due meanwhile the latest shows after the next start, unless it is a day old.
#include <vector>

#include "core/DateTime.h"
#include "platform/plugins/DesktopNotices.h"

struct Reminder {
  int type = 0;
  DateTime due;     // UTC
  int repeats = 0;  // seconds; 0 is once
  DesktopNotice notice;
};

namespace ReminderSchedule {
void Open();  // reads it, and looks after it from now on
void Post(Reminder reminder);
void Cancel(int type);  // all of that type
void CancelAll();
const std::vector<Reminder>& Pending();  // the next one first
}  // namespace ReminderSchedule

#pragma once
// Notices for later, kept in the data folder. Nothing shows them while the game is closed. Of those
// that fell due meanwhile, the next start shows the latest that is still true, unless it is a day
// old.
#include <vector>

#include "core/DateTime.h"
#include "platform/plugins/DesktopNotices.h"

struct Reminder {
  int type = 0;
  DateTime due;                      // UTC
  DateTime until = DateTime::Max();  // then it is no longer true; UTC
  int repeats = 0;                   // seconds; 0 is once
  DesktopNotice notice;
};

namespace ReminderSchedule {
void Open();                   // reads it, and looks after it from now on
void Post(Reminder reminder);  // not twice in an hour what says the same
void Cancel(int type);         // all of that type
void CancelAll();
const std::vector<Reminder>& Pending();  // the next one first
}  // namespace ReminderSchedule

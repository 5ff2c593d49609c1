/*
 * Writes a time span as a clock, with the largest unit taking in whatever lies above it, so no
 * time is lost in a shorter form.
 */
#include "game/ui/text/TimeTool.h"

#include <algorithm>

#include "core/Text.h"

std::string TimeTool::FormatTimeRemainingFlexible(TimeSpan timeRemaining) {
  // Days go first, because Hours() holds only the hours beyond whole days: 24:10:00 has 0 of them.
  if (timeRemaining.Days() > 0) return FormatTimeRemainingDay(timeRemaining);
  return timeRemaining.Hours() < 1 ? FormatTimeRemainingMinute(timeRemaining)
                                   : FormatTimeRemainingHour(timeRemaining);
}

std::string TimeTool::FormatTimeRemainingDay(TimeSpan t) {
  return Format("{0:#0}:{1:00}:{2:00}:{3:00}", {t.Days(), t.Hours(), t.Minutes(), t.Seconds()});
}

std::string TimeTool::FormatTimeRemainingHour(TimeSpan t) {
  return Format("{0:#0}:{1:00}:{2:00}", {t.Days() * 24 + t.Hours(), t.Minutes(), t.Seconds()});
}

std::string TimeTool::FormatTimeRemainingMinute(TimeSpan t) {
  return Format("{0:00}:{1:00}", {(t.Days() * 24 + t.Hours()) * 60 + t.Minutes(), t.Seconds()});
}

std::string TimeTool::FormatTimer(TimeSpan t) {
  // A time already past shows as zero, not with minus signs.
  t = std::max(t, TimeSpan());
  return Format("{0:00}:{1:00}:{2:00}", {t.Days() * 24 + t.Hours(), t.Minutes(), t.Seconds()});
}

#pragma once
// What is left of a time, as a clock: "1:02:03:04", "5:06:07", "42:09".
#include <string>

#include "core/DateTime.h"

namespace TimeTool {
std::string FormatTimeRemainingFlexible(TimeSpan timeRemaining);  // in the form that fits
std::string FormatTimeRemainingDay(TimeSpan timeRemaining);
std::string FormatTimeRemainingHour(TimeSpan timeRemaining);    // days count as hours
std::string FormatTimeRemainingMinute(TimeSpan timeRemaining);  // and hours as minutes
std::string FormatTimer(TimeSpan timeRemaining);                // "26:03:04", at last "00:00:00"
}  // namespace TimeTool

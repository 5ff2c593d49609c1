#pragma once
// The countdown of the lobby's bonuses: "42:09", "5:06:07", "1:02:03:04".
#include <string>

#include "core/Text.h"
#include "game/ui/text/TimeTool.h"

inline std::string FormatBonusTimeRemaining(TimeSpan left) {
  // What is overdue shows its minutes and seconds alone, each with its sign.
  if (left < TimeSpan()) return Format("{0:00}:{1:00}", {left.Minutes(), left.Seconds()});
  return TimeTool::FormatTimeRemainingFlexible(left);
}

#pragma once
// The time that a sale or a perk has left, as its windows and buttons write it.
#include <algorithm>
#include <string>

#include "core/Text.h"
#include "game/perks/Sale.h"
#include "game/ui/text/TimeTool.h"

namespace SaleClocks {

// "01:02:03:04" of a season, "03:04" of any other sale.
inline std::string Countdown(const Sale& sale, TimeSpan left, bool showsHours) {
  left = std::max(left, TimeSpan());
  if (sale.IsSeasonalSale()) {
    return Format("{0:00}:{1:00}:{2:00}:{3:00}",
                  {left.Days(), left.Hours(), left.Minutes(), left.Seconds()});
  }
  if (showsHours) return TimeTool::FormatTimeRemainingFlexible(left);
  return Format("{0:00}:{1:00}", {left.Minutes(), left.Seconds()});
}

}  // namespace SaleClocks

#pragma once
// What each VIP level asks and gives (assets/vip/levels.json). Row i describes level i + 1. The
// older versions are kept to convert points that were earned under them.
#include <vector>

#include "core/Decimal.h"

struct VipLevelRow {
  static constexpr int kNeverReached = -1;  // the master level, which only the status boost gives

  int req_points = 0;
  int purchase_pct = 0;  // extra credits with a purchase
  int vip_pct = 0;       // extra VIP points with a purchase
  int login_pct = 0;
  int club_points = 0;
  Decimal cashback_pct;  // in the current version alone
};

namespace VipEconomy {
inline constexpr int currentVersion = 3;
inline constexpr float kNewBuyersFraction = 2;  // the extra of a first purchase

const std::vector<VipLevelRow>& GetVipConfiguration(int version);  // of an unknown one: the first
}  // namespace VipEconomy

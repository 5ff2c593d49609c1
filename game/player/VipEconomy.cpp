#include "game/player/VipEconomy.h"

#include "core/Json.h"
#include "runtime/Resources.h"

namespace {
std::vector<VipLevelRow> ReadVipLevels(const char* version) {
  std::vector<VipLevelRow> rows;
  for (const Json& row : Resources::ReadJson("vip/levels.json")[version].Items()) {
    rows.push_back({row["req_points"].AsInt(), row["purchase_pct"].AsInt(), row["vip_pct"].AsInt(),
                    row["login_pct"].AsInt(), row["club_points"].AsInt(),
                    row["cashback_pct"].AsDecimal()});
  }
  return rows;
}
}  // namespace

const std::vector<VipLevelRow>& VipEconomy::GetVipConfiguration(int version) {
  static const auto VIPConfig_v01 = ReadVipLevels("v1"), VIPConfig_v02 = ReadVipLevels("v2"),
                    VIPConfig_v03 = ReadVipLevels("v3");
  return version == 3 ? VIPConfig_v03 : version == 2 ? VIPConfig_v02 : VIPConfig_v01;
}

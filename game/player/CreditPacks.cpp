#include "game/player/CreditPacks.h"

#include "core/Json.h"
#include "game/app/config/GameNames.h"
#include "runtime/Resources.h"

const std::vector<CreditPack>& CreditPacks() {
  static std::vector<CreditPack> packs;
  if (!packs.empty()) return packs;
  const Json& file = Resources::ReadJson("store/packages.json");
  const Json& multipliers = file["creditMultipliers"];
  Decimal multiplier =
      multipliers[CurrentGameName()].AsDecimal(multipliers["default"].AsDecimal(1));
  for (const Json& pack : file["credits"].Items()) {
    packs.push_back({pack["id"].AsText(), pack["credits"].AsDecimal() * multiplier,
                     pack["sale_price"].AsFloat(1)});
  }
  return packs;
}

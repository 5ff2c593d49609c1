/*
 * Reads the store's credit packs once and keeps them, their credits already scaled by the
 * edition's multiplier.
 */
#include "game/player/CreditPacks.h"

#include "core/Json.h"
#include "game/app/config/GameNames.h"
#include "runtime/Resources.h"

Decimal CreditPackMultiplier() {
  const Json& multipliers = Resources::ReadJson("store/packages.json")["creditMultipliers"];
  // An edition without an entry takes the default, and 1 if there is none.
  return multipliers[CurrentGameName()].AsDecimal(multipliers["default"].AsDecimal(1));
}

const std::vector<CreditPack>& CreditPacks() {
  static std::vector<CreditPack> packs;
  if (!packs.empty()) return packs;
  const Decimal multiplier = CreditPackMultiplier();
  for (const Json& pack : Resources::ReadJson("store/packages.json")["credits"].Items()) {
    packs.push_back({pack["id"].AsText(), pack["credits"].AsDecimal() * multiplier,
                     pack["sale_price"].AsFloat(1)});
  }
  return packs;
}

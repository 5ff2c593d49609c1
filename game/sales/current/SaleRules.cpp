/*
 * Looks a rule up under two names of the running game in turn before it falls back to the default
 * section.
 */
#include "game/sales/current/SaleRules.h"

#include "game/app/config/GameNames.h"
#include "runtime/Resources.h"

const Json& SaleRule(std::string_view name) {
  const Json& rules = Resources::ReadJson("sales/editions.json");
  for (const std::string& game : {CurrentGameName(), EnumName(GlobalGameNames::currentGame)}) {
    if (const Json* value = rules[game].Find(name)) return *value;
  }
  return rules["default"][name];
}

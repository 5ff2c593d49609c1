#pragma once
// What an offer promises for a package.
#include <string>

#include "core/Text.h"
#include "game/player/Game.h"
#include "game/purchases/CreditsToCome.h"
#include "game/purchases/PurchaseModel.h"

inline std::string OfferedCreditsText(const PurchaseModel& package) {
  return FormatNumber(CreditsToCome(package), Game::numberFormatInt);
}

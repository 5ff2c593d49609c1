#pragma once
// What an offer promises for a package: its credits with the VIP's extra, at the level that buying
// it leads to.
#include <string>

#include "core/Text.h"
#include "game/perks/SaleType.h"
#include "game/player/Game.h"
#include "game/player/VipHandler.h"
#include "game/purchases/PurchaseModel.h"

inline std::string OfferedCreditsText(const PurchaseModel& package) {
  const int level = VipHandler::GetVIPLevelAfterPurchase(package.sale_price, SaleType::normal_sale);
  const Decimal credits = package.Credits();
  return FormatNumber(credits + VipHandler::GetAdditionalAmountByAmount(credits, true, level),
                      Game::numberFormatInt);
}

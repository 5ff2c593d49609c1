#pragma once
// What a package will pay: its credits, and the VIP's extra at the level that buying it leads to.
// Whatever offers a package shows these, so that it pays what was shown. An offer may stay open
// while a boost ends or another payment clears, so it also says how to show them anew:
//
//   void OnCreated() override { KeepOfferTrue(this, [this] { ShowPackage(); }); }
#include <functional>

#include "game/player/VipHandler.h"
#include "game/purchases/PurchaseModel.h"

class Component;

inline float ExtraToCome(const PurchaseModel& package) {
  return VipHandler::GetPurchasePercentByLevel(
      VipHandler::GetVIPLevelAfterPurchase(package.sale_price, package.saleType));
}

inline Decimal CreditsToCome(const PurchaseModel& package) {
  return package.Credits() * (1 + Decimal(ExtraToCome(package)));
}

void KeepOfferTrue(Component* offer, std::function<void()> show);

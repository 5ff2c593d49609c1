#pragma once
// What the analytics and the attribution hear of a purchase that the server found valid.
#include "game/purchases/TrackingHandler.h"

namespace PurchaseAnalytics {
void DoTrackPurchase(const GrantedPurchase& granted);
Decimal TotalWithRebuy(const PurchaseModel& purchase);  // its credits, the VIP's and the bonus
}  // namespace PurchaseAnalytics

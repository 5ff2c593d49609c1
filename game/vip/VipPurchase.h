#pragma once
// The VIP's step of a purchase: points first, then extra credits by the level that they reached.
class PurchaseModel;

namespace VipPurchase {
void ProcessPurchase(PurchaseModel& purchase);
}

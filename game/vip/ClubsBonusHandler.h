#pragma once
// What a purchase is worth to the player's club. It is only written into the record, for receipts.
class PurchaseModel;

namespace ClubsBonusHandler {
void ProcessPurchase(PurchaseModel& purchase);  // after the VIP's step
}  // namespace ClubsBonusHandler

#pragma once
// Buying a timed perk: it comes with a package of credits, and extra credits on top.
#include "core/Decimal.h"

class PurchaseModel;
struct Sale;

namespace PerkPurchases {
// What the sale's package gives, with the VIP's bonus and the extra.
Decimal GetCreditsFromPricePointPackage(const Sale& sale);
void GiveExtraCredits(PurchaseModel& purchase, const Decimal& share);

// Steps of a purchase.
void NoteTournamentOffer(PurchaseModel& purchase);  // as it begins; it may be paid much later
void ProcessPurchase(PurchaseModel& purchase);
void HandlePurchaseFailed(PurchaseModel& purchase);
}  // namespace PerkPurchases

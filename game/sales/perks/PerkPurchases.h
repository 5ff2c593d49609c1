#pragma once
// Buying a timed perk: it comes with a package of credits, and extra credits on top.
#include "core/Decimal.h"
#include "game/perks/TimedSalesHandler.h"

class PurchaseModel;

namespace PerkPurchases {
// What the sale's package gives, with the VIP's bonus and the sale's own extra.
Decimal GetCreditsFromPricePointPackage(const Sale& sale,
                                        const Decimal& share = TimedSalesHandler::extraCredits);
void GiveExtraCredits(PurchaseModel& purchase, const Decimal& share);

// Steps of a purchase.
void NoteTournamentOffer(PurchaseModel& purchase);  // as it begins; it may be paid much later
void ProcessPurchase(PurchaseModel& purchase);
void HandlePurchaseFailed(PurchaseModel& purchase);
}  // namespace PerkPurchases

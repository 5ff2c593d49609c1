/*
 * Adds club points to a purchase that already counted for the VIP, provided that clubs are
 * unlocked. The sum takes the points of purchase.vipLevel, so the VIP's step has to fill that in
 * first.
 */
#include "game/vip/ClubsBonusHandler.h"

#include <cmath>

#include "game/player/ClubPoints.h"
#include "game/player/VipHandler.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/ui/features/FeatureLocker.h"

FILL_SLOTS { PurchaseSlots::GrantClubsBonus = ClubsBonusHandler::ProcessPurchase; }

void ClubsBonusHandler::ProcessPurchase(PurchaseModel& purchase) {
  // The same kinds of purchase count as for the VIP.
  if (!purchase.vipApplied || !FeatureLocker::IsFeatureUnlocked(FeatureNames::CLUBS)) return;
  // A price of 4.99 counts as 5 dollars, and one of 0.49 as none.
  int dollars = static_cast<int>(std::nearbyint(purchase.sale_price));  // halves to even
  purchase.clubsApplied = true;
  purchase.clubsContribution = VipHandler::GetClubPointsByLevel(purchase.vipLevel) +
                               dollars * ClubPoints::ClubPointsEarned_PurchaseMultiplier;
  ClubPointsSlots::AddForPurchase(purchase.clubsContribution);
}

#pragma once
// When the last package was bought on this device, in UTC. Without one it is when this was first
// asked. Player::last_purchase is the account's, with its subscriptions.
#include "core/DateTime.h"

DateTime lastPurchaseDate();
void SetLastPurchaseDate(DateTime date);
int DaysSinceLastPurchase();  // whole ones
inline bool IsEnoughLapsedDaysFromLastPurchase(int lapsedDays) {
  return DaysSinceLastPurchase() >= lapsedDays;
}

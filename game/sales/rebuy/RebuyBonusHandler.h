#pragma once
// For 25 hours after a purchase, the next one brings a quarter more. Nothing is stored for it: the
// time counts from the player's last purchase. Its button and window are in RebuyBonusScreens.cpp.
#include "core/DateTime.h"
#include "core/Decimal.h"

class PurchaseModel;

class RebuyBonusHandler {
 public:
  static constexpr Decimal REBUY_BONUS_MULT = 0.25_d;
  static constexpr int kHours = 25;
  static constexpr double expireTimeNotificationHours = 23;

  static TimeSpan GetRebuyTimeRemaining();  // negative once it has passed
  static bool IsOpen() { return GetRebuyTimeRemaining() > TimeSpan(); }

  // After the VIP's extra, and before the purchase becomes the player's last.
  static void ProcessPurchase(PurchaseModel& purchase);
  static void ScheduleNotificationReminder();
};

#include "game/sales/rebuy/RebuyBonusHandler.h"

#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/player/Player.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/purchases/RebuyBonus.h"
#include "game/tracking/Events.h"

FILL_SLOTS {
  PurchaseSlots::GrantRebuyBonus = RebuyBonusHandler::ProcessPurchase;
  PurchaseSlots::NoteWhatRuns.Add(
      [](PurchaseModel& purchase) { purchase.hadRebuyBonus = RebuyBonusHandler::IsOpen(); });
}

TimeSpan RebuyBonusHandler::GetRebuyTimeRemaining() {
  TimeSpan elapsed = GameClock::UtcNow() - Player::Instance().last_purchase;
  return elapsed < TimeSpan() ? TimeSpan() : TimeSpan::Hours(kHours) - elapsed;
}

void RebuyBonusHandler::ProcessPurchase(PurchaseModel& purchase) {
  if ((IsOpen() || purchase.hadRebuyBonus) && purchase.Credits() > 0) {
    const Decimal bonus = ((purchase.Credits() + purchase.vipAddedCredits) * REBUY_BONUS_MULT)
                              .Round(0, Rounding::AwayFromZero);
    Player::Instance().AddCredits(bonus, Events::PURCHASES_HANDLER);
    purchase.rewards[kRebuyBonus] = bonus;
    purchase.AddInstruction(PurchaseCommands::Do_Rebuy_Bonus);
  }
  ScheduleNotificationReminder();
}

void RebuyBonusHandler::ScheduleNotificationReminder() {
  LocalNotificationsPlugin::KillNotification(NotificationType::REBUY_BONUS);
  const DateTime now = GameClock::UtcNow();
  LocalNotificationsPlugin::PostNotification(
      NotificationType::REBUY_BONUS, now + TimeSpan::Hours(expireTimeNotificationHours),
      Localization::Localize("NM_DAILY_18"), Json::MakeMap({{"notification_type", "18"}}),
      now + TimeSpan::Hours(kHours));
}

#include "game/player/BonusCollect.h"

#include "game/app/ServiceSlots.h"
#include "game/app/bus/Notification.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/player/Economy.h"
#include "game/player/Neighbours.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"

int BonusCollect::CalculateBonus(bool forAnalytics) {
  if (forAnalytics && Economy::periodicCreditBonus < 1) return 0;
  return Economy::periodicCreditBonus * (SaleSlots::IsHappyHour("double_bonus_collect") ? 2 : 1);
}

double BonusCollect::CalculateTime() {
  TimeSpan passed = DateTimeCheat::UtcNow() - Player::Instance().last_daily_credits;
  return passed.TotalSeconds() - Economy::getPeriodicIntervalSeconds();
}

void BonusCollect::SetUpState() { state = CanCollect() ? COLLECT_STATE : TIMER_STATE; }

bool BonusCollect::Collect(int times) {
  if (!CanCollect()) return false;
  Player& player = Player::Instance();
  player.last_daily_credits = DateTimeCheat::UtcNow();
  player.last_daily_amount = getBonus() * times;
  ++player.bonuses_collected;
  PlayerScore::OnCollectBonus({nullptr, "OnCollectBonus", {{"amount", player.last_daily_amount}}});
  player.SaveState(true);
  SetUpState();
  SchedulePushNotifications();
  return true;
}

void BonusCollect::SchedulePushNotifications() {
  constexpr int kBonusCredits = 1;  // the type of these reminders
  TimeSpan interval = TimeSpan::Seconds(Economy::getPeriodicIntervalSeconds());
  DateTime next = DateTimeCheat::UtcNow() + TimeSpan::Seconds(5);
  ServiceSlots::CancelLocalNotifications(kBonusCredits);
  for (int i = 0; i < 2; ++i) {
    next = next + interval;
    ServiceSlots::PostLocalNotification(kBonusCredits, next, {{"notification_type", "1"}});
  }
}

void BonusCollect::ResetState() {
  Player::Instance().last_daily_credits = DateTimeCheat::UtcNow() - TimeSpan::Hours(64);
  Player::Instance().SaveState(true);
  SetUpState();
}

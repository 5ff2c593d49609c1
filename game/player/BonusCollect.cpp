/*
 * Decides when the periodic credit bonus is ready, pays it and starts the next wait. It all hangs
 * on the player's last_daily_credits: CalculateTime measures from it and Collect moves it to now.
 * The state is only a snapshot, so whatever changes that time calls SetUpState afterwards.
 */
#include "game/player/BonusCollect.h"

#include "game/app/time/GameClock.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/phone/SpecialsManager.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/storage/DaysAndMoments.h"
#include "game/tracking/Events.h"

int BonusCollect::CalculateBonus(bool forAnalytics) {
  if (forAnalytics && Economy::periodicCreditBonus < 1) return 0;
  return Economy::periodicCreditBonus *
         (SpecialsManager::IsActive(SpecialsManager::double_bonus_collect) ? 2 : 1);
}

double BonusCollect::CalculateTime() {
  Moment::Limit(Player::Instance().last_daily_credits);
  TimeSpan passed = GameClock::UtcNow() - Player::Instance().last_daily_credits;
  return passed.TotalSeconds() - Economy::getPeriodicIntervalSeconds();
}

void BonusCollect::SetUpState() { state = CanCollect() ? COLLECT_STATE : TIMER_STATE; }

bool BonusCollect::Collect(int times) {
  if (!CanCollect()) return false;
  Player& player = Player::Instance();
  // Moved before SetUpState, which would otherwise still find the bonus ready.
  player.last_daily_credits = GameClock::UtcNow();
  player.last_daily_amount = getBonus() * times;
  ++player.bonuses_collected;
  PlayerScore::AddCredits(player.last_daily_amount, 0.6f, false, false, Events::DO_NOT_TRACK);
  player.SaveState(true);
  SetUpState();
  SchedulePushNotifications();
  return true;
}

void BonusCollect::SchedulePushNotifications() {
  TimeSpan interval = TimeSpan::Seconds(Economy::getPeriodicIntervalSeconds());
  // With a wait of 14400 seconds the two notifications come after 14405 and 28805 seconds, a
  // little later than the bonus itself.
  DateTime next = GameClock::UtcNow() + TimeSpan::Seconds(5);
  LocalNotificationsPlugin::KillNotification(NotificationType::BONUS_CREDITS);
  for (int i = 0; i < 2; ++i) {
    next = next + interval;
    LocalNotificationsPlugin::PostNotification(NotificationType::BONUS_CREDITS, next, {},
                                               Json::MakeMap({{"notification_type", "1"}}));
  }
}

void BonusCollect::ResetState() {
  // Far longer than the default wait of 4 hours. A variant that pays no bonus still ends up in the
  // timer state.
  Player::Instance().last_daily_credits = GameClock::UtcNow() - TimeSpan::Hours(64);
  Player::Instance().SaveState(true);
  SetUpState();
}

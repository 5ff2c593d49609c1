#include "game/player/SettingsManager.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/player/Player.h"
#include "game/storage/KnobsModel.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(SettingsManager, Component)

bool SettingsManager::CanShowContactUsBtn() {
  const Player& player = Player::Instance();
  TimeSpan since = DateTimeCheat::Today() - SystemClock::ToLocal(player.last_purchase).Date();
  return !player.isTroll && player.total_purchased > 0 &&
         since.Days() < KnobsModel::LapsedPurchaserDaysHideCSBtn();
}

void SettingsManager::MadePurchase() { NotificationCenter::PostNotification(this, PurchaseMade); }

#include "game/player/SettingsManager.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/player/Player.h"
#include "game/storage/DaysAndMoments.h"
#include "game/storage/KnobsModel.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(SettingsManager, Component)

bool SettingsManager::CanShowContactUsBtn() {
  const Player& player = Player::Instance();
  const int days = Day::Today() - Day::Of(player.last_purchase);
  return !player.isTroll && player.total_purchased > 0 &&
         days < KnobsModel::LapsedPurchaserDaysHideCSBtn();
}

void SettingsManager::MadePurchase() { NotificationCenter::PostNotification(this, PurchaseMade); }

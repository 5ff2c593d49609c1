#include "game/services/promotion/InstallRecapture.h"

#include "game/ads/InterstitialAdsManager.h"
#include "game/app/ServiceSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/time/GameClock.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/player/Player.h"
#include "game/storage/KnobsModel.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(InstallRecapture, Component)
void InstallRecapture::Describe(ClassTable<InstallRecapture>& t) {
  t.Call(kDataReady, &InstallRecapture::OnDataReady);
}

void InstallRecapture::OnCreated() {
  Owner()->KeepAcrossLoads();
  NotificationCenter::AddObserver(this, kDataReady);
  OnDataReady();
}

void InstallRecapture::OnDataReady() {
  JsonDictionary notice = KnobsModel::getInstallRecapture().getJsonDictionary("notification");
  if (notice.IsNone()) return;
  isFeatureEnabled = notice.getBool("enable");
  levelThreshold = notice.getInt("level");
  urlImage = notice.getString("image");
  urlStore = notice.getString("url");
  message = notice.getString("message");
  NotificationCenter::RemoveObserver(this, kDataReady);
}

void InstallRecapture::OnAppPause(bool paused) {
  if (paused && !ServiceSlots::InPurchaseIntent() &&
      !InterstitialAdsManager::ShowingVideoOrInterstitial) {
    TryPost();
  }
}

void InstallRecapture::TryPost() {
  if (!isFeatureEnabled || notifBlasted || Player::Instance().level() > levelThreshold) return;
  notifBlasted = true;
  const DateTime soon = GameClock::UtcNow() + TimeSpan::Seconds(5);
  LocalNotificationsPlugin::PostNotif({.type = NotificationType::INSTALL_RECAPTURE,
                                       .when = soon,
                                       .until = soon + LocalNotificationsPlugin::kMoment,
                                       .message = message,
                                       .extraData = Json::MakeMap({{"url", urlStore}}),
                                       .image = urlImage});
}

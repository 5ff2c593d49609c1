/*
 * Builds the text of a debug window from the state of the screen, the ad networks and the player.
 * Each function reads its values at the moment of the call and returns a finished piece, with
 * colour tags for the label; getAdsInfoWindowString joins them. Nothing is stored or changed.
 * AdsManager has to exist before the video and no-ads parts are asked for.
 */
#include "game/services/ads/AdsInfo.h"

#include "core/Text.h"
#include "game/ads/AdsManager.h"
#include "game/ads/AdsNonBuyerScore.h"
#include "game/ads/AdsUIController.h"
#include "game/app/config/CompanyDevices.h"
#include "game/player/Player.h"
#include "game/tracking/PluginObserver.h"
#include "runtime/Preferences.h"
#include "runtime/widgets/SceneView.h"

namespace AdsInfo {

std::string ScreenInfo() {
  const Vec2 size = SceneView::Size();
  // AR is width over height, to three decimals: 1920 by 1080 gives 1.778.
  return Format("{0}x{1} <color=#999999>AR: {2:n3}</color>", {size.x, size.y, size.x / size.y});
}

std::string AdsVideos() {
  using PluginObserverManager::ObserverType;
  std::string text = "Ad Networks Status\n";
  for (const auto& [name, status] : PluginObserverManager::Status(ObserverType::AdNetwork)) {
    // An empty status stands for no trouble reported.
    text += Str("\n", name, ": ", status.empty() ? "Working correctly" : status, "\n");
  }
  return Str(text, "\n\nNon Buyer Score: ", AdsNonBuyerScore::Score());
}

std::string VideoAdInfo() {
  return Str("<color=#44ffff>%%%%%%% VIDEOS INFO %%%%%%%</color> \n",
             " AdsManager.Instance.VideoEnabled(): ", AdsManager::Instance()->VideoEnabled(),
             " ... \n ***** AdsManager.Instance.PlayerIsPurchaser(): ",
             AdsManager::PlayerIsPurchaser(), "\n");
}

std::string AdInfo() {
  // Both tests are negated, as the labels say, so true means not a purchaser and not a low-end
  // device.
  return Str("<color=#44ffff>####### ADS INFO #######</color> \n",
             "  !AdsManager.Instance.PlayerIsPurchaser() ", !AdsManager::PlayerIsPurchaser(),
             "\n  !AllowedDevices.isLowEndDevice() ", !CompanyDevices::isLowEndDevice(),
             "\nApp.Player.TotalPurchase: ", Player::Instance().total_purchased, "\n");
}

std::string NoAdsInfo() {
  const AdsManager& ads = *AdsManager::Instance();
  return Format(
      "<color=#44ffff>##### REMOVE ADS INFO ######</color> \n\tPricePoint: {0}"
      "\t  Spins: {1}/{2}\n\t  Cooldown Days: {3} LastSeen: {4}",
      {ads.RemoveAdsPricePoint(), Preferences::GetInt("noads_spin_count"), ads.SpinsToShowNoAds(),
       ads.CooldownDaysToShowNoAds(), AdsUIController::NoAdsLastSeen().ToText()});
}

std::string getAdsInfoWindowString() {
  std::string text;
  // The order here is the order in the window. A new part needs the same signature, since the list
  // takes one type for all.
  for (auto part : {ScreenInfo, AdsVideos, VideoAdInfo, AdInfo, NoAdsInfo}) text += part() + "\n";
  return text;
}

}  // namespace AdsInfo

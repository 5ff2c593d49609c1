// The staff's page for adverts.
#include "core/Text.h"
#include "game/ads/AdsNonBuyerScore.h"
#include "game/ads/AdsUIController.h"
#include "game/ads/InterstitialAdsManager.h"
#include "game/player/Player.h"
#include "game/services/ads/NoAdsPopup.h"
#include "game/staff/StaffPage.h"

namespace {

void NudgeScore(int by) {
  AdsNonBuyerScore::HackEnabled = true;
  AdsNonBuyerScore::SetScore(AdsNonBuyerScore::Score() + by);
  AdsNonBuyerScore::HackEnabled = false;
}

std::string getAdsInfoWindowString() {
  const AdsManager& ads = *AdsManager::Instance();
  std::string text = "Ad Networks Status\n";
  using PluginObserverManager::ObserverType;
  for (const auto& [name, status] : PluginObserverManager::Status(ObserverType::AdNetwork)) {
    text += Str("\n", name, ": ", status, "\n");
  }
  text += Str(
      "\n\nNon Buyer Score: ", AdsNonBuyerScore::Score(),
      "\n%%%%%%% VIDEOS INFO %%%%%%%\n AdsManager.Instance.VideoEnabled(): ", ads.VideoEnabled(),
      "\n ***** AdsManager.Instance.PlayerIsPurchaser(): ", ads.PlayerIsPurchaser(),
      "\n\n####### ADS INFO #######\nApp.Player.TotalPurchase: ",
      Player::Instance().total_purchased,
      "\n\n##### REMOVE ADS INFO ######\n\tPricePoint: ", ads.RemoveAdsPricePoint());
  if (const AdsUIController* offer = AdsUIController::Instance()) {
    text += Format("\t  Spins: {0}/{1}\n\t  Cooldown Days: {2} LastSeen: {3}\n",
                   {offer->SpinsCount(), ads.SpinsToShowNoAds(), ads.CooldownDaysToShowNoAds(),
                    offer->NoAdsLastSeen().ToText()});
  }
  return text;
}

void AddInterstitialRows(StaffPage& page) {
  using Scheduler = InterstitialAdsManager;
  page.Toggle(
      "Display Extra Debug Logs",
      [] { return Scheduler::Instance() && Scheduler::Instance()->ExtraDebugLogs; },
      [](bool on) {
        if (Scheduler::Instance())
          Scheduler::Instance()->ExtraDebugLogs = on;
        else
          StaffSlots::DisplayMessage("InterstitialAdsManager is not present.", 3);
      });
  int place = 0;
  auto show = [&](const char* label, auto read) {
    page.Value(label, [read] { return Str(read()); }).Sort(++place);
  };
  show("Player Can See Spins Interstitial", Scheduler::CanShowAdOnSpins);
  show("Player Can See Idle Interstitial", Scheduler::CanShowAdOnIdle);
  show("Spins To Show Interstitial", Scheduler::SpinsToShowInterstitial);
  show("Idle Minutes To Show Interstitial", Scheduler::IdleMinutesToShowInterstitial);
}

void ShowTestSuite() {
  ApplovinMaxPlugin* plugin = ApplovinMaxPlugin::Instance();
  if (!plugin) return;
  plugin->ShowAdMediationSuite();  // where the network is told to fail
  StaffSlots::HidePanel();
}

const StaffOptions adsOptions("DebugOptions_Ads", [](StaffPage& page) {
  page.Title("Ads").ListedUnder("QA Hacks", 13);
  page.Category("Non-Buyer Score");
  page.Value("current", [] { return Str(AdsNonBuyerScore::Score()); });
  page.Button("+10", [] { NudgeScore(10); });
  page.Button("-10", [] { NudgeScore(-10); });
  page.Category("Debug HUDs");
  page.Button("Debug Ad Info",
              [] { StaffSlots::ShowHud("Debug Ad Info", getAdsInfoWindowString, true); });
  page.Category("Ads");
  page.Button("Show Mediation Test Suite", ShowTestSuite).Sort(1201);
  page.Button("Show No Ads Popup", [] { NoAdsPopup::Show(NoAdsPopup::SourceContext::None, 2); });
  page.Category("Interstitial");
  AddInterstitialRows(page);
});

}  // namespace

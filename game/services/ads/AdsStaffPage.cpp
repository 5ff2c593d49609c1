// The staff's page for adverts.
#include "core/Text.h"
#include "game/ads/AdsNonBuyerScore.h"
#include "game/ads/InterstitialAdsManager.h"
#include "game/services/ads/AdsInfo.h"
#include "game/services/ads/NoAdsPopup.h"
#include "game/staff/HudRow.h"

namespace {

// The flag is up for this one write and down again straight after, so scores set elsewhere aren't
// treated as hacks. The step is relative: from 40, -10 asks for 30.
void NudgeScore(int by) {
  AdsNonBuyerScore::HackEnabled = true;
  AdsNonBuyerScore::SetScore(AdsNonBuyerScore::Score() + by);
  AdsNonBuyerScore::HackEnabled = false;
}

void AddInterstitialRows(StaffPage& page) {
  using Scheduler = InterstitialAdsManager;
  // The scheduler may be absent. The toggle then reads as off, and switching it brings a message
  // instead.
  page.Toggle(
      "Display Extra Debug Logs",
      [] { return Scheduler::Instance() && Scheduler::Instance()->ExtraDebugLogs; },
      [](bool on) {
        if (Scheduler::Instance())
          Scheduler::Instance()->ExtraDebugLogs = on;
        else
          StaffSlots::DisplayMessage("InterstitialAdsManager is not present.", 3);
      });
  // Numbers the rows in the order of the calls below, from 1 to 4. Each row keeps its own copy of
  // read, as it is used after this function has returned.
  int place = 0;
  auto show = [&](const char* label, auto read) {
    page.Value(label, [read] { return Str(read()); }).Sort(++place);
  };
  show("Player Can See Spins Interstitial", Scheduler::CanShowAdOnSpins);
  show("Player Can See Idle Interstitial", Scheduler::CanShowAdOnIdle);
  show("Spins To Show Interstitial", Scheduler::SpinsToShowInterstitial);
  show("Idle Minutes To Show Interstitial", Scheduler::IdleMinutesToShowInterstitial);
}

// The staff panel is hidden only if the suite was opened; without the plugin it stays.
void ShowTestSuite() {
  ApplovinMaxPlugin* plugin = ApplovinMaxPlugin::Instance();
  if (!plugin) return;
  plugin->ShowAdMediationSuite();  // where the network is told to fail
  StaffSlots::HidePanel();
}

// Nothing refers to this constant: its construction at start-up is what hands in the page.
const StaffOptions adsOptions("DebugOptions_Ads", [](StaffPage& page) {
  page.Title("Ads").ListedUnder("QA Hacks", 13);
  page.Category("Non-Buyer Score");
  page.Value("current", [] { return Str(AdsNonBuyerScore::Score()); });
  page.Button("+10", [] { NudgeScore(10); });
  page.Button("-10", [] { NudgeScore(-10); });
  page.Category("Debug HUDs");
  AddHud(page, "Debug Ad Info", AdsInfo::getAdsInfoWindowString);
  page.Category("Ads");
  page.Button("Show Mediation Test Suite", ShowTestSuite).Sort(1201);
  // With no source, closing the popup doesn't bring up the settings.
  page.Button("Show No Ads Popup", [] { NoAdsPopup::Show(NoAdsPopup::SourceContext::None, 2); });
  page.Category("Interstitial");
  AddInterstitialRows(page);
});

}  // namespace

/*
 * Shows and hides the banner and counts spins towards the offer to buy the adverts off. Scene
 * loads, store notices and purchases lead to ShowBanner or RemoveBanner, and each change of state
 * goes through SetBannerState, which tells listeners and the notification centre. Finished spins
 * go to OnSpinEnded, whose count is stored and starts over once the offer has been shown.
 */
#include "game/ads/AdsUIController.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/ads/AdsSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/GameClock.h"
#include "game/storage/DaysAndMoments.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(AdsUIController, Component)
void AdsUIController::Describe(ClassTable<AdsUIController>& t) {
  using C = AdsUIController;
  t.Call(kStoreOpened, &C::HideBanner).Call(kStoreClose, &C::ResumeBanner);
  // CallLater and CancelCall find the methods by these texts, so both places must use the same
  // ones.
  t.Call("ShowBanner", &C::ShowBanner).Call("HideBanner", &C::HideBanner);
  t.Call(kSpinEnded, &C::OnSpinEnded).Call(kPurchaseCompleted, &C::AdControlVideoWatched);
}

static constexpr float kBannerDelay = 2;
static constexpr StoredMoment kNoAdsLastSeen("noads_last_seen", StoredMoment::Before::UnixSeconds);

void AdsUIController::InitSceneSingleton() {
  ApplovinMaxPlugin* plugin = ApplovinMaxPlugin::Instance();
  if (!plugin) return;
  // The plugin is kept across loads and may outlive this object; the Ref then tests false and the
  // call is dropped.
  plugin->BannerAdsStateChanged = [self = Ref<AdsUIController>(this)](bool showing) {
    if (self) self->SetBannerState(showing);
  };
  Scenes::OnLoaded().Add(this, [this](const std::string&) { OnSceneLoaded(); });
  NotificationCenter::AddObserver(this, kStoreOpened);
  NotificationCenter::AddObserver(this, kStoreClose);
  NotificationCenter::AddObserver(this, kPurchaseCompleted);
  // Someone who buys later stays subscribed, but CanShowNoAdsOnSpins turns them away.
  if (!AdsManager::PlayerIsPurchaser()) NotificationCenter::AddObserver(this, kSpinEnded);
  spinsCount = Preferences::GetInt("noads_spin_count");
  Log::Info(Str("AdsUIController NoAdsPopup spins:", spinsCount,
                " lastSeen: ", NoAdsLastSeen().ToText()));
}

bool AdsUIController::ShowIncentivizedVideo(MaxVideoAdTag tag) {
  ApplovinMaxPlugin* plugin = ApplovinMaxPlugin::Instance();
  return plugin && VideoAdsAllowed() && plugin->ShowVideo(tag);
}

// --- the banner

void AdsUIController::OnSceneLoaded() {
  if (GameLevelLoadLogic::InGame() && AdsAllowed())
    CallLater("ShowBanner", kBannerDelay);
  else
    CallLater("HideBanner", 0);
}

void AdsUIController::ResumeBanner() {
  if (!isBannerShowing && GameLevelLoadLogic::InGame() && AdsAllowed()) {
    CallLater("ShowBanner", kBannerDelay);
  }
}

void AdsUIController::ShowBanner() {
  ApplovinMaxPlugin* plugin = ApplovinMaxPlugin::Instance();
  // Asked again, because the player may have left the machine or begun a cooldown during the two
  // seconds.
  if (plugin && GameLevelLoadLogic::InGame() && AdsAllowed()) plugin->ShowBanner();
}

void AdsUIController::HideBanner() {
  // Comes before the test, since isBannerShowing is still false while a banner is waiting.
  CancelCall("ShowBanner");  // one that is on its way, too
  if (isBannerShowing) RemoveBanner();
}

// An award can end the adverts at any moment.
void AdsUIController::OnFrame() {
  if (isBannerShowing && AdsManager::PlayerIsPurchaser()) HideBanner();
}

void AdsUIController::AdControlVideoWatched() {
  if (!AdsAllowed()) RemoveBanner();
}

void AdsUIController::RemoveBanner() {
  if (ApplovinMaxPlugin* plugin = ApplovinMaxPlugin::Instance()) plugin->HideBanner(false);
  // The plugin's HideBanner doesn't call BannerAdsStateChanged, so the new state is announced from
  // here.
  SetBannerState(false);
}

void AdsUIController::SetBannerState(bool showing) {
  isBannerShowing = showing;
  OnBannerChanged.Emit(showing);
  NotificationCenter::PostNotification(this, kBannerChanged, showing);
}

// --- the offer

DateTime AdsUIController::NoAdsLastSeen() { return kNoAdsLastSeen.Get(); }

bool AdsUIController::CanShowNoAdsOnSpins() const {
  const AdsManager& ads = *AdsManager::Instance();
  return !ads.PlayerIsPurchaser() && (ads.InterstitialEnabled() || ads.BannerEnabled()) &&
         !Moment::IsRecent(NoAdsLastSeen(), TimeSpan::Days(ads.CooldownDaysToShowNoAds())) &&
         RemoveAdsSlots::GetDefaultPackage();
}

void AdsUIController::OnSpinEnded() {
  // Spins count only while the offer could be made, so none are saved up during its cooldown.
  if (!CanShowNoAdsOnSpins() || !AdsSlots::IsSpinReallyOver()) return;
  CountSpins(spinsCount + 1);
  if (spinsCount < AdsManager::Instance()->SpinsToShowNoAds()) return;
  AdsSlots::CancelAutoSpin();
  // The count isn't reset here: if the window never comes, the next finished spin tries again.
  AdsSlots::ShowBetweenSpins([] { Instance()->ShowNoAdsPopup(); });
}

void AdsUIController::CountSpins(int count) {
  spinsCount = count;
  Preferences::Set("noads_spin_count", spinsCount);
  Preferences::Save();
}

void AdsUIController::ShowNoAdsPopup() {
  AdsSlots::ShowNoAdsPopupFromMachine();
  // Both conditions start over: with the starting settings, 7 days must pass and then 100 spins be
  // counted.
  kNoAdsLastSeen.SetNow();
  CountSpins(0);
}

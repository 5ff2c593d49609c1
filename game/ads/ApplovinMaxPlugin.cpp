/*
 * Loads and shows rewarded videos, interstitials and banners through the ad network, with a bid
 * from a partner first where one is set up. Initialization starts both, and SetUp then connects
 * each format's events to loading, retrying, rewards and click tracking. Load offers the request
 * to AmazonMaxPlugin and goes to the network itself only if that declines. Full-screen adverts
 * share Show, which marks the coming pause and plans a reminder; the banner has its own path. The
 * tags of the current adverts are remembered from showing until a click is tracked.
 */
#include "game/ads/ApplovinMaxPlugin.h"

#include <cmath>
#include <exception>
#include <utility>

#include "core/EnumTable.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/ads/InterstitialAdsManager.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "game/player/Player.h"
#include "game/tracking/SdkVersionsTracker.h"
#include "game/tracking/TrackerManager.h"
#include "game/tracking/TrackingComponent.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(ApplovinMaxPlugin, Component)

namespace {

constexpr const char* kTimesSeen = "times_seen_rewarded_video";
constexpr const char* kTimesClicked = "times_ad_clicked";

// Their names in the app's listing.
constexpr EnumTable<AdFormat, const char*> kAdUnits{
    {AdFormat::Rewarded, "rewardedVideAdUnitId"},
    {AdFormat::Interstitial, "interstitialAdUnitId"},
    {AdFormat::Banner, "bannerAdUnitId"}};
constexpr EnumTable<AdFormat, const char*> kBidSlots{
    {AdFormat::Rewarded, "apsRewardedVideoSlotId"},
    {AdFormat::Interstitial, "apsInterstitialVideoSlotId"},
    {AdFormat::Banner, "apsBannerSlotId"}};

std::string Listed(const char* key) {
  return AppConfigs::Get().appConfig.Free_Android[key].AsText();
}

using Milestone = std::pair<int, const char*>;

// The count rises by one at a time, so comparing for equality sends each milestone once: going
// from 4 to 5 sends the one for 5, and 6 sends none.
void CountAndTrack(const char* counter, const char* event,
                   std::initializer_list<Milestone> milestones) {
  int count = Preferences::GetInt(counter) + 1;
  Preferences::Set(counter, count);
  Preferences::Save();
  TrackerManager::track(event);
  for (const auto& [at, milestone] : milestones) {
    if (at == count) TrackerManager::track(milestone);
  }
}

}  // namespace

// --- the bidding partner

void AmazonMaxPlugin::Initialize(BidPartner* partner, AdNetwork* network) {
  std::string appId = Listed("apsAppId");
  if (appId.empty()) return;
  partner->Initialize(appId);
  partner->mediator = "MAX";
  partner->logging = partner->testMode = CompanyDevices::CompanyDevice();
  partner_ = partner;
  network_ = network;
}

// True means that the partner's answer will start the load; after false the caller must load the
// advert itself. Videos and interstitials bid only once, banners each time.
bool AmazonMaxPlugin::Request(AdFormat format, const std::string& adUnit) {
  bool isBanner = format == AdFormat::Banner;
  std::string slot = Listed(kBidSlots[format]);
  if (!IsInitialized() || slot.empty()) return false;
  // Comes after the slot check, so a format turned down there isn't marked as having had its bid.
  if (std::exchange(wasRequested_[static_cast<int>(format)], true) && !isBanner) return false;

  // Serves a bid and a failure alike: both end in a load, otherwise a failed bid would leave no
  // advert, the caller having been told true. The ad unit is copied because the answer comes after
  // Request has returned.
  auto loadWith = [&](const char* key) {
    return [network = network_, format, adUnit, key](const Json& answer) {
      network->SetLocalExtraParameter(format, key, answer);
      format == AdFormat::Banner ? network->CreateBanner(adUnit) : network->Load(format, adUnit);
    };
  };
  // Ends an earlier banner bid, whose answer would create the banner a second time.
  if (isBanner) partner_->Stop(bannerAdRequest);
  RoutineHandle request =
      partner_->Bid({320, isBanner ? 50 : 480, slot, loadWith("amazon_ad_response"),
                     loadWith("amazon_ad_error")});
  if (isBanner) bannerAdRequest = request;
  return true;
}

// --- the start

void ApplovinMaxPlugin::InitSceneSingleton() {
  Owner()->KeepAcrossLoads();
  InitializeMediation();
}

Routine ApplovinMaxPlugin::Initialization() {
  co_await Seconds(3);
  // Nothing is awaited between this check and setting the flag, so two runs of the routine can't
  // both start the network.
  if (initialized || DeviceIdPlugin::IsEmulator()) co_return;
  try {
    // Bids are an extra: if the partner throws, the network is started all the same.
    amazonMaxPlugin.Initialize(Get<BidPartner>(), &Network());
  } catch (const std::exception&) {
    Log::Error("Crashed initializing APS. Defaulting to Applovin.");
  }
  // Subscribed before the start, so the event can't be missed however soon it comes.
  Network().initialized.Add(this, [this] { OnSDKInitialized(); });
  Network().Initialize(AppConfigs::Get().appConfig.APPLOVIN_SDK_KEY);
  initialized = true;
}

// Links that wait are dispatched as soon as the analytics run.
void ApplovinMaxPlugin::OnSDKInitialized() {
  TrackerManager::InitializeTrackers();
  NotificationCenter::PostNotification(
      this, kAdSdkInitialized,
      {{"version", std::string(AdNetwork::kVersion)},
       {"networks", Json::MakeMap({{pluginName(), AdNetwork::kVersion}})}});
  // Spread out in time: interstitials after 2 seconds, videos after 5, the banner after 10.
  Start(SetUp(AdFormat::Interstitial, 2));
  Start(SetUp(AdFormat::Banner, 10));
  Start(SetUp(AdFormat::Rewarded, 5));
}

Routine ApplovinMaxPlugin::SetUp(AdFormat format, float delay) {
  co_await Seconds(delay);
  using Unit = const std::string&;
  AdNetwork::Events& on = Network().On(format);
  on.clicked.Add(this, [this, format](Unit unit) { OnClicked(format, unit); });
  if (format == AdFormat::Banner) {
    on.loaded.Add(this, [](Unit) { TrackerManager::track(Events::AD_SEEN_ALL); });
    co_return;
  }
  auto onEnded = [this, format](Unit) {
    // Sent at every end of a video, but it counts only if no reward came first, since OnRewarded
    // has then used up the result that was owed.
    if (format == AdFormat::Rewarded) ReportVideo(false);
    Load(format);
  };
  on.hidden.Add(this, onEnded);
  on.displayFailed.Add(this, onEnded);
  on.loadFailed.Add(this, [this, format](Unit) { Start(LoadLater(format)); });
  // Asked for once the handlers are in place, so that a failed load is retried. No interstitial is
  // loaded here; CheckInterstitialAvailable sees to that.
  if (format == AdFormat::Rewarded) {
    on.rewarded.Add(this, [this](Unit) { OnRewarded(); });
    LoadRewardedVideo();
  }
}

// --- loading and showing

void ApplovinMaxPlugin::Load(AdFormat format) {
  std::string adUnit = Listed(kAdUnits[format]);
  if (!initialized || amazonMaxPlugin.Request(format, adUnit)) return;
  format == AdFormat::Banner ? Network().CreateBanner(adUnit) : Network().Load(format, adUnit);
}

Routine ApplovinMaxPlugin::LoadLater(AdFormat format) {
  co_await Seconds(RetryLoadAd);
  Load(format);
}

void ApplovinMaxPlugin::Show(AdFormat format) {
  // Both marks are set before the network shows anything, so that a pause caused by the advert
  // already finds them.
  TrackingComponent::CurrentIntent = AppPauseIntent::Ads;
  InterstitialAdsManager::ShowingVideoOrInterstitial = true;
  SetPushNotifications();
  Network().Show(format);
  TrackerManager::track(Events::AD_SEEN_ALL);
}

// For the player whom the advert has lured away.
void ApplovinMaxPlugin::SetPushNotifications() {
  // The old reminder goes first, so a second advert moves the five minutes on instead of adding
  // another.
  LocalNotificationsPlugin::KillNotification(NotificationType::AD_CLICK_RECAPTURE);
  LocalNotificationsPlugin::Request reminder{};
  reminder.type = NotificationType::AD_CLICK_RECAPTURE;
  reminder.when = GameClock::UtcNow() + TimeSpan::Minutes(5);
  reminder.until = reminder.when + LocalNotificationsPlugin::kMoment;
  reminder.message = Localization::Localize("ad_click_recapture_notification");
  reminder.applyOfficeHours = false;
  reminder.extraData = Json::MakeMap({{"notification_type", "postad"}});
  LocalNotificationsPlugin::PostNotif(reminder);
}

void ApplovinMaxPlugin::OnAppPause(bool paused) {
  // A player who is back after three minutes is spared the reminder.
  if (!paused) LocalNotificationsPlugin::KillNotification(NotificationType::AD_CLICK_RECAPTURE);
}

// --- videos

bool ApplovinMaxPlugin::IsVideoAvailable() const {
  return !hack_noVideoAdsAvailable && Network().IsReady(AdFormat::Rewarded);
}

bool ApplovinMaxPlugin::ShowVideo(MaxVideoAdTag tag) {
  // Leaves before the tag and the owed result are touched, as they belong to the advert on screen.
  if (Network().IsShowing()) return false;
  bool isReady = Network().IsReady(AdFormat::Rewarded);
  currentVideoAdTag = isReady ? tag : MaxVideoAdTag::none;
  // Set before Show, so that a video which fails at once still reports false to whoever asked for
  // it.
  owesVideoResult_ = isReady;
  if (isReady)
    Show(AdFormat::Rewarded);
  else if (!Network().On(AdFormat::Rewarded).rewarded.Empty())  // else the set-up will load one
    LoadRewardedVideo();
  return isReady;
}

void ApplovinMaxPlugin::ReportVideo(bool rewarded) {
  // The debt is cleared before the callback runs: each video answers at most once, and a callback
  // that starts another video keeps the new debt.
  if (std::exchange(owesVideoResult_, false) && IncentivizedVideoCallback) {
    IncentivizedVideoCallback(rewarded);
  }
}

void ApplovinMaxPlugin::OnRewarded() {
  using namespace Events;
  ReportVideo(true);
  TrackerManager::track(AD_SEEN_REWARDED_VIDEO);
  CountAndTrack(kTimesSeen, REWARDED_VIDEO,
                {{5, REWARDED_VIDEO_05},
                 {10, REWARDED_VIDEO_10},
                 {15, REWARDED_VIDEO_15},
                 {20, REWARDED_VIDEO_20},
                 {25, REWARDED_VIDEO_25}});
}

// --- interstitials

bool ApplovinMaxPlugin::CheckInterstitialAvailable() {
  if (DeviceIdPlugin::IsEmulator() || Network().IsShowing()) return false;
  if (Network().IsReady(AdFormat::Interstitial)) return true;
  // Too late for this occasion, but it may be ready for the next.
  LoadInterstitial();
  return false;
}

bool ApplovinMaxPlugin::ShowInterstitial(InterstitialContext context, MaxInterstitialTag tag) {
  // The policy is asked first, so no interstitial is loaded for a player who may not see one.
  if (!AdsManager::Instance()->InterstitialEnabled(context) || !CheckInterstitialAvailable()) {
    return false;
  }
  currInterstitialsTag = tag;
  ++Player::Instance().adsCount;
  Show(AdFormat::Interstitial);
  TrackerManager::track(Events::AD_SEEN_INTERSTITIAL);
  return true;
}

// --- the banner

bool ApplovinMaxPlugin::ShowBanner() {
  if (!AdsManager::Instance()->BannerEnabled()) return false;
  bannerDimenions = {0, 0, 0, AdNetwork::kBannerShare * SceneView::Size().y};
  // Told after the dimensions are set, so a listener that makes room can already read the height.
  if (BannerAdsStateChanged) BannerAdsStateChanged(true);
  if (!std::exchange(bannersFetched, true)) Start(FetchBanner());
  Network().ShowBanner();
  return true;
}

// A link may lead into a machine before the network has started.
Routine ApplovinMaxPlugin::FetchBanner() {
  // Load does nothing before the start, and bannersFetched is already set; without the wait the
  // banner would never be requested.
  co_await Until([this] { return initialized; });
  Load(AdFormat::Banner);
}

void ApplovinMaxPlugin::HideBanner(bool destroy) {
  if (DeviceIdPlugin::IsEmulator()) return;
  destroy ? Network().DestroyBanner() : Network().HideBanner();
}

bool ApplovinMaxPlugin::IsTablet(Vec2 pixels, float dotsPerInch) {
  // Compares the diagonal with 6.5 inches: 1200 by 1920 pixels at 320 dots per inch give about
  // 2264 against 2080, a tablet; 1080 by 1920 at 480 give about 2203 against 3120, a phone.
  return std::hypot(pixels.x, pixels.y) >= 6.5f * dotsPerInch;
}

// --- taps

int ApplovinMaxPlugin::TimesSeenRewardVideo() { return Preferences::GetInt(kTimesSeen); }
int ApplovinMaxPlugin::TimesAdClicked() { return Preferences::GetInt(kTimesClicked); }

void ApplovinMaxPlugin::OnClicked(AdFormat format, const std::string& adUnit) {
  using namespace Events;
  // Needs no Save of its own, as CountAndTrack saves right after.
  if (Player::Instance().total_purchased <= 0) Preferences::Set("altPayer", 1);
  CountAndTrack(kTimesClicked, AD_CLICKED_ADJUST,
                {{5, AD_CLICKED_05},
                 {10, AD_CLICKED_10},
                 {15, AD_CLICKED_15},
                 {20, AD_CLICKED_20},
                 {30, AD_CLICKED_30}});
  Json click = Json::MakeMap({{"TYPE", EnumName(format)}, {"tag", adUnit}});
  if (format == AdFormat::Banner) {
    AdsManager::AppendBannerClickTrackingInfo(click);
  } else {
    // The tag is the one stored when the advert was shown; a banner has none and names its scene
    // instead.
    std::string tag =
        format == AdFormat::Rewarded ? EnumName(currentVideoAdTag) : EnumName(currInterstitialsTag);
    click.Set("Entry Point", Replace(tag, "_", " "));
  }
  TrackerManager::track(AD_CLICKED, click);
}

// --- for the staff

void ApplovinMaxPlugin::ShowAdMediationSuite() {
  if (CompanyDevices::CompanyDevice()) Network().ShowMediationDebugger();
}

PluginObserverManager::ObserverType ApplovinMaxPlugin::getType() const {
  return PluginObserverManager::ObserverType::AdNetwork;
}

std::string ApplovinMaxPlugin::errorMessage() const {
  if (isWorking()) return "Working correctly";
  // Two kinds of trouble are told apart: a started network names its fault, any other is reported
  // as not started.
  return isInitialized() ? "Told to fail: " + EnumName(Network().fault) : "Not started";
}

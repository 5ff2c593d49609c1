#pragma once
// The only one who talks to the ad network (platform/ads): starts it, keeps adverts loaded, shows
// them, and reports what was seen and tapped. Features ask BonusVideoController for their videos.
#include <functional>
#include <string>

#include "game/ads/AdsManager.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/tracking/PluginObserver.h"
#include "platform/ads/AdNetwork.h"

NAMED_ENUM(MaxVideoAdTag, none, rewarded_purchase_fail, FREE_Button_Lobby_Video_Ad_Reward,
           Rewarded_Ad_OOC_FTUX, Rewarded_Ad_OOC_Whale, Rewarded_Ad_OOC_Purchaser,
           Rewarded_Ad_OOC_Non_Purchaser, Rewarded_Ad_OOC_Video_Ad, Rewarded_Ad_Gameplay_Button,
           Rewarded_Ad_FREE_Gameplay_Button, Rewarded_Ad_Bonus_Menu_Button,
           Rewarded_Ad_Adventure_Button, Rewarded_Ad_Lobby_Leave_Store,
           Rewarded_Ad_Gameplay_Leave_Store, Rewarded_Ad_Adventure_Leave_Store,
           Rewarded_Ad_Fantasy_Map_Leave_Store, Rewarded_Ad_Machine_Popup_Button,
           Rewarded_Ad_Daily_Goals_Button, Rewarded_Ad_Level_Up_Button,
           Rewarded_Ad_GM_Jackpot_Spins, Rewarded_Ad_Activate_Power_Play)
NAMED_ENUM(MaxInterstitialTag, None, Interstitial_Game_Scene, Interstitial_Game_Scene_Inactivity,
           Interstitial_Lobby_Inactivity, Interstitial_Transition, Interstitial_Leagues_Inactivity,
           Interstitial_Adventure_Gameplay_Inactivity, Interstitial_Adventure_Map_Inactivity)

// Lets the partner bid before the network loads: for every banner, and for the first advert of each
// other kind.
class AmazonMaxPlugin {
 public:
  void Initialize(BidPartner* partner, AdNetwork* network);
  bool IsInitialized() const { return partner_ && partner_->IsInitialized(); }
  bool Request(AdFormat format, const std::string& adUnit);  // false: load it yourself

 private:
  Ref<BidPartner> partner_;
  Ref<AdNetwork> network_;
  RoutineHandle bannerAdRequest;
  bool wasRequested_[3] = {};
};

class ApplovinMaxPlugin : public SceneSingleton<ApplovinMaxPlugin>, public PluginObserver {
 public:
  static constexpr int RetryLoadAd = 2;  // seconds
  void InitSceneSingleton() override;
  void OnAppPause(bool paused) override;
  void InitializeMediation() { Start(Initialization()); }
  AdNetwork& Network() const { return *Get<AdNetwork>(); }

  // --- videos
  bool IsVideoAvailable() const;
  bool ShowVideo(MaxVideoAdTag tag);
  void LoadRewardedVideo() { Load(AdFormat::Rewarded); }
  MaxVideoAdTag CurrentVideoAdTag() const { return currentVideoAdTag; }
  // Once for every video that was started: whether it earned its reward.
  void SetIncentivizedVideoCallback(std::function<void(bool)> callback) {
    IncentivizedVideoCallback = std::move(callback);
  }

  // --- interstitials
  bool ShowInterstitial(InterstitialContext context, MaxInterstitialTag tag);
  bool CheckInterstitialAvailable();  // loads one when there is none
  void LoadInterstitial() { Load(AdFormat::Interstitial); }

  // --- the banner
  bool ShowBanner();
  void HideBanner(bool destroy);
  Rect BannerDimensions() const { return bannerDimenions; }  // pixels
  std::function<void(bool)> BannerAdsStateChanged;
  static bool IsTablet(Vec2 pixels, float dotsPerInch);

  static int TimesSeenRewardVideo();
  static int TimesAdClicked();

  // --- for the staff
  void ShowAdMediationSuite();
  void Hack_NoVideoAdsAvailable() { hack_noVideoAdsAvailable = !hack_noVideoAdsAvailable; }
  PluginObserverManager::ObserverType getType() const override;
  std::string pluginName() const override { return "Stand-in network"; }
  std::string errorMessage() const override;
  bool isWorking() const override { return isInitialized() && Network().fault == AdFault::None; }
  bool isInitialized() const override { return Network().IsInitialized(); }

 private:
  Routine Initialization();
  void OnSDKInitialized();
  Routine SetUp(AdFormat format, float delay);
  void Load(AdFormat format);
  Routine LoadLater(AdFormat format);
  Routine FetchBanner();
  void Show(AdFormat format);
  void SetPushNotifications();
  void OnRewarded();
  void ReportVideo(bool rewarded);
  void OnClicked(AdFormat format, const std::string& adUnit);

  AmazonMaxPlugin amazonMaxPlugin;
  std::function<void(bool)> IncentivizedVideoCallback;
  MaxVideoAdTag currentVideoAdTag = MaxVideoAdTag::none;
  MaxInterstitialTag currInterstitialsTag = MaxInterstitialTag::None;
  Rect bannerDimenions{};
  bool initialized = false, bannersFetched = false, hack_noVideoAdsAvailable = false;
  bool owesVideoResult_ = false;
};

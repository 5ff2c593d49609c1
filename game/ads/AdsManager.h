#pragma once
// Decides who is shown which adverts, and when: the knobs of "ad_display", the quiet month after a
// purchase, and the quiet hours that are earned by watching videos. It shows nothing itself.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/DateTime.h"
#include "core/Enum.h"
#include "core/Json.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"

NAMED_ENUM(InterstitialContext, OnMinimize = 1, OnLevelComplete, OnAppQuit, OnOutOfCredits,
           OnAppStart, OnSpinComplete, OnIdle)

// Of one kind of advert.
struct AdConfig {
  AdConfig();
  std::string ToString() const;

  bool Enabled = true;
  int UnlockLevel = 26;

  int InterstitialSeconds = 60;  // between two at a change of scene
  int InterstitialSpins = -1, InterstitialIdleMinutes = -1;
  DateTime LastInterstitial;
  std::vector<InterstitialContext> AllowedContext;

  bool PayEnabled = true;  // videos for purchasers too, so many days after their last purchase
  int RewardedVideoLapsedDays = 8;
};

class AdsManager : public SelfGeneratingSingleton<AdsManager> {
 public:
  static void Describe(ClassTable<AdsManager>& t);
  void OnCreated() override;

  // --- the knobs. One that can't be read is logged and keeps its value.
  void ReadFromKnobs();
  void Read(const Json& section);
  void Initialize();  // reads them, the first time
  AdConfig videoConfig, bannerConfig, interstitialConfig;
  static inline int playerLevel_gotw = 12, playerLevel_reviewPrompt = 6;
  static constexpr int CooldownMonths = 1, CooldownHours = 24, RequiredVideos = 5;
  const std::string& RemoveAdsPricePoint() const { return remAdsPricePoint; }
  int SpinsToShowNoAds() const { return spinsToShowNoAds; }
  int CooldownDaysToShowNoAds() const { return cooldownDaysToShowNoAds; }
  int SpinsToShowInterstitial() const { return interstitialConfig.InterstitialSpins; }
  int IdleMinutesToShowInterstitial() const { return interstitialConfig.InterstitialIdleMinutes; }
  const Decimal& GetVideoAdRewardValue() const { return videoAdRewardValue; }
  // 1: a machine has the video and no-ads buttons; 2: a free-coins button instead of the store's.
  static int GameSceneButtonVersion();

  // --- the policy
  static bool PlayerIsPurchaser();
  static bool AdsAllowed();
  static bool AdsAllowedByScene() { return true; }
  static bool PlayerShouldSeeAds() { return AdsAllowed() && !PlayerIsPurchaser(); }
  bool VideoEnabled() const;  // for purchasers too: see BonusVideoController::CanDisplayWindow
  bool PostStoreVideoAdEnabled() const { return VideoEnabled() && _postStoreVideoAd; }
  bool BannerEnabled() const;
  bool AdsControlEnabled() const { return BannerEnabled() && adsControlGameSceneButtonEnabled; }
  bool InterstitialEnabled() const;
  // A yes to OnLevelComplete starts the interval, whether an advert follows or not.
  bool InterstitialEnabled(InterstitialContext context);

  // --- times without adverts
  static DateTime LastPurchaseCooldownEnd();
  static bool isInPurchaseCooldown();
  static DateTime AdsCooldownEnd();
  static bool isInVideoCooldown();
  static int AdsWatched();
  static void SetAdsWatched(int count);  // a full set turns into hours, on top of those left
  static void TrackAdsWatchedReward(int amountCollected, int baseAmount);

  static void AppendBannerClickTrackingInfo(Json& properties);

 private:
  void ReadInterstitials(const Json& section);
  void ReadVideos(const Json& videos);
  void ReadVideoReward(const Json* reward);

  std::string remAdsPricePoint = "11.99";
  int spinsToShowNoAds = 100, cooldownDaysToShowNoAds = 7;
  Decimal videoAdRewardValue;
  bool _postStoreVideoAd = true, adsControlGameSceneButtonEnabled = false, initialized = false;
};

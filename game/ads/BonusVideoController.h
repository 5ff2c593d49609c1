#pragma once
// The one door to videos that pay. A feature asks for one, and hears how it went by its own kind:
//
//   FILL_SLOTS {
//     VideoSlots::Of(VideoAdType::dailyGoalsReward).Completed = [] { ShowDoubledReward(); };
//     VideoSlots::Of(VideoAdType::dailyGoalsReward).Interrupted = [] { OfferToTryAgain(); };
//   }
//   if (videos->CanDisplayWindow()) videos->TryToPlayAd(VideoAdType::dailyGoalsReward, entryPoint);
//
// Every request ends in just one of Completed, Interrupted and NotAvailable, but for one that comes
// while a video plays. kVideoResponse {"success"} goes before the first two.
#include "core/ClassTableFwd.h"
#include "core/Slot.h"
#include "game/ads/ApplovinMaxPlugin.h"
#include "game/app/bus/Notice.h"

struct Notification;

NAMED_ENUM(VideoAdType, rewardedVideo, adControl, rewardedVideoSpins, dailyGoalsReward,
           ftuxMissions, doubleLevelUpCoinsReward, freePowerPlay)
// NotSet keeps the one of the request before.
NAMED_ENUM(VideoAdEntryPoint, NotSet, Rewarded_Ad_OOC_FTUX, Rewarded_Ad_OOC_Whale,
           Rewarded_Ad_OOC_Purchaser, Rewarded_Ad_OOC_Non_Purchaser, Rewarded_Ad_OOC_Video_Ad,
           Rewarded_Ad_FREE_Gameplay_Button, FREE_Button_Lobby_Video_Ad_Reward,
           Rewarded_Ad_Gameplay_Button, Rewarded_Ad_Bonus_Menu_Button, Rewarded_Ad_Adventure_Button,
           Rewarded_Ad_GM_Jackpot_Spins, Rewarded_Ad_Lobby_Leave_Store,
           Rewarded_Ad_Gameplay_Leave_Store, Rewarded_Ad_Adventure_Leave_Store,
           Rewarded_Ad_Fantasy_Map_Leave_Store, Rewarded_Ad_Daily_Goals_Button,
           Rewarded_Ad_Level_Up_Button, Rewarded_Ad_Activate_Power_Play)

struct VideoSlots {
  struct Route {
    Slot<void()> Completed, Interrupted, NotAvailable;
    // For the kinds with an offer of their own: coins, jackpot spins and the power play.
    Slot<bool()> IsOffered;  // shown or waiting
    Slot<void(bool rewatch)> Offer;
  };
  static Route& Of(VideoAdType type);

  static inline constinit Slot<bool()> IsConsolationAwardShowing;  // an offer waits for it
  static inline constinit Slot<void()> ReturnToBonusMenu;          // if the offer came from there

  // The flow for a player who is out of credits.
  static inline constinit Slot<bool()> IsOOCFlowShowing, usesOOCV2;
  static inline constinit Slot<VideoAdEntryPoint()> GetVideoAdTracking;
};

class BonusVideoController : public SceneSingleton<BonusVideoController> {
 public:
  static void Describe(ClassTable<BonusVideoController>& t);
  void InitSceneSingleton() override;

  static bool CanDisplayWindow();  // whether this player may be offered videos
  static bool VideoReady();
  bool TryToPlayAd(VideoAdType adType, VideoAdEntryPoint entryPoint);  // true when it has started
  bool currentlyWatchingAd() const { return currentlyWatchingAd_; }
  static bool IsAnswering();  // until the window that tells how the video went stands
  void AdPlayed(bool result);
  MaxVideoAdTag GetAdTag(VideoAdEntryPoint entryPoint);

  // --- the offer of coins
  void OpenWatchVideoPopup(VideoAdEntryPoint entryPoint = VideoAdEntryPoint::NotSet,
                           bool rewatch = false);
  static Decimal getAdRewardValue() { return AdsManager::Instance()->GetVideoAdRewardValue(); }
  // Stored from the moment that a video has earned them. What is not collected in its window is
  // paid in the next scene, or at the next start.
  static Decimal CoinsOwed();
  void CollectAdReward();
  void FinishVideoLoop();  // posts kVideoAdsResolved

 private:
  void OnStoreClose(const Notification& notice);  // its "lastPurchase" is empty without one
  void OnPurchaseFailed() { purchaseFail = true; }
  Routine Completion(VideoAdType type);
  Routine Interruption(VideoAdType type);
  Routine NotAvailable(VideoAdType type);
  Routine Answer(Routine answer);
  Routine Display(bool rewatch);

  bool currentlyWatchingAd_ = false, purchaseFail = false;
  VideoAdEntryPoint curPoint = VideoAdEntryPoint::NotSet;
  VideoAdType currentAdType = VideoAdType::rewardedVideo;
  RoutineHandle display_, answer_;
};

inline constexpr Notice<bool> kVideoResponse{"OnVideoResponse", "success"};
inline constexpr Notice<> kVideoSpinsWatched{"OnVideoSpinsWatched"};
inline constexpr Notice<> kVideoAdsResolved{"VideoAdsResolved"};

/*
 * Plays the videos that pay and turns each request into an answer on the route of its kind.
 * TryToPlayAd notes the kind and entry point and starts the advert; the plugin's callback leads to
 * AdPlayed, which stores earned coins, posts kVideoResponse and starts Completion or Interruption.
 * When no video starts, NotAvailable answers instead. The entry point kept in curPoint also picks
 * the advert's tag and words the credit entry. Closing the store without a purchase can open an
 * offer by itself.
 */
#include "game/ads/BonusVideoController.h"

#include <utility>

#include "core/EnumTable.h"
#include "core/Text.h"
#include "game/ads/AdsSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/player/LastPurchaseDate.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/UnpaidPrize.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(BonusVideoController, Component)
void BonusVideoController::Describe(ClassTable<BonusVideoController>& t) {
  t.Call(kStoreClose, &BonusVideoController::OnStoreClose);
  t.Call(kPurchaseFailed, &BonusVideoController::OnPurchaseFailed);
}

// An answer comes 0.2 seconds after the video's result, and answer_ runs on for 0.1 more, so
// IsAnswering holds for about 0.3 seconds in all.
static constexpr float kBeforeAWindow = 0.2f, kUntilItStands = 0.1f;
static constexpr UnpaidPrize kVideoCoins{"Rewarded Ad"};

VideoSlots::Route& VideoSlots::Of(VideoAdType type) {
  // Made at the first call, so slots can be filled whichever file's setup runs first; the enum
  // value is the index.
  static Route routes[MembersOf<VideoAdType>()];
  return routes[static_cast<int>(type)];
}

void BonusVideoController::InitSceneSingleton() {
  if (ApplovinMaxPlugin* plugin = ApplovinMaxPlugin::Instance()) {
    plugin->SetIncentivizedVideoCallback([](bool result) {
      // Looks the controller up when the result arrives instead of keeping a pointer, so a result
      // with no controller left is dropped.
      if (Instance()) Instance()->AdPlayed(result);
    });
  }
  NotificationCenter::AddObserver(this, kStoreClose);
  NotificationCenter::AddObserver(this, kPurchaseFailed);
  AdsManager::Instance();  // so that it hears of the knobs
}

bool BonusVideoController::CanDisplayWindow() {
  const AdsManager& ads = *AdsManager::Instance();
  // A player who normally sees no adverts still gets in as a lapsed payer, if PayEnabled is on.
  bool hasLapsed = ads.videoConfig.PayEnabled &&
                   IsEnoughLapsedDaysFromLastPurchase(ads.videoConfig.RewardedVideoLapsedDays);
  return ads.VideoEnabled() && (ads.PlayerShouldSeeAds() || hasLapsed);
}

bool BonusVideoController::VideoReady() {
  return ApplovinMaxPlugin::Instance() && ApplovinMaxPlugin::Instance()->IsVideoAvailable();
}

// --- a video

bool BonusVideoController::TryToPlayAd(VideoAdType adType, VideoAdEntryPoint entryPoint) {
  if (currentlyWatchingAd_) return false;  // its reward must not go to another
  currentAdType = adType;
  if (entryPoint != VideoAdEntryPoint::NotSet) curPoint = entryPoint;
  currentlyWatchingAd_ =
      VideoReady() && ApplovinMaxPlugin::Instance()->ShowVideo(GetAdTag(curPoint));
  if (!currentlyWatchingAd_) answer_ = Start(Answer(NotAvailable(currentAdType)));
  return currentlyWatchingAd_;
}

MaxVideoAdTag BonusVideoController::GetAdTag(VideoAdEntryPoint entryPoint) {
  bool leftStoreInMachine = entryPoint == VideoAdEntryPoint::Rewarded_Ad_Gameplay_Leave_Store ||
                            entryPoint == VideoAdEntryPoint::Rewarded_Ad_Adventure_Leave_Store;
  // The failed purchase is used up by the first video tagged from a machine's store; for other
  // entry points the && stops early and the flag stays.
  if (leftStoreInMachine && std::exchange(purchaseFail, false)) {
    return MaxVideoAdTag::rewarded_purchase_fail;
  }
  std::string name = EnumName(entryPoint);  // a number where it has none
  // Both enums share their spellings, so the name carries over. NotSet has no twin and ends as
  // none.
  if (ParseInt(name)) return MaxVideoAdTag::none;
  return ParseEnum<MaxVideoAdTag>(name).value_or(MaxVideoAdTag::none);
}

void BonusVideoController::AdPlayed(bool result) {
  // Coins are stored before the notice goes out, so a listener that reads CoinsOwed already finds
  // them.
  if (result && currentAdType == VideoAdType::rewardedVideo) kVideoCoins.Add(getAdRewardValue());
  NotificationCenter::PostNotification(this, kVideoResponse, result);
  answer_ = Start(Answer(result ? Completion(currentAdType) : Interruption(currentAdType)));
}

bool BonusVideoController::IsAnswering() { return Instance() && Instance()->answer_.IsRunning(); }

Routine BonusVideoController::Answer(Routine answer) {
  co_await answer;
  co_await Seconds(kUntilItStands);
}

Routine BonusVideoController::Completion(VideoAdType type) {
  co_await Seconds(kBeforeAWindow);
  // Lowered before Completed runs, so its handler may ask for another video.
  currentlyWatchingAd_ = false;
  if (type == VideoAdType::rewardedVideoSpins) {
    NotificationCenter::PostNotification(this, kVideoSpinsWatched);
  }
  VideoSlots::Of(type).Completed();
  if (type == VideoAdType::freePowerPlay) FinishVideoLoop();
  Player::Instance().properties.total_videos_watched += 1;
}

Routine BonusVideoController::Interruption(VideoAdType type) {
  currentlyWatchingAd_ = false;
  co_await Seconds(kBeforeAWindow);
  VideoSlots::Of(type).Interrupted();
}

Routine BonusVideoController::NotAvailable(VideoAdType type) {
  co_await Seconds(kBeforeAWindow);
  VideoSlots::Of(type).NotAvailable();
}

// --- the offer

void BonusVideoController::OpenWatchVideoPopup(VideoAdEntryPoint entryPoint, bool rewatch) {
  if (currentlyWatchingAd_) return;
  if (entryPoint != VideoAdEntryPoint::NotSet) curPoint = entryPoint;
  // A second call while an offer waits changes only the entry point; the first call's rewatch
  // stands.
  if (!display_.IsRunning()) display_ = Start(Display(rewatch));
}

Routine BonusVideoController::Display(bool rewatch) {
  VideoSlots::Route& route = VideoSlots::Of(VideoAdType::rewardedVideo);
  if (route.IsOffered()) co_return;
  co_await Until([] { return !VideoSlots::IsConsolationAwardShowing(); });
  co_await Seconds(kBeforeAWindow);
  route.Offer(rewatch);
}

void BonusVideoController::OnStoreClose(const Notification& notice) {
  using enum VideoAdEntryPoint;
  if (notice.Get(kStoreClose)) return;  // something was bought
  if (!AdsManager::Instance()->PostStoreVideoAdEnabled() || !CanDisplayWindow() || !VideoReady()) {
    return;
  }
  // In a machine with the out-of-credits flow open, that flow's own tracking names the entry
  // point; with usesOOCV2 no offer comes from here.
  if (!GameLevelLoadLogic::InGame()) {
    OpenWatchVideoPopup(GameLevelLoadLogic::InAdventureMap() ? Rewarded_Ad_Fantasy_Map_Leave_Store
                                                             : Rewarded_Ad_Lobby_Leave_Store);
  } else if (!VideoSlots::IsOOCFlowShowing()) {
    OpenWatchVideoPopup(AdsSlots::IsAdventureMachineRunning() ? Rewarded_Ad_Adventure_Leave_Store
                                                              : Rewarded_Ad_Gameplay_Leave_Store);
  } else if (!VideoSlots::usesOOCV2()) {
    OpenWatchVideoPopup(VideoSlots::GetVideoAdTracking());
  }
}

Decimal BonusVideoController::CoinsOwed() { return kVideoCoins.Amount(); }

void BonusVideoController::CollectAdReward() {
  // With no coins owed nothing is credited or saved. Otherwise Rewarded_Ad_Lobby_Leave_Store, for
  // one, is entered as "Rewarded Ad Lobby Leave Store".
  if (CoinsOwed() <= 0) return;
  Player::Instance().AddCredits(kVideoCoins.Take(), GameLevelLoadLogic::InAdventureMap()
                                                        ? "Leave Store Fantasy Map Video Ad Reward"
                                                        : Replace(EnumName(curPoint), "_", " "));
  Player::Instance().SaveState(true);
  PlayerScore::UpdateCreditsDisplays();
}

void BonusVideoController::FinishVideoLoop() {
  NotificationCenter::PostNotification(this, kVideoAdsResolved);
  VideoSlots::ReturnToBonusMenu();
}

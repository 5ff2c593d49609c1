// Sets up the analytics back-ends and customer support, and tells them of a new player.
#include <memory>

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "game/phone/outside/HelpshiftPlugin.h"
#include "game/player/Player.h"
#include "game/services/analytics/AdjustTracking.h"
#include "game/services/analytics/AmplitudePlugin.h"
#include "game/start/SlotsGeneralSettings.h"
#include "game/tracking/TrackerManager.h"
#include "game/tracking/TrackingComponent.h"
#include "game/ui/features/FeatureLocker.h"
#include "runtime/scene/Describe.h"

namespace {

// Analytics start when the advert service has; that may never be. And a desktop's last session ends
// with its window, in whatever way that is closed.
class AnalyticsLife : public Component {
 public:
  void OnCreated() override {
    Owner()->KeepAcrossLoads();
    Start(StartAtTheLatest());
  }
  void OnAppQuit() override {
    if (TrackingComponent::InSession()) TrackingComponent::TrackSession(true, true);
    TrackerManager::InitializeTrackers();
  }

 private:
  Routine StartAtTheLatest() {
    co_await Seconds(10);
    TrackerManager::InitializeTrackers();
  }
};
REGISTER_COMPONENT(AnalyticsLife, Component)

void ListenForProductAnalytics(Tracker& tracker) {
  using namespace Events;
  // clang-format off
  constexpr Name kListened[] = {
      LOGIN, PURCHASE_SUCCESSFUL_FTUX, COUPONS_RECEIVE_COUPONS, LEVEL_GIFT, SESSION_START,
      SESSION_ENDS, TRANSACTION, FREE_CREDITS, SPIN_COMPLETE, OUT_OF_CREDITS, LEVEL_UP,
      FREE_PERK_AWARDED, BIG_WIN_STAR, MAX_BET, TOURNAMENT_ENDED, MAX_BET_HIT, CLUB_ROLLOVER,
      PROFILE_WALLPOST, DONATION_COMPLETE, LARKHOLM_OPP, LARKHOLM_START, LARKHOLM_END,
      TWINVALE_RESULT, DAILY_GOALS_TURNOVER, TOURNAMENT_JACKPOT, GAME_SESSION_COMPLETE,
      SWP_GAME_SESSION_COMPLETE, MACHINE_MANUAL_DLOAD, DEEPLINK_PARSED, LUCKY_DAY,
      NOTIFICATION_UPSELL, MULTIPLIER_WHEEL_SHOWN, MULTIPLIER_WHEEL_COMPLETE, JACKPOT_WIN_EVENT,
      LEAGUES_FIRST_JOIN_REWARD, LEAGUES_GUILD_JOIN, LEAGUES_GUILD_KICKED, LEAGUES_DAILY_ROLLOVER,
      LEAGUES_SEASON_ROLLOVER, LEAGUES_SEASON_REWARD, LEAGUES_EVENT_REWARD_TOTAL,
      LEAGUES_CONTRIBUTION, REVIEW_PROMPT, VIP_POINTS_COLLECTED, FREE_TIME_START, FREE_TIME_END,
      PERK_COLLECTED, AD_CLICKED, ADS_CONTROL_REWARD_COLLECTED};
  // clang-format on
  for (Name event : kListened) tracker.AddEvent(event);
}

void ListenForAttribution(Tracker& tracker) {
  using namespace Events;
  tracker.AddEvent(PURCHASE_INTENT);
  tracker.AddEvent(CURRENT_LEVEL, "Level");
  // clang-format off
  constexpr Name kListened[] = {
      BUY_BUTTON, FIRST_PURCHASE, REPEAT_PURCHASER, PURCHASE_199, PURCHASE_299, PURCHASE_499,
      PURCHASE_599, PURCHASE_999, PURCHASE_1199, PURCHASE_1499, PURCHASE_1999, PURCHASE_2499,
      PURCHASE_2999, PURCHASE_3499, PURCHASE_4999, PURCHASE_6999, PURCHASE_9999, PURCHASE_14999,
      PURCHASE_19999, TOTAL_PURCHASE_THRESHOLD_50, TOTAL_PURCHASE_THRESHOLD_100,
      TOTAL_PURCHASE_THRESHOLD_500, TOTAL_PURCHASE_THRESHOLD_1000, RETENTION_D1, RETENTION_D2,
      RETENTION_D3, RETENTION_D7, USER_RETARGETTED, INSURANCE_PURCHASE, AD_SEEN_ALL,
      AD_SEEN_REWARDED_VIDEO, AD_SEEN_INTERSTITIAL, REWARDED_VIDEO, REWARDED_VIDEO_05,
      REWARDED_VIDEO_10, REWARDED_VIDEO_15, REWARDED_VIDEO_20, REWARDED_VIDEO_25, AD_CLICKED_ADJUST,
      AD_CLICKED_05, AD_CLICKED_10, AD_CLICKED_15, AD_CLICKED_20, AD_CLICKED_30,
      SUBSCRIPTION_PURCHASE, LEVEL_25, LEVEL_50, LEVEL_100, LEVEL_250, LEVEL_500, LEVEL_750};
  // clang-format on
  for (Name event : kListened) tracker.AddEvent(event);
}

class SlotsTrackingComponent : public TrackingComponent {
 public:
  void initializeOnMainThread() override {
    const ApplicationConfig& app = AppConfigs::Get().appConfig;
    SlotsGeneralSettings::GameName = app.gameName;
    auto key = [&](const char* name) { return app.Key(name).value_or(""); };

    amplitude_ = std::make_unique<AmplitudePlugin>(DeviceIdPlugin::GetDeviceId());
    ListenForProductAnalytics(*amplitude_);
    adjustTracking_ = std::make_unique<AdjustTracking>(key("adjustAppToken"));
    ListenForAttribution(*adjustTracking_);
    for (const auto& [event, token] : AppConfigs::Get().adjustConfig.Entries())
      adjustTracking_->AddEventToken(event, token.AsText());

    TrackerManager::addTracker(amplitude_.get());
    TrackerManager::addTracker(adjustTracking_.get());
    TrackerManager::identify(DeviceIdPlugin::GetDeviceId());
    TrackerManager::track(Events::APP_LAUNCHED, "Count", "1");
    Object::Make("Analytics")->Add<AnalyticsLife>();

    HelpshiftPlugin::Instance()->Init("NativeCallbacks", key("helpshiftApiKey"),
                                      key("helpshiftDomainName"), key("helpshiftAppId"),
                                      [] { return std::string(); });
  }

  void onInitialServerUpdate() override {
    const Player& player = Player::Instance();
    if (!player.isNew) return TrackerManager::clearCache();
    TrackerManager::track(Events::SIGNUP, "Count", "1");
    TrackerManager::superProperty(Events::CURRENT_LEVEL, Str(player.level()));
    TrackerManager::peopleProperty(Events::CURRENT_LEVEL, Str(player.level()));
    TrackerManager::flush();
  }

  int GamesToShowAds() const override { return SlotsGeneralSettings::GamesToShowAds; }
  bool GameSpecificAdLogic() const override {
    return FeatureLocker::IsFeatureUnlocked(FeatureNames::ADS);
  }

 private:
  std::unique_ptr<AmplitudePlugin> amplitude_;
  std::unique_ptr<AdjustTracking> adjustTracking_;
};
REGISTER_CLASS(SlotsTrackingComponent, AppComponent)

}  // namespace

#pragma once
// Sessions and logins: how long the player stayed, why they left, and what brought them back.
// Before a feature hands the screen to something outside the game, it says why:
//
//   TrackingComponent::CurrentIntent = AppPauseIntent::Ratings;
//
// The back-ends are set up by SlotsTrackingComponent, in game/start.
#include <string>

#include "core/DateTime.h"
#include "core/Enum.h"
#include "core/Json.h"
#include "core/Slot.h"
#include "game/app/AppComponent.h"

NAMED_ENUM(AppPauseIntent, None, HelpShift, Transaction, Ads, Facebook, SmsInviter, Ratings, FAQ)
NAMED_ENUM(AppLaunchTriggers, Organic = 1, Push_Notification, Deeplink, MoreGames, GameOfTheWeek)

class TrackingComponent : public AppComponent {
 public:
  static inline AppPauseIntent CurrentIntent = AppPauseIntent::None;  // until the session's end

  static void TrackSession(bool sessionEnded, bool forceShutdown);
  static bool InSession() { return inSession_; }  // also while an advert or a purchase shows
  // `hasReward`: a link brought a gift or a machine. Flushes what the link asked for.
  static void TrackLogin(bool fromPause, bool hasReward);
  static AppLaunchTriggers ChooseTrigger(bool hasReward);
  static std::string ChooseTriggerValue(AppLaunchTriggers trigger);
  static std::string ChooseReferal();

  // Features that count by the session set their values ("Twinvale Shown", "Twinvale Opted In",
  // "Jackpot UI Click Lobby") in the event of its end, and start anew at a login.
  static inline constinit SlotList<void(Json& sessionEnd)> AddToSessionEnd;
  static inline constinit SlotList<void()> LoggedIn;
  static inline constinit Slot<std::string(int saleType)> SaleTypeName{[](int saleType) {
    return saleType == 0 ? "TMR_default_saletype" : std::to_string(saleType);
  }};

  TrackingComponent() { TrackSession(false, false); }
  void onServerUpdate() override;
  void onApplicationPause(bool paused) override;  // the app keeps back those for ads and purchases

  std::string EconomyVersion() const;
  virtual int GamesToShowAds() const { return 10; }
  virtual bool GameSpecificAdLogic() const { return true; }

 private:
  static inline DateTime started_;
  static inline bool inSession_ = false;
};

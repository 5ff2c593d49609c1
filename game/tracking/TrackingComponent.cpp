/*
 * Measures sessions and reports logins through TrackerManager. The constructor starts the clock, a
 * pause sends the session's end with its length and the reason left in CurrentIntent, and a login
 * sends what brought the player back and restarts the clock. What a link or notification asked for
 * is read from DeeplinkComponent and must be read before TrackLogin flushes it. Features join in
 * through the AddToSessionEnd and LoggedIn slots.
 */
#include "game/tracking/TrackingComponent.h"

#include "core/Text.h"
#include "game/app/time/GameClock.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "game/phone/links/DeeplinkComponent.h"
#include "game/phone/links/DeeplinkPlugin.h"
#include "game/tracking/TrackerManager.h"

// Gives empty requests when there is no DeeplinkComponent, so callers need no null check.
static DeeplinkRequests LinkRequests() {
  DeeplinkComponent* links = DeeplinkComponent::Instance();
  return links ? links->Requests() : DeeplinkRequests();
}

// Events cached since the last server update go out now.
void TrackingComponent::onServerUpdate() { TrackerManager::flush(); }

void TrackingComponent::onApplicationPause(bool paused) {
  // Only leaving is handled here; coming back sends nothing.
  if (paused) TrackSession(true, false);
}

std::string TrackingComponent::EconomyVersion() const { return DeviceIdPlugin::GetClientVersion(); }

void TrackingComponent::TrackSession(bool sessionEnded, bool forceShutdown) {
  inSession_ = !sessionEnded;
  if (!sessionEnded) {
    // UTC, so a change of time zone or to summer time doesn't distort the length of the session.
    started_ = GameClock::UtcNow();
    return;
  }
  // Started at 10:00:00 and ended at 11:02:05, a session lasts 3725 seconds.
  Decimal seconds((GameClock::UtcNow() - started_).TotalSeconds());
  // forceShutdown decides only which of the two keys is sent. The three zeros are defaults for
  // sessions in which no feature reports a value.
  Json data = Json::MakeMap({{forceShutdown ? "Quit Button" : "Minimize App", true},
                             {"Session Duration", FormatNumber(seconds, "##,##0")},
                             {"Intent", EnumName(CurrentIntent)},
                             {"Twinvale Shown", 0},
                             {"Twinvale Opted In", 0},
                             {"Jackpot UI Click Lobby", 0}});
  // Runs after the defaults are in place, so features can overwrite them, and before the data is
  // moved away.
  AddToSessionEnd(data);
  TrackerManager::track(Events::SESSION_ENDS, std::move(data));
  // The reason holds for one session's end. Left in place, it would be reported again for the next
  // pause.
  CurrentIntent = AppPauseIntent::None;
}

void TrackingComponent::TrackLogin(bool, bool hasReward) {
  // Must come before ChooseTriggerValue: for the two cross-promotion triggers it stores the source
  // that the latter returns.
  AppLaunchTriggers trigger = ChooseTrigger(hasReward);
  std::string value = ChooseTriggerValue(trigger);
  TrackerManager::track(Events::SESSION_START,
                        Json::MakeMap({{"local_time", GameClock::Now().ToText()},
                                       {"login_trigger", EnumName(trigger)},
                                       {"login_trigger_value", value},
                                       {"Time Started", started_.ToText()},
                                       {"login_referal", ChooseReferal()}}));
  if (trigger == AppLaunchTriggers::Deeplink) {
    TrackerManager::track(Events::PROMO_OPEN + SaleTypeName(LinkRequests().promotion.promo),
                          "Count", 1);
  } else if (trigger == AppLaunchTriggers::Push_Notification) {
    // For a notification of type "gift", value is "gift", and so is the ending of this event's
    // name.
    TrackerManager::track(Events::NOTIFICATION_OPEN + value, "Count", 1);
  }
  // Only now, since the promotion and the notification type were still needed for the events
  // above.
  if (DeeplinkComponent* links = DeeplinkComponent::Instance()) links->Flush();
  started_ = GameClock::UtcNow();
  LoggedIn();
}

AppLaunchTriggers TrackingComponent::ChooseTrigger(bool hasReward) {
  // The order sets the priority: a notification wins over a link's reward, and both win over the
  // referrer.
  if (!LinkRequests().notificationType.empty()) return AppLaunchTriggers::Push_Notification;
  if (hasReward) return AppLaunchTriggers::Deeplink;

  constexpr std::string_view kMoreGames = "networkbonus", kGameOfTheWeek = "gameoftheweek";
  std::string referrer = DeeplinkPlugin::GetMoreGamesReferal();
  if (std::size_t at = referrer.find(kMoreGames); at != referrer.npos) {
    // What follows the marker names the source: "networkbonuslobby" gives "lobby".
    // ChooseTriggerValue picks it up from this static.
    DeeplinkComponent::MoreGamesSourceTrigger = referrer.substr(at + kMoreGames.size());
    return AppLaunchTriggers::MoreGames;
  }
  // Searches from the end, so the source is the text after the last marker, whereas above it is
  // the text after the first.
  if (std::size_t at = referrer.rfind(kGameOfTheWeek); at != referrer.npos) {
    DeeplinkComponent::MoreGamesSourceTrigger = referrer.substr(at + kGameOfTheWeek.size());
    return AppLaunchTriggers::GameOfTheWeek;
  }
  return AppLaunchTriggers::Organic;
}

std::string TrackingComponent::ChooseTriggerValue(AppLaunchTriggers trigger) {
  DeeplinkRequests link = LinkRequests();
  switch (trigger) {
    case AppLaunchTriggers::MoreGames:
    case AppLaunchTriggers::GameOfTheWeek:
      return DeeplinkComponent::MoreGamesSourceTrigger;
    case AppLaunchTriggers::Push_Notification:
      return link.notificationType;
    case AppLaunchTriggers::Deeplink:
      // The promotion is preferred, then the scene; a link with neither is reported as a currency
      // reward.
      if (link.promotion.promo != 0) return SaleTypeName(link.promotion.promo);
      return link.scene.empty() ? "Currency_Reward" : link.scene;
    default:
      return "";
  }
}

std::string TrackingComponent::ChooseReferal() { return LinkRequests().referal; }

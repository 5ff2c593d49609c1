#pragma once
// What the game was opened with: a link, a tapped notice, the referral of another game.
#include <map>
#include <string>

#include "game/phone/links/DeeplinkAction.h"

class DeeplinkPlugin {
 public:
  // The same one, until it is reported consumed.
  static DeeplinkAction GetAction() { return DeeplinkAction(GetAndroidAction()); }
  static std::string GetAndroidAction();
  static std::map<std::string, std::string> GetActionParameters();
  static void NotifyActionConsumed(const std::string& identifier);

  static std::string GetNotificationData();  // JSON, once
  static std::string GetSwipedNotification();
  static std::string GetMoreGamesReferal();
  // Web links come round by way of the attribution service.
  static void SendDeferredLinkToAdjust();
};

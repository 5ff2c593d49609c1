#pragma once
// Attribution: conversions and revenue. Its service knows events by tokens alone, so an event goes
// out only when its name ("Buy Button" as "buy_button") has one.
//
// What the service has to say arrives as messages to the object "Adjust": "OnDeferredDeeplink" with
// an address, "OnAttributionChanged" with a click label.
#include <map>
#include <string>

#include "game/services/analytics/JournalTracker.h"

namespace AdjustPlugin {
inline constexpr const char* CURRENCY = "USD";
inline std::string REVENUE_TOKEN;
inline std::string clickLabelInstall;  // of the advert that brought the player

Json BuildAdjustConfig(const std::string& appToken);
Json BuildEvent(const std::string& eventToken, Json eventParams);
Json BuildTrackChargeEvent(const Decimal& amount, const std::string& transactionId = {});
}  // namespace AdjustPlugin

class AdjustTracking : public JournalTracker {
 public:
  explicit AdjustTracking(const std::string& appToken);
  void AddEventToken(const std::string& eventName, const std::string& eventToken);

  void trackEvent(std::string_view eventName, Json& data) override;  // the name alone is sent
  void trackEvent(std::string_view eventName, std::string_view propertyName,
                  std::string_view propertyValue) override;
  void trackCharge(std::string_view amount, const Json& options) override;

 private:
  bool SendByToken(const std::string& key, const Json& moreParameters = Json::MakeMap());
  void Send(Json event);

  Json adjustConfig_;
  std::map<std::string, std::string> eventTokens_;
};

#pragma once
// Product analytics: each event with all that is known of the player (UserProperties.h). The
// server's knob section "amplitude" switches it off, or families of its events.
#include "game/services/analytics/JournalTracker.h"

class AmplitudePlugin : public JournalTracker {
 public:
  explicit AmplitudePlugin(std::string deviceId)
      : JournalTracker("Amplitude"), userId_(std::move(deviceId)) {}

  void identify(std::string_view userId) override { userId_ = userId; }
  void trackEvent(std::string_view eventName, Json& data) override;
  void trackEvent(std::string_view eventName, std::string_view propertyName,
                  std::string_view propertyValue) override;
  void superProperty(std::string_view name, std::string_view value) override {
    ownProperties_.Set(name, value);
  }
  void peopleProperty(std::string_view name, std::string_view value) override {
    superProperty(name, value);
  }
  // "Purchase_Info" of the options is a map of what validates the purchase: "product_id",
  // "signature" and "originalJson". Without a signature there is no revenue.
  void trackCharge(std::string_view amount, const Json& options) override;

 private:
  static bool IsSwitchedOn(std::string_view eventName);

  std::string userId_;
  Json ownProperties_ = Json::MakeMap();  // set one by one, and sent with every later event
};

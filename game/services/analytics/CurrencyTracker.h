#pragma once
// Economy metrics: sums what is spent, won, collected and bought, and posts it to the game server
// every few minutes. The game doesn't start it; to study the economy, do:
//
//   tracker.initEconomyVersion("3.0");
//   tracker.AddEvent(Tracker::Pattern{"^Spin (Spend|Win)"}, "Amount");
//   TrackerManager::addTracker(&tracker);
#include <optional>
#include <string>

#include "game/tracking/Tracker.h"
#include "runtime/scene/Ref.h"

class CurrencyTracker : public Tracker, public Living {
 public:
  CurrencyTracker();
  void initEconomyVersion(const std::string& economyVersion);  // a new one drops the old sums

  using Tracker::trackEvent;
  void trackEvent(std::string_view eventName, std::string_view propertyName,
                  std::string_view propertyValue) override;

 private:
  struct Batch {
    void Add(const Batch& other);
    Json tracking = Json::MakeMap();  // sums by event
    Json weightedEvents;              // by metric: "weight", and "amount" or "f_amount"
  };
  void FollowPlay(std::string_view eventName, const Decimal& value);
  void AddWeighted(const std::string& name, const char* kind, const Decimal& amount);
  void Store() const;
  void SendIfDue();
  void OnAnswer(bool arrived);

  Batch gathered_;
  std::optional<Batch> sent_;  // while it is on its way
  std::string economyVersion_;
  std::optional<Decimal> lastSpend_;
  std::optional<int> playsSinceBonusCollect_, playsSincePurchase_;
  Decimal lastPurchaseQuantity_;
};

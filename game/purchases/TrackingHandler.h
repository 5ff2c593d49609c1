#pragma once
// Reports each granted purchase to the game server, and to the analytics once the server has found
// its receipt valid. A report waits on disk until the server has answered it. Nothing else waits:
// the player keeps the goods whatever the answer.
#include <set>
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/DefaultHandler.h"
#include "game/purchases/PurchaseModel.h"
#include "game/purchases/bridge/NativePurchase.h"

// A purchase, with how things stood right after its grant.
struct GrantedPurchase {
  PurchaseModel record;
  NativePurchase receipt;
  Decimal balance;
  bool inBoostedRNG = false;
};

class TrackingHandler : public DefaultHandler<TrackingHandler> {
 public:
  static void Describe(ClassTable<TrackingHandler>& t);
  static constexpr const char* kUnsentKey = "iap_unsent_reports";
  static constexpr std::size_t kMostUnsent = 20;

  void AwakeLogic() override;
  void ProcessPurchase(const PurchaseModel& purchase, const NativePurchase& purchaseInfo);
  // For a subscription, which has a validation of its own.
  static void TrackSubscriptionPurchase(const PurchaseModel& model, const NativePurchase& native);
  static void ValidationFailed();

 private:
  void SendReports();
  void ServerCallback(const std::string& token, const JsonDictionary& response);

  std::set<std::string> underWay_;  // tokens
};

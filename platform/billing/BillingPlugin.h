#pragma once
// Our stand-in for a phone's store. No money moves, but it behaves as a real one does: it asks the
// player, answers late and by messages to the receiver, keeps what was bought until it is consumed,
// and all may go wrong. What it sells is listed in assets/store/products.json.
//
//   init                BillingSupported
//   queryInventory      QueryInventorySucceeded | queryInventoryFailed
//   queryHistory        PurchaseSucceeded, with all that is owned
//   purchaseProduct     PurchaseSucceeded | PurchaseFailed      (subscribe too)
//   consumeProduct      ConsumePurchaseSucceeded | ConsumePurchaseFailed
//   acknowledgeProduct  AcknowledgePurchaseSucceeded | AcknowledgePurchaseFailed
//
// While its sheet shows the app counts as paused.
#include <string>
#include <vector>

#include "core/Enum.h"
#include "platform/billing/OrderBook.h"
#include "runtime/scene/Component.h"

NAMED_ENUM(BillingFault, None,
           Unavailable,     // it never gets ready, and sells nothing
           Cancels,         // as if the player had
           Lags,            // each answer takes eight seconds
           StaysPending,    // a payment clears only when this fault has gone
           FailsToConsume,  // and to acknowledge
           ConsumesMutely,  // the answer is lost
           Dies)            // between the payment and its answer; it is back after half a minute

class BillingPlugin : public Component {
 public:
  static BillingPlugin& instance();
  static inline BillingFault fault = BillingFault::None;

  void init(const std::string& publicKey, std::string receiver);
  void queryInventory(std::vector<std::string> products, std::vector<std::string> subscriptions);
  void queryHistory() { Start(ReportOwned()); }
  void purchaseProduct(std::string receiver, std::string sku);
  void subscribe(std::string receiver, std::string sku);
  void consumeProduct(std::string receiver, std::string token);
  void acknowledgeProduct(std::string receiver, std::string token);

  void OnDestroyed() override;

 private:
  enum Code { kDisconnected = -1, kCancelled = 1, kNoSuchItem = 4, kError = 6, kOwned, kNotOwned };

  RoutineWait Latency() const { return Seconds(fault == BillingFault::Lags ? 8 : 0.1f); }
  Routine Connect();
  Routine ListProducts(std::vector<std::string> skus);
  Routine ReportOwned();
  Routine Sell(std::string sku, bool isSubscription);
  Routine Checkout(std::string sku, bool isSubscription);
  Routine Settle(std::string token, bool BillingOrder::* state, std::string answer);
  Routine Die();
  void ClearPayments();
  void Answer(const std::string& operation, const Json& payload) const;
  void Fail(const std::string& operation, Code code, const char* message) const;

  std::string receiver_;
  OrderBook book_;
  bool isConnected_ = false, isSelling_ = false;
  RoutineHandle connection_;
};

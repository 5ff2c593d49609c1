#pragma once
// What the stand-in store remembers, in billing.json of the data folder. It is the store's side of
// the counter: each change is on disk at once, whatever becomes of the game's own save.
#include <cstdint>
#include <string>
#include <vector>

#include "core/Json.h"

struct BillingOrder {
  std::string sku, token;
  std::int64_t purchaseTime = 0;  // Unix milliseconds
  bool isSubscription = false;
  bool isPaid = false;  // else the payment is pending
  bool isAcknowledged = false, isConsumed = false;

  bool IsOwned() const;  // neither used up nor run out
  Json Report() const;   // as the game is told of it
};

class OrderBook {
 public:
  // Reads the file. A damaged one is put aside; one that the disk doesn't hand out is left alone,
  // and nothing can be sold until the next start.
  OrderBook();

  bool IsOpen() const { return isOpen_; }
  const std::vector<BillingOrder>& Orders() const { return orders_; }
  bool Owns(const std::string& sku) const;
  const BillingOrder* Find(const std::string& token) const;

  // These answer none, and change nothing, when the disk refuses.
  const BillingOrder* Place(const std::string& sku, bool isSubscription, bool isPaid);
  const BillingOrder* Mark(const std::string& token, bool BillingOrder::* state);

 private:
  bool Commit(std::vector<BillingOrder> orders);

  std::vector<BillingOrder> orders_;  // the oldest first
  bool isOpen_ = true;
};

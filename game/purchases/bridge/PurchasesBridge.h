#pragma once
// Between the purchases manager and a store. The bridge takes the store's purchases one at a time,
// and has each granted and consumed, however old it is, in an order that no kill can spoil:
//
//   a trusted user   granted, written to disk, consumed
//   another          noted on disk, consumed, granted; a note that is left is granted at the start
#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "game/purchases/bridge/GoogleIAP.h"
#include "game/purchases/bridge/NativePurchase.h"
#include "game/tracking/PluginObserver.h"
#include "runtime/scene/Component.h"

// Lives on the manager's object.
class PurchasesBridge : public Component {
 public:
  virtual void init(const std::string& key) = 0;
  virtual void queryInventory(const std::vector<std::string>& productSkus,
                              const std::vector<std::string>& subSkus) = 0;
  virtual void queryHistory() = 0;  // the store reports again all that the player owns
  virtual void Purchase(const std::string& sku) = 0;
  virtual void Subscribe(const std::string& sku) = 0;
  virtual void RestorePreviousTransactions() {}

  bool isLogging = false;
};

class GooglePurchasesBridge : public PurchasesBridge, public PluginObserver {
 public:
  static constexpr float kSecondsToConsume = 15;
  // Until a purchase fails, at the store or at the game server; each start trusts anew.
  static inline bool TrustUser = true;

  void OnCreated() override;
  void OnFrame() override { consumePendings(); }
  void init(const std::string& key) override;
  void queryInventory(const std::vector<std::string>& productSkus,
                      const std::vector<std::string>& subSkus) override;
  void queryHistory() override { GoogleIAP::queryHistory(); }
  void Purchase(const std::string& sku) override { GoogleIAP::purchaseProduct(sku); }
  void Subscribe(const std::string& sku) override { GoogleIAP::subscribe(sku); }
  static NativePurchase BuildPurchase(const GooglePurchase& purchase);

  PluginObserverManager::ObserverType getType() const override;
  std::string pluginName() const override { return "Google Play Store"; }
  std::string errorMessage() const override;
  bool isWorking() const override;
  bool isInitialized() const override { return initialized; }

 private:
  class InAppPurchasesManager& Manager() const;
  void OnBillingSupported();
  void OnPurchaseFailed(const std::string& error);
  void consumePendings();
  bool Process(const GooglePurchase& reported);  // true when it is to be consumed now
  void Consume(const NativePurchase& purchase);
  Routine AwaitSettlement();
  void OnSettled(const std::string& token);
  void TakeNext();
  Routine GrantAllNoted();
  void GrantNoted(const std::string& token);
  void Trace(const std::string& message) const;

  bool initialized = false;
  std::deque<GooglePurchase> pendingPurchases;
  std::optional<NativePurchase> cachedPurchase;  // whose consumption is awaited
  RoutineHandle patience_;
};

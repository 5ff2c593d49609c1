#pragma once
// Owns the purchase in progress, and all that must outlive a kill: the records of purchases that
// aren't granted yet, and the tokens of those that are. The store's results reach their listeners
// through here. Purchases start at PurchaseProxy alone.
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/purchases/PurchaseModel.h"
#include "game/purchases/bridge/NativePurchase.h"
#include "runtime/scene/Signal.h"

class PurchasesBridge;
struct GoogleSkuInfo;

class InAppPurchasesManager : public SelfGeneratingSingleton<InAppPurchasesManager> {
 public:
  static constexpr const char* PURCHASE_PREF_KEY = "iap_unresolved";
  static constexpr const char* ANDROID_PROCESSED_TOKENS = "iap_android_tokens";
  static constexpr int MAX_SAVED_TOKENS = 30;
  static constexpr float kSecondsForAnAnswer = 20;  // once the store has given the screen back

  void OnCreated() override;
  void Init(const std::string& key);
  bool Initialized() const { return initialized; }  // the store is ready to sell
  void SetLogging(bool on);
  // The prices go to the catalogue; a store that isn't ready is asked when it is.
  void QueryInventory(std::vector<std::string> skus, std::vector<std::string> subscriptionsSkus);
  void QueryHistory();
  void RestorePreviousPurchases();

  // A purchase is with the store, and its result hasn't come.
  static bool inPurchaseIntent() { return IfMade() && IfMade()->awaiting_.IsRunning(); }
  // It stays after a failure, until the next one.
  const PurchaseRef& CurrentPurchase() const { return currentPurchase; }

  // --- listeners: a pair for each owner, called in the order in which they were added
  using Listener = std::function<void(const NativePurchase&)>;
  void addPurchaseListener(const Living* owner, Listener success, Listener error);
  void addSubscriptionListener(const Living* owner, Listener success, Listener error);
  void RemovePurchaseListeners(const Living* owner);

  // --- for the bridge
  void SetInitialized();
  void notify(bool success, const NativePurchase& purchaseInfo);
  void notifySubscription(bool success, const NativePurchase& purchaseInfo);
  void NotifyFailure(const NativePurchase& failure);  // to both kinds of listener
  // Nothing is granted; whoever waits for it hears a failure that `isPending`.
  void NotifyPending(const NativePurchase& purchase);

  // --- for those who grant
  // The record with which this purchase was started, if there is one. From now on it belongs to the
  // token, whatever is bought next, until it is released.
  PurchaseRef ClaimRecord(const NativePurchase& purchase);
  void ReleaseRecord(const std::string& token);
  void AddCashedIn(const std::string& token) { AddToken(cashedIn, token); }
  void AddTracked(const std::string& token) { AddToken(tracked, token); }
  bool IsCashedIn(const std::string& token) const;
  bool IsTracked(const std::string& token) const;

 private:
  friend class PurchaseProxy;
  void Purchase(const PurchaseRef& purchase);
  Routine AwaitAnswer();
  bool IsAwaited(const NativePurchase& purchase) const;
  void EndIntent();
  static void HandleGooglequeryInventorySucceededEvent(const std::vector<GoogleSkuInfo>& skus);
  Routine AskForInventory(std::vector<std::string> skus,
                          std::vector<std::string> subscriptionsSkus);
  static PurchaseRef DeserializeCurrentPurchaseFromPrefs();
  void StoreRecords() const;
  void AddToken(std::vector<std::string>& tokens, const std::string& token);

  Ref<PurchasesBridge> purchasesBridge;
  bool initialized = false;
  Signal<const NativePurchase&> successCallbacks, errorCallbacks, subscriptionsSuccessCallbacks,
      subscriptionsErrorCallbacks;
  std::vector<std::string> cashedIn, tracked;  // the oldest first
  RoutineHandle awaiting_;

  PurchaseRef currentPurchase;
  PurchaseRef unresolved_;  // the last one started, in this run or before, until it is claimed
  // Records that a later purchase would have replaced: by their token once they are claimed, and
  // until then by their package's id.
  std::map<std::string, PurchaseRef> held_;
};

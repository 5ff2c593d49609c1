/*
 * Declares requests that return nothing and static events that bring their outcome later, with two
 * plain types for the decoded products and purchases. Listeners can subscribe without an instance,
 * and should do so before init, as the bridge does, to miss no answer. The plug-in itself needs a
 * live GoogleIAPManager to address its messages to.
 */
#pragma once
// The game's side of the billing plug-in: GoogleIAP makes the calls, and GoogleIAPManager turns the
// messages that come back into events.
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Json.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "runtime/scene/Signal.h"

// Built from one JSON entry of the inventory answer; a text that the store didn't give is none.
struct GoogleSkuInfo {
  explicit GoogleSkuInfo(const Json& details);
  static std::vector<GoogleSkuInfo> fromList(const Json& list);

  std::optional<std::string> title, price, type, description, sku, priceCurrencyCode;
  // Millionths of the currency unit: 990000 is 0.99.
  std::int64_t priceAmountMicros;
};

struct GooglePurchase {
  // The values 0, 1 and 2 are those the plug-in sends, so the order matters.
  enum class GooglePurchaseState { Unspecified, Purchased, Pending };
  explicit GooglePurchase(const Json& report);

  std::string packageName, orderId, sku, developerPayload, type;
  std::int64_t purchaseTime;  // Unix milliseconds
  GooglePurchaseState purchaseState;
  bool isAcknowledged;
  // The token is what consumeProduct and AcknowledgeProduct take; the signature and the original
  // JSON go to the game server for validation.
  std::string purchaseToken, signature, originalJson;
};

namespace GoogleIAP {
void init(const std::string& publicKey);
void queryInventory(const std::vector<std::string>& products,
                    const std::vector<std::string>& subscriptions);
void queryHistory();
void purchaseProduct(const std::string& sku);
void subscribe(const std::string& sku);
void consumeProduct(const std::string& purchaseToken);
void AcknowledgeProduct(const std::string& purchaseToken);
}  // namespace GoogleIAP

class GoogleIAPManager : public SelfGeneratingSingleton<GoogleIAPManager> {
 public:
  static void Describe(ClassTable<GoogleIAPManager>& t);
  // The object must outlive a change of scene, or an answer that comes after it would find no
  // receiver.
  void OnCreated() override { Owner()->KeepAcrossLoads(); }

  using Failure = Signal<const std::string& /*errorCode*/>;
  using Settled = Signal<const std::string& /*responseCode*/, const std::string& /*token*/>;
  static inline Signal<> billingSupportedEvent;
  static inline Signal<const std::vector<GoogleSkuInfo>&> queryInventorySucceededEvent;
  static inline Signal<const GooglePurchase&> purchaseSucceededEvent;
  // These carry the token, while the failures below carry only a code.
  static inline Settled consumePurchaseSucceededEvent, acknowledgePurchaseSucceededEvent;
  static inline Failure queryInventoryFailedEvent, purchaseFailedEvent, consumePurchaseFailedEvent,
      AcknowledgePurchaseFailedEvent;
  // The bridge turns it on for company devices when it is created.
  static inline bool logEnabled = false;

 private:
  void BillingSupported();
  void QueryInventorySucceeded(const std::string& payload);
  void queryInventoryFailed(const std::string& error);
  void PurchaseSucceeded(const std::string& payload);
  void PurchaseFailed(const std::string& payload);
  void ConsumePurchaseSucceeded(const std::string& payload);
  void ConsumePurchaseFailed(const std::string& payload);
  void AcknowledgePurchaseSucceeded(const std::string& payload);
  void AcknowledgePurchaseFailed(const std::string& payload);
};

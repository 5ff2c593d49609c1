/*
 * Passes the game's requests to the billing plug-in and decodes the JSON text it sends back into
 * the events of GoogleIAPManager. Purchases, consumption and acknowledgement go through
 * CallBilling, which adds the name of the manager's object so that the plug-in knows whom to
 * answer. The answers arrive by method name through the table in Describe, and each handler parses
 * its payload and emits one static event, or one per purchase. Requests return nothing, so callers
 * learn the outcome only from those events.
 */
#include "game/purchases/bridge/GoogleIAP.h"

#include "core/Log.h"
#include "core/Text.h"
#include "platform/billing/BillingPlugin.h"
#include "runtime/scene/Describe.h"

namespace {

// Keeps a field that is absent or not text apart from one that is an empty string.
std::optional<std::string> IfText(const Json& value) {
  return value.IsText() ? std::optional(value.AsText()) : std::nullopt;
}

// The flag is read on each call, so logging can be switched while the game runs.
void LogBilling(const std::string& text) {
  if (GoogleIAPManager::logEnabled) Log::Info(text);
}

// The plug-in answers to the receiver's name, which goes with the call.
void CallBilling(void (BillingPlugin::*call)(std::string, std::string),
                 const std::string& subject) {
  // Without a receiver there is nobody to answer to, so the request is dropped with an error in
  // the log and no failure event follows.
  if (GoogleIAPManager* receiver = GoogleIAPManager::Instance())
    (BillingPlugin::instance().*call)(receiver->Name(), subject);
  else
    Log::Error("GoogleIAP: GoogleIAPManager.Instance event callback listener is null");
}

// The token tells the listener which purchase was settled; the name serves only the log.
void RaiseSettled(GoogleIAPManager::Settled& event, const char* name, const std::string& payload) {
  const Json answer = Json::Parse(payload);
  LogBilling(Str("GoogleIAPManager ", name, " ", answer["responseCode"].AsText()));
  event.Emit(answer["responseCode"].AsText(), answer["purchaseToken"].AsText());
}

// Listeners get the error code alone, and the message goes no further than the log. No token is
// passed on either, so whoever consumes or acknowledges must know which purchase is in progress;
// the bridge handles one at a time for that.
void RaiseFailure(GoogleIAPManager::Failure& event, const std::string& payload) {
  const Json answer = Json::Parse(payload);
  LogBilling("GoogleIAPManager PurchaseFailed " + answer["message"].AsText());
  event.Emit(answer["errorCode"].AsText());
}

}  // namespace

// Texts the store left out become none. The price amount is in millionths of the currency unit, so
// 4990000 stands for 4.99.
GoogleSkuInfo::GoogleSkuInfo(const Json& details)
    : title(IfText(details["title"])),
      price(IfText(details["price"])),
      type(IfText(details["type"])),
      description(IfText(details["description"])),
      sku(IfText(details["sku"])),
      priceCurrencyCode(IfText(details["price_currency_code"])),
      priceAmountMicros(details["price_amount_micros"].AsDecimal().ToInt64()) {}

// The vector's range constructor builds one entry from each JSON item in order, which works
// although the constructor is explicit.
std::vector<GoogleSkuInfo> GoogleSkuInfo::fromList(const Json& list) {
  return std::vector<GoogleSkuInfo>(list.Items().begin(), list.Items().end());
}

// The state is cast straight from the plug-in's number: 1 becomes Purchased and 2 Pending. The
// enum's order must therefore stay as it is. A type that isn't text becomes an empty string.
GooglePurchase::GooglePurchase(const Json& report)
    : packageName(report["packageName"].AsText()),
      orderId(report["orderId"].AsText()),
      sku(report["sku"].AsText()),
      developerPayload(report["developerPayload"].AsText()),
      type(IfText(report["type"]).value_or("")),
      purchaseTime(report["purchaseTime"].AsDecimal().ToInt64()),
      purchaseState(GooglePurchaseState(report["purchaseState"].AsInt())),
      isAcknowledged(report["isAcknowledged"].AsBool()),
      purchaseToken(report["purchaseToken"].AsText()),
      signature(report["signature"].AsText()),
      originalJson(report["originalJson"].AsText()) {}

// --- the calls

void GoogleIAP::init(const std::string& publicKey) {
  // Returns quietly when there is no manager, whereas CallBilling logs an error.
  GoogleIAPManager* receiver = GoogleIAPManager::Instance();
  if (!receiver) return;
  LogBilling("GoogleIAP gameObject:" + receiver->Name());
  BillingPlugin::instance().init(publicKey, receiver->Name());
}

// No receiver name goes along here, nor with queryHistory; init has already handed it over.
void GoogleIAP::queryInventory(const std::vector<std::string>& products,
                               const std::vector<std::string>& subscriptions) {
  BillingPlugin::instance().queryInventory(products, subscriptions);
}

void GoogleIAP::queryHistory() { BillingPlugin::instance().queryHistory(); }

void GoogleIAP::purchaseProduct(const std::string& sku) {
  LogBilling("GoogleIAP purchaseProduct:" + sku);
  CallBilling(&BillingPlugin::purchaseProduct, sku);
}

void GoogleIAP::subscribe(const std::string& sku) {
  LogBilling("GoogleIAP Subscribe:" + sku);
  CallBilling(&BillingPlugin::subscribe, sku);
}

// Takes the token of one purchase, not the product's sku as purchaseProduct does.
void GoogleIAP::consumeProduct(const std::string& purchaseToken) {
  CallBilling(&BillingPlugin::consumeProduct, purchaseToken);
}

// For what is kept rather than used up: the bridge sends subscriptions here and consumables to
// consumeProduct.
void GoogleIAP::AcknowledgeProduct(const std::string& purchaseToken) {
  CallBilling(&BillingPlugin::acknowledgeProduct, purchaseToken);
}

// --- the answers

REGISTER_COMPONENT(GoogleIAPManager, Component)
void GoogleIAPManager::Describe(ClassTable<GoogleIAPManager>& t) {
  using C = GoogleIAPManager;
  // The texts are the message names and must match the plug-in's to the letter, including the
  // small q of queryInventoryFailed. Renaming a method is harmless as long as its text stays.
  t.Call("BillingSupported", &C::BillingSupported);
  t.Call("QueryInventorySucceeded", &C::QueryInventorySucceeded);
  t.Call("queryInventoryFailed", &C::queryInventoryFailed);
  t.Call("PurchaseSucceeded", &C::PurchaseSucceeded);
  t.Call("PurchaseFailed", &C::PurchaseFailed);
  t.Call("ConsumePurchaseSucceeded", &C::ConsumePurchaseSucceeded);
  t.Call("ConsumePurchaseFailed", &C::ConsumePurchaseFailed);
  t.Call("AcknowledgePurchaseSucceeded", &C::AcknowledgePurchaseSucceeded);
  t.Call("AcknowledgePurchaseFailed", &C::AcknowledgePurchaseFailed);
}

void GoogleIAPManager::BillingSupported() {
  LogBilling("GoogleIAPManager BillingSupported ");
  billingSupportedEvent.Emit();
}

void GoogleIAPManager::QueryInventorySucceeded(const std::string& payload) {
  LogBilling("GoogleIAPManager QueryInventorySucceeded ");
  queryInventorySucceededEvent.Emit(GoogleSkuInfo::fromList(Json::Parse(payload)));
}

// The error is passed on as it came, without parsing, unlike the other failures.
void GoogleIAPManager::queryInventoryFailed(const std::string& error) {
  queryInventoryFailedEvent.Emit(error);
}

// The payload is a list, and each entry is emitted on its own, in order. An empty list emits
// nothing.
void GoogleIAPManager::PurchaseSucceeded(const std::string& payload) {
  const Json reports = Json::Parse(payload);
  for (const Json& report : reports.Items()) {
    const GooglePurchase purchase(report);
    LogBilling("GoogleIAPManager PurchaseSucceeded " + purchase.sku);  // the receipt stays unlogged
    // The purchase lives only for this turn of the loop, so a listener that needs it later has to
    // copy it, as the bridge does into its queue.
    purchaseSucceededEvent.Emit(purchase);
  }
}

void GoogleIAPManager::PurchaseFailed(const std::string& payload) {
  RaiseFailure(purchaseFailedEvent, payload);
}

void GoogleIAPManager::ConsumePurchaseSucceeded(const std::string& payload) {
  RaiseSettled(consumePurchaseSucceededEvent, "ConsumePurchaseSucceeded", payload);
}

void GoogleIAPManager::ConsumePurchaseFailed(const std::string& payload) {
  RaiseFailure(consumePurchaseFailedEvent, payload);
}

void GoogleIAPManager::AcknowledgePurchaseSucceeded(const std::string& payload) {
  RaiseSettled(acknowledgePurchaseSucceededEvent, "AcknowledgePurchaseSucceeded", payload);
}

void GoogleIAPManager::AcknowledgePurchaseFailed(const std::string& payload) {
  RaiseFailure(AcknowledgePurchaseFailedEvent, payload);
}

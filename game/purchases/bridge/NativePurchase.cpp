/*
 * Turns the store's error texts into codes and a receipt into the map that the game server
 * validates, and back. The same map serves as the form in which receipts wait on disk, so
 * ValidationData and FromValidationData must agree on their keys.
 */
#include "game/purchases/bridge/NativePurchase.h"

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"

// The flags read the member sku, as product has been moved from by then; this relies on sku being
// declared before them.
NativePurchase::NativePurchase(std::string product)
    : purchaseId(product),
      sku(std::move(product)),
      isSubscription(Contains(sku, StoreConfig::SUB_NAME)),
      isConsumable(!isSubscription) {}

// Looks for the digits anywhere in the text: "-3" gives Service_timeout, which "3" would turn into
// Billing_Unavailable if it came first.
NativePurchaseErrorCode NativePurchase::setNavitePurchaseErrorCode(std::string_view error) {
  using enum NativePurchaseErrorCode;
  // The longer ones first, as they hold the shorter.
  static constexpr std::pair<const char*, NativePurchaseErrorCode> kCodes[] = {
      {"100", Verification_Failed}, {"-1", Service_disconnected}, {"-2", Feature_not_supported},
      {"-3", Service_timeout},      {"1", User_Cancelled},        {"2", Service_unavailable},
      {"3", Billing_Unavailable},   {"4", Item_unavailable},      {"5", Developer_error},
      {"6", Fatal_error},           {"7", Item_already_owned},    {"8", Item_not_owned}};
  for (auto [digits, code] : kCodes) {
    if (Contains(error, digits)) return code;
  }
  return Unknown;
}

void NativePurchase::AddStoreSpecificDataForValidation(Json& postParams) const {
  postParams.Merge(ValidationData());
}

Json NativePurchase::ValidationData() const {
  return Json::MakeMap({{"store", Platform},
                        {"package_name", packageName},
                        {"product_id", sku},
                        {"token", token},
                        {"signature", signature},
                        {"originalJson", originalJson}});
}

// The constructor works out the flags again from the product id; isPending isn't stored and comes
// back false.
NativePurchase NativePurchase::FromValidationData(const Json& postParams) {
  NativePurchase purchase(postParams["product_id"].AsText());
  purchase.packageName = postParams["package_name"].AsText();
  purchase.token = postParams["token"].AsText();
  purchase.signature = postParams["signature"].AsText();
  purchase.originalJson = postParams["originalJson"].AsText();
  return purchase;
}

std::string NativePurchase::InternalId() const {
  return AppConfigs::Get().storeConfig.GetId(sku).value_or("");
}

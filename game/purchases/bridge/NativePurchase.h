#pragma once
// What the store says of one purchase: its receipt, or why there is none.
#include <string>
#include <string_view>

#include "core/Enum.h"
#include "core/Json.h"

NAMED_ENUM(NativePurchaseErrorCode, Not_An_Error, Error_Base, No_Internet, User_Cancelled,
           Remote_Exception, Verification_Failed, Unknown, iOS_error, Not_Initialized,
           Billing_Unavailable, Developer_error, Fatal_error, Feature_not_supported,
           Item_already_owned, Item_not_owned, Item_unavailable, Service_disconnected,
           Service_timeout, Service_unavailable)

struct NativePurchase {
  static constexpr const char* Platform = "android";

  NativePurchase() = default;
  explicit NativePurchase(std::string sku);
  NativePurchase(NativePurchaseErrorCode errorCode, std::string errorString)
      : errorCode(errorCode), errorString(std::move(errorString)) {}
  static NativePurchaseErrorCode setNavitePurchaseErrorCode(std::string_view error);

  // The receipt, as the game server wants it, and back from that.
  void AddStoreSpecificDataForValidation(Json& postParams) const;
  static NativePurchase FromValidationData(const Json& postParams);
  Json ValidationData() const;
  std::string InternalId() const;  // empty for a product that the game doesn't know

  NativePurchaseErrorCode errorCode = NativePurchaseErrorCode::Not_An_Error;
  std::string errorString;
  std::string purchaseId, sku, packageName;
  std::string token;  // names this one purchase
  std::string signature, originalJson;
  bool isSubscription = false, isConsumable = false;
  bool isPending = false;  // ordered, but not paid yet
};

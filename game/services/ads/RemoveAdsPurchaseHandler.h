#pragma once
// The packages that buy the adverts off. They only pay coins: it is any purchase that ends the
// adverts (AdsManager::PlayerIsPurchaser).
#include "game/purchases/SpecialPurchaseHandler.h"

class RemoveAdsPurchaseHandler : public SpecialPurchaseHandler {
 public:
  static PurchaseRef GetDefaultPackage();  // at the price that the knobs name
  static PurchaseRef GetPackageByPricePoint(const std::string& pricePoint);  // or none
  static PurchaseRef GetPackageById(const std::string& packageId);           // or none

  std::string PackageId() const override { return "removeAds"; }
  bool CanHandlePurchase(const std::string& id) const override;
  void HandlePurchase(PurchaseModel& purchased) override;
};

#pragma once
// Grants what the store reports as paid, once for each token, and tells the sellers of a failure.
#include <string_view>

#include "game/app/singletons/DefaultHandler.h"
#include "game/purchases/PurchaseModel.h"

struct NativePurchase;

class PurchasesHandler : public DefaultHandler<PurchasesHandler> {
 public:
  void AwakeLogic() override;
  static Consumable DeterminePackageType(std::string_view packageId);
  // What every purchase adds to the player's history, a subscription too.
  static void CountInHistory(const PurchaseModel& purchase, DateTime when);

 private:
  void OnPurchaseComplete(const NativePurchase& purchaseInfo);
  void OnPurchaseFailed(const NativePurchase& failure);
};

#pragma once
// Sells extra spins of the lobby's bonus wheel, with credits on top.
#include "game/purchases/PackagesManager.h"
#include "game/purchases/SpecialPurchaseHandler.h"

class SpinWheelPurchaseHandler : public SpecialPurchaseHandler {
 public:
  // Each with "id", "price", "chances", "credits", and the store's "regular_price" once it is
  // known.
  static PackageList SpecialPurchases();
  static bool Purchase(const std::string& id);

  std::string PackageId() const override { return "_spin_chance1"; }
  bool CanHandlePurchase(const std::string& id) const override;
  void HandlePurchase(PurchaseModel& purchased) override;
};

#pragma once
// Three packages that buy a multiplier for spins. It is announced, as kPowerupPurchaseSucceeded
// {"multiplier"}, to whatever has sold it.
#include "game/app/bus/Notice.h"
#include "game/purchases/PackagesManager.h"
#include "game/purchases/SpecialPurchaseHandler.h"

class PowerSpinPurchaseHandler : public SpecialPurchaseHandler {
 public:
  static PackageList SpecialPurchases() { return PackageDefinitions::Read("powerSpins"); }
  static bool SpecialPurchase(const std::string& id);

  std::string PackageId() const override { return "BLAH BLAH BLAH"; }  // it has no one package
  bool CanHandlePurchase(const std::string& id) const override;
  void HandlePurchase(PurchaseModel& purchased) override;
};

inline constexpr Notice<int> kPowerupPurchaseSucceeded{"OnPowerupPurchaseSucceeded", "multiplier"};

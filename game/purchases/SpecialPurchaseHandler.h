#pragma once
// Grants the packages that are neither credits nor a sale: the vault, spins of the wheel, ...
// To be asked it is enough to be registered:
//
//   class TheVaultPurchaseHandler : public SpecialPurchaseHandler { ... };
//   REGISTER_COMPONENT(TheVaultPurchaseHandler, SpecialPurchaseHandler)
#include <string>
#include <vector>

#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/purchases/PurchaseModel.h"

class SpecialPurchaseHandler : public Component {
 public:
  virtual std::string PackageId() const = 0;
  virtual bool CanHandlePurchase(const std::string& id) const = 0;
  virtual void HandlePurchase(PurchaseModel& purchased) = 0;
  virtual void HandlePurchaseFailed() {}
};

// Carries one of every registered handler.
class SpecialPurchaseManager : public SelfGeneratingSingleton<SpecialPurchaseManager> {
 public:
  void OnCreated() override;
  SpecialPurchaseHandler* GetHandler(const std::string& id) const;
  void HandlePurchased(PurchaseModel& purchase, const Json& receipt);
  // Of the purchase that is being handled, as a game server wants it.
  const Json& Receipt() const { return receipt_; }
  void ErrorInPurchase(const PurchaseModel& purchase);

 private:
  std::vector<Ref<SpecialPurchaseHandler>> SPHs;
  Json receipt_;
};

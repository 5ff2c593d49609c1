#include "game/purchases/SpecialPurchaseHandler.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(SpecialPurchaseHandler, Component)
REGISTER_COMPONENT(SpecialPurchaseManager, Component)

void SpecialPurchaseManager::OnCreated() {
  Owner()->KeepAcrossLoads();
  for (const ClassInfo* type : ClassInfo::All()) {
    if (!type->make || !type->Is(ClassInfo::Of<SpecialPurchaseHandler>())) continue;
    SPHs.emplace_back(static_cast<SpecialPurchaseHandler*>(Owner()->Add(type)));
  }
}

SpecialPurchaseHandler* SpecialPurchaseManager::GetHandler(const std::string& id) const {
  for (SpecialPurchaseHandler* handler : SPHs) {
    if (handler && handler->CanHandlePurchase(id)) return handler;
  }
  return nullptr;
}

void SpecialPurchaseManager::HandlePurchased(PurchaseModel& purchase, const Json& receipt) {
  receipt_ = receipt;
  if (auto* handler = GetHandler(purchase.id)) handler->HandlePurchase(purchase);
}

void SpecialPurchaseManager::ErrorInPurchase(const PurchaseModel& purchase) {
  if (auto* handler = GetHandler(purchase.id)) handler->HandlePurchaseFailed();
}

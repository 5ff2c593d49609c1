#include "game/purchases/PowerSpinPurchaseHandler.h"

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/purchases/PurchaseProxy.h"
#include "runtime/scene/Describe.h"

static JsonDictionary PowerSpinPackage(const std::string& id) {
  for (const JsonDictionary& package : PowerSpinPurchaseHandler::SpecialPurchases()) {
    if (package.getString("id") == id) return package;
  }
  return {};
}

REGISTER_COMPONENT(PowerSpinPurchaseHandler, SpecialPurchaseHandler)

bool PowerSpinPurchaseHandler::SpecialPurchase(const std::string& id) {
  return PurchaseProxy::Purchase(id);
}

bool PowerSpinPurchaseHandler::CanHandlePurchase(const std::string& id) const {
  return !PowerSpinPackage(id).IsNone();
}

void PowerSpinPurchaseHandler::HandlePurchase(PurchaseModel& purchased) {
  if (purchased.id.empty()) return Log::Error("WHOOPS. Purchase id is null!");
  const JsonDictionary package = PowerSpinPackage(purchased.id);
  if (purchased.sale_price <= 0) purchased.sale_price = package.getFloat("price");
  NotificationCenter::PostNotification(this, kPowerupPurchaseSucceeded,
                                       package.getInt("multiplier"));
}

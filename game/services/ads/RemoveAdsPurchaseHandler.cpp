/*
 * Finds the packages that remove adverts, fills the slots through which the popups read and buy
 * the offer, and pays out the credits after a purchase. The offer is chosen by the price point
 * that AdsManager holds, with one fixed package to fall back on. HandlePurchase is given the
 * bought model and looks its package up again by id.
 */
#include "game/services/ads/RemoveAdsPurchaseHandler.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/ads/AdsManager.h"
#include "game/ads/AdsSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/player/Player.h"
#include "game/purchases/CreditsToCome.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/purchases/PackagesManager.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/tracking/Events.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(RemoveAdsPurchaseHandler, SpecialPurchaseHandler)

FILL_SLOTS {
  // An empty result is how the popups learn that there is nothing to sell, and they switch their
  // buttons off.
  RemoveAdsSlots::GetDefaultPackage = []() -> std::optional<RemoveAdsSlots::Package> {
    PurchaseRef package = RemoveAdsPurchaseHandler::GetDefaultPackage();
    if (!package) return {};
    return RemoveAdsSlots::Package{package->id,
                                   PackagesManager::LocalPrice(package->id, package->sale_price),
                                   CreditsToCome(*package)};
  };
  RemoveAdsSlots::PurchaseRemoveAds = [](const std::string& id,
                                         RemoveAdsSlots::PurchasePoint point) {
    // The cast carries the bare number over, so the values of PurchasePoint have to agree with
    // those of TrackerPurchasePoints.
    PurchaseProxy::CurrentPurchasePoint = static_cast<TrackerPurchasePoints>(point);
    // A refused call posts no failure while a purchase intent is open.
    if (PurchaseProxy::PurchaseRemoveAds(id) || InAppPurchasesManager::inPurchaseIntent()) return;
    // The store wasn't asked, but the offer waits for an answer.
    NotificationCenter::PostNotification(nullptr, kPurchaseFailed, PurchaseModel::WithId(id));
  };
}

PurchaseRef RemoveAdsPurchaseHandler::GetDefaultPackage() {
  const std::string& pricePoint = AdsManager::Instance()->RemoveAdsPricePoint();
  if (PurchaseRef package = GetPackageByPricePoint(pricePoint)) return package;
  Log::Error(
      Format("RemoveAdsPurchaseHandler GetDefaultPackage Knob Price point {0} doesn't match with  "
             "any remove ads package\nSet to default Remove Ads Package id_removeAds2 ($11.99)",
             {pricePoint}));
  // This can be null as well, if the list has no such id, so callers have to check.
  return GetPackageById("id_removeAds2");
}

PurchaseRef RemoveAdsPurchaseHandler::GetPackageByPricePoint(const std::string& pricePoint) {
  for (const JsonDictionary& package : PackagesManager::GetRemoveAdsPackages()) {
    // Compared as text, so "11.99" and "11.990" are different prices. The first match wins.
    if (package.getString(PackagesManager::PRICE) == pricePoint) return PurchaseModel::Of(package);
  }
  return nullptr;
}

PurchaseRef RemoveAdsPurchaseHandler::GetPackageById(const std::string& packageId) {
  for (const JsonDictionary& package : PackagesManager::GetRemoveAdsPackages()) {
    if (package.getString("id") == packageId) return PurchaseModel::Of(package);
  }
  return nullptr;
}

// It is enough that the id contains PackageId(). HandlePurchase wants an exact match, so an id
// accepted here may still find no package there.
bool RemoveAdsPurchaseHandler::CanHandlePurchase(const std::string& id) const {
  return Contains(id, PackageId());
}

void RemoveAdsPurchaseHandler::HandlePurchase(PurchaseModel& purchased) {
  PurchaseRef package = GetPackageById(purchased.id);
  if (!package) return Log::Error("No remove-ads package is called " + purchased.id);
  // The amount comes from the listed package, not from the model passed in, and the same amount
  // goes into the rewards, so what is reported agrees with what was paid.
  Player::Instance().AddCredits(package->Credits(), Events::PURCHASES_HANDLER);
  purchased.rewards[PackageKinds::CREDITS] = package->Credits();
  purchased.AddInstruction(PurchaseCommands::Show_Remove_Ads_Message);
}

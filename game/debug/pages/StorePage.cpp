// The staff's page of the store. The VIP, the sales and the vault bring rows of their own.
#include "game/app/config/AppConfigs.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/purchases/ScratchCardHandler.h"
#include "game/sales/weekend/VIPComplimentaryPerkWindow.h"
#include "game/services/ads/RemoveAdsPurchaseHandler.h"
#include "game/staff/StaffPage.h"

namespace {

void PurchaseNoAds() {
  StaffSlots::HidePanel();  // the store's sheet asks first
  if (auto configured = AppConfigs::Get().appConfig.Key("noAdsUpgrade")) {
    PurchaseProxy::Purchase(*configured);
  } else if (PurchaseRef package = RemoveAdsPurchaseHandler::GetDefaultPackage()) {
    PurchaseProxy::PurchaseRemoveAds(package->id);
  }
}

const StaffOptions storeOptions("DebugOptions_Store", [](StaffPage& page) {
  page.Title("Store").ListedUnder("QA Hacks", 21);
  page.Category("Perks");
  page.Button("Complimentary Perk",
              [] {
                StaffSlots::HidePanel();
                ConnectionlessPopupManager::EnableWindow<VIPComplimentaryPerkWindow>(1, true);
              })
      .Sort(1);
  page.Category("Sales");
  page.Button("Remove Ads: PURCHASE!", PurchaseNoAds).Sort(1);
  page.Category("Scratcher");
  page.Toggle("Scratcher Iteration Cheat", &ScratchCardHandler::toggleIter);
});

}  // namespace

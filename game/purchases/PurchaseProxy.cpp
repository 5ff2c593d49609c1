#include "game/purchases/PurchaseProxy.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/ads/AdsNonBuyerScore.h"
#include "game/ads/AdsSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/perks/SaleType.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/purchases/NoPurchases.h"
#include "game/purchases/PackagesManager.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/tracking/TrackerManager.h"
#include "game/tracking/TrackingComponent.h"
#include "runtime/scene/Describe.h"

bool PurchaseProxy::Purchase(const PurchaseRef& purchase) {
  if (NoPurchases::Hold()) {
    Log::Warning(Str("No key may buy ", purchase->id));
    return false;
  }
  InAppPurchasesManager* manager = InAppPurchasesManager::Instance();
  if (!manager->Initialized()) {
    PurchaseSlots::ShowNoConnection(Format(Localization::Localize("this_requires_internet"),
                                           {Localization::Localize("purchasing")}));
    PurchaseSlots::Refused();
    return false;
  }
  // A second tap: the answer to the first is still to come.
  if (manager->inPurchaseIntent()) return false;
  if (!PurchaseSlots::MakeStore()) Log::Error("Failed to instantiate Store. :(");

  purchase->Sku = AppConfigs::Get().storeConfig.GetSku(purchase->id).value_or("");
  purchase->isSubscription |= Contains(purchase->Sku, StoreConfig::SUB_NAME);
  if (purchase->trackerPurchasePoint == TrackerPurchasePoints::Resumed) {
    purchase->trackerPurchasePoint = CurrentPurchasePoint;
  }
  PurchaseSlots::NoteWhatRuns(*purchase);
  NotificationCenter::PostNotification(nullptr, kPurchaseIntent);
  TrackingComponent::CurrentIntent = AppPauseIntent::Transaction;
  manager->Purchase(purchase);
  TrackerManager::track(
      Events::PURCHASE_INTENT,
      Json::MakeMap({{"sku", purchase->id}, {"Long Session", PurchaseSlots::IsLongSession()}}));
  return true;
}

bool PurchaseProxy::Purchase(const std::string& internalId) {
  return Purchase(PurchaseModel::WithId(internalId));
}

bool PurchaseProxy::PurchaseSale(const std::string& internalId, SaleType saleType,
                                 float originalPrice, const std::string& purchaseIntentId,
                                 const std::string& extraInfo) {
  PurchaseRef purchase = PurchaseModel::WithId(internalId);
  purchase->PurchaseIntentId = purchaseIntentId;
  purchase->saleType = saleType;
  purchase->extraInfo = extraInfo;
  purchase->targetSalePrice = originalPrice;
  purchase->AddInstruction(PurchaseCommands::Process_Sale);
  if (saleType == SaleType::TimedSale19_LeaguePowerPlay) {
    purchase->ltoModifier = "TimedSale19_LeaguePowerPlay ";  // the reports know it with its space
  }
  return Purchase(purchase);
}

bool PurchaseProxy::PurchaseRemoveAds(const std::string& internalId) {
  PurchaseRef purchase = PurchaseModel::Of(PackagesManager::GetPackageById(internalId));
  purchase->AddInstruction(PurchaseCommands::Show_Remove_Ads_Message);
  return Purchase(purchase);
}

REGISTER_COMPONENT(PurchasePointTracker, Component)
void PurchasePointTracker::Describe(ClassTable<PurchasePointTracker>& t) {
  t.Field("currentPoint", &PurchasePointTracker::currentPoint);
  t.Call("OnClick", &PurchasePointTracker::OnClick);
}

void PurchasePointTracker::OnClick() {
  using enum TrackerPurchasePoints;
  TrackerPurchasePoints point = currentPoint;
  if (currentPoint == Store_Lobby_Button && GameLevelLoadLogic::InGame()) point = Store_Game_Button;
  if (AdsSlots::IsAdventureMachineRunning()) {
    if (currentPoint == Sale_Game) point = Adventure_sale_popup_button;
    if (currentPoint == Store_Game_Button) point = Adventure_store_plus_button;
  }
  PurchaseProxy::CurrentPurchasePoint = point;
  AdsNonBuyerScore::Call(NonBuyerAction::Visit_Store);
}

#pragma once
// The logic of the store: which package suits a price or an amount, the way in, and the store's
// share of a purchase that has gone through. Many features size their offers by the lookups:
//
//   PurchaseRef pack = StoreController::GetPackage_TargetPrice(Consumable::credits, 4.99f);
//   StoreController::ShowBuyWindow();
//
// Every lookup makes new records, which the caller may change and keep.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/purchases/PurchaseModel.h"
#include "game/sync/ServerMessages.h"

struct NativePurchase;

class StoreController : public SceneSingleton<StoreController> {
 public:
  static StoreController* GetInstance();  // makes the store; none while the game quits

  // --- packages, cheapest first
  using Packages = std::vector<PurchaseRef>;
  static Packages TranslatePackages(Consumable consumable);
  static Packages GetDisplayPurchases(Consumable consumable, int numPackagesToGet);
  // So many around the one at or above the price (else at or below), which itself comes last.
  static Packages GetPackageList_NearestToPrice(Consumable consumable, float priceTarget,
                                                int numToReturn, bool nearestHigher);
  static Packages PullNearestPackagesFromList(Packages packages, float priceTarget,
                                              int numToDisplay, bool preferredIsCheapestPackage,
                                              bool nearestHigher);
  static std::vector<float> GetAvailablePricePoints(Consumable consumable);
  // The first that reaches the price or the amount, else the largest.
  static PurchaseRef GetPackage_TargetPrice(Consumable consumable, float priceTarget);
  static PurchaseRef GetPackage_Credits_NearestToAmount(const Decimal& credits,
                                                        bool includeVIPBonus);
  // One step from `current`; none beyond the ends, or when no package has its price.
  static PurchaseRef GetPackage_NearestPackPrice(Consumable type, const PurchaseModel& current,
                                                 bool cheaper);
  static PurchaseRef GetPackage_FindLastPurchase();

  // --- the way in. Special modes: "3hrPwr", "VIPInfo", "multiplier".
  static void ShowBuyWindow(Consumable tab = Consumable::credits,
                            const std::string& specialMode = {});
  static void ShowNotification(const std::string& message, PromptType prompt,
                               bool messageIsLocalizationKey);
  static void ShowVipWindow();
  static void UpdateStore();  // if there is one yet
  void ShowOutOfCreditsMessage();
  void ResumeAfterOutOfCredits();

  // --- purchases
  static void HandlePurchased(const PurchaseRef& purchase);
  static void HandlePurchaseFailed(const PurchaseRef& purchase, const NativePurchase& failure);
  Routine WaitAndDoHandlePurchase(PurchaseRef purchase);
  void HandleStoreClose();  // posts kStoreClose {"lastPurchase"}

  // --- the purse above a receipt. It shows the balance from before until coins fly into it.
  static void ShowCoinEffectsBank(Object* bankTransform);
  static void PlayCoinEffects(Object* coinPos, bool closeAfterCollect);
  static void PutBankAway();

 private:
  void DoHandlePurchase(const PurchaseRef& purchase);
  static void DisplayReceipts(const PurchaseRef& purchase);

  PurchaseRef lastPurchase;  // made or failed since the store last closed
  bool ShowBuyWindowAfterOOC = false;
};

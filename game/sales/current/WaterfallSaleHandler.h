#pragma once
// The staged offer for players who have never bought, or not for an interval (a week). With each
// interval it steps down a ladder of ever better bargains (assets/sales/waterfall.json); a purchase
// leads back to the first. Stage 0 sells nothing: it points to the store's bonus for new buyers.
#include <string>

#include "game/perks/Sale.h"
#include "game/purchases/PackagesManager.h"

class WaterfallSaleHandler {
 public:
  static constexpr const char* PREFS_CURRENT_LEVEL = "waterfall_level";
  static constexpr const char* STANDARD_ID = "standard_id";  // the pack whose credits a stage gives

  static SaleRef GetWaterfallSale();  // none for a player who has bought lately
  static int GetCurrentLevel();

  // --- the stages; none (IsNone) where there is no such
  static PackageList GetWaterfallPricePoints();
  static JsonDictionary GetPricePointByIndex(int index);
  static JsonDictionary GetPackageFromId(const std::string& id);
  static std::string GetPackageIdFromIndex(int index);
  static Decimal GetCredits(int level);
  static std::string GetDescriptionText(int level);
  static std::string GetPriceText(int level);
  static std::string GetRegPriceText(int level);
  static int GetDiscountPercent(int level);

  static void RestorePurchasePackage(PurchaseModel& purchase);  // the first step of a purchase
  static std::string QAHACK_CurrentShowLogic();

 private:
  static void UpdateState();
  static inline std::string lastLogicCheck;
};

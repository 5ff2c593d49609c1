#pragma once
// The one sale that the game offers at a time: which comes next, what it costs and what it sells.
// Whoever asks for the current sale gets one that stands, a new one if need be:
//
//   if (SaleRef sale = SalesHandler::Instance()->GetCurrentSale()) Show(sale->RemainingTime());
//
// The next one is the first of: the game of the week, the season's sale, a stage of the waterfall
// (two times in three), a timed perk or the VIP's reminder.
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/DefaultHandler.h"
#include "game/perks/Sale.h"
#include "game/purchases/PurchaseModel.h"
#include "game/sales/current/SeasonalSaleHandler.h"

class SalesHandler : public DefaultHandler<SalesHandler> {
 public:
  static void Describe(ClassTable<SalesHandler>& t);
  static constexpr const char* saleKey_v1 = "player_current_sale";
  static constexpr const char* saleKey_v2 = "player_current_sale_v2";
  static constexpr float minAssumedPricePointV26 = 4.99f;

  void OnCreated() override;

  // --- the current sale
  static bool Enabled();
  SaleRef GetCurrentSale();
  void ForceSpecificSale(SaleType saleType, float pricePoint, const std::string& extraInfo);
  bool IsNonPurchaseSaleActive() const;
  void Reset();  // drops it, and makes a new one
  void CleanAndReset() { Reset(); }
  void Clean() { currentSale.reset(); }
  void CleanAndCreateNew(SaleType type);
  void SaveCurrentSale() const;
  void PersistCurrent() const;
  float SalesHandlerExpirationTime() const;  // minutes

  // --- what may be on sale (SalesHandlerOffers.cpp)
  static std::vector<SaleType> GameTimeSales();
  static bool GameAllowsSale(SaleType type);
  static std::vector<SaleType> GameTimedSalesPerks();
  static std::vector<SaleType> GameTimeSalesWithoutTwinvale();

  // --- at which price, in which package
  static bool UseNewLogicV26();
  static bool IsLegitV26LTO(SaleType type);
  static float ChoosePriceForTimedSale(SaleType saleType, float minValue);
  static int GetPackageIndexForSale(float pricePoint);
  static void SetPrice(Sale& sale, float pricePoint);  // and the package that goes with it
  static PurchaseRef GetNearestSalePackage(const Sale& sale);
  static PurchaseRef GetNextNearestSalePackage(const Sale& sale, bool cheaper);
  static Decimal GetCreditsAmountByPricePoint(float salePricePoint);  // -1 without packages
  static std::optional<std::string> GetPurchaseIdBySale(const Sale& sale);

  // --- seasons (SalesHandlerSeasons.cpp)
  const std::vector<SeasonalSaleDefinition>& avilableSeasonalSales();
  SaleRef GetActiveSeasonalSale();
  SeasonalSaleHandler* seasonalHandler() const { return seasonalHandler_.get(); }
  template <class T>
  static T* GetSeasonalHandler() {
    return Instance() ? dynamic_cast<T*>(Instance()->seasonalHandler()) : nullptr;
  }

  // --- steps of a purchase
  void ProcessPurchase(PurchaseModel& purchase);
  void PostProcessPurchase(const PurchaseModel& purchase);
  void HandlePurchaseFailed(PurchaseModel& purchase);
  SaleRef PurchaseIntentSale;  // the current one when the purchase began
  bool PurchasesSuccess = false;

  // --- for the staff
  bool hackedTime = false, hackedProgression = false;
  const std::string& GetSaleLogicLog() const { return SaleLogicLog; }
  static std::string PrintSale(const SaleRef& sale);

 private:
  static bool NonBuyer();
  static float MaximumPurchase();
  static std::vector<float> STORE_pricePoints();
  static bool IsStorePrice(float price);
  static float ChoosePriceForTimedSaleV25(float minValue);
  static float ChoosePriceForTimedSaleV26(float minValue);
  static std::optional<SaleCategory> getRandomSaleCategory();
  static SaleRef createRandomTimedSale(SaleType forceSaleType = {}, float forcePricePoint = 0);
  static SaleRef MakeReminder(SaleType type);
  static bool Stands(const Sale& sale);

  void ParseCurrentSale();
  void OnSalesClosed();
  void OnPurchaseIntent() { PurchaseIntentSale = GetCurrentSale(); }
  void CreateNewSale();
  SaleRef ChooseNextSale();
  SaleRef NextHackedSale();
  SaleRef WithNewLifetime(SaleRef sale) const;
  void LogSaleLogic(const std::string& text);

  void InitAvilabeSeasonalSales();
  SeasonalSaleHandler* InstantiateSeasonalHandler(const SeasonalSaleDefinition& definition);
  SeasonalSaleHandler* InstantiateSeasonalHandler(SaleType type);
  void ProcessSeasonalSale(SaleRef& sale);
  static SaleRef GenerateActiveSeasonalSale(const SeasonalSaleDefinition& definition);

  SaleRef currentSale;
  bool isRequested_ = false;  // forced, and not shown yet
  int hackedSale = 0;
  std::string SaleLogicLog = "NEW SALE LOGIC LOG";
  std::optional<std::vector<SeasonalSaleDefinition>> _seasonalSalesDefinition;
  std::unique_ptr<SeasonalSaleHandler> seasonalHandler_;
};

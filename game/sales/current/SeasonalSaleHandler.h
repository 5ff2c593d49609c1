#pragma once
// A seasonal sale is run by a controller, which prices it, counts its purchases and keeps its own
// state for the season.
#include <string>

#include "core/DateTime.h"
#include "core/Json.h"
#include "game/perks/Sale.h"
#include "runtime/math/Geometry.h"

class PurchaseModel;

struct SeasonalSaleDefinition {
  SaleType type{};
  std::string controller;       // the name of its class
  DateTime startDate, endDate;  // local
  std::string saleButtonSpriteName;
  bool saleButtonCustomColor = false;
  Colour saleButtonColor{1, 0, 0, 1};

  Json ToJson() const;
};

class SeasonalSaleHandler {
 public:
  virtual ~SeasonalSaleHandler() = default;
  static std::string PrefKeyOf(SaleType type) { return "seasonal_sale_" + EnumName(type); }

  virtual void Init(const SeasonalSaleDefinition& definition);
  virtual void ProcessCurrentSale(SaleRef& sale);  // may drop it
  virtual void ProcessPurchase(PurchaseModel&) {}
  virtual void HandlePurchaseFailed(PurchaseModel& purchase);
  virtual void ResetSale();

  SaleType saleType() const { return sdef.type; }
  const SeasonalSaleDefinition& saleDefinition() const { return sdef; }

 protected:
  virtual void Decode(const Json&) {}
  virtual Json Encode() const { return {}; }
  void PersistState() const;

  SeasonalSaleDefinition sdef;
  float minPackagePrice = 0;
  bool saleProcessed = false;  // priced, in this run
};

// One package at one price all season. Each of three purchases brings extra credits, and the third
// a jackpot of three such packages.
class JackpotOfferSaleHandler : public SeasonalSaleHandler {
 public:
  static constexpr int purchasesToComplete = 3;
  static constexpr Decimal perPurchaseBonus = 0.3_d;

  JackpotOfferSaleHandler() { minPackagePrice = 9.99f; }

  void ProcessCurrentSale(SaleRef& sale) override;
  void ProcessPurchase(PurchaseModel& purchase) override;
  void ResetSale() override;  // pays a jackpot that was earned and not collected

  static Decimal GetCreditsFromPricePointPackage(const Sale& sale);
  int currentPurchaseLevel() const { return purchases_; }
  const Decimal& jackpotBonusCredits() const { return bonus_; }
  bool IsComplete() const { return purchases_ >= purchasesToComplete; }
  void CollectTotalReward();

 private:
  void Decode(const Json& state) override;
  Json Encode() const override;
  void StartOver();

  int purchases_ = 0;
  Decimal bonus_;  // 0 until the sale has its price
  float savedPricePoint = 0;
};

#pragma once
// The catalogue of what the store sells (assets/store/packages.json). An entry is a small
// dictionary: "id", "sale_price" in dollars, "regular_price" as the store writes it, "credits",
// and what its family needs. A package type is "special", or anything else for the credit packs.
//
// Entries are values: one that is kept doesn't learn the store's prices, which come a second after
// the start. Ask LocalPrice when a price is shown.
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "core/Decimal.h"
#include "core/Slot.h"
#include "game/app/data/JsonDictionary.h"

class PurchaseModel;
using PackageList = std::vector<JsonDictionary>;

struct PackageDefinitions {
  static PackageList& StandardCreditsScheme();           // cheapest first, scaled to the edition
  static PackageList& InsuranceCreditScemeNonSpender();  // not scaled
  static PackageList& InsuranceCreditScemeSpender();
  static PackageList Read(std::string_view family);  // anew from the file
};

class PackagesManager {
 public:
  static constexpr const char* CREDITS = "credits";
  static constexpr const char* SPECIAL = "special";
  static constexpr const char* SALE = "sale";
  static constexpr const char* PRICE = "sale_price";
  static constexpr const char* LOC_PRICE = "regular_price";
  static constexpr const char* MULTIPLIER = "display_multiplier";

  // --- by type and index
  static const PackageList& GetPackages(std::string_view packageType);
  static const PackageList& GetCreditsForGame() { return GetPackages(CREDITS); }
  static const PackageList& GetSpecialPackages() { return GetPackages(SPECIAL); }
  static JsonDictionary GetPackageByIndex(std::string_view packageType, int index);  // or none
  static std::string GetIdByIndex(std::string_view packageType, int index);
  static float GetPriceByIndex(std::string_view packageType, int index);
  static Decimal GetCreditsAmountByIndex(std::string_view packageType, int index);
  static Decimal GetTotalAmountByPackage(const JsonDictionary& pack, std::string_view currencyType);

  // --- by id; none (IsNone) when there is no such package
  static std::string InferPackageKind(std::string_view packageId);
  static JsonDictionary GetPackageById(std::string_view packageId);
  static JsonDictionary FindSpecialPurchase(std::string_view packId);
  static float GetPriceForSpecialPurchase(std::string_view packageId);
  static bool IsNonConsumable(const PurchaseModel* purchase);

  // --- families of special packages
  static PackageList GetRemoveAdsPackages();  // with their "credits"
  static PackageList GetTheVaultPackages();
  static PackageList GetRecoupYourLossesPackages();
  static PackageList GetTicketPackages(std::string_view eventID);
  static void AddRangeToSpecialPackages(const PackageList& extra);

  // --- the edition
  static Decimal GetCreditPackMultiplierForGame();
  static PackageList& TransformCreditPacks(PackageList& creditPacks, const Decimal& multiplier);
  static float GetAmountPerUnitSpent();  // credits for a dollar, in the smallest pack
  static std::string GetDeeFix();

  // --- the store's prices
  static void UpdateCreditsFromStore(const std::map<std::string, std::string>& priceById);
  // The store's text for any product, else `dollars` as "$4.99".
  static std::string LocalPrice(std::string_view packageId, float dollars);
  static void WriteStorePrices(PackageList& packages);  // for a feature with a list of its own
};

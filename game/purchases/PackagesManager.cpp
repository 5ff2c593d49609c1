/*
 * Reads the store's packages from a JSON resource and finds them by index, by id or by family. The
 * main lists are statics, filled at first use and handed out by reference, so a price written into
 * one is seen by all later readers. The family getters return copies, which can be changed without
 * touching those lists. Prices from the store are remembered by id, then written into the lists
 * when they arrive or when special packages are added.
 */
#include "game/purchases/PackagesManager.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/GameNames.h"
#include "game/player/CreditPacks.h"
#include "game/purchases/PurchaseModel.h"
#include "runtime/Resources.h"

namespace {

// Kept apart from the lists, so packages added after the store has answered still get their price.
// The transparent comparison lets a string_view be looked up directly.
std::map<std::string, std::string, std::less<>> storePriceById;

PackageList& SpecialPackages() {
  static PackageList packages = PackageDefinitions::Read("special");
  return packages;
}

std::string IdOf(const JsonDictionary& package) { return package.getString("id"); }

void SetInPackage(JsonDictionary& package, std::string_view key, Json value) {
  Json entry = package.getData();
  entry.Set(key, std::move(value));
  package = std::move(entry);
}

// The first match in list order wins. Without a match the result is an empty dictionary, and
// callers then get the defaults they pass to its getters.
template <class Test>
JsonDictionary FirstPackage(const PackageList& packages, Test isTheId) {
  auto found = std::ranges::find_if(packages, isTheId, IdOf);
  return found == packages.end() ? JsonDictionary() : *found;
}

PackageList SpecialFamily(std::string_view word) {
  // A copy, since the erasing below must not empty the shared list.
  PackageList family = SpecialPackages();
  std::erase_if(family, [&](const JsonDictionary& entry) { return !Contains(IdOf(entry), word); });
  return family;
}

// Contains runs the other way round than in SpecialFamily: here the id asked for must contain the
// entry's id, so a longer id can find the shorter entry it is built on.
JsonDictionary SpecialPackageWithin(std::string_view packageId) {
  return FirstPackage(SpecialPackages(),
                      [&](const std::string& id) { return Contains(packageId, id); });
}

void WriteStorePrice(JsonDictionary& package) {
  auto price = storePriceById.find(IdOf(package));
  // Without a price from the store the package keeps what it had.
  if (price != storePriceById.end())
    SetInPackage(package, PackagesManager::LOC_PRICE, price->second);
}

void WriteSpecialStorePrices() {
  for (JsonDictionary& package : SpecialPackages()) {
    // Special packages whose id has none of these words don't get the store's price written in.
    for (const char* family : {"vault", "event", "recoup", "removeAds"}) {
      if (Contains(IdOf(package), family)) WriteStorePrice(package);
    }
  }
}

}  // namespace

PackageList PackageDefinitions::Read(std::string_view family) {
  const Json::List& entries = Resources::ReadJson("store/packages.json")[family].Items();
  return {entries.begin(), entries.end()};
}

PackageList& PackageDefinitions::StandardCreditsScheme() {
  static PackageList packages = [] {
    PackageList packs = Read("credits");
    // Multiplied inside the initializer, so it happens once; doing it at each call would compound.
    // The lambda returns by value, so the static list doesn't refer to the local packs.
    return PackagesManager::TransformCreditPacks(packs, CreditPackMultiplier());
  }();
  return packages;
}

PackageList& PackageDefinitions::InsuranceCreditScemeNonSpender() {
  static PackageList packages = Read("insuranceNonSpender");
  return packages;
}

PackageList& PackageDefinitions::InsuranceCreditScemeSpender() {
  static PackageList packages = Read("insuranceSpender");
  return packages;
}

// --- by type and index

const PackageList& PackagesManager::GetPackages(std::string_view packageType) {
  // Any type other than SPECIAL gets the standard credits, SALE included.
  return packageType == SPECIAL ? SpecialPackages() : PackageDefinitions::StandardCreditsScheme();
}

JsonDictionary PackagesManager::GetPackageByIndex(std::string_view packageType, int index) {
  const PackageList& packages = GetPackages(packageType);
  // An index outside the list, negative ones included, gives an empty package.
  return index >= 0 && index < std::ssize(packages) ? packages[index] : JsonDictionary();
}

std::string PackagesManager::GetIdByIndex(std::string_view packageType, int index) {
  return IdOf(GetPackageByIndex(packageType, index));
}

float PackagesManager::GetPriceByIndex(std::string_view packageType, int index) {
  // A package that is missing or has no price counts as 1, which also gives GetAmountPerUnitSpent
  // something to divide by.
  return GetPackageByIndex(packageType, index).getFloat(PRICE, 1);
}

Decimal PackagesManager::GetCreditsAmountByIndex(std::string_view packageType, int index) {
  // The package type doubles as the key under which the amount is read.
  return GetTotalAmountByPackage(GetPackageByIndex(packageType, index), packageType);
}

Decimal PackagesManager::GetTotalAmountByPackage(const JsonDictionary& pack,
                                                 std::string_view currencyType) {
  return pack.getDecimal(currencyType);
}

// --- by id

std::string PackagesManager::InferPackageKind(std::string_view packageId) {
  // The order matters: an id that contains both words is CREDITS, and one with neither is SPECIAL.
  return Contains(packageId, CREDITS) ? CREDITS : Contains(packageId, SALE) ? SALE : SPECIAL;
}

JsonDictionary PackagesManager::GetPackageById(std::string_view packageId) {
  // The whole id must match, and only in the list that its kind points to.
  return FirstPackage(GetPackages(InferPackageKind(packageId)),
                      [&](const std::string& id) { return id == packageId; });
}

JsonDictionary PackagesManager::FindSpecialPurchase(std::string_view packId) {
  JsonDictionary found =
      FirstPackage(SpecialPackages(), [&](const std::string& id) { return id == packId; });
  // Tried only after the exact search, as a shorter id that stands earlier in the list could
  // otherwise win.
  if (found.IsNone()) found = SpecialPackageWithin(packId);
  const std::string& subscription = AppConfigs::Get().storeConfig.subscription;
  // Here the subscription's id has to contain the one asked for, so a part of it is enough. The
  // subscription has no entry in the list, so one is made up on the spot.
  if (found.IsNone() && Contains(subscription, packId)) {
    return Json::MakeMap({{"id", subscription}, {"quantity", 1}, {PRICE, 19.99f}});
  }
  return found;
}

float PackagesManager::GetPriceForSpecialPurchase(std::string_view packageId) {
  // Its own entry first: "id_recoup1" stands within "id_recoup13" too.
  JsonDictionary own = GetPackageById(packageId);
  // An entry from the credits list doesn't count as special. In that case, or when there is no
  // entry, the search by contained id decides, and 0.99 is the price if that fails too.
  bool isSpecial = !own.IsNone() && InferPackageKind(packageId) == SPECIAL;
  return (isSpecial ? own : SpecialPackageWithin(packageId)).getFloat(PRICE, 0.99f);
}

bool PackagesManager::IsNonConsumable(const PurchaseModel* purchase) {
  return purchase && Contains(purchase->id, "2nd_jackpot");
}

// --- families of special packages

PackageList PackagesManager::GetRemoveAdsPackages() {
  PackageList packages = SpecialFamily("removeAds");
  // These packages state a quantity, which is copied to CREDITS so that the multiplier below can
  // work on it. All this happens on a copy: a quantity of 100 with a multiplier of 2 gives 200 at
  // every call, where the shared list would give 200 again but keep the change.
  for (JsonDictionary& package : packages)
    SetInPackage(package, CREDITS, package.getDecimal("quantity"));
  return TransformCreditPacks(packages, GetCreditPackMultiplierForGame());
}

PackageList PackagesManager::GetTheVaultPackages() { return SpecialFamily("vault"); }
PackageList PackagesManager::GetRecoupYourLossesPackages() { return SpecialFamily("recoup"); }

PackageList PackagesManager::GetTicketPackages(std::string_view eventID) {
  PackageList tickets = SpecialFamily(eventID);
  std::erase_if(tickets, [](const JsonDictionary& ticket) {
    return Contains(IdOf(ticket), "brennick_ticket1") || Contains(IdOf(ticket), "brennick_ticket2");
  });
  return tickets;
}

void PackagesManager::AddRangeToSpecialPackages(const PackageList& extra) {
  // Growing the list may move its entries, so references to them must not be kept across this
  // call. An added package whose id is already there stays hidden from searches by id, which stop
  // at the first.
  SpecialPackages().insert(SpecialPackages().end(), extra.begin(), extra.end());
  WriteSpecialStorePrices();
}

// --- the edition

Decimal PackagesManager::GetCreditPackMultiplierForGame() { return CreditPackMultiplier(); }

// Changes the list in place and returns that same list. Calling it twice multiplies twice, so pass
// a list that hasn't been through it.
PackageList& PackagesManager::TransformCreditPacks(PackageList& creditPacks,
                                                   const Decimal& multiplier) {
  for (JsonDictionary& pack : creditPacks)
    SetInPackage(pack, CREDITS, pack.getDecimal(CREDITS) * multiplier);
  return creditPacks;
}

float PackagesManager::GetAmountPerUnitSpent() {
  // The first credits package sets the rate: 10000 credits at a price of 2 would give 5000.
  return GetCreditsAmountByIndex(CREDITS, 0).ToFloat() / GetPriceByIndex(CREDITS, 0);
}

std::string PackagesManager::GetDeeFix() {
  return Resources::ReadJson("store/packages.json")["prefixes"][CurrentGameName()].AsText();
}

// --- the store's prices

void PackagesManager::UpdateCreditsFromStore(const std::map<std::string, std::string>& priceById) {
  // Merged, not replaced: an id that this answer leaves out keeps the price it had.
  for (const auto& [id, price] : priceById) storePriceById[id] = price;
  WriteStorePrices(PackageDefinitions::StandardCreditsScheme());
  WriteStorePrices(PackageDefinitions::InsuranceCreditScemeNonSpender());
  WriteStorePrices(PackageDefinitions::InsuranceCreditScemeSpender());
  WriteSpecialStorePrices();
}

std::string PackagesManager::LocalPrice(std::string_view packageId, float dollars) {
  auto price = storePriceById.find(packageId);
  // The store's text is shown as it came. Otherwise the dollars are formatted, so 1234.5 becomes
  // $1,234.50.
  return price != storePriceById.end() ? price->second : Format("${0:#,##0.00}", {dollars});
}

void PackagesManager::WriteStorePrices(PackageList& packages) {
  std::ranges::for_each(packages, WriteStorePrice);
}

// StoreController's lookups in the catalogue.
#include <algorithm>
#include <cmath>
#include <ranges>

#include "game/app/config/AppConfigs.h"
#include "game/player/Player.h"
#include "game/purchases/CreditsToCome.h"
#include "game/purchases/PackagesManager.h"
#include "game/store/StoreController.h"

using StorePackages = StoreController::Packages;

// Of two that are as near the later one.
template <class Distance>
static PurchaseRef NearestPackage(const StorePackages& packages, Distance distance) {
  if (packages.empty()) return nullptr;
  // min_element keeps the first of equals, so reading from the back makes the later package win.
  return *std::ranges::min_element(packages.rbegin(), packages.rend(), {}, distance);
}

// Goes by the list's order, which is expected to rise in price. With 5, 10 and 20 and a target of
// 12, higher gives 20 and otherwise 10. If no package lies on the wanted side, the nearest in
// price is taken: a target of 25 with higher gives 20.
static PurchaseRef PreferredPackage(const StorePackages& packages, float target, bool higher) {
  PurchaseRef below;
  for (const PurchaseRef& pack : packages) {
    if (higher && pack->sale_price >= target) return pack;
    if (!higher && pack->sale_price <= target) below = pack;
  }
  if (below) return below;
  return NearestPackage(
      packages, [=](const PurchaseRef& pack) { return std::abs(pack->sale_price - target); });
}

// Builds fresh models on each call, in the catalogue's order.
StorePackages StoreController::TranslatePackages(Consumable consumable) {
  Packages packages;
  for (const JsonDictionary& entry : PackagesManager::GetPackages(EnumName(consumable))) {
    packages.push_back(PurchaseModel::Of(entry));
  }
  return packages;
}

StorePackages StoreController::GetDisplayPurchases(Consumable consumable, int numPackagesToGet) {
  // The target is never under the popular price, so a small last purchase doesn't pull the choice
  // down.
  float target = std::max(Player::Instance().lastPurchasePrice,
                          AppConfigs::Get().storeConfig.MostPopularPackPrice);
  return GetPackageList_NearestToPrice(consumable, target, numPackagesToGet, true);
}

StorePackages StoreController::GetPackageList_NearestToPrice(Consumable consumable,
                                                             float priceTarget, int numToReturn,
                                                             bool nearestHigher) {
  return PullNearestPackagesFromList(TranslatePackages(consumable), priceTarget, numToReturn, false,
                                     nearestHigher);
}

StorePackages StoreController::PullNearestPackagesFromList(Packages packages, float priceTarget,
                                                           int numToDisplay,
                                                           bool preferredIsCheapestPackage,
                                                           bool nearestHigher) {
  if (numToDisplay < 1) return {};
  // A short list is returned whole and in its own order, without moving the preferred package.
  if (std::ssize(packages) <= numToDisplay) return packages;
  // The list has at least two packages here, so a preferred one exists and is found.
  auto preferred =
      std::ranges::find(packages, PreferredPackage(packages, priceTarget, nearestHigher));
  // The preferred package sits in the middle of the window, or at its start if it should be the
  // cheapest shown.
  int before = preferredIsCheapestPackage ? 0 : numToDisplay / 2;
  // The clamp keeps the window inside the list. Of six packages with three to show, the last one
  // preferred would start the window at index 4; it is held at 3.
  auto first =
      packages.begin() + std::clamp<std::ptrdiff_t>(preferred - packages.begin() - before, 0,
                                                    std::ssize(packages) - numToDisplay);
  // Moves the preferred package to the window's end and keeps the others in order. With A to F,
  // three to show and D preferred, the window C, D, E is returned as C, E, D.
  std::rotate(preferred, preferred + 1, first + numToDisplay);
  return {first, first + numToDisplay};
}

std::vector<float> StoreController::GetAvailablePricePoints(Consumable consumable) {
  std::vector<float> prices;
  for (const PurchaseRef& pack : TranslatePackages(consumable)) {
    // Packages without a price are no price points.
    if (pack->sale_price > 0) prices.push_back(pack->sale_price);
  }
  return prices;
}

PurchaseRef StoreController::GetPackage_TargetPrice(Consumable consumable, float priceTarget) {
  const Packages packages = TranslatePackages(consumable);
  for (const PurchaseRef& pack : packages) {
    // A price of 0 is skipped, as it would otherwise match a target of 0.
    if (pack->sale_price != 0 && pack->sale_price >= priceTarget) return pack;
  }
  // When all are under the target the last in the catalogue is taken, and an empty catalogue gives
  // none.
  return packages.empty() ? nullptr : packages.back();
}

PurchaseRef StoreController::GetPackage_Credits_NearestToAmount(const Decimal& credits,
                                                                bool includeVIPBonus) {
  // What a package leaves uncovered: zero or less means that it is enough.
  auto missing = [&](const PurchaseRef& pack) {
    return credits - (includeVIPBonus ? CreditsToCome(*pack) : pack->Credits());
  };
  const Packages packages = TranslatePackages(Consumable::credits);
  for (const PurchaseRef& pack : packages) {
    if (missing(pack) <= 0) return pack;
  }
  // All fall short here, so the smallest gap is the largest package: for 1000 credits, 300 and 800
  // leave 700 and 200, and 800 is taken.
  return NearestPackage(packages, missing);
}

PurchaseRef StoreController::GetPackage_NearestPackPrice(Consumable type,
                                                         const PurchaseModel& current,
                                                         bool cheaper) {
  Packages packages = TranslatePackages(type);
  // Neighbours are sought by price, so the catalogue's own order can't be used.
  std::ranges::stable_sort(packages, {}, &PurchaseModel::sale_price);
  // Prices are compared exactly; a current price that isn't in this catalogue gives none.
  auto same = std::ranges::find(packages, current.sale_price, &PurchaseModel::sale_price);
  if (same == packages.end()) return nullptr;
  // There is no step beyond the cheapest, nor below beyond the dearest: both give none.
  if (cheaper) return same == packages.begin() ? nullptr : *(same - 1);
  return same + 1 == packages.end() ? nullptr : *(same + 1);
}

PurchaseRef StoreController::GetPackage_FindLastPurchase() {
  const std::string& id = Player::Instance().last_item_purchased;
  // A single space is answered with none, without a lookup.
  if (id == " ") return nullptr;
  const JsonDictionary entry = PackagesManager::GetPackageById(id);
  // An id that the catalogue doesn't know gives none as well.
  return entry.IsNone() ? nullptr : PurchaseModel::Of(entry);
}

// What may be on sale, at which price and in which of the store's packages.
#include <algorithm>

#include "core/Text.h"
#include "game/app/logs/D.h"
#include "game/app/logs/TMRLogger.h"
#include "game/app/time/GameClock.h"
#include "game/engine/machine/RandomSet.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/player/VipTiers.h"
#include "game/purchases/PackagesManager.h"
#include "game/sales/current/SaleRules.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/current/WaterfallSaleHandler.h"
#include "game/storage/KnobsModel.h"
#include "game/store/StoreController.h"

namespace {

// Of the edition's perks, some have their days or their players.
bool IsOfferedNow(SaleType type) {
  using enum SaleType;
  constexpr int kWednesday = 3;
  switch (type) {
    case TimedSale13_VipStatusBoost:
      // At the top tier there is nothing left to boost.
      return !VipTiers::IsPlayerMaxTier();
    case TimedSale15_50pctVaultPurchase:
      // Held back during the vault weekend, even on the right day.
      return GameClock::Now().DayOfWeek() == kWednesday && !PerkSlots::IsVaultPurchasesWeekend();
    case TimedSale18_2xLevelBoost:
      // Missing in one case only: a level reward weekend without a vault weekend. If both are on,
      // or neither, it is offered.
      return PerkSlots::IsVaultPurchasesWeekend() || !PerkSlots::IsLevelRewardWeekend();
    case TimedSaleSS_VipLockedMachine:
      return LevelManager::StillHaveVipLockedMachines();
    case TimedSale19_LeaguePowerPlay:
      return PowerPlaySlots::IsAvailableAndInGuild() &&
             KnobsModel::getPowerPlayData().getBool("en");
    default:
      return true;
  }
}

bool Runs(SaleType type) {
  // Both must hold: a perk still marked active but with no time left counts as over.
  return TimedSalesHandler::IsTimedSaleActive(type) &&
         TimedSalesHandler::GetRemainingTimeForLTO(type) > TimeSpan();
}

// The more often a player has bought a perk, the sooner it is offered again; but not while it runs,
// unless all do.
SaleType DrawPerk() {
  constexpr SaleType kOfWednesday = SaleType::TimedSale15_50pctVaultPurchase;
  std::vector<SaleType> perks = SalesHandler::GameTimeSales();
  std::erase_if(perks, Sale::IsDeprecatedSale);
  // If all are running, all stay, since removing them would leave nothing to draw.
  if (!std::ranges::all_of(perks, Runs)) std::erase_if(perks, Runs);
  RandomSet draw;
  int others = 0;
  for (SaleType type : perks) {
    // Left for later because its weight depends on the sum of the others.
    if (type == kOfWednesday) continue;
    // The 1 keeps perks in the draw that were never bought: with 0 and 4 purchases the weights are
    // 1 and 5.
    const int weight = 1 + TimedSalesHandler::GetTimeSalesPurchasedCount(EnumName(type));
    draw.add(static_cast<int>(type), weight);
    others += weight;
  }
  if (std::ranges::count(perks, kOfWednesday) > 0) {
    // Three times the rest makes three draws in four: others of 6 give it 18 of 24. On its own it
    // would get 0, so the minimum of 1 keeps it in the draw.
    draw.add(static_cast<int>(kOfWednesday), std::max(3 * others, 1));
  }
  return static_cast<SaleType>(draw.rollEngineRandom());
}

PurchaseRef PackageAtOrAbove(float price) {
  // The list may come back empty; callers have to expect null.
  auto found = StoreController::GetPackageList_NearestToPrice(Consumable::credits, price, 1, true);
  return found.empty() ? nullptr : found.front();
}

}  // namespace

// Worked out anew on each call from the rule's numbers, in their order. Two calls may differ, as
// the day, the weekend events and the player's state decide too.
std::vector<SaleType> SalesHandler::GameTimeSales() {
  std::vector<SaleType> allowed;
  for (const Json& number : SaleRule("perks").Items()) {
    const auto type = static_cast<SaleType>(number.AsInt());
    if (IsOfferedNow(type)) allowed.push_back(type);
  }
  return allowed;
}

bool SalesHandler::GameAllowsSale(SaleType type) {
  return std::ranges::count(GameTimeSales(), type) > 0;
}

std::vector<SaleType> SalesHandler::GameTimedSalesPerks() {
  std::vector<SaleType> perks = GameTimeSales();
  std::erase_if(perks, std::not_fn(Sale::IsPerkByType));
  return perks;
}

std::vector<SaleType> SalesHandler::GameTimeSalesWithoutTwinvale() {
  std::vector<SaleType> perks = GameTimedSalesPerks();
  std::erase(perks, SaleType::TimedSale3_Twinvale);
  return perks;
}

SaleRef SalesHandler::createRandomTimedSale(SaleType forceSaleType, float forcePricePoint) {
  constexpr float kLeastForAMachine = 19.99f;
  auto sale = std::make_shared<Sale>();
  // A type of zero means none was asked for, and one is drawn.
  const SaleType type = sale->saleType = forceSaleType == SaleType{} ? DrawPerk() : forceSaleType;
  if (type == SaleType::TimedSaleSS_VipLockedMachine) {
    sale->extraInfo = LevelManager::GetRandomVipLockedMachineName();
    // A forced price isn't used for machines: 19.99 is passed as the least value instead.
    SetPrice(*sale, ChoosePriceForTimedSale(type, kLeastForAMachine));
  } else {
    SetPrice(*sale, forcePricePoint > 0 ? forcePricePoint : ChoosePriceForTimedSale(type, 0));
  }
  return sale;
}

// --- prices

std::vector<float> SalesHandler::STORE_pricePoints() {
  return StoreController::GetAvailablePricePoints(Consumable::credits);
}

bool SalesHandler::IsStorePrice(float price) {
  // Compares floats exactly, so a price has to come from the store's own list or be written the
  // same way.
  return std::ranges::count(STORE_pricePoints(), price) > 0;
}

bool SalesHandler::UseNewLogicV26() {
  const std::string pricing = SaleRule("pricing").AsText();
  // Any other text in the rule means the V25 way; with "by bucket" only the players of bucket B
  // get V26.
  return pricing == "V26" || (pricing == "by bucket" && Player::Instance().playerBucket == "B");
}

bool SalesHandler::IsLegitV26LTO(SaleType type) {
  return Sale::IsTimeSale(type) && type != SaleType::TimedSale19_LeaguePowerPlay;
}

float SalesHandler::ChoosePriceForTimedSale(SaleType saleType, float minValue) {
  // Both ways of choosing fall back on the last price of the list, so an empty list has to end
  // here.
  if (STORE_pricePoints().empty()) return minValue;
  const bool isV26 = UseNewLogicV26() && IsLegitV26LTO(saleType);
  const float price =
      isV26 ? ChoosePriceForTimedSaleV26(minValue) : ChoosePriceForTimedSaleV25(minValue);
  TMRLogger::Log(Str("SalesHandler::ChoosePriceForTimedSale", isV26 ? "V26" : "V25",
                     ": MaximumPurchase: ", MaximumPurchase(), ", minValue: ", minValue,
                     ", pricePointChosen: ", price));
  return price;
}

// What the player has paid before, or more: each dearer price half as often as the one below.
float SalesHandler::ChoosePriceForTimedSaleV25(float minValue) {
  const std::vector<float> prices = STORE_pricePoints();
  const int count = static_cast<int>(prices.size());
  const float target = std::max(MaximumPurchase(), minValue);
  RandomSet draw;
  for (int i = 0; i < count; ++i) {
    if (prices[i] >= target) draw.add(i, 1 << (count - i));
  }
  return draw.count() == 0 ? prices.back() : prices[draw.rollEngineRandom()];
}

// One step above what the player has paid before.
float SalesHandler::ChoosePriceForTimedSaleV26(float minValue) {
  const std::vector<float> prices = STORE_pricePoints();
  const float target = std::max({MaximumPurchase(), minValue, minAssumedPricePointV26});
  auto dearer = std::ranges::find_if(prices, [target](float price) { return price > target; });
  return dearer == prices.end() ? prices.back() : *dearer;
}

// --- packages

int SalesHandler::GetPackageIndexForSale(float pricePoint) {
  const std::vector<float> prices = STORE_pricePoints();
  auto found = std::ranges::find(prices, pricePoint);
  // An unknown price gives 0, the same as the first price in the list.
  return found == prices.end() ? 0 : static_cast<int>(found - prices.begin());
}

// Price and index have to change together, as GetPurchaseIdBySale finds timed and seasonal
// packages by the index alone. Setting only pricePoint would leave the old package in place.
void SalesHandler::SetPrice(Sale& sale, float pricePoint) {
  sale.pricePoint = pricePoint;
  sale.packageIndex = GetPackageIndexForSale(pricePoint);
}

PurchaseRef SalesHandler::GetNearestSalePackage(const Sale& sale) {
  // The other types get null, among them the reminder for players who haven't bought, whose
  // package comes from the waterfall by index.
  const bool sellsOne =
      sale.saleType == SaleType::vip_reminder || sale.IsSeasonalSale() || sale.IsTimedSale();
  return sellsOne ? PackageAtOrAbove(sale.pricePoint) : nullptr;
}

PurchaseRef SalesHandler::GetNextNearestSalePackage(const Sale& sale, bool cheaper) {
  const PurchaseRef nearest = PackageAtOrAbove(sale.pricePoint);
  // The next package is counted from the nearest one, so without that there is no answer.
  if (!nearest) return nullptr;
  return StoreController::GetPackage_NearestPackPrice(Consumable::credits, *nearest, cheaper);
}

Decimal SalesHandler::GetCreditsAmountByPricePoint(float salePricePoint) {
  // Ends as the dearest price within reach if the prices rise. It stays 0 when all cost more, and
  // the search then starts from the bottom.
  float affordable = 0;
  for (float price : STORE_pricePoints()) {
    if (price <= salePricePoint) affordable = price;
  }
  const PurchaseRef package = PackageAtOrAbove(affordable);
  if (!package) return -1;
  // Credits per unit of price, times the sale's price, plus 40 percent: a package of 1,000,000 for
  // 10 and a sale at 15 give 2,100,000.
  const Decimal credits =
      package->Credits() / Decimal(package->sale_price) * Decimal(salePricePoint) * 1.4_d;
  const Decimal unit = SaleRule("roundingUnit").AsDecimal(1);
  // Rounds to whole units: with a unit of 1,000, 1,234,500 is 1,234.5 units, which becomes 1,235
  // and so 1,235,000.
  return (credits / unit).Round(0, Rounding::AwayFromZero) * unit;
}

std::optional<std::string> SalesHandler::GetPurchaseIdBySale(const Sale& sale) {
  if (sale.IsTimedSale() || sale.IsSeasonalSale()) {
    return PackagesManager::GetPackageByIndex(PackagesManager::CREDITS, sale.packageIndex)
        .getString("id");
  }
  if (sale.saleType == SaleType::non_purchasers_reminder) {
    // Here the index counts the waterfall's stages and not the store's packages.
    return WaterfallSaleHandler::GetPackageIdFromIndex(sale.packageIndex);
  }
  if (sale.saleType == SaleType::vip_reminder) {
    const PurchaseRef package = GetNearestSalePackage(sale);
    return package ? std::optional(package->id) : std::nullopt;
  }
  // Types that have no package, such as the game of the week, end up here: they are logged and
  // give no id.
  D::LogClientError(Str("SalesHandler :: Missing ", ToLower(EnumName(sale.saleType)),
                        " in the config. Please add it."));
  return std::nullopt;
}

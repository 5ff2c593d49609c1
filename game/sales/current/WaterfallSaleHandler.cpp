/*
 * Decides whether a player gets the staged offer and at which stage, and describes each stage to
 * windows and purchases. The level and the time of the last step are stored between runs, and the
 * stages come from the list that the "waterfall" rule selects. GetWaterfallSale first lets
 * UpdateState move the level, then builds a sale from the stage it finds. Lookups by index or id
 * go through GetWaterfallPricePoints, so they see the same store prices. A purchase takes effect
 * later: UpdateState compares its time with the last step once the player has lapsed.
 */
#include "game/sales/current/WaterfallSaleHandler.h"

#include <algorithm>
#include <cmath>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/sales/current/SaleRules.h"
#include "game/sales/current/SalesHandler.h"
#include "game/storage/DaysAndMoments.h"
#include "game/storage/KnobsModel.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"

FILL_SLOTS {
  PurchaseSlots::RestoreWaterfallPackage = WaterfallSaleHandler::RestorePurchasePackage;
  PurchaseSlots::GetWaterfallPackage = WaterfallSaleHandler::GetPackageFromId;
}

namespace {

constexpr StoredMoment kStageTime("waterfall_last_time");

const Json::List& Stages() {
  return Resources::ReadJson("sales/waterfall.json")[SaleRule("waterfall").AsText()].Items();
}

// The knobs of the moment, and where the player stands by them.
struct WaterfallTerms {
  // Members are initialised in the order of declaration, and later ones use earlier ones:
  // isLapsedPurchaser needs the intervals, now and lastPurchase. Keep that order when adding to
  // them.
  Json knobs = KnobsModel::Section("sales_logic").getData();
  bool IsEnabled = knobs["waterfall_enabled"].AsBool(true) && !Stages().empty();
  int daysPerLevel = knobs["waterfall_interval_days"].AsInt(7);
  int minutesPerSale = std::max(knobs["waterfall_duration_min"].AsInt(15), 1);

  DateTime now = GameClock::UtcNow();
  DateTime lastPurchase = Player::Instance().last_purchase;
  DateTime stageTime = kStageTime.Get();
  bool isNonPurcaser = Player::Instance().total_purchased <= 0;
  // With 7 days, a purchase on the 1st at noon makes the player lapsed from the 8th at noon, that
  // moment included.
  bool isLapsedPurchaser = !isNonPurcaser && GetExpireTimeForCheck(lastPurchase) <= now;

  DateTime GetExpireTimeForCheck(DateTime from) const {
    // An interval below one day makes a step as long as a sale: 0 days and 15 minutes give 15
    // minutes.
    return from +
           (daysPerLevel < 1 ? TimeSpan::Minutes(minutesPerSale) : TimeSpan::Days(daysPerLevel));
  }
};

float PriceOf(const JsonDictionary& package) { return package.getFloat(PackagesManager::PRICE); }

std::string LocalPriceOf(const JsonDictionary& package) {
  return PackagesManager::LocalPrice(package.getString("id"), PriceOf(package));
}

// The pack a stage is compared with, found by the stage's standard id. It supplies the struck
// price and the base of the discount.
JsonDictionary RegularPackageOf(int level) {
  return PackagesManager::GetPackageById(
      WaterfallSaleHandler::GetPricePointByIndex(level).getString(
          WaterfallSaleHandler::STANDARD_ID));
}

}  // namespace

int WaterfallSaleHandler::GetCurrentLevel() {
  if (!WaterfallTerms().IsEnabled) return 0;
  // The stored level can exceed a list that has become shorter: 5 with four stages gives 1, and a
  // negative one gives 0. IsEnabled rules out an empty list, so the remainder is never taken by
  // zero.
  return std::max(Preferences::GetInt(PREFS_CURRENT_LEVEL), 0) % static_cast<int>(Stages().size());
}

void WaterfallSaleHandler::UpdateState() {
  const WaterfallTerms terms;
  lastLogicCheck = terms.IsEnabled ? "" : "Disabled\n";
  if (!terms.IsEnabled) return;
  // Stage 0 is for players who have not bought. Only the level is written here, not the stage
  // time, so the checks below still work with the old time.
  if (GetCurrentLevel() == 0 && !terms.isNonPurcaser) {
    lastLogicCheck += "Stage 0 && Purchaser -> Stage 1\n";
    Preferences::Set(PREFS_CURRENT_LEVEL, 1);
  }
  // Recent buyers stop here with their stage time untouched. That older time is what later shows
  // that they bought since the last step.
  if (!terms.isNonPurcaser && !terms.isLapsedPurchaser) {
    lastLogicCheck += "Not Not-purchaser AND not Lapsed Purchaser\n";
    return;
  }
  const int level = GetCurrentLevel(), MaxLevelIndex = static_cast<int>(Stages().size()) - 1;
  auto moveTo = [&](int stage) {
    Preferences::Set(PREFS_CURRENT_LEVEL, stage);
    kStageTime.SetNow();
  };
  if (!terms.isNonPurcaser && terms.lastPurchase > terms.stageTime) {
    lastLogicCheck += Str("Last Purchase Later than Last Stage Time: ", terms.stageTime.ToText(),
                          " -> Stage 1\n");
    // Stamping the time makes the purchase older than the stage, so one purchase leads back to
    // stage 1 only once.
    moveTo(1);
  } else if (level < MaxLevelIndex && terms.GetExpireTimeForCheck(terms.stageTime) < terms.now) {
    lastLogicCheck += "Current Level NOT maxed AND Last Stage Time (+interval) earlier than NOW\n";
    // Without a stored time, this pass only starts the clock and keeps the level. With one, the
    // level rises by one: 2 becomes 3. A player away for several intervals still moves a single
    // step, as the time is set to now.
    const bool hasBegun = terms.stageTime != DateTime();
    if (hasBegun) {
      lastLogicCheck +=
          Str("Last Stage Time Not default -> incrementing level from ", level, "++\n");
    }
    moveTo(level + hasBegun);
  }
}

SaleRef WaterfallSaleHandler::GetWaterfallSale() {
  // Has to run before the terms are read, since it may change both the level and the stage time.
  UpdateState();
  const WaterfallTerms terms;
  if (!terms.IsEnabled || !(terms.isNonPurcaser || terms.isLapsedPurchaser)) return nullptr;
  auto sale = std::make_shared<Sale>();
  sale->saleType = SaleType::non_purchasers_reminder;
  sale->packageIndex = GetCurrentLevel();
  sale->pricePoint = PriceOf(GetPricePointByIndex(sale->packageIndex));
  // Counted from this call, so each new sale object gets the full time.
  sale->expirationTime =
      terms.now + TimeSpan::Minutes(sale->packageIndex == 0
                                        ? SalesHandler::Instance()->SalesHandlerExpirationTime()
                                        : terms.minutesPerSale);
  return sale;
}

// --- the stages

PackageList WaterfallSaleHandler::GetWaterfallPricePoints() {
  PackageList stages(Stages().begin(), Stages().end());
  PackagesManager::WriteStorePrices(stages);
  return stages;
}

JsonDictionary WaterfallSaleHandler::GetPricePointByIndex(int index) {
  const PackageList stages = GetWaterfallPricePoints();
  // An index outside the list gives an empty dictionary, so the text and price methods below need
  // no range check of their own.
  return index >= 0 && index < std::ssize(stages) ? stages[index] : JsonDictionary();
}

JsonDictionary WaterfallSaleHandler::GetPackageFromId(const std::string& id) {
  for (const JsonDictionary& stage : GetWaterfallPricePoints()) {
    if (stage.getString("id") == id) return stage;
  }
  return {};
}

std::string WaterfallSaleHandler::GetPackageIdFromIndex(int index) {
  return GetPricePointByIndex(index).getString("id");
}

Decimal WaterfallSaleHandler::GetCredits(int level) {
  return GetPricePointByIndex(level).getDecimal("credits") *
         PackagesManager::GetCreditPackMultiplierForGame();
}

std::string WaterfallSaleHandler::GetDescriptionText(int level) {
  return Format(Localization::Localize("coins_for_only"),
                {FormatNumber(GetCredits(level), Game::numberFormatInt), GetPriceText(level)});
}

std::string WaterfallSaleHandler::GetPriceText(int level) {
  return LocalPriceOf(GetPricePointByIndex(level));
}

std::string WaterfallSaleHandler::GetRegPriceText(int level) {
  return LocalPriceOf(RegularPackageOf(level));
}

int WaterfallSaleHandler::GetDiscountPercent(int level) {
  const float regular = PriceOf(RegularPackageOf(level));
  // Covers a stage without a known regular pack and avoids dividing by zero. Otherwise 4.99
  // against 19.99 gives 100 - 24.96, rounded to 75.
  if (regular <= 0) return 0;
  return static_cast<int>(std::lround(100 - 100 * PriceOf(GetPricePointByIndex(level)) / regular));
}

void WaterfallSaleHandler::RestorePurchasePackage(PurchaseModel& purchase) {
  const JsonDictionary stage = GetPackageFromId(purchase.id);
  // A purchase that is not of a waterfall stage passes through unchanged.
  if (stage.IsNone()) return;
  purchase.AddInstruction(PurchaseCommands::Waterfall_Package);
  purchase.AddInstruction(PurchaseCommands::Do_Not_Add_VIP_Bonus);
  // Hands on the id of the regular pack, since purchase.id is that of the stage.
  purchase.extraInfo = stage.getString(STANDARD_ID);
  purchase.ltoModifier.clear();
}

// Does not update the state itself: the log at the end is from the last UpdateState, while the
// values above it are read now.
std::string WaterfallSaleHandler::QAHACK_CurrentShowLogic() {
  const WaterfallTerms terms;
  return Str("Stage: ", GetCurrentLevel(), "\nNon-purchaser: ", terms.isNonPurcaser,
             "\nLapsed purchaser: ", terms.isLapsedPurchaser,
             "\nLast stage time: ", terms.stageTime.ToText(),
             "\nLast purchase: ", terms.lastPurchase.ToText(), "\nNow: ", terms.now.ToText(),
             "\nDays per stage: ", terms.daysPerLevel, "\nMinutes per sale: ", terms.minutesPerSale,
             "\n\n", lastLogicCheck);
}

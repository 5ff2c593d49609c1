// The sales that the server switches on for some days, by the knobs of "seasonal".
#include <algorithm>

#include "core/ClassTable.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/logs/TMRLogger.h"
#include "game/app/time/GameClock.h"
#include "game/sales/current/SaleRules.h"
#include "game/sales/current/SalesHandler.h"
#include "game/storage/KnobsModel.h"
#include "runtime/Preferences.h"

// Reads the knobs on first need. Until they hold at least one entry, the definition stays unset,
// so each call tries again and returns the shared empty list. Callers can therefore loop over the
// result without a check.
const std::vector<SeasonalSaleDefinition>& SalesHandler::avilableSeasonalSales() {
  static const std::vector<SeasonalSaleDefinition> none;
  if (!_seasonalSalesDefinition) InitAvilabeSeasonalSales();
  return _seasonalSalesDefinition ? *_seasonalSalesDefinition : none;
}

void SalesHandler::InitAvilabeSeasonalSales() {
  const JsonDictionary seasons = KnobsModel::getSeasonalSales();
  if (seasons.getData().Size() == 0) return;  // the server may yet send some
  // Set before the loop, so knobs that name no usable season leave an empty list in place and are
  // not parsed again on the next call.
  _seasonalSalesDefinition.emplace();
  for (const auto& [name, platforms] : seasons.getData().Entries()) {
    const Json& knobs = platforms["a"];
    if (!knobs["enable"].AsBool()) continue;
    TMRLogger::Log("SalesHandler: Parsing seasonal sale knobs: \n" + knobs.Write());
    if (name != "jackpotofferv2") continue;
    // A missing or unreadable start becomes 10 March 2016. With the default duration of 20 days,
    // such a season ends on 30 March 2016.
    const DateTime start = DateTime::Parse(knobs["start"].AsText()).value_or(DateTime(2016, 3, 10));
    _seasonalSalesDefinition->push_back(
        {.type = SaleType::SeasonalSale_JackpotOffer,
         .controller = "JackpotOfferSaleHandler",
         .startDate = start,
         .endDate = start + TimeSpan::Days(knobs["duration"].AsInt(20)),
         .saleButtonSpriteName = "icon_Jackpot"});
  }
}

SaleRef SalesHandler::GetActiveSeasonalSale() {
  if (!SaleRule("seasons").AsBool()) return nullptr;
  const DateTime now = GameClock::Now();
  const SeasonalSaleDefinition* active = nullptr;
  for (const SeasonalSaleDefinition& season : avilableSeasonalSales()) {
    // The end is exclusive: at endDate itself the season is already over.
    if (season.startDate <= now && now < season.endDate) {
      // The loop goes on after a match, to clear up the other seasons, so of two that overlap the
      // later in the list wins.
      active = &season;
    } else if (Preferences::Has(SeasonalSaleHandler::PrefKeyOf(season.type))) {
      // A season outside its dates still has saved state. ResetSale lets the controller settle
      // what it owes and removes the key, so this branch is not taken for it again until new state
      // is saved.
      if (auto* over = InstantiateSeasonalHandler(season)) over->ResetSale();
    }
  }
  if (!active) return nullptr;
  SaleRef sale = GenerateActiveSeasonalSale(*active);
  // This may empty the pointer, so the check for null has to follow it.
  ProcessSeasonalSale(sale);
  if (!sale) {
    Log::Error(Str("Failed to generate and process seasonal sale for seasonalDefinition: ",
                   active->ToJson().Write(), " Returning null for GetActiveSeasonalSale()"));
  }
  return sale;
}

SaleRef SalesHandler::GenerateActiveSeasonalSale(const SeasonalSaleDefinition& definition) {
  auto sale = std::make_shared<Sale>();
  sale->saleType = definition.type;
  // Season dates are local, while a sale expires in UTC.
  sale->expirationTime = SystemClock::ToUtc(definition.endDate);
  // A first price only: the controller may set another in ProcessSeasonalSale.
  SetPrice(*sale, ChoosePriceForTimedSale(SaleType::TMR_default_saletype, 0));
  return sale;
}

// One that the server has called off is dropped.
void SalesHandler::ProcessSeasonalSale(SaleRef& sale) {
  if (!sale || !sale->IsSeasonalSale() || !sale->Valid()) return;
  if (SeasonalSaleHandler* season = InstantiateSeasonalHandler(sale->saleType)) {
    season->ProcessCurrentSale(sale);
  } else {
    sale.reset();
  }
}

SeasonalSaleHandler* SalesHandler::InstantiateSeasonalHandler(SaleType type) {
  const auto& seasons = avilableSeasonalSales();
  auto found = std::ranges::find(seasons, type, &SeasonalSaleDefinition::type);
  return found == seasons.end() ? nullptr : InstantiateSeasonalHandler(*found);
}

SeasonalSaleHandler* SalesHandler::InstantiateSeasonalHandler(
    const SeasonalSaleDefinition& definition) {
  // One controller is kept at a time. Asking for another type destroys the previous one, so a
  // pointer returned earlier must not be held across calls. The same type keeps its controller,
  // with its counters and the definition it was started with.
  if (!seasonalHandler_ || seasonalHandler_->saleType() != definition.type) {
    const ClassInfo* controller = ClassInfo::Find(definition.controller);
    if (!controller) return nullptr;
    // The cast is unchecked, so the name in the definition must belong to a class derived from
    // SeasonalSaleHandler.
    seasonalHandler_.reset(static_cast<SeasonalSaleHandler*>(controller->make()));
    seasonalHandler_->Init(definition);
  }
  return seasonalHandler_.get();
}

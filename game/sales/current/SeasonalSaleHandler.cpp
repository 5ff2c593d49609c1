/*
 * Carries a season's progress from its first price to its payout, across restarts. Init stores the
 * definition before anything else, because both the preference key and the test for an outdated
 * season depend on it, and then loads the saved state. The base class decides when to price, save
 * and reset, while the jackpot offer supplies what is saved through Encode and Decode. There the
 * first ProcessCurrentSale fixes price and jackpot, ProcessPurchase counts towards it, and
 * CollectTotalReward pays it and starts over.
 */
#include "game/sales/current/SeasonalSaleHandler.h"

#include <algorithm>

#include "core/ClassTable.h"
#include "game/app/time/GameClock.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/perks/PerkPurchases.h"
#include "game/sales/windows/SaleWindowManager.h"
#include "game/tracking/Events.h"
#include "runtime/Preferences.h"

// Registered by name, since the definition names its controller as text. That text must match the
// class name here.
REGISTER_CLASS(SeasonalSaleHandler)
REGISTER_CLASS(JackpotOfferSaleHandler, SeasonalSaleHandler)

Json SeasonalSaleDefinition::ToJson() const {
  return Json::MakeMap({{"type", EnumName(type)},
                        {"controller", controller},
                        {"startDate", startDate.ToText()},
                        {"endDate", endDate.ToText()}});
}

void SeasonalSaleHandler::Init(const SeasonalSaleDefinition& definition) {
  sdef = definition;
  const std::string key = PrefKeyOf(saleType());
  if (Preferences::Has(key)) Decode(Json::Parse(Preferences::GetText(key)));
}

void SeasonalSaleHandler::PersistState() const {
  const Json state = Encode();
  // A controller that does not override Encode has nothing to keep, and no key is written.
  if (state.IsNone()) return;
  Preferences::Set(PrefKeyOf(saleType()), state.Write());
  Preferences::Save();
}

void SeasonalSaleHandler::ProcessCurrentSale(SaleRef& sale) {
  if (GameClock::Now() < sdef.startDate) sale.reset();
  // Null is tested first, so a dropped sale does not use up the flag. A live sale is priced here
  // once, and later calls leave its price alone.
  if (!sale || std::exchange(saleProcessed, true)) return;
  SalesHandler::SetPrice(*sale,
                         SalesHandler::ChoosePriceForTimedSale(sale->saleType, minPackagePrice));
}

void SeasonalSaleHandler::HandlePurchaseFailed(PurchaseModel& purchase) {
  purchase.AddInstruction(PurchaseCommands::Show_Sale_After_Store);
}

void SeasonalSaleHandler::ResetSale() {
  Preferences::Remove(PrefKeyOf(saleType()));
  Preferences::Save();
  saleProcessed = false;
}

// --- the jackpot offer

Decimal JackpotOfferSaleHandler::GetCreditsFromPricePointPackage(const Sale& sale) {
  return PerkPurchases::GetCreditsFromPricePointPackage(sale, perPurchaseBonus);
}

void JackpotOfferSaleHandler::ProcessCurrentSale(SaleRef& sale) {
  SeasonalSaleHandler::ProcessCurrentSale(sale);
  if (!sale) return;
  // A bonus other than zero marks a season already priced, perhaps in an earlier run. The saved
  // price then replaces whatever the sale was given, which keeps the price the same all season.
  if (!bonus_.IsZero()) return SalesHandler::SetPrice(*sale, savedPricePoint);
  savedPricePoint = sale->pricePoint;
  // If one package yields 1,000 extra credits, the jackpot is 3 * 1,000 = 3,000.
  bonus_ = purchasesToComplete * GetCreditsFromPricePointPackage(*sale);
  PersistState();
}

void JackpotOfferSaleHandler::ProcessPurchase(PurchaseModel& purchase) {
  // Once three purchases are counted, further ones are ignored until the reward is collected and
  // the count is back at 0.
  if (purchase.saleType != saleType() || purchase.sale_price <= 0 || IsComplete()) return;
  ++purchases_;
  // A purchase at another price still counts towards the three but brings no extra credits.
  if (purchase.sale_price == savedPricePoint) {
    PerkPurchases::GiveExtraCredits(purchase, perPurchaseBonus);
  }
  purchase.AddInstruction(PurchaseCommands::Show_Sale_After_Store);
  PersistState();
  if (auto* windows = SaleWindowManager::Instance()) windows->CloseCurrentWindow();
}

void JackpotOfferSaleHandler::CollectTotalReward() {
  if (!IsComplete()) return;
  Player::Instance().AddCredits(bonus_, Events::JACKPOT_SALE);
  PlayerScore::UpdateCreditsDisplays();
  // Clearing and saving straight after the payment keeps the same jackpot from being paid again
  // after a restart.
  StartOver();
  PersistState();
}

void JackpotOfferSaleHandler::ResetSale() {
  // Must come first, because StartOver wipes the count and the bonus. It also saves state, which
  // the base ResetSale then removes.
  CollectTotalReward();
  SeasonalSaleHandler::ResetSale();
  StartOver();
}

void JackpotOfferSaleHandler::StartOver() {
  purchases_ = 0;
  bonus_ = 0;
  savedPricePoint = 0;
  saleProcessed = false;
}

void JackpotOfferSaleHandler::Decode(const Json& state) {
  // Keeps a damaged count in range: 7 is read as 3, and -1 as 0.
  purchases_ = std::clamp(state["currentPurchase"].AsInt(), 0, purchasesToComplete);
  bonus_ = std::max(state["jackpotBonusCredits"].AsDecimal(), Decimal());
  savedPricePoint = state["savedPricePoint"].AsFloat();
  const auto season = DateTime::Parse(state["dateStartSale"].AsText("01/01/2016"));
  // State from an earlier season is settled and wiped. This stays last, since ResetSale can pay a
  // finished jackpot only after the count and bonus are loaded.
  if (season.value_or(DateTime()) < sdef.startDate) ResetSale();
}

Json JackpotOfferSaleHandler::Encode() const {
  // These keys must match the ones Decode reads, or saved progress is lost.
  return Json::MakeMap({{"currentPurchase", purchases_},
                        {"jackpotBonusCredits", bonus_.ToText()},
                        {"savedPricePoint", savedPricePoint},
                        {"dateStartSale", sdef.startDate.ToText()}});
}

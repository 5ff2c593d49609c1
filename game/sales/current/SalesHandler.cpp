/*
 * Keeps one sale in currentSale, restores it from the preferences at the start and replaces it
 * when it no longer stands. GetCurrentSale checks what is there and, if need be, goes through
 * CreateNewSale, which picks with ChooseNextSale and stores the result. Notices reach the handler
 * by name, and other modules come in through slots that give an empty answer when there is no
 * handler. A purchase keeps its sale in PurchaseIntentSale, since currentSale may be replaced
 * before the purchase ends.
 */
#include "game/sales/current/SalesHandler.h"

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/ServiceSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/time/GameClock.h"
#include "game/engine/machine/RandomSet.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/perks/PerkSlots.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/VipHandler.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/sales/current/SaleRules.h"
#include "game/sales/current/WaterfallSaleHandler.h"
#include "game/storage/DaysAndMoments.h"
#include "game/storage/KnobsModel.h"
#include "game/sync/ServerHandler.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(SalesHandler, Component)
void SalesHandler::Describe(ClassTable<SalesHandler>& t) {
  // These names must be the ones that OnCreated registers with the NotificationCenter. Both server
  // notices end in Reset, so the sale is chosen anew from the data as it is then.
  t.Call(kPurchaseIntent, &SalesHandler::OnPurchaseIntent);
  t.Call(kSalesClosed, &SalesHandler::OnSalesClosed);
  t.Call(kTrustingServerData, &SalesHandler::Reset);
  t.Call(kServerImportResponded, &SalesHandler::Reset);
}

namespace {

// Fills a slot with an operation of the handler, of which there is none while the game quits.
template <auto member, class... Args>
auto AskSales(Args... args) {
  SalesHandler* sales = SalesHandler::Instance();
  using Answer = decltype((sales->*member)(args...));
  // The empty answer is a null sale or false. For an operation that returns nothing, Answer() is
  // valid too, so one template serves them all.
  return sales ? (sales->*member)(args...) : Answer();
}

SaleRef FreshSale(SaleType type) {
  auto sale = std::make_shared<Sale>();
  sale->saleType = type;
  return sale;
}

bool IsReminder(SaleType type) {
  return type == SaleType::non_purchasers_reminder || type == SaleType::vip_reminder;
}

}  // namespace

FILL_SLOTS {
  using Self = SalesHandler;
  CurrentSaleSlots::Enabled = Self::Enabled;
  CurrentSaleSlots::GameTimeSales = Self::GameTimeSales;
  CurrentSaleSlots::ChoosePriceForTimedSale = Self::ChoosePriceForTimedSale;
  CurrentSaleSlots::GetCurrentSale = &AskSales<&Self::GetCurrentSale>;
  CurrentSaleSlots::IsNonPurchaseSaleActive = &AskSales<&Self::IsNonPurchaseSaleActive>;
  CurrentSaleSlots::Reset = &AskSales<&Self::Reset>;
  PurchaseSlots::ProcessSale = &AskSales<&Self::ProcessPurchase, PurchaseModel&>;
  PurchaseSlots::PostProcessSale = &AskSales<&Self::PostProcessPurchase, PurchaseModel&>;
  PurchaseSlots::SalePurchaseFailed = &AskSales<&Self::HandlePurchaseFailed, PurchaseModel&>;
  PurchaseSlots::ForgetPurchaseIntentSale = [] {
    if (Self* sales = Self::Instance()) sales->PurchaseIntentSale.reset();
  };
}

void SalesHandler::OnCreated() {
  Owner()->KeepAcrossLoads();
  // Read before the observers are added, so that a notice finds the stored sale in place.
  ParseCurrentSale();
  NotificationCenter::AddObserver(
      this, {kPurchaseIntent, kSalesClosed, kTrustingServerData, kServerImportResponded});
}

bool SalesHandler::Enabled() { return Player::Instance().level() > 1; }
bool SalesHandler::NonBuyer() { return Player::Instance().total_purchased <= 0; }
// Reads lastPurchasePrice. The reminders and both ways of choosing a price build on this number.
float SalesHandler::MaximumPurchase() { return Player::Instance().lastPurchasePrice; }

// --- the current sale

// A machine is on sale only because the player has asked for it, and until it is open.
bool SalesHandler::Stands(const Sale& sale) {
  // A machine that the catalogue doesn't know counts as not locked, and the sale falls.
  if (sale.saleType == SaleType::TimedSaleSS_VipLockedMachine) {
    const LevelDefinition* machine = LevelManager::getLevelDefinition(sale.extraInfo);
    return sale.RemainingTime() > TimeSpan() && machine && LevelManager::IsVipLocked(*machine);
  }
  if (sale.IsLeagueSale()) {
    return sale.Valid() && PowerPlaySlots::enabled() && PowerPlaySlots::IsAvailableAndInGuild();
  }
  if (sale.saleType == SaleType::non_purchasers_reminder && sale.packageIndex == 0) {
    return sale.Valid() && VipHandler::IsFirstQualifyingPurchase();  // which is all that it praises
  }
  return sale.Valid();
}

// May replace and store the sale as a side effect. Null is possible: below level 2 without a
// machine on sale, or when there is nothing to choose from.
SaleRef SalesHandler::GetCurrentSale() {
  if (!Enabled()) {
    const bool isMachine =
        currentSale && currentSale->saleType == SaleType::TimedSaleSS_VipLockedMachine;
    return isMachine && Stands(*currentSale) ? currentSale : nullptr;
  }
  if (ServiceSlots::InPurchaseIntent()) return currentSale;  // whoever pays at midnight is in time
  // The game of the week takes the place of any other, once that has been seen if it was asked for.
  isRequested_ = isRequested_ && currentSale && !currentSale->seen();
  if (currentSale && currentSale->saleType != SaleType::game_of_the_week && !isRequested_ &&
      PerkSlots::MustShowGameOfTheWeek()) {
    Clean();
  }
  // Takes the sale by reference and so may change it, which is why Stands is asked only
  // afterwards.
  ProcessSeasonalSale(currentSale);
  if (currentSale && Stands(*currentSale)) return currentSale;

  if (currentSale && !currentSale->Valid()) LogSaleLogic("Current sale is invalid!");
  LogSaleLogic("Creating new sale instead of using:\n" + PrintSale(currentSale));
  CreateNewSale();
  LogSaleLogic("New sale created:\n" + PrintSale(currentSale));
  return currentSale;
}

// Cleaning first matters: ChooseNextSale falls back on the current sale when there is nothing to
// draw, and would otherwise bring back the one to be dropped.
void SalesHandler::Reset() {
  Clean();
  CreateNewSale();
}

// The game of the week sells nothing: once seen, it makes room for a sale.
void SalesHandler::OnSalesClosed() {
  // ChooseNextSale asks for the game of the week early, so a different sale follows only if
  // MustShowGameOfTheWeek no longer holds.
  if (currentSale && currentSale->saleType == SaleType::game_of_the_week && currentSale->seen()) {
    Reset();
  }
}

// Changes only what is in memory: it sets no price or lifetime and stores nothing. A caller that
// wants the sale kept has to call PersistCurrent.
void SalesHandler::CleanAndCreateNew(SaleType type) { currentSale = FreshSale(type); }

void SalesHandler::CreateNewSale() {
  // The old sale is still in place during the choice, since it may be the one that is used again.
  currentSale = ChooseNextSale();
  isRequested_ = false;
  PersistCurrent();
}

SaleRef SalesHandler::ChooseNextSale() {
  if (hackedProgression) return WithNewLifetime(NextHackedSale());
  if (PerkSlots::MustShowGameOfTheWeek()) {
    return WithNewLifetime(FreshSale(SaleType::game_of_the_week));
  }
  // Seasonal sales and waterfall stages are returned as they come, without the usual lifetime; the
  // other results get a new one.
  if (SaleRef seasonal = GetActiveSeasonalSale()) return seasonal;
  if (SaleRef stage = WaterfallSaleHandler::GetWaterfallSale()) {
    // The list is checked first, as a perk can be drawn only if there is one on offer.
    const bool perkInstead = !GameTimeSales().empty() && Random::Looks().Next(3) == 0;
    return perkInstead ? WithNewLifetime(createRandomTimedSale()) : stage;
  }
  const std::optional<SaleCategory> category = getRandomSaleCategory();
  // With no perk on offer and no VIP reminder the present sale is renewed, or stays null if there
  // is none.
  if (!category) return WithNewLifetime(currentSale);
  return WithNewLifetime(category == SaleCategory::Reminder ? MakeReminder(SaleType::vip_reminder)
                                                            : createRandomTimedSale());
}

// With both kinds possible a perk comes up four times in five and a reminder once; with one kind,
// that one is certain. Nothing is rolled when neither is possible.
std::optional<SaleCategory> SalesHandler::getRandomSaleCategory() {
  RandomSet draw;
  if (!GameTimeSales().empty()) draw.add(static_cast<int>(SaleCategory::TimedSale), 4);
  if (VipHandler::GetVIPLevel() > 1) draw.add(static_cast<int>(SaleCategory::Reminder), 1);
  if (draw.count() == 0) return std::nullopt;
  return static_cast<SaleCategory>(draw.rollEngineRandom());
}

SaleRef SalesHandler::MakeReminder(SaleType type) {
  // Players who haven't bought get the waterfall's stage if there is one. The plain reminder below
  // is the fallback, with the last purchase's price.
  if (type == SaleType::non_purchasers_reminder) {
    if (SaleRef stage = WaterfallSaleHandler::GetWaterfallSale()) return stage;
  }
  SaleRef sale = FreshSale(type);
  sale->pricePoint = MaximumPurchase();
  return sale;
}

// Every kind of sale in turn.
SaleRef SalesHandler::NextHackedSale() {
  std::vector<SaleType> cycle = GameTimeSales();
  if (PerkSlots::IsGameOfTheWeekAvailable()) {
    // Inserting at the front puts the reminder first of all. With perks A and B, a game of the
    // week and a player who hasn't bought, the cycle is reminder, game, game, A, B.
    cycle.insert(cycle.begin(), 2, SaleType::game_of_the_week);
  }
  if (NonBuyer()) {
    cycle.insert(cycle.begin(), SaleType::non_purchasers_reminder);
  } else if (VipHandler::GetVIPLevel() > 1) {
    cycle.insert(cycle.begin(), SaleType::vip_reminder);
  }
  // Guards the division below, which needs a size above zero.
  if (cycle.empty()) return currentSale;
  // The counter runs on while the list is built anew on each call: with five entries, calls 0 and
  // 5 give the same one. If the list changes length in between, the position shifts.
  const SaleType type = cycle[static_cast<std::size_t>(hackedSale++) % cycle.size()];
  if (Sale::IsTimeSale(type)) return createRandomTimedSale(type);
  SaleRef sale = MakeReminder(type);
  if (type == SaleType::vip_reminder) sale->pricePoint = ChoosePriceForTimedSale({}, 0);
  return sale;
}

void SalesHandler::ForceSpecificSale(SaleType saleType, float pricePoint,
                                     const std::string& extraInfo) {
  const bool isCurrent = currentSale && currentSale->saleType == saleType;
  // A sale that already fits is only stored, so asking again doesn't prolong it. A price of 0
  // means that any will do.
  if (isCurrent && (pricePoint == 0 || pricePoint == currentSale->pricePoint) &&
      currentSale->extraInfo == extraInfo && Stands(*currentSale)) {
    return PersistCurrent();
  }
  if (Sale::IsTimeSale(saleType)) {
    // A price that the store doesn't have becomes 0, which leaves the choice to the usual logic.
    // For a machine the price is chosen there in any case, and the random machine is then replaced
    // by the one asked for.
    currentSale = createRandomTimedSale(saleType, IsStorePrice(pricePoint) ? pricePoint : 0);
    if (saleType == SaleType::TimedSaleSS_VipLockedMachine && !extraInfo.empty()) {
      currentSale->extraInfo = extraInfo;
    }
  } else if (Sale::IsSeasonalSale(saleType)) {
    // A season can't be started from here. The request can only change the price of the seasonal
    // sale that is already current.
    if (isCurrent && IsStorePrice(pricePoint)) SetPrice(*currentSale, pricePoint);
  } else if (saleType ==
             (NonBuyer() ? SaleType::non_purchasers_reminder : SaleType::vip_reminder)) {
    currentSale = MakeReminder(saleType);
  }
  if (currentSale && currentSale->saleType == saleType) isRequested_ = true;  // it wasn't refused
  LogSaleLogic("FORCED SPECIFIC SALE:\n" + PrintSale(currentSale));
  // The sale is shared, so its time is set in place and the returned reference isn't needed.
  WithNewLifetime(currentSale);
  PersistCurrent();
}

bool SalesHandler::IsNonPurchaseSaleActive() const {
  auto isIt = [](const SaleRef& sale) {
    return sale && sale->saleType == SaleType::non_purchasers_reminder;
  };
  // Both are asked because the current sale may have changed since the purchase began.
  return NonBuyer() && (isIt(currentSale) || isIt(PurchaseIntentSale));
}

float SalesHandler::SalesHandlerExpirationTime() const {
  if (hackedTime) return 1;
  const int usual = SaleRule("saleMinutes").AsInt();
  const int minutes = KnobsModel::Section("sales_logic").getInt("android_reset_time", usual);
  // A knob of zero or less counts as unset: with 0 there and 90 in the rule, the sale lasts 90
  // minutes.
  return static_cast<float>(minutes > 0 ? minutes : usual);
}

// Changes the sale it is given and returns the same one; null passes through.
SaleRef SalesHandler::WithNewLifetime(SaleRef sale) const {
  if (sale) {
    sale->expirationTime = GameClock::UtcNow() + TimeSpan::Minutes(SalesHandlerExpirationTime());
  }
  return sale;
}

// --- as it is stored

// What can't be read has expired long ago.
void SalesHandler::ParseCurrentSale() {
  currentSale = std::make_shared<Sale>();
  // The old key goes first. SaveCurrentSale removes it, so after one save the new key is read.
  if (Preferences::Has(saleKey_v1)) {
    currentSale->Decode(Json::Parse(Preferences::GetText(saleKey_v1)));
  } else {
    *currentSale = Sale::FromJson(Json::Parse(Preferences::GetText(saleKey_v2)));
  }
  const SaleType type = currentSale->saleType;
  const bool isKnown = Sale::IsPerkByType(type) || IsReminder(type) ||
                       type == SaleType::game_of_the_week || currentSale->IsSeasonalSale() ||
                       type == SaleType::TimedSaleSS_VipLockedMachine;
  // Without an expiry time such a sale doesn't stand, and the next call for the current sale
  // replaces it.
  if (!isKnown) currentSale->expirationTime = {};
  Moment::Limit(currentSale->expirationTime, TimeSpan::Days(7));
}

void SalesHandler::SaveCurrentSale() const {
  Preferences::Remove(saleKey_v1);
  // No sale means no entry, so that a dropped one doesn't come back at the next start.
  if (!currentSale) return Preferences::Remove(saleKey_v2);
  Preferences::Set(saleKey_v2, currentSale->ToJson().WritePretty());
}

void SalesHandler::PersistCurrent() const {
  SaveCurrentSale();
  Preferences::Save();
}

// --- steps of a purchase. They go by the record, which a restart or a new sale doesn't change.

void SalesHandler::ProcessPurchase(PurchaseModel& purchase) {
  // Set for every purchase that gets here, before those that aren't seasonal sales leave.
  PurchasesSuccess = true;
  if (!purchase.ContainsInstruction(PurchaseCommands::Process_Sale) ||
      !Sale::IsSeasonalSale(purchase.saleType)) {
    return;
  }
  // Filled in before the seasonal handler gets the record, so that it is there to be read.
  purchase.ltoModifier = EnumName(PurchaseIntentSale ? PurchaseIntentSale->saleWindowType
                                                     : SaleWindowType::TMR_default_salewindow);
  // Finds the handler by the record's type and not by the current sale, which may be another one
  // by now.
  if (auto* season = InstantiateSeasonalHandler(purchase.saleType)) {
    season->ProcessPurchase(purchase);
  }
}

void SalesHandler::PostProcessPurchase(const PurchaseModel& purchase) {
  // The sale kept from the start of the purchase decides; after a restart there is none and the
  // record's type does.
  if (IsReminder(PurchaseIntentSale ? PurchaseIntentSale->saleType : purchase.saleType)) Reset();
}

void SalesHandler::HandlePurchaseFailed(PurchaseModel& purchase) {
  PurchasesSuccess = false;
  // Only a handler that already exists is told, and only while both the current sale and the
  // purchase's own are known.
  if (purchase.ContainsInstruction(PurchaseCommands::Process_Sale) && seasonalHandler_ &&
      currentSale && PurchaseIntentSale) {
    seasonalHandler_->HandlePurchaseFailed(purchase);
  }
}

// --- the log

void SalesHandler::LogSaleLogic(const std::string& text) {
  constexpr std::size_t kLongest = 64 << 10;
  // Past 65,536 characters the oldest 32,768 go at once, so the text is moved rarely and not at
  // each new line.
  if (SaleLogicLog.size() > kLongest) SaleLogicLog.erase(0, kLongest / 2);
  SaleLogicLog += Format("\n{0}: {1}", {Time::Now(), text});
}

std::string SalesHandler::PrintSale(const SaleRef& sale) {
  return sale ? Str(EnumName(sale->saleType), "\n", sale->ToJson().WritePretty()) : "null";
}

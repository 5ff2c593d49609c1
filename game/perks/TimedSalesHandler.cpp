#include "game/perks/TimedSalesHandler.h"

#include <algorithm>
#include <charconv>
#include <limits>

#include "core/Text.h"
#include "game/app/AppComponent.h"
#include "game/app/ServiceSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/perks/PerkSlots.h"
#include "game/phone/LocalNotificationsPlugin.h"
#include "game/storage/DaysAndMoments.h"
#include "game/tracking/TrackerManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(TimedSalesHandler, Component)

namespace {

auto OfType(SaleType type) {
  return [type](const TimedSale& perk) { return perk.saleType == type; };
}

// What features go by.
auto InForce(SaleType type) {
  return [type](const TimedSale& perk) {
    return perk.saleType == type && !perk.isVipPerk && perk.LimitedTimeActive();
  };
}

auto Running(bool includeVipPerk) {
  return [=](const TimedSale& perk) {
    return (includeVipPerk || !perk.isVipPerk) && perk.LimitedTimeActive();
  };
}

TimedSale* FirstOf(std::vector<TimedSale>& perks, auto wanted) {
  auto found = std::ranges::find_if(perks, wanted);
  return found == perks.end() ? nullptr : &*found;
}

std::vector<TimedSale> LastToFirst(const std::vector<TimedSale>& perks, auto wanted) {
  std::vector<TimedSale> found;
  std::copy_if(perks.rbegin(), perks.rend(), std::back_inserter(found), wanted);
  return found;
}

void SortByEnd(std::vector<TimedSale>& perks) {
  // By the dates, as a clock that moves on between two comparisons gives no order.
  const DateTime now = GameClock::UtcNow();
  std::ranges::stable_sort(perks, {}, [now](const TimedSale& perk) {
    return perk.IsLeagueSale() ? now + perk.GetRemainingActiveTime()
                               : perk.startDate + TimeSpan::Minutes(perk.durationInMinutes);
  });
}

void Lengthen(TimedSale& perk, long long minutes) {
  perk.durationInMinutes = static_cast<int>(
      std::clamp<long long>(perk.durationInMinutes + minutes, 0, std::numeric_limits<int>::max()));
}

}  // namespace

void TimedSalesHandler::OnCreated() {
  Owner()->KeepAcrossLoads();
  LoadPresentState();
}

// An end changes what is open, as a grant does.
void TimedSalesHandler::OnFrame() {
  if (std::ranges::all_of(activeTimedSales, Running(true))) return;
  purgeExpired();
  PerkSlots::CheckMachineButtonStates();
}

std::vector<TimedSale>& TimedSalesHandler::Perks() {
  if (TimedSalesHandler* handler = Instance()) return handler->activeTimedSales;
  static std::vector<TimedSale> none;
  none.clear();
  return none;
}

// --- what runs

bool TimedSalesHandler::IsFeatureEnabled() { return PerkSlots::PlayerLevel() > 1; }

bool TimedSalesHandler::IsTimedSaleActive(SaleType type) { return FirstOf(Perks(), InForce(type)); }

bool TimedSalesHandler::IsTimedSaleActive(const TimedSale& perk) {
  return perk.LimitedTimeActive();
}

bool TimedSalesHandler::IsAnyTimedSaleActive() { return FirstOf(Perks(), Running(true)); }

TimeSpan TimedSalesHandler::GetRemainingTimeForLTO(SaleType type) {
  const TimedSale* perk = FirstOf(Perks(), OfType(type));
  return perk ? perk->GetRemainingActiveTime() : TimeSpan();
}

TimeSpan TimedSalesHandler::GetRemainingTimeForLTO(const TimedSale& perk) {
  const TimedSale* kept = FirstOf(Perks(), [&](const TimedSale& other) {
    return other.saleType == perk.saleType && other.startDate == perk.startDate &&
           other.isVipPerk == perk.isVipPerk;
  });
  return kept ? kept->GetRemainingActiveTime() : TimeSpan();
}

float TimedSalesHandler::GetPricePointForLTO(SaleType type) {
  const TimedSale* perk = FirstOf(Perks(), OfType(type));
  return perk ? perk->pricePoint : Sale::MIN_PRICE_POINT;
}

std::optional<TimedSale> TimedSalesHandler::GetFirstActiveLTO(bool includeVipPerk) {
  // A power play that is over stays in the list as long as its club.
  const TimedSale* perk = FirstOf(Perks(), [&](const TimedSale& each) {
    return Running(includeVipPerk)(each) && each.GetRemainingActiveTime() > TimeSpan();
  });
  return perk ? std::optional(*perk) : std::nullopt;
}

std::vector<TimedSale> TimedSalesHandler::GetAllActiveTimedSales() {
  purgeExpired();
  return Perks();
}

std::vector<TimedSale> TimedSalesHandler::GetAllActiveTimedSalesForCurrentMode() {
  std::vector<TimedSale> perks = GetAllActiveTimedSales();
  std::erase_if(perks, [](const TimedSale& perk) { return perk.isVipPerk; });
  return perks;
}

std::vector<TimedSale> TimedSalesHandler::GetTimedSalesByType(SaleType type) {
  return LastToFirst(Perks(), OfType(type));
}

std::vector<TimedSale> TimedSalesHandler::GetActiveTimedSalesOrderByRemainTime(
    bool includeVipPerk) {
  return LastToFirst(Perks(), Running(includeVipPerk));
}

std::vector<SaleType> TimedSalesHandler::GetActiveTimedSalesIdOrderByRemainTime() {
  std::vector<SaleType> types;
  for (const TimedSale& perk : LastToFirst(Perks(), Running(true))) types.push_back(perk.saleType);
  return types;
}

Json TimedSalesHandler::GetAllPerkActiveStates() {
  Json states = Json::MakeMap();
  for (SaleType type : GetAllPossibleTimedSales()) {
    std::string key = EnumName(type);
    std::erase_if(
        key, [](char c) { return (IsDigit(c) && c != '2') || (c >= 'a' && c <= 'z' && c != 'x'); });
    states.Set(key, IsTimedSaleActive(type));
  }
  return states;
}

// --- what could run

std::vector<SaleType> TimedSalesHandler::GetAllPossibleTimedSales() {
  return CurrentSaleSlots::GameTimeSales();
}

std::vector<SaleType> TimedSalesHandler::GetAllNonActiveAvailableSales(
    std::vector<SaleType> allowed) {
  for (const TimedSale& perk : Perks()) {
    if (!perk.isVipPerk) std::erase(allowed, perk.saleType);
  }
  return allowed;
}

int TimedSalesHandler::ChooseDurationForSaleType(SaleType type) {
  using enum SaleType;
  switch (type) {
    case TimedSale1_Jackpot:
    case TimedSale3_Twinvale:
    case TimedSale4_Respin:
    case TimedSale5_UnlockMachines:
    case TimedSale6_VipFastTrack:
    case TimedSale8_2xXP:
    case TimedSale9_2xHousePrizeWinning:
      return 60;
    case TimedSale7_2xChanceToWinJackpot:
    case TimedSale10_2xTournamentWinning:
      return 2 * 60;
    case TimedSale2_Tournament:
    case TimedSale14_2xVaultContributions:
    case TimedSale15_50pctVaultPurchase:
    case TimedSale18_2xLevelBoost:
      return 4 * 60;
    case TimedSale13_VipStatusBoost:
      return 24 * 60;
    case TimedSale16_2hourPower:  // the wheel turns every two hours, for two days
      return 48 * 60;
    case TimedSale19_LeaguePowerPlay:
      return PowerPlaySlots::extension();
    default:
      return 0;
  }
}

int TimedSalesHandler::GetTimeSalesPurchasedCount(const std::string& typeName) {
  const TimedSalesHandler* handler = Instance();
  if (!handler) return 0;
  auto found = handler->counterTimedSales.find(typeName);
  return found == handler->counterTimedSales.end() ? 0 : found->second;
}

// --- changes

TimedSale TimedSalesHandler::GrantSale(SaleType type, int minutesToGrant, float salePrice) {
  TimedSalesHandler* handler = Instance();
  if (!handler) return TimedSale(type);
  purgeExpired();
  TimedSale* perk = FirstOf(Perks(), InForce(type));
  if (!perk) {
    perk = &Perks().emplace_back(type);
    perk->pricePoint = std::max(salePrice, 0.0f);
  }
  Lengthen(*perk, minutesToGrant != 0 ? minutesToGrant : ChooseDurationForSaleType(type));
  const TimedSale granted = *perk;
  PersistChange();

  NotificationCenter::PostNotification(handler, LTOPurchased);
  PerkSlots::CheckMachineButtonStates();
  if (type == SaleType::TimedSale16_2hourPower) PerkSlots::ScheduleWheelNotifications(7200);
  handler->Start(handler->RenewCurrentSale());
  NotificationCenter::PostNotification(nullptr, kPerkGranted);
  return granted;
}

Routine TimedSalesHandler::RenewCurrentSale() {
  co_await Seconds(3);
  CurrentSaleSlots::Reset();
}

void TimedSalesHandler::GiveFreePerk(SaleType type, int minutes, bool isVipPerk) {
  if (TimedSale* running = isVipPerk ? nullptr : FirstOf(Perks(), InForce(type))) {
    Lengthen(*running, minutes / 60 * 60);  // by whole hours
  } else {
    TimedSale perk(type);
    perk.pricePoint = CurrentSaleSlots::ChoosePriceForTimedSale(type, 0);
    perk.durationInMinutes = minutes;
    perk.isVipPerk = isVipPerk;
    Perks().push_back(perk);
  }
  PersistChange();
  NotificationCenter::PostNotification(Instance(), LTOPurchased);
  PerkSlots::CheckMachineButtonStates();
}

void TimedSalesHandler::ExtendLTO(int hours, SaleType type, float pricePoint) {
  TimedSale* perk = FirstOf(Perks(), OfType(type));
  if (!perk) return;
  Lengthen(*perk, hours * 60LL);
  if (pricePoint > 0) perk->pricePoint = pricePoint;
  SaveTimedSales();
}

void TimedSalesHandler::CountAsBought(SaleType type, float pricePoint) {
  if (TimedSalesHandler* handler = Instance()) ++handler->counterTimedSales[EnumName(type)];
  if (TimedSale* perk = FirstOf(Perks(), InForce(type))) perk->pricePoint = pricePoint;
  PersistChange();
}

void TimedSalesHandler::UnlockAllPerks(float salePricePoint) {
  for (SaleType type : GetAllPossibleTimedSales()) {
    TimedSale perk(type);
    perk.pricePoint = salePricePoint;
    const TimedSale* running = FirstOf(Perks(), InForce(type));
    perk.durationInMinutes = running ? running->GetRemainingTimeInMinutes() : 0;
    Lengthen(perk, running ? 63 : 60);
    std::erase_if(Perks(),
                  [type](const TimedSale& old) { return old.saleType == type && !old.isVipPerk; });
    Perks().push_back(perk);
  }
  PersistChange();
  NotificationCenter::PostNotification(Instance(), LTOPurchased);
  PerkSlots::CheckMachineButtonStates();
}

void TimedSalesHandler::RemoveSale(SaleType type) {
  purgeExpired();
  std::erase_if(Perks(), OfType(type));
  PersistChange();
}

void TimedSalesHandler::TrackPerkCollected(std::string_view source, SaleType perk) {
  TrackerManager::track(Events::PERK_COLLECTED,
                        Json::MakeMap({{"Source", source}, {"Perk Type", EnumName(perk)}}));
}

void TimedSalesHandler::QAHACK_resetVIPLTO() {
  std::erase_if(Perks(), [](const TimedSale& perk) { return perk.isVipPerk; });
  PersistChange();
}

void TimedSalesHandler::QAHACK_resetNORMALLTO() {
  std::erase_if(Perks(), [](const TimedSale& perk) { return !perk.isVipPerk; });
  PersistChange();
}

void TimedSalesHandler::QAHACK_resetAllLTO() {
  Perks().clear();
  PersistChange();
}

void TimedSalesHandler::purgeExpired() { std::erase_if(Perks(), std::not_fn(Running(true))); }

// --- as it is stored

void TimedSalesHandler::PersistChange() {
  SortByEnd(Perks());
  SaveTimedSales();
  Preferences::Save();
}

void TimedSalesHandler::SaveTimedSales() {
  const TimedSalesHandler* handler = Instance();
  if (!handler) return;
  Json perks = Json::MakeList(), counts = Json::MakeMap();
  for (const TimedSale& perk : handler->activeTimedSales) {
    if (perk.LimitedTimeActive()) perks.Add(perk.ToJson());
  }
  for (const auto& [name, count] : handler->counterTimedSales) counts.Set(name, count);
  Preferences::Remove(timedSalesKey_v1);
  Preferences::Set(timedSalesKey_v2, perks.WritePretty());
  Preferences::Set(timedSalesCounterKey, counts.Write());
}

void TimedSalesHandler::LoadPresentState() {
  const bool isLegacy = Preferences::Has(timedSalesKey_v1);
  const Json perks =
      Json::Parse(Preferences::GetText(isLegacy ? timedSalesKey_v1 : timedSalesKey_v2));
  for (const Json& stored : perks.Items()) {
    TimedSale perk = isLegacy ? TimedSale() : TimedSale::FromJson(stored);
    if (isLegacy) perk.Decode(Json::Parse(stored.AsText()));
    if (isLegacy ? perk.LimitedTimeActive() : perk.IsTimedSale()) activeTimedSales.push_back(perk);
  }
  SortByEnd(activeTimedSales);

  const Json counts = Json::Parse(Preferences::GetText(timedSalesCounterKey));
  constexpr int kMostGrants = 1'000'000;  // they are summed as weights
  for (const auto& [name, count] : counts.Entries()) {
    counterTimedSales[name] = std::clamp(count.AsInt(), 0, kMostGrants);
  }
}

// --- the reminder

void TimedSalesHandler::OnAppPause(bool paused) {
  if (paused && std::ranges::none_of(AppComponent::All(), &AppComponent::CoversTheGame)) {
    ScheduleReminderNotification();
  }
}

// Of the first perk to end that the player has not been reminded of lately.
void TimedSalesHandler::ScheduleReminderNotification() {
  if (ServiceSlots::InPurchaseIntent()) return;
  constexpr TimeSpan kDelay = TimeSpan::Seconds(5);
  const DateTime now = GameClock::UtcNow();
  for (const TimedSale& perk : activeTimedSales) {
    if (!Running(false)(perk)) continue;
    const std::string key = Str("perk_", static_cast<int>(perk.saleType), "_notification");
    const std::string stored = Preferences::GetText(key);
    std::int64_t last = 0;
    std::from_chars(stored.data(), stored.data() + stored.size(), last);
    // The two highest bits of a stored date tell its time zone.
    const DateTime reminded = DateTime::FromTicks(last & ((1LL << 62) - 1));
    if (Moment::IsRecent(reminded, PerkNotificationCD)) continue;
    Preferences::Set(key, Str(now.Ticks()));
    Preferences::Save();

    const double minutes = std::max((perk.GetRemainingActiveTime() - kDelay).TotalMinutes(), 1.0);
    LocalNotificationsPlugin::PostNotification(
        NotificationType::GENERAL, now + kDelay,
        Format(Localization::Localize("LN_PERK_REMINDER"),
               {FormatNumber(Decimal(minutes), "##,##0"), "perk"}),
        Json::MakeMap({{"monolith", "LimitedTimePerksWindow"}, {"notification_type", "19"}}),
        now + kDelay + LocalNotificationsPlugin::kMoment);
    return;
  }
}

#include "game/perks/Sale.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/time/GameClock.h"
#include "game/perks/PerkSlots.h"
#include "game/storage/DaysAndMoments.h"

namespace {

DateTime DateIn(const Json& value, DateTime otherwise = {}) {
  return DateTime::Parse(value.AsText()).value_or(otherwise);
}

TimeSpan RemainingPowerPlay() {
  if (!PowerPlaySlots::IsAvailable() || !PowerPlaySlots::enabled()) return {};
  return TimeSpan::Seconds(PowerPlaySlots::PowerPlayRemainningTime());
}

}  // namespace

void Sale::SetSeen(bool seen) {
  _seen = seen;
  if (seen) lastSeen = GameClock::UtcNow();
}

bool Sale::IsDeprecatedSale(SaleType type) {
  using enum SaleType;
  return type == normal_sale || type == TimedSale2_Tournament ||
         type == TimedSale5_UnlockMachines || Within(type, 31, 34);
}

bool Sale::Valid() const {
  if (saleType == SaleType::game_of_the_week && !PerkSlots::IsGameOfTheWeekAvailable())
    return false;
  return !IsDeprecatedSale(saleType) && RemainingTimeSaleBtn() > TimeSpan();
}

TimeSpan Sale::RemainingTime() const {
  return IsLeagueSale() ? RemainingPowerPlay() : RemainingTimeSaleBtn();
}

TimeSpan Sale::RemainingTimeSaleBtn() const { return expirationTime - GameClock::UtcNow(); }

Json Sale::ToJson() const {
  return Json::MakeMap({{"purchaseIntentId", purchaseIntentId},
                        {"expirationTime", Moment::ToText(expirationTime)},
                        {"lastSeen", Moment::ToText(lastSeen)},
                        {"_seen", _seen},
                        {"amount", amount},
                        {"saleType", static_cast<int>(saleType)},
                        {"saleWindowType", static_cast<int>(saleWindowType)},
                        {"ZreroTimeSPan", TimeSpan().ToText()},
                        {"pricePoint", pricePoint},
                        {"packageIndex", packageIndex},
                        {"extraInfo", extraInfo},
                        {"originalPrice", originalPrice},
                        {"IsLeagueSale", IsLeagueSale()}});
}

Sale Sale::FromJson(const Json& stored) {
  Sale sale;
  sale.purchaseIntentId = stored["purchaseIntentId"].AsText();
  sale.expirationTime = DateIn(stored["expirationTime"]);
  sale.lastSeen = DateIn(stored["lastSeen"]);
  sale._seen = stored["_seen"].AsBool();
  sale.amount = stored["amount"].AsDecimal();
  sale.saleType = static_cast<SaleType>(stored["saleType"].AsInt());
  sale.saleWindowType = static_cast<SaleWindowType>(stored["saleWindowType"].AsInt(-1));
  sale.pricePoint = stored["pricePoint"].AsFloat();
  sale.packageIndex = stored["packageIndex"].AsInt();
  sale.extraInfo = stored["extraInfo"].AsText();
  sale.originalPrice = stored["originalPrice"].AsFloat();
  return sale;
}

void Sale::Decode(const Json& legacy) {
  if (!legacy.IsMap()) return;
  purchaseIntentId = legacy["purchaseIntentId"].AsText(purchaseIntentId);
  amount = legacy["amount"].AsDecimal(amount);
  if (const Json* end = legacy.Find("expirationTime")) {
    expirationTime = DateIn(*end, GameClock::UtcNow() + TimeSpan::Minutes(15));
  }
  saleType = static_cast<SaleType>(legacy["saleType"].AsInt(static_cast<int>(saleType)));
  if (const Json* seen = legacy.Find("seen")) SetSeen(seen->AsBool());
  pricePoint = std::max(legacy["minimumPriceToPurchase"].AsFloat(pricePoint), MIN_PRICE_POINT);
  packageIndex = legacy["packageIndex"].AsInt(packageIndex);
  saleWindowType =
      static_cast<SaleWindowType>(legacy["saleWindowType"].AsInt(static_cast<int>(saleWindowType)));
  if (const Json* when = legacy.Find("lastSeen")) lastSeen = DateIn(*when, GameClock::UtcNow());
  extraInfo = legacy["extraInfo"].AsText(extraInfo);
}

std::string Sale::ToString() const {
  return Str(EnumName(saleType), ", expires = ", SystemClock::ToLocal(expirationTime).ToText(),
             ", purchaseIntentId = ", purchaseIntentId, ", amount = ", amount,
             ", pricePoint = ", pricePoint, ", packageIndex = ", packageIndex);
}

TimedSale::TimedSale(SaleType type) : startDate(GameClock::UtcNow()) { saleType = type; }

TimeSpan TimedSale::TimeToItsEnd() const {
  return startDate + TimeSpan::Minutes(durationInMinutes) - GameClock::UtcNow();
}

bool TimedSale::LimitedTimeActive() const {
  if (IsLeagueSale()) return PowerPlaySlots::IsAvailableAndInGuild();
  return IsTimedSale() && TimeToItsEnd() > TimeSpan();
}

TimeSpan TimedSale::GetRemainingActiveTime() const {
  return IsLeagueSale() ? RemainingPowerPlay() : TimeToItsEnd();
}

int TimedSale::GetRemainingTimeInMinutes() const {
  return static_cast<int>(std::max(TimeToItsEnd().TotalMinutes(), 0.0));
}

int TimedSale::CompareTo(const TimedSale& other) const {
  const TimeSpan mine = GetRemainingActiveTime(), theirs = other.GetRemainingActiveTime();
  return (mine > theirs) - (mine < theirs);
}

Json TimedSale::ToJson() const {
  Json stored = Sale::ToJson();
  stored.Set("startDate", Moment::ToText(startDate));
  stored.Set("durationInMinutes", durationInMinutes);
  stored.Set("isVipPerk", isVipPerk);
  return stored;
}

TimedSale TimedSale::FromJson(const Json& stored) {
  TimedSale perk;
  static_cast<Sale&>(perk) = Sale::FromJson(stored);
  perk.startDate = DateIn(stored["startDate"]);
  Moment::Limit(perk.startDate);
  perk.durationInMinutes = stored["durationInMinutes"].AsInt();
  perk.isVipPerk = stored["isVipPerk"].AsBool();
  return perk;
}

std::string TimedSale::ToString() const {
  return Sale::ToString() + Format(", startDate = {0}, durationInMinutes = {1}, pricePont = {2}",
                                   {startDate.ToText(), durationInMinutes, pricePoint});
}

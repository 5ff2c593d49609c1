#pragma once
// The records of sales: an offer that the game makes for a while, and a perk that runs for a while.
// They choose nothing; SalesHandler keeps the offer, TimedSalesHandler the perks.
#include <memory>
#include <string>

#include "core/DateTime.h"
#include "core/Decimal.h"
#include "core/Json.h"
#include "game/perks/SaleType.h"

struct Sale {
  static constexpr float MIN_PRICE_POINT = 1.99f;

  SaleType saleType = SaleType::TMR_default_saletype;
  SaleWindowType saleWindowType = SaleWindowType::TMR_default_salewindow;
  DateTime expirationTime;  // UTC, as all its dates
  float pricePoint = 0;     // dollars
  float originalPrice = 0;  // before the player chose another package
  int packageIndex = 0;     // among the store's price points; of the waterfall, its stage
  Decimal amount;
  std::string extraInfo;         // the machine that it unlocks
  std::string purchaseIntentId;  // ties a purchase to the window that it was started in
  DateTime lastSeen;

  bool seen() const { return _seen; }
  void SetSeen(bool seen);  // true stamps `lastSeen`

  bool Valid() const;
  TimeSpan RemainingTime() const;         // of a power play, what is left of the league's
  TimeSpan RemainingTimeSaleBtn() const;  // of the offer, whatever it is

  // --- the groups of types
  static constexpr bool IsTimeSale(SaleType type) { return static_cast<int>(type) > 20; }
  static constexpr bool IsSeasonalSale(SaleType type) { return Within(type, 9, 20); }
  static constexpr bool IsPerkByType(SaleType type) {
    return Within(type, 21, 30) || Within(type, 35, 38) || Within(type, 40, 41);
  }
  static bool IsDeprecatedSale(SaleType type);  // never the current sale, unless asked for
  bool IsTimedSale() const { return IsTimeSale(saleType); }
  bool IsSeasonalSale() const { return IsSeasonalSale(saleType); }
  bool IsPerk() const { return Within(saleType, 21, 30); }
  bool IsLeagueSale() const { return saleType == SaleType::TimedSale19_LeaguePowerPlay; }

  // --- as it is stored
  Json ToJson() const;
  static Sale FromJson(const Json& stored);
  void Decode(const Json& legacy);  // the form of older versions, all in texts
  std::string ToString() const;

 private:
  static constexpr bool Within(SaleType type, int first, int last) {
    return static_cast<int>(type) >= first && static_cast<int>(type) <= last;
  }

  bool _seen = false;
};

using SaleRef = std::shared_ptr<Sale>;

struct TimedSale : Sale {
  TimedSale() = default;
  explicit TimedSale(SaleType type);  // starts now

  DateTime startDate;
  int durationInMinutes = 0;
  bool isVipPerk = false;  // a compliment to a VIP: it is shown, but no feature goes by it

  bool LimitedTimeActive() const;
  TimeSpan GetRemainingActiveTime() const;
  int GetRemainingTimeInMinutes() const;
  int CompareTo(const TimedSale& other) const;  // below 0: this one ends first

  Json ToJson() const;
  static TimedSale FromJson(const Json& stored);
  std::string ToString() const;

 private:
  TimeSpan TimeToItsEnd() const;
};

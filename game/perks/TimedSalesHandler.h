#pragma once
// The timed perks that the player has: bought with a sale, or given by the server, a level, a link.
// A feature only asks whether its own runs:
//
//   if (TimedSalesHandler::IsTimedSaleActive(SaleType::TimedSale8_2xXP)) gain *= 2;
//   TimedSalesHandler::GrantSale(SaleType::TimedSale4_Respin);     for the type's own duration
//
// Each grant posts "LTOPurchased" and kPerkGranted. Buying one is
// game/sales/perks/PerkPurchases.
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/app/bus/Notice.h"
#include "game/app/singletons/DefaultHandler.h"
#include "game/perks/Sale.h"

class TimedSalesHandler : public DefaultHandler<TimedSalesHandler> {
 public:
  static constexpr Decimal extraCredits = 0.3_d;  // on top of the package that a perk is sold with
  static constexpr Notice<> LTOPurchased{"LTOPurchased"};
  static constexpr const char* timedSalesKey_v1 = "saved_time_sales";
  static constexpr const char* timedSalesKey_v2 = "saved_time_sales_v2";
  static constexpr const char* timedSalesCounterKey = "saved_time_counter";

  // --- what runs
  static bool IsFeatureEnabled();
  static bool IsTimedSaleActive(SaleType type);          // a VIP's perk doesn't count
  static bool IsTimedSaleActive(const TimedSale& perk);  // here it does
  static bool IsAnyTimedSaleActive();
  static TimeSpan GetRemainingTimeForLTO(SaleType type);
  static TimeSpan GetRemainingTimeForLTO(const TimedSale& perk);
  static float GetPricePointForLTO(SaleType type);
  static std::optional<TimedSale> GetFirstActiveLTO(bool includeVipPerk);  // to end
  static std::vector<TimedSale> GetAllActiveTimedSales();                  // the first to end first
  static std::vector<TimedSale> GetAllActiveTimedSalesForCurrentMode();    // without a VIP's
  // These three begin with the last to end.
  static std::vector<TimedSale> GetTimedSalesByType(SaleType type);
  static std::vector<TimedSale> GetActiveTimedSalesOrderByRemainTime(bool includeVipPerk);
  static std::vector<SaleType> GetActiveTimedSalesIdOrderByRemainTime();
  static Json GetAllPerkActiveStates();  // {"TS_2xXP": true, ...}

  // --- what could run
  static std::vector<SaleType> GetAllPossibleTimedSales();
  static std::vector<SaleType> GetAllNonActiveAvailableSales(std::vector<SaleType> allowed);
  static int ChooseDurationForSaleType(SaleType type);                 // minutes
  static int GetTimeSalesPurchasedCount(const std::string& typeName);  // without those for free

  // --- changes. One that runs is extended; 0 minutes are the type's own duration.
  static TimedSale GrantSale(SaleType type, int minutesToGrant = 0, float salePrice = 0);
  static void GiveFreePerk(SaleType type, int minutes, bool isVipPerk);  // uncounted, unannounced
  static void ExtendLTO(int hours, SaleType type, float pricePoint);
  static void CountAsBought(SaleType type, float pricePoint);  // the one that was just granted
  static void UnlockAllPerks(float salePricePoint);
  static void RemoveSale(SaleType type);
  static void TrackPerkCollected(std::string_view source, SaleType perk);

  static void QAHACK_resetVIPLTO();
  static void QAHACK_resetNORMALLTO();
  static void QAHACK_resetAllLTO();

  // Set by a tournament's result while it offers a package.
  bool isTournamentSaleActived = false;
  float tournamentPricePoint = 0;

  void OnCreated() override;
  void OnFrame() override;
  void OnAppPause(bool paused) override;
  void OnAppQuit() override { ScheduleReminderNotification(); }

 private:
  static constexpr TimeSpan PerkNotificationCD = TimeSpan::Minutes(15);

  static std::vector<TimedSale>& Perks();  // none while the game quits
  static void purgeExpired();
  static void SaveTimedSales();
  static void PersistChange();
  void LoadPresentState();
  Routine RenewCurrentSale();
  void ScheduleReminderNotification();

  std::vector<TimedSale> activeTimedSales;  // the first to end first
  std::map<std::string, int> counterTimedSales;
};

inline constexpr Notice<> kPerkGranted{"OnPerkGranted"};

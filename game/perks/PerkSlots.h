#pragma once
// Where perks and sales meet features on other floors.
#include <memory>
#include <string>
#include <vector>

#include "core/Slot.h"
#include "game/perks/SaleType.h"

class PurchaseModel;
struct Sale;

// The current sale and its windows (game/sales), for the floors below them.
struct CurrentSaleSlots {
  // --- SalesHandler
  static inline constinit Slot<bool()> Enabled;
  static inline constinit Slot<std::shared_ptr<Sale>()> GetCurrentSale;
  static inline constinit Slot<bool()> IsNonPurchaseSaleActive;
  static inline constinit Slot<std::vector<SaleType>()> GameTimeSales;
  static inline constinit Slot<float(SaleType type, float minValue)> ChoosePriceForTimedSale;
  static inline constinit Slot<void()> Reset;

  // --- SaleWindowManager. True when a window comes: kSalesClosed is posted after it.
  static inline constinit Slot<bool(int priority)> ShowCurrentSale;
  static inline constinit Slot<bool(SaleType type, bool forceOverMonolith, int priority,
                                    float price, const std::string& extraInfo)>
      SetSaleAndShow;
  static inline constinit Slot<void(const PurchaseModel& lastPurchase)> OnStoreClose;
};

// The league's power play is sold as a perk, but its time is kept by the league.
struct PowerPlaySlots {
  static inline constinit Slot<bool()> IsAvailable;  // the leagues
  static inline constinit Slot<bool()> IsAvailableAndInGuild;
  static inline constinit Slot<bool()> enabled;
  static inline constinit Slot<double()> PowerPlayRemainningTime;  // seconds
  static inline constinit Slot<int()> extension;                   // minutes that a purchase adds
  static inline constinit Slot<float()> multiplier{[] { return 2.0f; }};
  static inline constinit Slot<void()> CheckAndUpdateStatus;
  static inline constinit Slot<void(int minutes)> ExtensionPowerPlayActive;  // -1: `extension`
};

struct PerkSlots {
  static inline constinit Slot<int()> PlayerLevel;
  static inline constinit Slot<bool()> IsGameOfTheWeekAvailable;
  static inline constinit Slot<bool()> MustShowGameOfTheWeek;
  // What a weekend gives to everybody is not for sale.
  static inline constinit Slot<bool()> IsVaultPurchasesWeekend;
  static inline constinit Slot<bool()> IsLevelRewardWeekend;
  static inline constinit Slot<void()> CheckMachineButtonStates;
  static inline constinit Slot<void(int seconds)> ScheduleWheelNotifications;
};

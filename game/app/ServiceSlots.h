#pragma once
// What the app's components ask of the store and of promotions, which live on higher floors.
#include <string>
#include <vector>

#include "core/Slot.h"

struct ServiceSlots {
  // --- purchases
  static inline constinit Slot<void(const std::string& storeKey)> InitPurchases;
  static inline constinit Slot<bool()> ArePurchasesReady;
  static inline constinit Slot<void(const std::vector<std::string>& products)> SetPackages;
  static inline constinit Slot<void(const std::vector<std::string>& products,
                                    const std::vector<std::string>& subscriptions)>
      QueryInventory;
  static inline constinit Slot<bool()> InPurchaseIntent;
};

#pragma once
// What the lower floors ask of the purchases.
#include "core/Slot.h"

struct ServiceSlots {
  static inline constinit Slot<bool()> InPurchaseIntent;  // the store has the screen
};

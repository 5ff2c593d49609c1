#pragma once
// What the house prize asks of its neighbours.
#include "core/Slot.h"

struct HousePrizeSlots {
  // The first-time missions have its seat until they end.
  static inline constinit Slot<bool()> AreMissionsAvailable;
};

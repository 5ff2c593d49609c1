#pragma once
// What the house prize asks of the first-time missions.
#include "core/Slot.h"

struct HousePrizeSlots {
  // The first-time missions have its seat until they end.
  static inline constinit Slot<bool()> AreMissionsAvailable;
};

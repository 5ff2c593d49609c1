#pragma once
// Switches of the page "Reel Cheats" that belong to a feature's manager: none while there is none.
#include "core/Slot.h"

struct CheatSlots {
  static inline constinit Slot<bool*()> guaranteeMultiplierHitHack;    // the multiplier wheel's
  static inline constinit Slot<bool*()> guaranteeBestRewardAvailable;  // the star jackpot's
};

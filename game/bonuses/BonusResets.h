#pragma once
// The staff's "Reset All Bonuses": each timed bonus adds how it becomes ready at once.
#include "core/Slot.h"

struct BonusResets {
  static inline constinit SlotList<void()> All;
};

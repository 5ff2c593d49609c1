#pragma once
// What the wheel and its countdown ask of the keeper of the lobby's bonus wheel.
#include <vector>

#include "core/Decimal.h"
#include "core/Slot.h"

struct WedgeGrade;

struct BonusWedge {
  Decimal value;
  WedgeGrade* grade;  // the keeper's own
};

struct BonusWheelSlots {
  static inline constinit Slot<int()> Version{[] { return 2; }};
  static inline constinit Slot<std::vector<BonusWedge>()> Wedges;  // in their order on the wheel
  static inline constinit Slot<double()> SecondsUntilNextSpin;
  static inline constinit Slot<bool()> HasSpin;
};

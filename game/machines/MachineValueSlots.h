#pragma once
// What the shared screens read of single machines. Each machine fills its own, and answers for
// itself alone.
#include "core/Slot.h"

class MachineFront;
class PayTable;

struct MachineValueSlots {
  static inline constinit Slot<int(const MachineFront&)> totalFreespinBonusSymbols;
  static inline constinit Slot<int(const MachineFront&)> respinFeatureSpins;
  static inline constinit Slot<const PayTable*(const MachineFront&)> featurePayoutData;
};

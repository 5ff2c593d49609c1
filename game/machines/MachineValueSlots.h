#pragma once
// What the shared screens read of single machines. Each machine fills its own, and answers for
// itself alone.
#include "core/Slot.h"

class PayTable;
class SlotMachine;

struct MachineValueSlots {
  static inline constinit Slot<int(const SlotMachine&)> totalFreespinBonusSymbols;
  static inline constinit Slot<int(const SlotMachine&)> respinFeatureSpins;
  static inline constinit Slot<const PayTable*(const SlotMachine&)> featurePayoutData;
};

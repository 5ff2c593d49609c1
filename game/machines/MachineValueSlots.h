#pragma once
// What the shared screens read of single machines. Each machine fills its own, and is asked only
// while it is the one that is played.
#include "core/Decimal.h"
#include "core/Slot.h"

class PayTable;
class SlotMachine;

struct MachineValueSlots {
  static inline constinit Slot<int(const SlotMachine& pyramid)> freegameMult;
  static inline constinit Slot<Decimal(const SlotMachine& devadivIrovivariv)> freespinScatterMult;
  static inline constinit Slot<int(const SlotMachine& dudazazo)> totalFreespinBonusSymbols;
  static inline constinit Slot<int(const SlotMachine& vuzuriZevazu)> respinFeatureSpins;
  static inline constinit Slot<const PayTable*(const SlotMachine& dorerodaru)> featurePayoutData;
};

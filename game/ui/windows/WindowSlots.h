#pragma once
// What the back key asks of the floors above.
#include "core/Slot.h"

struct WindowSlots {
  // True when the store was open.
  static inline constinit Slot<bool()> CloseStore;
  // A spin, a feature or a change of scene runs, which the back key must not cut short.
  static inline constinit Slot<bool()> IsMachineBusy;
};

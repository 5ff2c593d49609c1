#pragma once
// What the back key asks of the store.
#include "core/Slot.h"

struct WindowSlots {
  // True when the store was open.
  static inline constinit Slot<bool()> CloseStore;
};

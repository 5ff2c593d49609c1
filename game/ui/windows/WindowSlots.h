#pragma once
// What windows and the back key ask of the floors above.
#include "core/Slot.h"

struct WindowSlots {
  // The reels take the whole screen while at least one requester holds it.
  static inline constinit Slot<void(const char* requester, bool on, bool hideReels)> GoFullScreen;
  // True when the store was open.
  static inline constinit Slot<bool()> CloseStore;
  // A spin, a feature or a change of scene runs, which the back key must not cut short.
  static inline constinit Slot<bool()> IsMachineBusy;
};

#pragma once
// What windows ask of the machine screen.
#include "core/Slot.h"

struct WindowSlots {
  // The reels take the whole screen while at least one requester holds it.
  static inline constinit Slot<void(const char* requester, bool on, bool hideReels)> GoFullScreen;
};

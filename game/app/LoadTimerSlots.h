#pragma once
// How long loads take, for the staff's tools.
#include <string>

#include "core/Slot.h"

struct LoadTimerSlots {
  static inline constinit Slot<void(const std::string& title, bool untilSceneLoaded)> StartTimer;
  static inline constinit Slot<void(const std::string& title)> StopTimer;
};

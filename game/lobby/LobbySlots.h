#pragma once
// What the lobby asks of features that may not be there: each fills its own, and is off until then.
#include <string>

#include "core/Slot.h"

struct LevelDefinition;

// Machines whose art comes from the content server.
struct DownloadSlots {
  static inline constinit Slot<bool(const std::string& machine, int version)> MachineLoaded;
};

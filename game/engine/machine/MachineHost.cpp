#include "game/engine/machine/MachineHost.h"

MachineHost& MachineHost::None() {
  static MachineHost none;
  return none;
}

const DebugSwitches& MachineHost::NoSwitches() {
  static const DebugSwitches off;
  return off;
}

#pragma once
// The grids of a machine that the staff can lay over its reels.
#include <vector>

class DebugReelArrayDisplay;
class SlotMachine;

struct MachineArray {
  const char* name;
  bool (*belongsTo)(const SlotMachine&);
  void (*show)(const SlotMachine&, DebugReelArrayDisplay&);
};

// Those of every machine, "slotResults" first, then those of its own class.
std::vector<MachineArray> GetMachineArrays(const SlotMachine& machine);

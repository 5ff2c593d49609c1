#pragma once
#include <string>

#include "game/engine/machine/MachineType.h"

// The folder in assets/machines that holds a machine's rules. Each game of the factory has its own,
// and the video jackpot's is called after its level.
inline std::string RulesName(MachineType type, FactoryMode mode = {}) {
  if (type == MachineType::RurIdedaza) return "GildmoorJackpot";
  return type == MachineType::ZovozidAruzide ? EnumName(mode) : EnumName(type);
}

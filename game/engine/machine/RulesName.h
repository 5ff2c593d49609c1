#pragma once
#include <string>

#include "game/engine/machine/MachineType.h"

// The folder in assets/machines that holds a machine's rules. Each game of the factory has its own.
inline std::string RulesName(MachineType type, FactoryMode mode) {
  return type == MachineType::ZovozidAruzide ? EnumName(mode) : EnumName(type);
}

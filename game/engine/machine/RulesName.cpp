#include "game/engine/machine/RulesName.h"

#include "game/engine/machine/MachineType.h"

std::string RulesName(MachineType type, FactoryMode mode) {
  if (type == MachineType::RurIdedaza) return "GildmoorJackpot";
  return type == MachineType::ZovozidAruzide ? EnumName(mode) : EnumName(type);
}

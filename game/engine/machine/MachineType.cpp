#include "game/engine/machine/MachineType.h"

#include <stdexcept>

const EnumNames& NamesOf(MachineType) {
  static const EnumNames names(kMachineTypes, false);
  return names;
}

MachineType MachineTypeNamed(std::string_view name) {
  if (auto type = ParseEnum<MachineType>(name)) return *type;
  throw std::out_of_range("MachineType.h has no " + std::string(name));
}

#pragma once
// A machine's type, for who passes it on without naming one: EnumName and ParseEnum work with it.
#include <string_view>

#include "core/Enum.h"

enum class MachineType;
const EnumNames& NamesOf(MachineType);
MachineType MachineTypeNamed(std::string_view name);  // throws where there is none

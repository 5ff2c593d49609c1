#pragma once
// A machine's type, for who passes it on without naming one: EnumName and ParseEnum work with it
// (but not before main, as they read the machines' folders).
#include "core/Enum.h"

enum class MachineType;
const EnumNames& NamesOf(MachineType);

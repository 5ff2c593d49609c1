#pragma once
// A machine's type, for code that passes it on without naming one: EnumName and ParseEnum take it
// (but not before main, as they read the machines' folders).
#include "core/Enum.h"

enum class MachineType;
const EnumNames& NamesOf(MachineType);

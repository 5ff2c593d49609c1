#pragma once
// A machine's rules lie in the folder of its level. Most levels are called as their type; where
// another is, or several share a type, their lobby.json tells whose rules they are.
#include <string>

#include "game/engine/machine/FactoryMode.h"
#include "game/engine/machine/MachineTypeFwd.h"

std::string RulesName(MachineType type, FactoryMode mode = {});
bool HasModes(MachineType type);  // several games share it, and a FactoryMode tells them apart

#pragma once
#include <string>

#include "game/engine/machine/FactoryMode.h"
#include "game/engine/machine/MachineTypeFwd.h"

// The folder in machines that holds a machine's rules. Each game of the factory has its own,
// and the video jackpot's is called after its level.
std::string RulesName(MachineType type, FactoryMode mode = {});
